/*
 * Builds a live chat from its settings and hands back the functions that show and remove it. The
 * API object and the store are created once per call and shared by all mounts, so removing the
 * chat from the page leaves both intact. `dispose` is the only record of being mounted: it is set
 * by `mount` and cleared by `unmount`.
 */
import { mountRoot } from '../../package/mount';
import type { Disposer } from '../../package/mount-types';
import { type ChatAddresses, ChatApi } from '../api/chat-api';
import { ChatStore } from '../api/chat-store';
import { LiveChatSystem } from '../channels/live-chat-system';
import { ChatProviders } from '../hooks/chat-providers';
import type { ChatCallbacks } from '../hooks/contexts';
import { LiveChatApi } from './live-chat-api';

const TAG = '[CT][renderLiveChatSystem]';

export interface LiveChatMountOptions {
  container: HTMLElement;
  /** The current channel unless given. */
  showChannelById?: string;
  showMessageById?: string;
  callbacks: ChatCallbacks;
}

/** The live chat: one connection and one store, shown in one place at a time. */
export function renderLiveChatSystem(settings: ChatAddresses & { apiKey: string }) {
  const liveChatApi = new LiveChatApi(settings);
  const chatStore = new ChatStore();
  let dispose: Disposer | undefined;

  // May be called when nothing is mounted; then it only logs.
  function unmount() {
    dispose?.();
    dispose = undefined;
    console.log(`${TAG} unmounted`);
  }

  function mount({ container, callbacks, showChannelById, showMessageById }: LiveChatMountOptions) {
    // A second mount without an unmount replaces the first, so two roots never share the store
    // through this function.
    if (dispose) {
      console.error(`${TAG} already mounted (miss unmount?)`);
      unmount();
    }
    // Both addresses are required; without them nothing is rendered and the caller learns it from
    // `false`.
    if (!settings.assetsPath || !settings.groupChatUrl) {
      console.error(`${TAG} assetsPath or groupChatUrl is not defined`);
      return false;
    }
    dispose = mountRoot(
      container,
      <ChatProviders store={chatStore} api={new ChatApi(settings)} callbacks={callbacks}>
        <LiveChatSystem
          chatClient={liveChatApi.chatClient}
          showMessageById={showMessageById}
          showChannelById={showChannelById ?? liveChatApi.chatChannel?.id}
        />
      </ChatProviders>,
    ).unmount;
    console.log(`${TAG} mounted`);
    return true;
  }

  return { mount, unmount, liveChatApi, chatStore };
}
