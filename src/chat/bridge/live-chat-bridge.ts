import { log } from '../../core/log';
import { sleep } from '../../core/timing/waits';
import { CHAT_SETTINGS } from '../api/chat-api';
import { ChatChannelLayout } from '../api/tables';
import { currentChatUser } from '../host/current-chat-user';
import type { LiveChatSettings } from './live-chat-manager';
import { type LiveChatMountOptions, renderLiveChatSystem } from './render-live-chat-system';

const TAG = '[LiveChatManager]';
const WINDOW_SLIDE_MS = 500;

const SETTINGS = [
  'channelLayout',
  'hideChatInputComponent',
  'keyboardFooterOffset',
  'willCheersButtonVisible',
  'willMessageInputFocused',
] as const;

const EventId = {
  LiveChatConnected: 'live_chat_connected',
  LiveChatDisconnected: 'live_chat_disconnected',
  LiveChatChannelConnected: 'live_chat_channel_connected',
  LiveChatChannelDisconnected: 'live_chat_channel_disconnected',
  LiveChatWindowHidden: 'live_chat_window_hidden',
  LiveChatWindowShown: 'live_chat_window_shown',
  LiveChatMounted: 'live_chat_mounted',
  LiveChatUnmounted: 'live_chat_unmounted',
} as const;

const dispatchEvent = (name: string, detail?: object) =>
  window.dispatchEvent(new CustomEvent(name, { detail }));
const flow = (step: string) => log.flow(`${TAG} ${step}`);

/** The work behind `LiveChatManager`, kept out of the first screen's script. */
export class LiveChatBridge {
  readonly EventId = EventId;
  private readonly system = renderLiveChatSystem(CHAT_SETTINGS);
  private readonly api = this.system.liveChatApi;
  private readonly store = this.system.chatStore;

  /** From here on the manager's properties are those of the chat. */
  constructor(manager: LiveChatSettings) {
    const { api, store } = this;
    for (const name of SETTINGS) {
      const set = (value: unknown) => {
        flow(`${name} = ${value}`);
        Object.assign(store, { [name]: value });
      };
      if (manager[name] !== undefined) set(manager[name]);
      Object.defineProperty(manager, name, { get: () => store[name], set });
    }
    Object.defineProperties(manager, {
      isConnected: { get: () => api.isConnected },
      isChannelConnected: { get: () => api.chatChannel !== undefined },
      isLiveChatWindowOpened: { get: () => store.isChannelVisible },
      EventId: { value: EventId },
    });
    for (const name of ['multiplayer_shut_down', 'multiplayer_disconnected'])
      window.addEventListener(name, () => void this.disconnect());
  }

  connect() {
    flow('connect() start');
    return this.api.connect(currentChatUser());
  }

  /** The room waits no longer: a connection that is still on its way is given up. */
  endAttempt() {
    this.api.giveUpConnecting();
    const { id, name, avatarURL } = currentChatUser();
    dispatchEvent(EventId.LiveChatConnected, { connectUserData: { id, name, avatarURL } });
    flow('connect() end');
  }

  async disconnect() {
    flow('disconnect() start');
    this.unmountReact();
    const hadChannel = this.api.chatChannel !== undefined;
    this.store.clearMessageToShow();
    await this.api.disconnect().catch(error => log.error(`${TAG} disconnect() error: `, error));
    if (hadChannel) dispatchEvent(EventId.LiveChatChannelDisconnected);
    dispatchEvent(EventId.LiveChatDisconnected);
    flow('disconnect() end');
  }

  async enterChannel(channelId: string) {
    if (!channelId) return flow('async enterChannel() channelId is empty. end');
    flow('async enterChannel() start');
    const former = this.api.chatChannel;
    try {
      await this.api.enterChannel(channelId);
    } catch (error) {
      return log.error(`${TAG} async enterChannel(). end. error: `, error);
    }
    const channel = this.api.chatChannel;
    if (former && former !== channel) dispatchEvent(EventId.LiveChatChannelDisconnected);
    if (!channel) return flow('async enterChannel() channel is not connected. end');
    this.store.channelToShow = { id: channel.id, type: channel.type };
    dispatchEvent(EventId.LiveChatChannelConnected, { channelId });
    flow('async enterChannel() end');
  }

  initOnMount() {
    flow('initOnMount()');
    Object.assign(this.store, {
      channelLayout: ChatChannelLayout.Small,
      hideChatInputComponent: true,
      keyboardFooterOffset: '0px',
    });
  }

  mountReact(options: LiveChatMountOptions) {
    flow('mountReact()');
    const isMounted = this.system.mount(options);
    if (!isMounted) log.error(`${TAG} mountReact: failed to mount`);
    dispatchEvent(EventId.LiveChatMounted, { isMounted, container: options.container });
    return isMounted;
  }

  unmountReact() {
    flow('unmountReact()');
    this.system.unmount();
    dispatchEvent(EventId.LiveChatUnmounted);
  }

  async setWindowShown(isShown: boolean) {
    flow(isShown ? 'showLiveChatWindow()' : 'hideLiveChatWindow()');
    this.store.isChannelVisible = isShown;
    await sleep(WINDOW_SLIDE_MS);
    dispatchEvent(isShown ? EventId.LiveChatWindowShown : EventId.LiveChatWindowHidden);
  }
}
