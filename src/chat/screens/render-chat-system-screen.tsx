/*
 * Mounts the chat's React tree into a container, inside the providers that give it a store and the
 * callbacks, and returns the function that takes it down again. Each call makes a new `ChatStore`,
 * so two showings never share an instance.
 */
import { mountScreen } from '../../package/mount';
import type { MountOptions } from '../../package/mount-types';
import { ChatStore } from '../api/chat-store';
import { writeToLog } from '../api/utilities';
import { ChatSystem, type ChatSystemProps } from '../channels/chat-system';
import { ChatProviders } from '../hooks/chat-providers';
import type { ChatCallbacks } from '../hooks/contexts';

type Options = MountOptions<ChatSystemProps & { callbacks: ChatCallbacks }>;

export function renderChatSystemScreen({ container, callbacks, ...props }: Options) {
  const dispose = mountScreen(
    container,
    <ChatProviders store={new ChatStore()} callbacks={callbacks}>
      <ChatSystem {...props} />
    </ChatProviders>,
  );
  writeToLog('renderChatSystemScreen', props.showMessageById, props.showChannelById);
  return dispose;
}
