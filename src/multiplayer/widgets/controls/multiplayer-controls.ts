import { app } from '../../../app/registry';
import type { SCREEN_TYPE } from '../../../config/enumerations';
import { MULTIPLAYER_VIDEO_MUTE_COOLDOWN } from '../../../config/timers';
import { sameId } from '../../../core/data/same-id';
import { createElement } from '../../../core/markup';
import { Scope } from '../../../core/scope';
import { formatForTenThousand } from '../../../core/text/formats';
import { ActionCoolDown } from '../../../core/timing/action-cool-down';
import { ConfirmModal } from '../../../core/ui/dialogs/confirm-modal';
import { stayUnderNewPages } from '../../../core/ui/pages/stay-under-new-pages';
import { partsOf, setShown } from '../../../core/ui/parts';
import { multiplayerManager } from '../../multiplayer-manager';
import type { AudiencePanel } from '../audience/audience-panel';
import { MultiplayerHostModal } from '../host/multiplayer-host-modal';
import { onRoomChange } from '../room-changes';
import { MicrophoneControl } from './microphone-control';
import { multiplayerControls } from './multiplayer-controls.template';
import './multiplayer-controls.css';

export type SessionScreen = 'lobby' | 'story' | 'leaderboard';

export interface ControlsOptions {
  /** The screen that carries the bar. */
  screen: SessionScreen;
  /** The host's dialog leads to it. */
  audiencePanel: AudiencePanel;
  /** Where the volume panel opens first. */
  volumeLevel?: number;
}

/**
 * The round buttons at the bottom of a room's screens; the bar ends with its scope. It raises
 * "opencheerspanel" and "togglelivechat" on `el`. Its screen shows and handles "join", "emoji" and "info".
 */
export class MultiplayerControls {
  readonly el = createElement(multiplayerControls());
  readonly microphone: MicrophoneControl;
  private readonly video = app.Managers.videoBroadcaster;
  private readonly confirm = new ConfirmModal();
  private readonly camButtonAction = new ActionCoolDown(
    () => this.video.muteVideo(),
    MULTIPLAYER_VIDEO_MUTE_COOLDOWN,
  );
  private _hostModal: MultiplayerHostModal | undefined;

  constructor(
    scope: Scope,
    private readonly options: ControlsOptions,
  ) {
    this.microphone = new MicrophoneControl(scope, this.el, options.volumeLevel);
    const taps = {
      host: () => this.openHostModal(),
      cam: () => this.camButtonAction.call(),
      cheer: () => this.el.dispatchEvent(new Event('opencheerspanel')),
      chat: () => this.el.dispatchEvent(new Event('togglelivechat')),
      leave: () => this.leaveMultiplayer(),
    };
    for (const [name, tap] of Object.entries(taps)) scope.listen(this.button(name), 'click', tap);
    onRoomChange(scope, () => this.update());
    scope.add(() => {
      this.close();
      this.camButtonAction._clearTimeout();
      if (this.confirm.isOpen()) this.confirm.close(false, true);
    });
    this.update();
  }

  /** The host's dialog is open. */
  get isOpen() {
    return this._hostModal?.isOpen() ?? false;
  }

  get hasVisibleControl() {
    return [...this.el.querySelectorAll('.mp-control')].some(control => {
      const hidden = control.closest('.removed');
      return !hidden || !this.el.contains(hidden);
    });
  }

  /** "leave", "host", "join", "mic", "cam", "cheer", "chat", "emoji" or "info". */
  button(name: string) {
    return partsOf(this.el)<HTMLButtonElement>(`mp-${name}-button`);
  }

  update() {
    const { screen } = this.options;
    const { host, canBroadcast } = multiplayerManager;
    const shown = {
      host,
      cam: canBroadcast,
      leave: screen === 'leaderboard',
      cheer: !this.shouldHideCheerButton(),
      emoji: screen !== 'lobby',
      chat: screen !== 'lobby' && app.Managers.liveChatManager.isAvailable,
    };
    for (const [name, isShown] of Object.entries(shown)) setShown(this.button(name), isShown);
    this.button('cam').disabled = !this.video.joined;
    this.button('cam').classList.toggle('inactive', this.video.videoMuted);
    partsOf(this.el)('user-heart-amount').textContent = app.hearts.textAs(formatForTenThousand);
    this.microphone.update();
    if (!host) this._hostModal?.close();
  }

  /** Closes the host's dialog, the volume panel and the audio box. */
  close() {
    this._hostModal?.close();
    this.microphone.close();
  }

  /** Participants cheer a host who is a creator; on the leaderboard, the one who hosted the episode. */
  shouldHideCheerButton() {
    const { host, hostId, creatorIds, cheerHost } = multiplayerManager;
    if (this.options.screen !== 'leaderboard') return host || !creatorIds.some(id => sameId(id, hostId));
    return !cheerHost?.isCreator || sameId(cheerHost.id, app.user.id);
  }

  /** Asks, and tells whether the player has left. The leaderboard handles its leave button itself. */
  async leaveMultiplayer(backToScreenType?: SCREEN_TYPE | null) {
    if (multiplayerManager.leaderboardOpen) return true;
    if (this.confirm.isOpen()) return false;
    const backButtonAction = ConfirmModal.backButtonActions.OK;
    if (!(await this.confirm.open('Are you sure you want to leave this session?', { backButtonAction }))) {
      return false;
    }
    this.video.leaveChannel();
    if (backToScreenType) void app.getInstance().exitIntoPointedScreenType(backToScreenType);
    else multiplayerManager.closeRoomScreen();
    return true;
  }

  private async openHostModal() {
    if (this.isOpen || !multiplayerManager.host) return;
    this._hostModal ??= new MultiplayerHostModal(() => this.showAudience());
    const button = this.button('host');
    const lifted = new Scope();
    button.classList.add('is-lifted');
    stayUnderNewPages(button, lifted);
    await this._hostModal.open();
    lifted.end();
    button.classList.remove('is-lifted', 'is-under-page');
  }

  private showAudience() {
    this._hostModal?.close();
    this.options.audiencePanel.toggleAudiencePanel({
      fromHostModal: () => this.openHostModal(),
      button: 'host_controls_modal',
      screen: this.options.screen,
    });
  }
}
