/*
 * Builds the lobby's sliding panels and its chat for one scope, and joins the footer's buttons to
 * them. A tap runs a handler here, which hides or shows the footer's row and then opens or closes
 * a panel. The emoji and settings panels report their dismissal through callbacks given to their
 * constructors, so that the row comes back. The lobby's markup must already be in the screen,
 * because the constructor looks up its parts at once.
 */
import type { Scope } from '../../core/scope';
import { swipeInit } from '../../core/touch/swipes';
import { partsOf } from '../../core/ui/parts';
import { AudiencePanel } from '../../multiplayer/widgets/audience/audience-panel';
import { ChatWindow } from '../../multiplayer/widgets/chat-window';
import { MultiplayerControls } from '../../multiplayer/widgets/controls/multiplayer-controls';
import { EmojiPanel } from '../../multiplayer/widgets/emoji-panel';
import { SlidingPanel } from '../../multiplayer/widgets/sliding-panel';
import { InvitePanel } from './invite-panel';
import { settingsPanel } from './lobby.template';

/** After a tap on a control the settings panel takes no other for this long. */
const SETTINGS_REST_MS = 500;

/** What slides up over the lobby, and the chat. They take turns with the footer's row of buttons. */
export class LobbyPanels {
  readonly audience: AudiencePanel;
  readonly controls: MultiplayerControls;
  readonly emojis: EmojiPanel;
  readonly invite: InvitePanel;
  readonly chat: ChatWindow;
  readonly settings: SlidingPanel;
  private readonly bottomRow: HTMLElement;

  constructor(scope: Scope, screen: HTMLElement, shareId: string | number, onCheersClick: () => void) {
    const part = partsOf(screen);
    this.bottomRow = part('lobby-footer-bottom-row');
    this.audience = new AudiencePanel(scope);
    this.controls = new MultiplayerControls(scope, { screen: 'lobby', audiencePanel: this.audience });
    this.invite = new InvitePanel(scope, shareId);
    this.chat = new ChatWindow(scope, {
      container: part('lobby-live-chat-container'),
      onGrow: isGrown => this.collapseBottomRow(isGrown),
      onCheersClick,
    });
    // However the panel is left, the row returns; the chat, which the emoji button had hidden,
    // returns only after a tap on the panel's button.
    this.emojis = new EmojiPanel(scope, by => {
      this.emojis.close(() => by === 'button' && this.chat.show());
      this.collapseBottomRow(false);
    });
    this.settings = new SlidingPanel(scope, settingsPanel(), () => this.closeSettings());
    this.settings.el.append(this.controls.el);
    // Must come before the taps below: the settings' close button is looked up in the screen, and
    // it gets there only with this panel.
    screen.append(this.emojis.el, this.settings.el, this.invite.el, this.audience.el);

    const onTap = (className: string, tap: () => unknown) => scope.listen(part(className), 'click', tap);
    onTap('lobby-chat-button', () => this.chat.toggleLiveChatWindow());
    onTap('lobby-emoji-button', async () => {
      // At once: a tap on another of its buttons would open a second panel.
      this.collapseBottomRow(true);
      await this.chat.hide();
      this.emojis.open();
    });
    onTap('lobby-settings-button', () => {
      this.toggleSettingsContainer(true);
      void this.chat.hide();
    });
    onTap('settings-container-close-button', () => this.closeSettings());
    swipeInit(scope, this.settings.el, {
      // While the microphone's volume is open the swipe is ignored, so a drag there doesn't shut
      // the settings around it.
      swipedown: () => this.controls.microphone.isVolumeOpen || this.toggleSettingsContainer(false),
    });
    scope.listen(this.controls.el, 'opencheerspanel', onCheersClick);
    scope.listen(this.controls.el, 'click', ({ target }) => {
      // A click in the gaps between the controls has no such ancestor and starts no rest.
      if (!target.closest('.mp-control')) return;
      this.settings.el.classList.add('is-resting');
      scope.after(SETTINGS_REST_MS, () => this.settings.el.classList.remove('is-resting'));
    });
  }

  closeSettings() {
    // The view calls this on each update of a player without visible controls; without the check
    // each of those would bring up the chat.
    if (!this.settings.isOpen) return;
    void this.chat.show();
    this.toggleSettingsContainer(false);
  }

  onClickStoryCount() {
    if (this.chat.isOpen) this.chat.toggleLiveChatWindow(false);
    this.audience.toggleAudiencePanel({ button: 'player_count', screen: 'lobby' });
  }

  private toggleSettingsContainer(show: boolean) {
    // Runs on opening as well as closing, so the settings start without a volume panel left over
    // from before.
    this.controls.microphone.close();
    this.collapseBottomRow(show);
    if (show) this.settings.open();
    else this.settings.close();
  }

  private collapseBottomRow(isCollapsed: boolean) {
    this.bottomRow.classList.toggle('invisible', isCollapsed);
  }
}
