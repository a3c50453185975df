/*
 * Draws the messages of a channel or thread as a virtual list, with the typing line, notices and
 * screen reader announcements around it. `MessageList` turns the window's messages into rows and
 * parallel keys; `useListScrolling` takes the keys and returns the virtualizer, which decides the
 * rows that are in the DOM. The session supplies what the lists share, such as unread range and
 * notices, while the `MessageWindow` holds loading, paging and the jump target. The components are
 * observers, so changes in either redraw them.
 */
import { observer } from 'mobx-react-lite';
import { type ReactNode, useMemo } from 'react';
import { LoadNotice } from '../../package/kit/load-states';
import { classNames } from '../../package/kit/utilities/class-names';
import { nameOf } from '../api/utilities';
import type { Notice } from '../client/channel-session';
import type { Message, MessageWindow } from '../client/message-window';
import { useChatStore, useSession } from '../hooks/contexts';
import { type ListRow, listRows } from './list-rows';
import { MessageLive, MessageSimple } from './message-rows';
import { useJumps, useMessageListFadeDebounced } from './use-list-effects';
import { useListScrolling } from './use-list-scrolling';
import './messages.css';

/**
 * The head's row has no message to take a key from, so it uses this one.
 */
const HEAD = 'thread head';

/**
 * One name gives "Ann is typing...", two give "Ann and Bo are typing...", and three or more
 * "Several people are typing...". With nobody typing the paragraph stays, empty.
 */
const TypingIndicator = observer(() => {
  const names = useSession().typing.map(nameOf);
  const who = names.length > 2 ? 'Several people' : names.join(' and ');
  return <p className="chat-typing">{who && `${who} ${names.length > 1 ? 'are' : 'is'} typing...`}</p>;
});

const CustomNotification = ({ type, text, action }: Omit<Notice, 'id'>) => (
  <p className={`chat-notice chat-notice--${type}`}>
    {text}
    {action && (
      <button type="button" className="chat-notice__action" onClick={action.run}>
        {action.label}
      </button>
    )}
  </p>
);

interface NotificationsProps {
  list: MessageWindow;
  hasNewMessages: boolean;
  scrollToBottom(): void;
}

const MessageListNotifications = observer(({ list, hasNewMessages, scrollToBottom }: NotificationsProps) => {
  const { notices, client, thread } = useSession();
  // An open thread covers the channel's list, and shows the notices in its place.
  if (thread && thread !== list) return null;
  const button = (label: string, onClick: () => unknown) => (
    <button type="button" className="chat-notice chat-notice--button" onClick={onClick}>
      {label}
    </button>
  );
  // The retry button is held back while offline, when the connection notice shows instead. If
  // newer pages remain unloaded, scrolling down wouldn't reach the latest message, so the button
  // jumps there; otherwise it only scrolls.
  return (
    <div className="chat-notices" aria-live="polite">
      {notices.map(notice => (
        <CustomNotification key={notice.id} {...notice} />
      ))}
      {!client.isOnline && <CustomNotification type="error" text="Connection failure, reconnecting now..." />}
      {list.retry && client.isOnline && button('Messages could not be loaded. Try again', list.retry)}
      {list.hasMoreNewer
        ? button('Latest Messages', () => list.jumpToLatestMessage())
        : hasNewMessages && button('New Messages!', scrollToBottom)}
    </div>
  );
});

/** Tells screen readers, once, what somebody else has just written. */
const Announcement = observer(({ list }: { list: MessageWindow }) => {
  const { heard } = useSession();
  // In a channel's list both sides are undefined, so replies are announced only in their own
  // thread. The live region stays mounted while empty, since screen readers report changes inside
  // a region they already know.
  return (
    <div className="unseen" aria-live="polite">
      {heard && heard.parent_id === list.parent?.id && (
        <p key={heard.id} dir="auto">{`${nameOf(heard.user)}: ${heard.text || 'A picture'}`}</p>
      )}
    </div>
  );
});

