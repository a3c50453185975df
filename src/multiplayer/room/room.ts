import type { Advance, RoomId } from '../../../contracts/live/records';
import type { EpisodeNumber } from '../../../contracts/story-content';
import { FILTER_TYPE } from '../../config/enumerations';
import { DEFAULT_VOLUME_LEVEL } from '../../config/limits';
import { runtime } from '../../config/runtime';
import { Latest } from '../../core/latest';
import { log } from '../../core/log';
import { Scope } from '../../core/scope';
import { Waiters } from '../../core/timing/waiters';
import type { RoomPartners } from '../room-partners';
import { Audience } from './audience';
import { LargeVideo } from './large-video';
import { People } from './people';
import { logRoomEvent } from './room-analytics';
import type { RoomCallbacks } from './room-callbacks';
import { RoomCommands } from './room-commands';

const LEAVE_PATIENCE = 3000;

/**
 * The player's stay in one room, from the first moment of the join until they have left; an idle one stands between
 * two rooms. The next stay is another object: whatever is left of this one finds out by its scope that it is over.
 */
export class Room {
  /** Ends as soon as the player leaves, before the server confirms it. */
  readonly visit = new Scope();
  readonly people = new People(this);
  readonly audience = new Audience(this);
  readonly commands = new RoomCommands(this);
  readonly largeVideo = new LargeVideo(this);
  /** From a join's first moment until the server confirms the room. */
  joining: Scope | undefined;

  multiplayerId: RoomId | null = null;
  /** The number of the episode that the room plays. */
  storyId: EpisodeNumber | null = null;
  backToScreenType: string | null = null;
  /** The player has asked for the room by "Go live". */
  isGoingLive = false;
  /** In the lobby, or on the leaderboard for the next episode. */
  waiting = false;
  /** How far this phone is in the room's episode. While its screen opens, closing the one before leaves no room. */
  phase: 'outside' | 'opening' | 'story' | 'results' = 'outside';
  /** A start can overtake the one before while its episode loads. */
  readonly launching = new Latest();
  /** The player has decided to leave, so a start no longer takes them into the story. */
  isLeavingSoon = false;
  /** Closed from the launch of the room's story until its screen follows the room. Questions wait at it. */
  readonly storyGate = new Waiters();
  /** The room's story has moved while no screen followed it. */
  hasMissedStory = false;
  /** When this phone last asked the server where the room is. */
  resyncedAt = 0;
  /** The episode started while the player was waiting for it. */
  wasInLobby = false;
  /** The player joined a running episode, and tells the server once its step is on screen. */
  shouldConfirmJoin = false;
  joinConfirmed = false;
  startingStoryPath: Advance | null = null;
  /** Without it the current revision is played. */
  revision: number | undefined = undefined;
  /** The decisions behind this phone, also once its story has moved on. */
  startingDecisionCount = 0;
  /** Where this phone's story screen is. */
  currentPath: Partial<Advance> | undefined = {};

  /** The story advances by itself; else the host leads. */
  timed = false;
  /** When the running vote ends; 0 without one. */
  voteTimer = 0;
  /** Votes whose results the story has applied: the branch, "_" and the decision count. */
  choicesResolved: string[] = [];
  maxPlayers = 0;
  maxBroadcasters = 0;
  /** An administrator, who may shut the room down. */
  isTrustedUser = false;
  streamShare: number | null = null;
  spinOffShare: number | null = null;
  /** 0 to 400. */
  volumeLevel: number = DEFAULT_VOLUME_LEVEL;
  /** Ends the leave that waits for its confirmation. */
  private finishLeaving: (() => void) | undefined;

  constructor(
    readonly partners: RoomPartners,
    readonly callbacks: RoomCallbacks,
    private readonly onLeft: () => void,
  ) {
    this.storyGate.open();
    this.visit.add(() => {
      this.clearListeners();
      this.video.hostSwitch.show(false);
      this.storyGate.open();
      // The next room begins with what its host brings.
      partners.Managers.choiceMemoryManager.clearLocalSavePointRepository();
    });
  }

