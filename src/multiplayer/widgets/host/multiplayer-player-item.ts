/*
 * Draws one participant as a row with controls for role, microphone, camera and further actions,
 * and turns the host's taps into commands. `update` stores the participant and derives every
 * control's look from that participant, the room manager and the local video state. The click
 * handlers read the stored participant later, so `update` must have run before a tap. Commands go
 * to the manager or the server, and their effect shows when the list calls `update` again.
 */
import { app } from '../../../app/registry';
import { CameraPermission } from '../../../config/enumerations';
import { DEFAULT_VOLUME_LEVEL } from '../../../config/limits';
import { createElement, html } from '../../../core/markup';
import { ConfirmModal } from '../../../core/ui/dialogs/confirm-modal';
import { showNotice } from '../../../core/ui/dialogs/notification-modal';
import { portrait } from '../../../core/ui/framed-picture';
import { icon } from '../../../core/ui/icons';
import { ContextMenu } from '../../../core/ui/menus/context-menu';
import { partsOf, setShown } from '../../../core/ui/parts';
import { whileLocked } from '../../../core/ui/while-locked';
import { multiplayerManager } from '../../multiplayer-manager';
import { sessionIcon } from '../session-icons';
import { isSelf, type Participant, showParticipant } from '../show-participant';

/** The order of the rows in the host's dialog. */
export const MPListOrder = { Host: 1, Broadcaster: 2, AudienceHeader: 5, Audience: 6 } as const;

/** What a participant is now, which decides what the host's tap on the role control does. */
export const MPRole = {
  Broadcaster: 'broadcaster',
  Audience: 'audience',
  AudienceOnly: 'audience-only',
} as const;

/**
 * Keyed by what the participant is now, while the text names what a tap will do.
 */
const ROLE_LABELS = {
  [MPRole.Broadcaster]: 'Remove as a broadcaster',
  [MPRole.Audience]: 'Add as a broadcaster',
  [MPRole.AudienceOnly]: 'Ask for the camera',
};
const NEEDS_PERMISSION = 'The user must grant camera & microphone permissions before becoming a host.';
const BLOCKS = 'This user will no longer be able to join your streams or post comments on your games.';

export const participantText = () => html`
  <span class="participant-text"><span class="participant-name" dir="auto"></span><span class="participant-description"></span></span>`;

const template = () => html`
  <div class="mp-player">
    <button type="button" class="mp-player-picture" aria-label="Profile">${portrait()}</button>
    ${participantText()}
    <button type="button" class="icon-button mp-player-role">
      ${sessionIcon('demote')}${sessionIcon('promote')}${sessionIcon('ask')}<span class="spinner spinner--small"></span>
    </button>
    <button type="button" class="icon-button mp-player-mic">${sessionIcon('microphone')}</button>
    <button type="button" class="icon-button mp-player-cam" aria-label="Camera">${sessionIcon('camera')}</button>
    <button type="button" class="icon-button mp-player-more" aria-label="More">${icon('more')}</button>
  </div>`;

/**
 * Does nothing while there is no `multiplayerId`. The server call takes the role as a number: 1
 * for a broadcaster, 0 for the audience.
 */
export function changeRole(playerId: string, isBroadcaster: boolean) {
  const { multiplayerId } = multiplayerManager;
  if (multiplayerId)
    app.Managers.serverMultiplayer.changeRole(multiplayerId, playerId, isBroadcaster ? 1 : 0);
}

/**
 * Reads the manager at each call, so the answer can differ between drawing a row and opening its
 * menu.
 */
export const hasFreePlace = () =>
  multiplayerManager.broadcasterIds.length < multiplayerManager.maxBroadcasters;

/** A participant in the host's dialog. Commands go out without waiting: the room's events redraw the row. */
export class MultiplayerPlayerItem {
  /**
   * Must stay the first field: initializers run in order, and `part` and `role` below look inside
   * this element.
   */
  readonly el = createElement(template());
  private readonly video = app.Managers.videoBroadcaster;
  private readonly part = partsOf(this.el);
  private readonly role = this.part('mp-player-role');
  /**
   * Replaced by each `update`. The handlers read it at the moment of the click, so a reused row
   * acts on whoever it shows now.
   */
  private player!: Participant;

  constructor() {
    this.part('mp-player-picture').onclick = () => app.viewPlayerProfile(this.player.playerId);
    this.part('mp-player-mic').onclick = () => this.toggleMicrophone();
    this.part('mp-player-cam').onclick = () => this.video.muteVideo();
    this.part('mp-player-more').onclick = () => this.openMoreMenu(this.player);
    this.role.onclick = () =>
      whileLocked(this.role, async () => {
        // Reads the role that `update` wrote to the button, so the tap does what the visible label
        // says. Someone without camera permission is asked for it rather than promoted.
        if (this.role.dataset.role === MPRole.AudienceOnly) this.requestCamera(this.player);
        else changeRole(this.player.playerId, !this.player.canBroadcast);
      });
  }

