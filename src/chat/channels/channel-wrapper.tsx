/*
 * Shows the active channel in a panel over the channel list, together with whatever is open on top
 * of it: a thread, the member panel, a message menu or the edit dialog. `ChannelWrapper` decides
 * whether there is a channel to show and gives it a session; `OpenChannel` reads that session and
 * lays out the parts. Going back clears both the visible flag in the store and the active channel
 * in the chat context.
 */
import { observer } from 'mobx-react-lite';
import { type CSSProperties, useEffect } from 'react';
import { classNames } from '../../package/kit/utilities/class-names';
import { writeToLog } from '../api/utilities';
import { EditDialog } from '../composer/edit-dialog';
import { MessageInputWrapper } from '../composer/message-input';
import { useChat, useChatStore, useSession } from '../hooks/contexts';
import { useDelayRendering } from '../hooks/use-delay-rendering';
import { useSwipe } from '../hooks/use-gestures';
import { useLayer } from '../hooks/use-layer';
import { MessageList } from '../messages/message-list';
import { MessageOptionMenu } from '../messages/message-option-menu';
import { Thread } from '../messages/thread';
import { ChannelContainer } from './channel-container';
import { ChannelHeader } from './channel-header';
import { ChannelSidePanel } from './channel-side-panel';

const OpenChannel = observer(({ onBack }: { onBack(): void }) => {
  const store = useChatStore();
  const { list, thread, menuMessage, editedMessage } = useSession();
  // The layer, the swipe and the header's back button all end in the same `onBack`.
  const layer = useLayer(onBack);
  const swipe = useSwipe({
    right({ target, currentTarget }) {
      writeToLog('swiped right', target, currentTarget);
      onBack();
    },
  });
  // The listener sits on the whole document, so it must go when the channel closes, or the system
  // menu would stay blocked elsewhere.
  useEffect(() => {
    // A long press opens the message's menu, never the system's; a text field keeps "Paste".
    const cancel = (event: Event) => event.target instanceof HTMLTextAreaElement || event.preventDefault();
    document.addEventListener('contextmenu', cancel);
    // The details flag lives in the store and would outlast this channel; without the reset the
    // next one would open with its member panel showing.
    return () => {
      document.removeEventListener('contextmenu', cancel);
      store.set({ isChannelDetailVisible: false });
    };
  }, [store]);
  const showMembers = () => {
    store.set({ isChannelDetailVisible: true });
  };

  // The window under a thread stays mounted but inert, so it keeps its state while the thread is
  // used. The keys on the thread and the menu make a different parent or message start afresh
  // instead of inheriting the former one's state.
  return (
    <div ref={layer} className="group-chat__channel-swipe-area" {...swipe}>
      <div className="group-chat__window" inert={thread !== undefined}>
        <ChannelHeader onBackButtonClick={onBack} onMembersButtonClick={showMembers} />
        <MessageList list={list} />
        <MessageInputWrapper sendKey="ctrl-enter" />
      </div>
      {thread && <Thread key={thread.parent?.id} thread={thread} />}
      {store.isChannelDetailVisible && <ChannelSidePanel />}
      {menuMessage && <MessageOptionMenu key={menuMessage.id} message={menuMessage} />}
      {editedMessage && <EditDialog message={editedMessage} />}
    </div>
  );
});

/** The panel that slides over the list with the open group channel. */
export const ChannelWrapper = observer(() => {
  const store = useChatStore();
  const { activeChannel: channel, setActiveChannel } = useChat();
  // This delayed value only switches the `visible` class; whether the channel is rendered depends
  // on the store's flag itself.
  const { isVisible } = useDelayRendering(store.isChannelVisible);
  useEffect(() => {
    store.set({ keyboardFooterOffset: '3rem' });
  }, [store]);
  // The counterpart of opening a row in the list: both values are undone, and clearing the active
  // channel also makes the list usable again.
  const handleBackButtonClick = () => {
    store.set({ isChannelVisible: false });
    setActiveChannel(undefined);
  };

  if (!store.channelListParams) return null;
  // Hands the keyboard's height to the stylesheet as a custom property; the cast is needed because
  // `CSSProperties` has no such key.
  const style = { '--keyboard-offset': `${store.keyboardHeight}px` } as CSSProperties;
  return (
    <div className={classNames('group-chat__channel-wrapper', isVisible && 'visible')}>
      <div
        className={classNames(
          'group-chat__channel-keyboard-height-wrapper',
          store.keyboardVisibility.platform,
        )}
        style={style}
      >
        {store.isChannelVisible && channel && (
          <ChannelContainer key={channel.cid} channel={channel}>
            <OpenChannel onBack={handleBackButtonClick} />
          </ChannelContainer>
        )}
      </div>
    </div>
  );
});
