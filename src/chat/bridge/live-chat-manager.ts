import { addTimeout } from '../../core/timing/waits';
import type { LiveChatBridge } from './live-chat-bridge';
import type { LiveChatMountOptions } from './render-live-chat-system';

declare module '../../app/registry' {
  interface Managers {
    liveChatManager: LiveChatManager;
  }
}

/** The settings of the chat's window. They can be set at any time; the bridge ties them to the chat's store. */
export interface LiveChatSettings {
  channelLayout?: string;
  hideChatInputComponent?: boolean;
  keyboardFooterOffset?: string;
  willCheersButtonVisible?: boolean;
  willMessageInputFocused?: boolean;
}

/** The chat of the player's room. Its code loads with the first `connect`; until then there is nothing to show. */
export class LiveChatManager implements LiveChatSettings {
  declare channelLayout?: string;
  declare hideChatInputComponent?: boolean;
  declare keyboardFooterOffset?: string;
  declare willCheersButtonVisible?: boolean;
  declare willMessageInputFocused?: boolean;
  declare readonly isConnected?: boolean;
  declare readonly isChannelConnected?: boolean;
  declare readonly isLiveChatWindowOpened?: boolean;
  declare readonly EventId?: LiveChatBridge['EventId'];
  private bridge?: LiveChatBridge;

  /** Never fails, and takes 6 s at most: ask `isConnected`. */
  async connect() {
    const connect = async () => {
      const { LiveChatBridge } = await import('./live-chat-bridge');
      this.bridge ??= new LiveChatBridge(this);
      if (!isOver) await this.bridge.connect();
    };
    let isOver = false;
    await addTimeout(connect(), 6000).catch(error =>
      console.error('[LiveChatManager] connect() error: ', error),
    );
    isOver = true;
    this.bridge?.endAttempt();
  }

  disconnect() {
    return this.bridge?.disconnect();
  }

  enterChannel(channelId: string) {
    return this.bridge?.enterChannel(channelId);
  }

  initOnMount() {
    this.bridge?.initOnMount();
  }

  mountReact(options: LiveChatMountOptions) {
    return this.bridge?.mountReact(options) ?? false;
  }

  unmountReact() {
    this.bridge?.unmountReact();
  }

  showLiveChatWindow() {
    return this.bridge?.setWindowShown(true);
  }

  hideLiveChatWindow() {
    return this.bridge?.setWindowShown(false);
  }
}
