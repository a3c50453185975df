/*
 * Shows the user's channels in foldable groups, with unread badges and an optional promo on top.
 * `useChannelListWrapper` supplies the query, a `ChannelListStore` turns it into channels, and the
 * grouping function sorts these under their headers. Clicking a row makes its channel the active
 * one in the chat context, which the panel beside this list reads to open it. Badges and fold
 * states live in the chat store, so rows and headers count from the same numbers.
 */
import '@fontsource/lato/700.css';
import { observer } from 'mobx-react-lite';
import { type MouseEvent, useEffect, useMemo, useState } from 'react';
import type { ChannelQuery } from '../../../contracts/hosted-chat';
import { LoadingRows, LoadNotice } from '../../package/kit/load-states';
import { classNames } from '../../package/kit/utilities/class-names';
import { createGroupedAndSortedChannelGroups } from '../api/channel-groups';
import { CHAT_ASSETS } from '../api/chat-api';
import type { Channel } from '../client/channel';
import { ChannelListStore } from '../client/channel-list-store';
import { useCallbacks, useChat, useChatStore } from '../hooks/contexts';
import { useOpenReport } from '../hooks/use-open-report';
import { CollapseIcon } from '../icons';
import { Avatar, ConnectionError } from '../parts';
import { PROMO_TEXT } from './channel-header';
import { useChannelListWrapper } from './use-channel-list-wrapper';

const PromoSection = observer(() => {
  const { openBrowserLink } = useCallbacks();
  const { image_url, redirect_url } = useChatStore().chatConfig?.promo ?? {};
  // The promo is optional in the configuration; without a picture there is no button either. With
  // a picture but no link, the button shows and a click does nothing.
  if (!image_url) return null;
  return (
    <button
      type="button"
      className="group-chat__promo-section__container"
      onClick={() => redirect_url && openBrowserLink?.(redirect_url)}
    >
      <img
        className="group-chat__promo-section__image"
        src={`${CHAT_ASSETS}/${image_url}`}
        alt={PROMO_TEXT}
      />
    </button>
  );
});

interface ChannelGroupProps {
  channels: Channel[];
  isGroupFolded: boolean;
  groupName: string;
  onClick(): void;
}

/** A group's header. Folded, it shows the sum of its channels' badges. */
const ChannelGroup = observer(({ channels, isGroupFolded, groupName, onClick }: ChannelGroupProps) => {
  const store = useChatStore();
  // Badges of 2, 0 and 3 add up to 5. The sum is taken on each render, so it follows the store.
  const unread = channels.reduce((sum, { id }) => sum + store.getUnreadMessagesByChannelId(id), 0);
  // The icon and the badge use the same pair of class names. The badge gets `folded` only if the
  // group is folded and the sum is above zero, so a folded group without unread messages gets
  // `unfolded` there.
  const state = (isFolded: boolean) => (isFolded ? 'folded' : 'unfolded');
  return (
    <button
      type="button"
      className="group-chat__channel-group_container"
      aria-expanded={!isGroupFolded}
      onClick={onClick}
    >
      <CollapseIcon
        width={14}
        height={14}
        className={`group-chat__channel-group_icon ${state(isGroupFolded)}`}
      />
      <span className="group-chat__channel-group_name" dir="auto">
        {groupName}
      </span>
      <span className={`group-chat__badge group-chat__group-badge ${state(isGroupFolded && unread > 0)}`}>
        {unread}
      </span>
    </button>
  );
});

