import type { RoomId, StoryKind } from '../../contracts/live/records';
import { app } from '../app/registry';
import { FILTER_TYPE } from '../config/enumerations';
import { NETWORK_FAILURE } from '../config/texts';
import { log } from '../core/log';
import { Scope } from '../core/scope';
import { showNotice } from '../core/ui/dialogs/notification-modal';
import { listenToRoom } from './events/listen-to-room';
import type { LiveReceiver } from './live-connection';
import { findStoryNumber } from './room/find-story-number';
import { isGone } from './room/is-gone';
import { logHearbeatEvent } from './room/room-analytics';
import { RoomHeartbeat } from './room/room-heartbeat';
import { STREAM_FINISHED } from './room/room-notices';
import { RoomVideoSwitch } from './room/room-video-switch';

declare module '../app/registry' {
  interface App {
    /** Absent until the player first heads for a room: its code loads then. */
    multiplayerManager?: MultiplayerManager;
  }
}

export interface JoinParameters {
  /** The episode's number, or its id. */
  storyId: number | string;
  backToScreenType?: string | null;
  storyType?: StoryKind;
  /** In a competition: 1 for the host, 2 for a competitor. */
  role?: number;
}

export interface ExistingRoom extends JoinParameters {
  multiplayerId: RoomId;
  /** False keeps the state and the heartbeat: the player returns to the room that they are in. */
  isStoppingHeartbit?: boolean;
}

export interface NewRoom extends JoinParameters {
  episodeId?: number | string;
  /** Else a room that waits with this episode comes first. */
  newRoom?: boolean;
}

const JOIN_PATIENCE = 10_000;
const LEAVE_PATIENCE = 3000;

/** The room that the player is in: how they join it, stay in step with it and leave it. */
export class MultiplayerManager extends RoomVideoSwitch implements LiveReceiver {
  /**
   * Lasts from the first moment of a join until the player has left. Whoever leaves after a wait keeps it,
   * and calls `leaveRoom` only unless it has ended: the player may be in another room by then.
   */
  visit = new Scope();
  readonly heartbeat = new RoomHeartbeat({
    server: () => this.server,
    videoCount: () => this.video.getNumberOfUsers(),
    logEvent: (name, data) => logHearbeatEvent(this, name, {}, data),
  });
  /** From a join's first moment until the server confirms the room. */
  private joining: Scope | undefined;
  /** Ends the leave that waits for its confirmation. */
  private finishLeaving: (() => void) | undefined;

  /** The player is in a room or joining one, so the socket can't be lent. */
  get needsSocket() {
    return !this.finishLeaving && (this.joining !== undefined || this.multiplayerId !== null);
  }

  getMultiplayerStatus(multiplayerId: RoomId) {
    return this.server._postJSON('/getMultiplayerStatusV2', { multiplayerId });
  }

  getMultiplayerStartStatus(multiplayerId: RoomId) {
    return this.server._postJSON('/getMultiplayerStartStatus', { multiplayerId });
  }

  getMultiplayerState(multiplayerId: RoomId) {
    return this.server._postJSON('/getMultiplayerState', { multiplayerId });
  }

  /** Tells whether the join was sent. When it wasn't, the player knows why, or has left meanwhile. */
  async joinMultiplayerRoom(join: ExistingRoom): Promise<boolean> {
    const { multiplayerId, storyType = 'regular', role, isStoppingHeartbit = true } = join;
    return this.joinRoomShared(join, multiplayerId, isStoppingHeartbit, storyId => {
      const rights = { hasCameraPermission: this.video.getCameraPermission(), isSpectatorOnly: null };
      this.server.joinMultiplayerRoom({ multiplayerId, storyId, ...rights, storyType, role });
    });
  }

  /** Asks the server for a room. Tells whether the request was sent. */
  async joinRoom(join: NewRoom): Promise<boolean> {
    const { episodeId, newRoom, storyType, role } = join;
    return this.joinRoomShared(join, undefined, true, storyId => {
      const hasCameraPermission = this.video.getCameraPermission();
      this.server.joinRoom({
        storyId,
        episodeId,
        newRoom,
        hasCameraPermission,
        liveChatUrl: '',
        storyType,
        role,
      });
    });
  }

  /** Follows a shared link of an event whose room runs. Tells whether the room is active. */
  async joinLivestreamSession(room: RoomId | undefined, eventId: number | string, showErrors = false) {
    if (!room) return false;
    const entry = await app.enterRoom('eventLink', { multiplayerId: room, eventId, isQuiet: !showErrors });
    return entry.status !== 'error' || entry.message !== STREAM_FINISHED;
  }

  /** The server has answered the join. */
  onRoomConfirmed() {
    this.joining?.end();
    this.joining = undefined;
  }

