/*
 * Mounts the chat system into the caller's container and returns the function that `mountScreen`
 * gives for disposing of it. Each call makes its own `ChatStore`, so two mounts don't share one.
 * Options that aren't picked out by name go on to `ChatSystem` as its props.
 */
import { mountScreen } from '../../package/mount';
import type { MountOptions } from '../../package/mount-types';
import { type ChatAddresses, ChatApi } from '../api/chat-api';
import { ChatStore } from '../api/chat-store';
import { writeToLog } from '../api/utilities';
import { ChatSystem, type ChatSystemProps } from '../channels/chat-system';
import { ChatProviders } from '../hooks/chat-providers';
import type { ChatCallbacks } from '../hooks/contexts';

type Options = MountOptions<ChatAddresses & ChatSystemProps & { callbacks: ChatCallbacks }>;

export function renderChatSystemScreen({
  container,
  callbacks,
  groupChatUrl,
  assetsPath,
  ...props
}: Options) {
  const dispose = mountScreen(
    container,
    <ChatProviders
      store={new ChatStore()}
      api={new ChatApi({ groupChatUrl, assetsPath })}
      callbacks={callbacks}
    >
      <ChatSystem {...props} />
    </ChatProviders>,
  );
  writeToLog('renderChatSystemScreen', props.showMessageById, props.showChannelById);
  return dispose;
}