  get server() {
    return this.partners.Managers.serverMultiplayer;
  }

  get video() {
    return this.partners.Managers.videoBroadcaster;
  }

  get chat() {
    return this.partners.Managers.liveChatManager;
  }

  /** Hears of what happens before the screens do, which show who is still in the game. */
  get competition() {
    return this.partners.Managers.competitiveModeManager;
  }

  /** The room's story runs on this phone. */
  get playing() {
    return this.phase !== 'outside';
  }

  get leaderboardOpen() {
    return this.phase === 'results';
  }

  get isInStream() {
    return this.multiplayerId !== null;
  }

  /** The player is in a room or joining one, so the socket can't be lent. */
  get needsSocket() {
    return !this.visit.isEnded && (this.joining !== undefined || this.isInStream);
  }

  get canStartGame() {
    const hasCompany = this.people.playerCount > 1 || runtime.ALLOW_MULTIPLAYER_ALONE;
    return this.people.host && this.isInStream && hasCompany;
  }

  get screenInFront() {
    return this.partners.getInstance().screenClassName;
  }

  /** The player is in that room and sees its lobby, its story or its leaderboard. */
  isShown(multiplayerId: RoomId) {
    if (this.multiplayerId !== multiplayerId || this.visit.isEnded) return false;
    return this.playing || (this.waiting && this.screenInFront === 'lobby');
  }

  getRoomId(): RoomId | null {
    return this.multiplayerId || null;
  }

  /** An analytics event with the room and its episode. */
  logEvent(name: string, parameters?: Record<string, unknown>) {
    logRoomEvent(this, name, parameters);
  }

  /** Also cancels a join that is under way. Whoever calls it after a wait ends no later stay. */
  leaveRoom(wasPlaying = true) {
    if (this.visit.isEnded) return;
    const { multiplayerId, server } = this;
    if (multiplayerId === null || !server.socket) {
      if (this.joining) this.tearDown(false);
      return;
    }
    // Nothing that the room still says or has planned concerns the player any longer.
    this.visit.end();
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
    server.socket.once('disconnectedFromRoom', left => {
      if (left?.multiplayerId !== multiplayerId)
        log.warn('[leaveRoom]', 'Mismatched multiplayerId on room disconnect confirmation');
      finish();
    });
    server.leaveMultiplayerRoom(multiplayerId);
  }

  /** Ends a leave that still waits for the server, for whoever needs the socket now. */
  completeLeave() {
    this.finishLeaving?.();
  }

  /** Tells the server where this phone stands, after each connection and when the network is back. */
  resyncToLivestream() {
    const { multiplayerId, storyId, people, server } = this;
    if (!multiplayerId || !storyId || !server.isConnected || this.visit.isEnded || this.joining) return;
    this.resyncedAt = Date.now();
    server.resyncToMultiplayerRoom({
      multiplayerId,
      storyId,
      playerIds: people.playerIds,
      isHost: people.host,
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
    if (!this.server.socket) return;
    this.server.socket.removeAllListeners();
    this.server.restartSocketListeners();
  }

  /** A lobby's address that stays in the history would catch every step back, or enter the room again. */
  forgetAddress() {
    const { router } = this.partners.getInstance();
    if (router.current.startsWith('lobby')) router.replace('');
  }

  /** Back to where the player came from. */
  closeRoomScreen() {
    this.forgetAddress();
    void this.partners.getInstance().showPreviousInstantStoryScreen('Lobby', FILTER_TYPE.None);
  }

  private tearDown(wasPlaying: boolean) {
    const { server, video } = this;
    if (wasPlaying) this.logEvent('multiplayer_leave');
    this.competition.reset();
    video.showVideoChat(false);
    video.leaveChannel();
    this.chat.disconnect();
    if (server.socket) server.disconnect();
    this.onLeft();
  }
}