  /** Also cancels a join that is under way. */
  leaveRoom(wasPlaying = true) {
    if (this.finishLeaving) return;
    const { multiplayerId, socket } = this;
    if (multiplayerId === null || !socket) {
      if (this.joining) this.tearDown(false);
      return;
    }
    // Nothing that the room still says or has planned concerns the player any longer.
    this.visit.end();
    this.clearListeners();
    this.heartbeat.heartbeatStop();
    const wait = new Scope();
    const finish = () => {
      wait.end();
      this.finishLeaving = undefined;
      this.tearDown(wasPlaying);
    };
    this.finishLeaving = finish;
    wait.after(LEAVE_PATIENCE, () => {
      log.warn('[leaveRoom]', 'timeout');
      finish();
    });
    socket.once('disconnectedFromRoom', left => {
      if (left?.multiplayerId !== multiplayerId)
        log.warn('[leaveRoom]', 'Mismatched multiplayerId on room disconnect confirmation');
      finish();
    });
    this.server.leaveMultiplayerRoom(multiplayerId);
  }

  /** Ends a leave that still waits for the server, for whoever needs the socket now. */
  completeLeave() {
    this.finishLeaving?.();
  }

  /** Tells the server where this phone stands, after each connection and when the network is back. */
  resyncToLivestream() {
    const { multiplayerId, storyId } = this;
    if (!multiplayerId || !storyId || !this.server.isConnected || this.finishLeaving || this.joining) return;
    this.resyncedAt = Date.now();
    this.server.resyncToMultiplayerRoom({
      multiplayerId,
      storyId,
      playerIds: this.playerIds,
      isHost: this.host,
      votingInProgress: this.voteTimer > 0,
      hasCameraPermission: this.video.getCameraPermission(),
    });
  }

  onConnect() {
    if (this.playing && this.isInStream) this.logEvent('multiplayer_connect');
  }

  onDisconnect() {
    if (this.playing && this.isInStream) this.logEvent('multiplayer_disconnect');
  }

  /** Leaves the socket with the client's own listeners alone. */
  clearListeners() {
    if (!this.socket) return;
    this.socket.removeAllListeners();
    this.server.restartSocketListeners();
  }

  reset_() {
    this.visit.end();
    this.visit = new Scope();
    this.joining = undefined;
    this.heartbeat.heartbeatStop();
    this.enableLargeVideoSwitch(false);
    this.clearListeners();
    this.forgetRoom();
    window.removeEventListener('toast_show', this.preventMultiplayerNotifications);
  }

  /** Back to where the player came from. */
  closeRoomScreen() {
    void app.getInstance().showPreviousInstantStoryScreen('Lobby', FILTER_TYPE.None);
  }

  private async joinRoomShared(
    join: JoinParameters,
    room: RoomId | undefined,
    isResetting: boolean,
    send: (storyId: number) => void,
  ): Promise<boolean> {
    if (this.joining || (this.isInStream && this.multiplayerId !== room)) this.leaveRoom(this.playing);
    this.completeLeave();
    if (isResetting) this.reset_();
    else this.clearListeners();
    const joining = this.visit.inner();
    this.joining = joining;
    const fail = (notice: string) => {
      if (!joining.isEnded) this.giveUpJoining(notice);
      return false;
    };
    joining.after(JOIN_PATIENCE, () => fail(NETWORK_FAILURE));
    try {
      const [storyId] = await Promise.all([
        room === undefined ? findStoryNumber(join.storyId) : this.checkMultiplayerStatus(room),
        this.server.loadSocketClient(),
      ]);
      if (!storyId) return fail(room === undefined ? NETWORK_FAILURE : STREAM_FINISHED);
      if (joining.isEnded) return false;
      this.backToScreenType = join.backToScreenType ?? null;
      this.storyId = storyId;
      this.server.setMultiplayerManager(this);
      this.socket = this.server.getSocket();
      listenToRoom(this, this.socket);
      this.waiting = true;
      await app.Managers.liveChatManager.connect();
      if (joining.isEnded) return false;
      send(storyId);
      this.logEvent('multiplayer_joined_room');
      return true;
    } catch (error) {
      log.error('[MultiplayerManager] The join failed.', error);
      return fail(NETWORK_FAILURE);
    }
  }

  /** The episode that the room plays; nothing when the room is gone. */
  private async checkMultiplayerStatus(room: RoomId) {
    const status = await this.getMultiplayerStartStatus(room);
    return isGone(status) ? undefined : status.storyId;
  }

  private giveUpJoining(notice: string) {
    this.leaveRoom(this.playing);
    showNotice(notice);
    const isOnRoomScreen = app.getInstance().screenClassName === 'lobby' || this.playing;
    if (isOnRoomScreen) this.closeRoomScreen();
  }

  private tearDown(wasPlaying: boolean) {
    if (wasPlaying) this.logEvent('multiplayer_leave');
    app.Managers.competitiveModeManager.reset();
    this.video.showVideoChat(false);
    this.video.leaveChannel();
    app.Managers.liveChatManager.disconnect();
    if (this.socket) this.server.disconnect();
    this.reset_();
  }
}

export const multiplayerManager = new MultiplayerManager();
app.multiplayerManager = multiplayerManager;