  /**
   * `isFull` comes from the dialog, which computes it once for the whole list.
   */
  update(player: Participant, isFull: boolean) {
    const { video, role } = this;
    const { canBroadcast, cameraPermission } = player;
    const self = isSelf(player);
    this.player = player;
    showParticipant(this.el, player);

    const microphone = this.part<HTMLButtonElement>('mp-player-mic');
    // The host is exempt from both kinds of silencing. This one is kept apart because it also
    // disables the button, whereas a participant muted singly can still be unmuted from the row.
    const isMutedWithAll = !player.host && multiplayerManager.allAreMuted;
    const isSilenced =
      isMutedWithAll || (!player.host && multiplayerManager.host_playerIsMuted(player.playerId));
    const isMuted = self && video.audioMuted;
    // Silencing by the host wins over one's own mute. A participant muted singly gets mode
    // "disabled" and the label "Unmute", yet the button stays clickable; "inactive" appears just
    // on the user's own row.
    microphone.dataset.mode = isSilenced ? 'disabled' : isMuted ? 'inactive' : '';
    microphone.ariaLabel = isSilenced || isMuted ? 'Unmute' : 'Mute';
    // Only "Unmute all" ends that.
    microphone.disabled = isMutedWithAll;
    setShown(microphone, canBroadcast);
    this.part('mp-player-cam').dataset.mode = video.videoMuted ? 'inactive' : '';
    setShown(this.part('mp-player-cam'), self && video.joined && canBroadcast);
    setShown(this.part('mp-player-more'), !self);

    // A missing permission counts as audience-only here, as does each value other than `Enabled`.
    const audienceRole =
      cameraPermission === CameraPermission.Enabled ? MPRole.Audience : MPRole.AudienceOnly;
    const current = canBroadcast ? MPRole.Broadcaster : audienceRole;
    role.dataset.role = current;
    role.ariaLabel = ROLE_LABELS[current];
    // Also overwrites a "requested" mark that `requestCamera` set on this row, so the
    // participant's own permission value decides again.
    this.showStatus(cameraPermission);
    // In a full room the control disappears from audience rows but stays on broadcasters, who can
    // still be removed to free a place. The user's own row has none.
    setShown(role, !self && (canBroadcast || !isFull));

    const order = canBroadcast ? MPListOrder.Broadcaster : MPListOrder.Audience;
    // The host comes first even when not broadcasting: the role's order applies to everyone else.
    this.el.style.order = String(player.host ? MPListOrder.Host : order);
  }

  /**
   * The default covers an undefined permission, which is written as `Disabled`.
   */
  private showStatus(status: number = CameraPermission.Disabled) {
    this.role.dataset.status = String(status);
  }

  /**
   * On the user's own row this acts on the local audio; on another's it flips the host's mute for
   * that participant.
   */
  private toggleMicrophone() {
    const room = multiplayerManager;
    const { playerId } = this.player;
    if (isSelf(this.player)) {
      // A user muted by the host can't undo that here. Otherwise `muteAudio` runs, and a falsy
      // result from it is followed by setting the default volume.
      if (!room.isMutedByHost && !this.video.muteAudio()) this.video.setVolume(DEFAULT_VOLUME_LEVEL);
    } else if (room.host_playerIsMuted(playerId)) room.host_unmutePlayer(playerId);
    else room.host_mutePlayer(playerId);
  }

  private requestCamera(player: Participant) {
    const { multiplayerId } = multiplayerManager;
    // The menu may hold a participant whom this row no longer shows. The request still goes to
    // that participant, but the mark is set only if the row's object is the same one.
    if (player === this.player) this.showStatus(CameraPermission.Requested);
    if (multiplayerId) app.Managers.serverMultiplayer.requestVideoPermission(multiplayerId, player.playerId);
  }

  /** The entries keep their participant: the row may show somebody else by the time one is chosen. */
  private openMoreMenu(player: Participant) {
    const { cameraPermission, canBroadcast, playerId } = player;
    const isEnabled = cameraPermission === CameraPermission.Enabled;
    const request = {
      name: 'Request camera permissions',
      icon: 'assets/img/ui/videocam_question.svg',
      action: () => this.requestCamera(player),
    };
    const assign = {
      name: 'Assign as new host',
      icon: 'assets/img/ui/how_to_reg-white-24dp.svg',
      classes: isEnabled ? undefined : 'mp-menu-unavailable',
      // The entry stays clickable without the camera permission, so that the tap can explain why
      // the participant can't become host.
      action: () => (isEnabled ? multiplayerManager.makePlayerHost(playerId) : showNotice(NEEDS_PERMISSION)),
    };
    const remove = {
      name: 'Remove from your streams',
      icon: 'assets/img/ui/person_add_disabled-24px.svg',
      action: () => removeFromStreams(player),
    };
    this.showStatus(cameraPermission);
    // The camera request is offered only while the permission is falsy. Handing over the host role
    // needs a participant who already broadcasts or a free place, since an audience member would
    // take one up. Removal is always offered.
    ContextMenu.open(this.part('mp-player-more'), [
      ...(cameraPermission ? [] : [request]),
      ...(canBroadcast || hasFreePlace() ? [assign] : []),
      remove,
    ]);
  }
}

/** Asks the host, then removes the participant and blocks them. */
export async function removeFromStreams({ playerId, username }: { playerId: string; username?: string }) {
  const headerLabel = `Remove & Block ${username || 'this user'}?`;
  // Without a confirmation neither command below is sent.
  if (!(await new ConfirmModal().open(BLOCKS, { headerLabel }))) return;
  multiplayerManager.host_unmutePlayer(playerId);
  multiplayerManager.host_kickPlayer(playerId);
}