const ChannelPreviewMessenger = observer(({ channel }: { channel: Channel }) => {
  const store = useChatStore();
  const report = useOpenReport();
  const { activeChannel, setActiveChannel } = useChat();
  const { title, image } = channel.display;
  const unread = store.getUnreadMessagesByChannelId(channel.id);
  // Both the visible flag and the active channel have to be set, because `ChannelWrapper` renders
  // a channel only when it has the two together.
  const open = (event: MouseEvent<HTMLElement>) => {
    report.opened(channel.id);
    report.readMessages(channel);
    store.set({ isChannelVisible: true });
    setActiveChannel(channel);
    // Whoever has used a key finds the focus here again. After a tap, a phone would draw a ring around the row.
    if (event.detail > 0) event.currentTarget.blur();
  };
  return (
    <button
      type="button"
      className="group-chat__channel-preview"
      aria-label={`Select Channel: ${title}${unread > 0 ? `, ${unread} unread` : ''}`}
      aria-current={activeChannel === channel}
      onClick={open}
    >
      {image ? (
        <img className="group-chat__channel-list__icon" src={image} alt="Channel icon" />
      ) : (
        <Avatar name={title || channel.lastMessage?.user?.id} size={24} />
      )}
      <span className={classNames('group-chat__channel-name', unread > 0 && 'unread')} dir="auto">
        {title}
      </span>{' '}
      {unread > 0 && <span className="group-chat__badge">{unread}</span>}
    </button>
  );
});

const ChannelGroups = observer(({ channels }: { channels: Channel[] }) => {
  const store = useChatStore();
  // Read from the store once, when the list mounts; from then on the local state drives the
  // rendering and each change is written back.
  const [folded, setFolded] = useState(() => store.getFoldedChannelGroupsState());
  const toggle = (name: string) => {
    // A group that was never touched has no entry and counts as unfolded, so its first click
    // stores `true` and the next one `false`.
    const next = { ...folded, [name]: folded[name] !== true };
    setFolded(next);
    store.setFoldedChannelGroupsState(next);
  };
  return createGroupedAndSortedChannelGroups(channels, store.chatConfig?.channelGroups).map(
    ({ name, hideHeader, channels }) => {
      // A group without a header has no button to unfold it, so a stored fold state is ignored for
      // it.
      const isFolded = !hideHeader && folded[name] === true;
      const className = classNames(
        'group-chat__channel-wrapper__channel',
        isFolded ? 'folded' : 'unfolded',
        hideHeader && 'hiddenHeader',
      );
      // Folded rows stay in the document and are made inert, which keeps them out of reach of
      // focus and clicks.
      return (
        <section key={name} className="group-chat__channel-wrapper__container">
          {!hideHeader && (
            <ChannelGroup
              channels={channels}
              groupName={name}
              isGroupFolded={isFolded}
              onClick={() => toggle(name)}
            />
          )}
          {channels.map(channel => (
            <div key={channel.cid} className={className} inert={isFolded}>
              <ChannelPreviewMessenger channel={channel} />
            </div>
          ))}
        </section>
      );
    },
  );
});

const ChannelList = observer(({ query }: { query: ChannelQuery }) => {
  const { client, activeChannel } = useChat();
  // Tied to the identity of the query: a new query object, even with equal contents, creates a new
  // store and loads from the first page.
  const list = useMemo(() => new ChannelListStore(client, query), [client, query]);
  // `start` returns its own stop function, which React calls on unmount or when the store is
  // replaced.
  useEffect(() => list.start(), [list]);

  // A failed "Load more" ends up here too and hides the rows already loaded. Retrying calls `load`
  // without channels, so it begins at the first page again.
  if (list.status === 'failed') return <ConnectionError onRetry={() => void list.load()} />;
  if (list.status === 'loading') return <LoadingRows />;
  // While a channel is open it covers the list, so the list must not take focus or clicks.
  return (
    <nav className="group-chat__channel-list" aria-label="Channel list" inert={activeChannel !== undefined}>
      <PromoSection />
      {list.channels.length === 0 && <LoadNotice drawing="chat" text="You have no channels currently" />}
      <ChannelGroups channels={list.channels} />
      {list.hasMore && (
        <button
          type="button"
          className="button button--quiet button--wide"
          onClick={() => void list.loadMore()}
        >
          Load more
        </button>
      )}
    </nav>
  );
});

/**
 * The hook runs even while there is no query, since it also opens requested channels and updates
 * badges; only the list waits.
 */
export const ChannelListWrapper = observer(() => {
  const query = useChannelListWrapper();
  return query ? <ChannelList query={query} /> : null;
});
