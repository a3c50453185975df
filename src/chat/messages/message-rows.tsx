/*
 * Draws one message as a row, in a full form for groups and threads and a short one for live chat.
 * Both take their content from the shared message parts and their actions from the session and the
 * callbacks. A long press differs between them: the full row puts its message into
 * `session.menuMessage`, the short one copies the text and reports back by notification. Both are
 * memoized, so changing a field in place on the same message object doesn't by itself draw the row
 * again.
 */
import { memo } from 'react';
import type { ChatUser } from '../../../contracts/hosted-chat';
import { useLongPress } from '../../package/kit/hooks/use-long-press';
import { classNames } from '../../package/kit/utilities/class-names';
import { copyTextToClipboard, nameOf, splitMessageCid } from '../api/utilities';
import type { Message } from '../client/message-window';
import { useCallbacks, useSession } from '../hooks/contexts';
import { ChatIcon } from '../icons';
import { Avatar, IconButton } from '../parts';
import type { GroupStyle } from './list-rows';
import { Attachments, DELETED_TEXT, MessageStatus, MessageText, Quote, repliesText } from './message-parts';
import { Reactions } from './reactions';

/**
 * One formatter serves all rows, as creating one for each would be slow. It uses the device's time
 * zone, so a message from 14:05 local time shows "2:05 PM".
 */
const clock = new Intl.DateTimeFormat('en-US', { hour: 'numeric', minute: '2-digit' });

/**
 * The label carries the name because `Avatar` is hidden from screen readers.
 */
const Sender = ({ user, size, onClick }: { user: ChatUser; size: number; onClick(): void }) => (
  <button
    type="button"
    className="chat-message__sender"
    aria-label={`Profile of ${nameOf(user)}`}
    onClick={onClick}
  >
    <Avatar image={user.image} name={nameOf(user)} size={size} />
  </button>
);

interface MessageSimpleProps {
  message: Message;
  groupStyle?: GroupStyle;
  isHighlighted?: boolean;
  /** The newest own message that the service has, outside a thread. */
  isLastReceived?: boolean;
  /**
   * Takes away the menu and the replies button, since the row already stands at the top of its own
   * thread.
   */
  isThreadHead?: boolean;
}

/** A message of a group channel or a thread. The user's own look like all others. */
export const MessageSimple = memo((props: MessageSimpleProps) => {
  const { message, groupStyle = 'single', isHighlighted, isLastReceived = false, isThreadHead } = props;
  const { user, quoted_message: quoted, reply_count: replies = 0 } = message;
  const session = useSession();
  const { openPlayerProfile } = useCallbacks();
  // Any `status`, such as "sending", rules the menu out, and so does any type but "regular".
  const hasMenu = message.type === 'regular' && !message.status && !isThreadHead;
  const openMenu = () => {
    // The long press is attached to every row that isn't deleted, so the condition is checked here
    // too and not just where the button is drawn.
    if (hasMenu) session.menuMessage = message;
  };
  const longPress = useLongPress(openMenu);

  // This return has to stay below the hooks: a message can be deleted while its row is mounted,
  // and React needs the same hooks to run in each render.
  if (message.deleted_at) return <p className="chat-message--deleted">{DELETED_TEXT}</p>;
  const className = classNames(
    'chat-message',
    `chat-message--${groupStyle}`,
    message.status,
    message.pinned && 'pinned-message',
    isHighlighted && 'highlighted',
  );
  return (
    <div className={className} data-message-id={message.id} {...longPress}>
      {user && <Sender user={user} size={36} onClick={() => user.id && openPlayerProfile?.(user.id)} />}
      <div className="chat-message__body">
        <div className="chat-message__bubble">
          {quoted && <Quote message={quoted} />}
          <Attachments message={message} />
          {message.text && <MessageText message={message} />}
        </div>
        <Reactions message={message} />
        {replies > 0 && !isThreadHead && (
          <button type="button" className="chat-message__replies" onClick={() => session.openThread(message)}>
            {repliesText(replies)}
          </button>
        )}
        <div className="chat-message__data">
          {session.isOwn(message) && <MessageStatus message={message} isLastReceived={isLastReceived} />}
          {user && (
            <span className="chat-message__name" dir="auto">
              {nameOf(user)}
            </span>
          )}
          <time dateTime={message.created_at}>{clock.format(new Date(message.created_at))}</time>
          {message.pinned && <ChatIcon name="pin" width={14} height={14} />}
        </div>
      </div>
      {hasMenu && (
        <IconButton
          icon="more"
          label="Options for message"
          className="chat-message__options"
          onClick={openMenu}
        />
      )}
    </div>
  );
});

/** A line of a room's chat. A long press copies it, and offers to report somebody else's. */
export const MessageLive = memo(({ message }: { message: Message }) => {
  const { user } = message;
  const session = useSession();
  const { openPlayerProfileWithContext, reportMessage } = useCallbacks();
  // The default lets a message without text, such as a lone picture, go through copying and
  // reporting as an empty string.
  const { id: messageId, text = '' } = message;
  const longPress = useLongPress(async () => {
    // `user!` holds because `report` is reached only through `action`, which exists only when
    // there is a user.
    const report = () => reportMessage?.({ messageId, message: text, messageUserId: user!.id });
    // Reporting needs a callback to take it, a known sender, and a message that isn't the user's
    // own.
    const mayReport = reportMessage && user && !session.isOwn(message);
    const action = mayReport ? { label: 'Report', run: report } : undefined;
    try {
      await copyTextToClipboard(text);
      session.addNotification('Text copied to clipboard', 'success', action);
    } catch (error) {
      console.warn('[CT][MessageLive] longPressCallback: Failed to copy to clipboard', error);
      // A failed copy is announced only when there is still a report to offer; otherwise it just
      // leaves the warning in the console.
      if (action) session.addNotification('The text could not be copied', 'error', action);
    }
  }, true);
  const handleUserClick = () => {
    // The message carries no separate channel id here, so it is taken out of the `cid`.
    const { channelId } = splitMessageCid(message.cid);
    // A missing id is logged as an error, while a missing callback is passed over silently.
    if (user?.id && channelId) openPlayerProfileWithContext?.({ norvanId: user.id, channelId });
    else console.error('[CT][MessageLive] handleUserClick: norvanId or channelId is not defined');
  };
  return (
    <div
      className={classNames('chat-message chat-message--live', message.status)}
      data-message-id={message.id}
      {...longPress}
    >
      {user && <Sender user={user} size={38} onClick={handleUserClick} />}
      <div className="chat-message__body">
        <Attachments message={message} />
        {text && <MessageText message={message} />}
        {user && (
          <span className="chat-message__name" dir="auto">
            {nameOf(user)}
          </span>
        )}
      </div>
    </div>
  );
});
