/*
 * Lays one channel's messages and input over another screen, in a size that the user can switch.
 * The client arrives already connected, and the channel is either the one the store asks for or
 * the one found by the search hook. Layout, visibility and keyboard height come from the chat
 * store, so code outside this root can change them. `LiveChannelWrapper` opens the session that
 * `LiveWindow` then reads.
 */
import { observer } from 'mobx-react-lite';
import type { CSSProperties } from 'react';
import { KeyboardWatcher } from '../../package/kit/hooks/keyboard-watcher';
import { classNames } from '../../package/kit/utilities/class-names';
import { ChatChannelLayout } from '../api/tables';
import type { Channel } from '../client/channel';
import type { ChatClient } from '../client/chat-client';
import { MessageInputWrapper } from '../composer/message-input';
import { useCallbacks, useChatStore, useSession } from '../hooks/contexts';
import { useChatRoot } from '../hooks/use-chat-root';
import { useDelayRendering } from '../hooks/use-delay-rendering';
import { useSearchAndShowMessage } from '../hooks/use-search-and-show-message';
import { ChatIcon } from '../icons';
import { MessageList } from '../messages/message-list';
import { ChannelContainer } from './channel-container';
import './live-chat.css';

interface LayoutSelectorProps {
  value: ChatChannelLayout;
  onChange(layout: ChatChannelLayout): void;
}

function ChannelListLayoutSelector({ value, onChange }: LayoutSelectorProps) {
  // Full screen and medium both count as grown and shrink to small; any other layout grows to
  // medium. The button therefore leaves full screen but never enters it.
  const isGrown = value === ChatChannelLayout.FullScreen || value === ChatChannelLayout.Medium;
  return (
    <div className={`live-chat__channel-layout-menu ${value}`}>
      <button
        type="button"
        className={`live-chat__channel-layout-menu__button ${value}`}
        aria-label={isGrown ? 'Shrink the chat' : 'Enlarge the chat'}
        onClick={() => onChange(isGrown ? ChatChannelLayout.Small : ChatChannelLayout.Medium)}
      >
        <ChatIcon name="back" />
      </button>
    </div>
  );
}

/**
 * Takes its list from the session context, so it works only inside a `ChannelContainer`.
 */
const LiveWindow = observer(() => (
  <>
    <MessageList list={useSession().list} />
    <MessageInputWrapper sendKey="any-enter" focus={useChatStore().willMessageInputFocused} />
  </>
));

const LiveChannelWrapper = observer(({ channel }: { channel?: Channel }) => {
  const store = useChatStore();
  const { onChannelLayoutChange } = useCallbacks();
  // Two separate answers: `isVisible` sets the class and whether the panel can be used, while
  // `isVisibleChildrenElement` decides whether the channel is mounted at all, and with it the
  // session.
  const { isVisible, isVisibleChildrenElement } = useDelayRendering(store.isChannelVisible);
  // The store is changed first, so a host that reads it in the callback already finds the new
  // layout.
  const changeLayout = (layout: ChatChannelLayout) => {
    store.set({ channelLayout: layout });
    onChannelLayoutChange?.(layout);
  };

  if (!store.channelListParams) return null;
  // The frame is rendered even without a channel, but it is inert while hidden so that invisible
  // controls can't take focus from the screen below.
  return (
    <div
      className={classNames('chat chat--live group-chat__live-channel-wrapper', isVisible && 'visible')}
      inert={!isVisible}
    >
      {channel && isVisibleChildrenElement && (
        <ChannelContainer key={channel.cid} channel={channel}>
          <LiveWindow />
        </ChannelContainer>
      )}
      <ChannelListLayoutSelector
        value={store.channelLayout ?? ChatChannelLayout.Medium}
        onChange={changeLayout}
      />
      <div
        className={classNames('live-chat-system__keyboard-background', store.keyboardVisibility.platform)}
      />
    </div>
  );
});

interface LiveChatSystemProps {
  /** Connected by `LiveChat`, whose connection outlives this root. */
  chatClient: ChatClient;
  showMessageById?: string;
  showChannelById?: string;
}

/** A room's chat, laid over its lobby, story or leaderboard. */
export const LiveChatSystem = observer(
  ({ chatClient, showMessageById, showChannelById }: LiveChatSystemProps) => {
    // All hooks come before the check for a user, since React needs them in the same order on each
    // render.
    const store = useChatStore();
    const onKeyboard = useChatRoot(chatClient);
    const found = useSearchAndShowMessage(chatClient, showMessageById, showChannelById);
    if (!chatClient.user) {
      console.debug('[CT][LiveChatSystem] chatClient or chatClient.user is not defined');
      return null;
    }
    console.debug('[CT][LiveChatSystem] render');
    // A jump to a message clears `channelToShow`; the channel that was found stays.
    const wanted = store.channelToShow;
    // With `{ type: 'livestream', id: 'a' }` in the store the client is asked for that channel;
    // with nothing there, the search result is used, which may still be undefined.
    const channel = wanted ? chatClient.channel(wanted.type, wanted.id) : found.channel;
    // The layout button uses the same fallback; if the two differed, the size on screen and the
    // button's direction would disagree before a layout is chosen.
    const layout = store.channelLayout ?? ChatChannelLayout.Medium;
    return (
      <div
        className={classNames('live-chat-system', layout, store.keyboardVisibility.platform)}
        style={{ '--keyboard-offset': `${store.keyboardHeight}px` } as CSSProperties}
      >
        <KeyboardWatcher window={window} onChange={onKeyboard} />
        <LiveChannelWrapper channel={channel} />
      </div>
    );
  },
);
