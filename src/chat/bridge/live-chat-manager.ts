import type { User } from '../../account/player/user';
import { Latest } from '../../core/latest';
import { log } from '../../core/log';
import { sleep, waitAtMost } from '../../core/timing/waits';
import { platform } from '../../platform/platform';
import type { ChatStore } from '../api/chat-store';
import type { LiveChat, LiveChatMountOptions } from './live-chat';

declare module '../../app/registry' {
  interface Managers {
    liveChatManager: LiveChatManager;
  }
}

type LiveChatEvent = LiveChatManager['EventId'][keyof LiveChatManager['EventId']];

declare global {
  interface WindowEventMap extends Record<LiveChatEvent, CustomEvent> {}
}

const TAG = '[LiveChatManager]';
const CONNECT_PATIENCE = 6000;
const WINDOW_SLIDE_MS = 500;

/** The chat of the player's room. Its code loads with the first `connect`; until then there is nothing to show. */
export class LiveChatManager {
  /** The window events that tell the app what has become of the chat. */
  readonly EventId = {
    LiveChatConnected: 'live_chat_connected',
    LiveChatDisconnected: 'live_chat_disconnected',
    LiveChatChannelConnected: 'live_chat_channel_connected',
    LiveChatChannelDisconnected: 'live_chat_channel_disconnected',
    LiveChatWindowHidden: 'live_chat_window_hidden',
    LiveChatWindowShown: 'live_chat_window_shown',
    LiveChatMounted: 'live_chat_mounted',
    LiveChatUnmounted: 'live_chat_unmounted',
  } as const;
  private chat?: LiveChat;
  private readonly attempts = new Latest();
  private connecting: Promise<void> | undefined;
  /** The room's channel; a chat that is late enters it when it comes. */
  private channelId = '';

  constructor(private readonly player: () => User) {
    for (const name of ['multiplayer_shut_down', 'multiplayer_disconnected'])
      window.addEventListener(name, () => this.disconnect());
  }

  /** Without the hosted chat's port rooms have no chat. */
  get isAvailable() {
    return platform.connectChat !== undefined;
  }

  get isConnected() {
    return this.chat?.client.user !== undefined;
  }

  get isChannelConnected() {
    return this.chat?.channel !== undefined;
  }

  get isLiveChatWindowOpened() {
    return this.chat?.store.isChannelVisible ?? false;
  }

  get channelLayout() {
    return this.chat?.store.channelLayout;
  }

  set channelLayout(channelLayout) {
    this.set({ channelLayout });
  }

  get hideChatInputComponent() {
    return this.chat?.store.hideChatInputComponent ?? false;
  }

  set hideChatInputComponent(hideChatInputComponent) {
    this.set({ hideChatInputComponent });
  }

  get keyboardFooterOffset() {
    return this.chat?.store.keyboardFooterOffset ?? '0px';
  }

  set keyboardFooterOffset(keyboardFooterOffset) {
    this.set({ keyboardFooterOffset });
  }

  get willCheersButtonVisible() {
    return this.chat?.store.willCheersButtonVisible ?? false;
  }

  set willCheersButtonVisible(willCheersButtonVisible) {
    this.set({ willCheersButtonVisible });
  }

  get willMessageInputFocused() {
    return this.chat?.store.willMessageInputFocused ?? false;
  }

  set willMessageInputFocused(willMessageInputFocused) {
    this.set({ willMessageInputFocused });
  }

  /** Never fails, and takes 6 s at most: ask `isConnected`. A chat that takes longer comes later. */
  async connect() {
    if (!this.isAvailable) return;
    log.flow(`${TAG} connect()`);
    this.connecting ??= this.open();
    await waitAtMost(this.connecting, CONNECT_PATIENCE);
  }

  disconnect() {
    const { isChannelConnected } = this;
    this.attempts.cancel();
    this.connecting = undefined;
    this.channelId = '';
    this.unmountReact();
    // The room must be left also when the chat's service objects.
    try {
      this.chat?.disconnect();
    } catch (error) {
      log.error(`${TAG} disconnect() error: `, error);
    }
    if (isChannelConnected) this.dispatchEvent(this.EventId.LiveChatChannelDisconnected);
    this.dispatchEvent(this.EventId.LiveChatDisconnected);
  }

  enterChannel(channelId: string) {
    this.channelId = channelId;
    if (!channelId || !this.isConnected) return log.flow(`${TAG} enterChannel() has no channel`);
    this.chat?.enterChannel(channelId);
    this.dispatchEvent(this.EventId.LiveChatChannelConnected, { channelId });
  }

  /** The room has taken the player back, and their place in its channel was lost meanwhile. */
  returnToChannel() {
    this.chat?.client.recover();
  }

  initOnMount() {
    this.set({ channelLayout: 'small-layout', hideChatInputComponent: true, keyboardFooterOffset: '0px' });
  }

  mountReact(options: LiveChatMountOptions) {
    this.chat?.mount(options);
    const isMounted = this.chat !== undefined;
    this.dispatchEvent(this.EventId.LiveChatMounted, { isMounted, container: options.container });
    return isMounted;
  }

  unmountReact() {
    this.chat?.unmount();
    this.dispatchEvent(this.EventId.LiveChatUnmounted);
  }

  async showLiveChatWindow() {
    this.set({ isChannelVisible: true });
    await sleep(WINDOW_SLIDE_MS);
    this.dispatchEvent(this.EventId.LiveChatWindowShown);
  }

  async hideLiveChatWindow() {
    this.set({ isChannelVisible: false });
    await sleep(WINDOW_SLIDE_MS);
    this.dispatchEvent(this.EventId.LiveChatWindowHidden);
  }

  dispatchEvent(name: LiveChatEvent, detail?: object) {
    log.flow(`${TAG} ${name}`);
    window.dispatchEvent(new CustomEvent(name, { detail }));
  }

  private async open() {
    const attempt = this.attempts.start();
    try {
      const { LiveChat } = await import('./live-chat');
      this.chat ??= new LiveChat();
      await this.chat.connect(this.player(), attempt);
    } catch (error) {
      console.error(`${TAG} connect() error: `, error);
    }
    if (attempt.isStale) return;
    this.connecting = undefined;
    const { norvanId: id, name, userData } = this.player();
    const connectUserData = { id, name, avatarURL: userData.avatarURL };
    this.dispatchEvent(this.EventId.LiveChatConnected, { connectUserData });
    if (!this.isChannelConnected) this.enterChannel(this.channelId);
  }

  private set(settings: Partial<ChatStore>) {
    log.flow(TAG, settings);
    this.chat?.store.set(settings);
  }
}
