/*
 * Shows the options for one message in a sheet that slides in and out. The channel's capabilities
 * and the message's authorship decide which are offered, and each acts through the session or the
 * message actions. Choosing an option starts the sheet's closing and then runs the action; the
 * session's `menuMessage` is cleared only after the slide.
 */
import { observer } from 'mobx-react-lite';
import type { ChatMessage } from '../../../contracts/hosted-chat';
import { classNames } from '../../package/kit/utilities/class-names';
import { SLIDE_MS } from '../api/tables';
import { copyTextToClipboard, splitMessageCid } from '../api/utilities';
import {
  allowedActions,
  deleteMessage,
  flagMessage,
  isSenderMuted,
  toggleMute,
  togglePin,
} from '../client/message-actions';
import { useCallbacks, useSession } from '../hooks/contexts';
import { useSwipe } from '../hooks/use-gestures';
import { useSlidingLayer } from '../hooks/use-layer';
import { Reactions } from './reactions';

/** The sheet that a long press on a message opens, with what the user may do with it. */
export const MessageOptionMenu = observer(({ message }: { message: ChatMessage }) => {
  const session = useSession();
  const { shareMessageLink } = useCallbacks();
  // Called by `useSlidingLayer` once the sheet has slid out. Calling it directly would skip the
  // slide; use `close` for that.
  const onClose = () => {
    session.menuMessage = undefined;
  };
  const { ref, isVisible, close } = useSlidingLayer(onClose, { showDelay: SLIDE_MS });
  const may = allowedActions(session.channel.capabilities, session.isOwn(message));
  const isReply = Boolean(message.parent_id);

  const share = async () => {
    try {
      const { channelId } = splitMessageCid(message.cid);
      // The promise is passed on without waiting for the link, so the copy starts within the
      // click, as browsers may refuse a clipboard write that comes later. The callback is certain
      // to exist, because Share is offered only with it.
      await copyTextToClipboard(shareMessageLink!({ channelId, messageId: message.id }));
      session.addNotification('Message link copied to clipboard', 'success');
    } catch {
      session.addNotification('Error copying the message link', 'error');
    }
  };
  const quote = () => {
    session.setQuoted(message.parent_id, message);
    // A thread has its own text field, so quoting a reply focuses that one; any other message
    // takes the first field in the sheet's parent.
    ref.current?.parentElement
      ?.querySelector<HTMLElement>(isReply ? '.chat-thread textarea' : 'textarea')
      ?.focus();
  };
  const edit = () => {
    session.editedMessage = message;
  };
  // Replies can be neither pinned nor opened as a thread, whatever the capabilities say. Labels
  // serve as keys and must differ.
  const options: [isOffered: boolean, label: string, run: () => unknown][] = [
    [shareMessageLink !== undefined, 'Share', share],
    [may.quote, 'Reply', quote],
    [may.reply && !isReply, 'Reply in Thread', () => session.openThread(message)],
    [may.pin && !isReply, message.pinned ? 'Unpin' : 'Pin', () => togglePin(session, message)],
    [may.flag, 'Flag', () => flagMessage(session, message)],
    [may.mute, isSenderMuted(session, message) ? 'Unmute' : 'Mute', () => toggleMute(session, message)],
    [may.edit, 'Edit Message', edit],
    [may.delete, 'Delete', () => deleteMessage(session, message)],
  ];
  const choose = (run: () => unknown) => {
    // Ignores clicks while the sheet is entering or leaving, so a double click doesn't run an
    // action such as Delete twice.
    if (!isVisible) return;
    // This only starts the slide, so the sheet is still mounted when `run` follows, and `quote`
    // can search from its `ref`.
    close();
    run();
  };

  return (
    <div
      ref={ref}
      role="dialog"
      aria-label="Options for message"
      className={classNames('chat-menu', isVisible && 'visible')}
      {...useSwipe({ down: close })}
    >
      <button type="button" className="group-chat__backdrop" aria-label="Close" onClick={close} />
      <div className="chat-menu__panel">
        {may.react && <Reactions message={message} isPicker />}
        <h2>Options for message:</h2>
        <p className="chat-menu__text" dir="auto">
          {message.text}
        </p>
        {options.map(
          ([isOffered, label, run]) =>
            isOffered && (
              <button
                key={label}
                type="button"
                className={classNames('chat-menu__option', label === 'Delete' && 'danger')}
                onClick={() => choose(run)}
              >
                {label}
              </button>
            ),
        )}
      </div>
    </div>
  );
});