/** The messages of a channel, or with a `head` those of a thread. */
export const MessageList = observer(({ list, head }: { list: MessageWindow; head?: ReactNode }) => {
  const session = useSession();
  const { isLive, unread } = session;
  const { messages, hasMore } = list;
  const isThread = list.parent !== undefined;

  const { keys, rows } = useMemo(() => {
    // The range excludes `after` and includes `until`: with 10:00 and 10:05, a message of 10:00 is
    // read and one of 10:05 unread. The user's own messages and thread replies never count.
    const isUnread = (message: Message) =>
      !isThread &&
      !!unread &&
      message.created_at > unread.after &&
      message.created_at <= unread.until &&
      !session.isOwn(message);
    // Live rows carry neither separators nor grouping, so `listRows` is skipped for them.
    const rows: (ListRow | undefined)[] = isLive
      ? messages.map(message => ({ message, groupStyle: 'single' }))
      : listRows(messages, { hasOlder: hasMore, isUnread });
    // The head belongs above the oldest reply, so it waits until no older page is left.
    // `undefined` stands for it, and the keys are made afterwards so that both arrays keep the
    // same indexes.
    if (isThread && !hasMore) rows.unshift(undefined);
    return { rows, keys: rows.map(row => row?.message.id ?? HEAD) };
  }, [messages, hasMore, unread, isLive, isThread, session]);
  // The user's newest own message, which gets the `isLastReceived` mark. While newer pages are
  // missing a later one may exist, so none is marked.
  const lastReceived =
    isThread || isLive || list.hasMoreNewer
      ? undefined
      : list.loaded.findLast(message => session.isOwn(message));

  const { scroller, virtualizer, onScroll, scrollToBottom, hasNewMessages } = useListScrolling(
    list,
    keys,
    isLive ? 44 : 76,
  );
  useJumps(isThread);
  useMessageListFadeDebounced(scrollToBottom);

  // The "NEW - " prefix is the one `listRows` writes above the first unread message; the two must
  // change together.
  const draw = ({ message, separator, groupStyle }: ListRow) =>
    isLive ? (
      <MessageLive message={message} />
    ) : (
      <>
        {separator && (
          <p className={classNames('chat-separator', separator.startsWith('NEW - ') && 'unread')}>
            {separator}
          </p>
        )}
        <MessageSimple
          message={message}
          groupStyle={groupStyle}
          isHighlighted={list.target.id === message.id}
          isLastReceived={message === lastReceived}
        />
      </>
    );

  // Each row is placed by its `start` inside a box as tall as the whole list, so the scrollbar is
  // right though few rows exist. `measureElement` identifies a row by `data-index`. The empty
  // notice waits until loading has ended without a failure; a thread's head counts as a row and
  // prevents it.
  return (
    <div className={classNames('chat-list', useChatStore().channelLayout)}>
      <div
        ref={scroller}
        // biome-ignore lint/a11y/noNoninteractiveTabindex: the keyboard must be able to scroll the list.
        tabIndex={0}
        className={classNames('chat-list__scroller', isThread && 'thread')}
        onScroll={onScroll}
      >
        {keys.length === 0 && !list.isLoading && !list.retry && (
          <LoadNotice drawing="chat" text="No chats here yet…" />
        )}
        <div className="chat-list__rows" style={{ height: virtualizer.getTotalSize() }}>
          {virtualizer.getVirtualItems().map(({ index, key, start }) => (
            <div
              key={key}
              ref={virtualizer.measureElement}
              data-index={index}
              className="chat-list__row"
              style={{ top: start }}
            >
              {rows[index] ? draw(rows[index]) : head}
            </div>
          ))}
        </div>
      </div>
      {list.isLoading && <span className="spinner chat-list__spinner" role="status" aria-label="Loading" />}
      {!isThread && <TypingIndicator />}
      <Announcement list={list} />
      <MessageListNotifications list={list} hasNewMessages={hasNewMessages} scrollToBottom={scrollToBottom} />
    </div>
  );
});
