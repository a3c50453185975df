import { app } from '../../app/registry';
import { NETWORK_FAILURE } from '../../config/texts';
import { log } from '../../core/log';
import type { Scope } from '../../core/scope';
import { askUntilAnswered } from '../../core/timing/ask-until-answered';
import { takeBackButton } from '../../core/ui/back-button';
import { showNotice } from '../../core/ui/dialogs/notification-modal';
import { ChatFailure } from '../../platform/ports/chat-port';

export interface PlayerProfileWithContext {
  norvanId: string;
  channelId: string;
}

export interface ChatWindowOptions {
  container: HTMLElement;
  /** The grown chat and its input take the place of the screen's bottom row. */
  onGrow(isGrown: boolean): void;
  onCheersClick(): void;
}

export function openPlayerProfileWithContext({ norvanId, channelId }: PlayerProfileWithContext) {
  if (/^[\da-f]{32}$/.test(norvanId.replaceAll('-', ''))) {
    app.viewPlayerProfile(null, null, norvanId, channelId);
  } else {
    log.warn('[LiveChat] That is no account id:', norvanId);
  }
}

/** The room's live chat on one screen: where it is mounted, and how large. */
export class ChatWindow {
  /** The chat shows in one place at a time. */
  private static holder: ChatWindow | undefined;
  private readonly chat = app.Managers.liveChatManager;
  private removeBackHook = () => {};
  private showsCheersButton = false;

  constructor(
    private readonly scope: Scope,
    private readonly options: ChatWindowOptions,
  ) {}

  get isAvailable() {
    return this.chat.isAvailable;
  }

  get isChannelConnected() {
    return this.chat.isChannelConnected ?? false;
  }

  get isOpen() {
    return this.chat.isLiveChatWindowOpened ?? false;
  }

  /** `screen` tags the log line. A chat that isn't there yet is tried again until it is; it goes with the scope. */
  mount(screen: string, showsCheersButton: boolean) {
    const { chat, scope } = this;
    if (scope.isEnded || !this.isAvailable) return;
    this.showsCheersButton = showsCheersButton;
    if (chat.isConnected) return this.place();
    log.error(`[${screen}] LiveChatManager is not connected`);
    scope.listen(window, 'live_chat_connected', () => this.place());
    void askUntilAnswered(scope, () => this.connect());
  }

  async show() {
    if (this.holdsChat) await this.chat.showLiveChatWindow();
  }

  async hide() {
    if (this.holdsChat) await this.chat.hideLiveChatWindow();
  }

  /** Each write draws the chat anew. */
  setCheersButton(isShown: boolean) {
    this.showsCheersButton = isShown;
    if (this.chat.willCheersButtonVisible !== isShown) this.chat.willCheersButtonVisible = isShown;
  }

  /** Without an argument a small or hidden chat grows, and any other shrinks. */
  async toggleLiveChatWindow(grow?: boolean) {
    const { chat } = this;
    // Without a chat, growing would hide the screen's buttons for good.
    if (!this.holdsChat) {
      if (grow !== undefined) return;
      await chat.connect();
      if (this.scope.isEnded) return;
      if (!this.holdsChat) return showNotice(NETWORK_FAILURE);
    }
    const isGrown = grow ?? ['small-layout', 'hidden-layout'].includes(chat.channelLayout ?? '');
    chat.channelLayout = isGrown ? 'medium-layout' : 'small-layout';
    this.setGrown(isGrown);
  }

  private async connect() {
    await this.chat.connect();
    if (!this.chat.isConnected) throw new ChatFailure(0);
  }

  private place() {
    const { chat, scope } = this;
    if (!chat.isConnected || ChatWindow.holder === this) return;
    // The leaderboard takes the chat from the story below it.
    ChatWindow.holder?.unmount();
    chat.initOnMount();
    this.setCheersButton(this.showsCheersButton);
    ChatWindow.holder = this;
    scope.add(() => this.unmount());
    const isMounted = chat.mountReact({
      container: this.options.container,
      callbacks: {
        onChannelLayoutChange: layout => this.onChannelLayoutChange(layout),
        openPlayerProfileWithContext,
        reportMessage: message => app.reportMenus.openLivestreamMenu('chat', message),
        onCheersClick: this.options.onCheersClick,
      },
    });
    if (isMounted) void this.show();
  }

  private get holdsChat() {
    return ChatWindow.holder === this && this.chat.isConnected;
  }

  private unmount() {
    if (ChatWindow.holder !== this) return;
    ChatWindow.holder = undefined;
    this.removeBackHook();
    void this.chat.hideLiveChatWindow();
    this.chat.unmountReact();
    this.options.onGrow(false);
  }

  private onChannelLayoutChange(layout: string) {
    if (layout === 'medium-layout') this.setGrown(true);
    if (layout === 'small-layout' || layout === 'hidden-layout') this.setGrown(false);
  }

  private setGrown(isGrown: boolean) {
    this.chat.hideChatInputComponent = !isGrown;
    this.options.onGrow(isGrown);
    this.removeBackHook();
    if (!isGrown) return;
    this.removeBackHook = takeBackButton(() => {
      this.removeBackHook();
      this.toggleLiveChatWindow(false);
    });
  }
}
