/*
 * Puts the group chat together: it connects, waits until the user is authorized, then shows the
 * channel list and the panel for the open channel. The active channel is held here and shared
 * through `ChatContext`, so the list can set it and the panel can read it. The user goes into the
 * store, not straight to the connecting hook.
 */
import { observer } from 'mobx-react-lite';
import { useCallback, useEffect, useMemo, useState } from 'react';
import { KeyboardWatcher } from '../../package/kit/hooks/keyboard-watcher';
import { LoadingRows } from '../../package/kit/load-states';
import type { ChatUserData } from '../api/chat-store';
import type { Channel } from '../client/channel';
import { ChatContext, useCallbacks, useChatStore } from '../hooks/contexts';
import { useChatConnect } from '../hooks/use-chat-connect';
import { useChatRoot } from '../hooks/use-chat-root';
import { useSearchAndShowMessage } from '../hooks/use-search-and-show-message';
import { ConnectionError } from '../parts';
import { ChannelListWrapper } from './channel-list';
import { ChannelWrapper } from './channel-wrapper';
import './channels.css';

export interface ChatSystemProps {
  userToConnect: ChatUserData;
  showMessageById?: string;
  showChannelById?: string;
}

/** The group chat: the list of channels, and the open one that slides over it. */
export const ChatSystem = observer(({ userToConnect, showMessageById, showChannelById }: ChatSystemProps) => {
  const store = useChatStore();
  const { client, hasFailed } = useChatConnect();
  const onKeyboard = useChatRoot(client);
  const { onChannelChange } = useCallbacks();
  const [activeChannel, openChannel] = useState<Channel>();
  // Every change of the active channel goes through here, so the host hears of closing too, as
  // `undefined`.
  const setActiveChannel = useCallback(
    (channel?: Channel) => {
      openChannel(channel);
      onChannelChange?.(channel?.id);
    },
    [onChannelChange],
  );
  // Memoized because a new object would re-render every reader of the context; it stays undefined
  // until there is a client.
  const container = useMemo(
    () => client && { client, activeChannel, setActiveChannel },
    [client, activeChannel, setActiveChannel],
  );
  useEffect(() => store.set({ currentUserData: { ...userToConnect } }), [store, userToConnect]);
  useSearchAndShowMessage(client, showMessageById, showChannelById);

  // A failure matters only before the chat is ready; once there is a client and an authorized
  // user, the chat stays on screen.
  if (!container || !store.isUserAuthorized) return hasFailed ? <ConnectionError /> : <LoadingRows />;
  return (
    <ChatContext value={container}>
      <div className="chat chat--dark">
        <KeyboardWatcher window={window} onChange={onKeyboard} />
        <ChannelListWrapper />
        <ChannelWrapper />
      </div>
    </ChatContext>
  );
});
