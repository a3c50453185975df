import type {
  Advance,
  AudienceType,
  CheerHost,
  HeartsCollected,
  Participant,
  RoomId,
} from '../../../contracts/live/records';
import { app } from '../../app/registry';
import { DEFAULT_VOLUME_LEVEL } from '../../config/limits';
import { runtime } from '../../config/runtime';
import { GUEST_NAME } from '../../config/texts';
import { sameId } from '../../core/data/same-id';
import { calculateStreamerRevenuePercent, getRoleSplitShareText } from '../../core/rules/revenue-share';
import type { Scope } from '../../core/scope';
import { Waiters } from '../../core/timing/waiters';
import type { LiveSocket } from '../live-socket';
import { GUEST_PICTURE } from './guest-picture';
import type { AudienceGroup, AudienceProfile, RoomCallback, RoomCallbacks } from './room-callbacks';

/** One participant as the room keeps them. `players` writes the two marks each time it is read. */
export interface MultiplayerPlayer extends Omit<Participant, 'host' | 'largeVideo'> {
  self?: boolean;
  host?: boolean;
}

/** What the app knows of the room that the player is in, and the callbacks through which screens follow it. */
export class RoomState {
  multiplayerId: RoomId | null = null;
  /** The number of the episode that the room plays. */
  storyId: number | null = null;
  /** In lower case; empty when the host has left and nobody took over. */
  hostId: string | null = null;
  firstHostId: string | null = null;
  /** In the lobby, or on the leaderboard for the next episode. */
  waiting = false;
  /** The room's story runs on this phone. */
  playing = false;
  leaderboardOpen = false;
  /** The story screen opens anew for this room: closing the old one doesn't leave it. */
  isReopeningStory = false;
  /** The player has decided to go: a start takes them along no more. */
  isLeavingSoon = false;
  /** Closed from the launch of the room's story until its screen follows the room. */
  readonly storyOpening = new Waiters();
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
  startingDecisionCount = 0;
  /** Where this phone's story screen is. */
  currentPath: Partial<Advance> | undefined = {};
  backToScreenType: string | null = null;

  /** The story advances by itself; else the host leads. */
  timed = false;
  /** When the running vote ends; 0 without one. */
  voteTimer = 0;
  /** Votes whose results the story has applied: the branch, "_" and the decision count. */
  choicesResolved: string[] = [];
  waitingForOwnAdvance = false;
  canBroadcast = false;
  audienceType: AudienceType = 'guest';
  maxPlayers = 0;
  maxBroadcasters = 0;
  /** An administrator, who may shut the room down. */
  isTrustedUser = false;
  streamShare: number | null = null;
  spinOffShare: number | null = null;
  allAreMuted = false;
  hostMuted = new Set<string>();

  readonly playerMap = new Map<string, MultiplayerPlayer>();
  readonly audienceMaps: Record<AudienceGroup, Map<string, AudienceProfile>> = {
    broadcaster: new Map(),
    patron: new Map(),
    follower: new Map(),
    guest: new Map(),
  };
  /** The one row that stands for all viewers on the web. */
  readonly guestUserProfile: AudienceProfile = {
    playerId: 'guest',
    audienceType: 'guest',
    username: GUEST_NAME,
    avatarUrl: GUEST_PICTURE,
  };
  totalAppCount = 0;
  totalWebCount = 0;
  /** Those whose arrival a toast has told of. */
  readonly announcedJoins = new Set<string>();
  roomCheeringHeartsCollected: HeartsCollected[] = [];
  /** The host as they were when the leaderboard opened. */
  cheerHost: CheerHost | null = null;
  /** Earned in this episode and not yet granted. */
  multiplayerXp = 0;

  /** 0 to 400. */
  volumeLevel: number = DEFAULT_VOLUME_LEVEL;
  socket: LiveSocket | null = null;
  private readonly callbacks = new Map<keyof RoomCallbacks, Set<RoomCallback<never>>>();

  constructor() {
    this.storyOpening.open();
  }

  /** The host first, then in the order of their arrival. */
  get players(): MultiplayerPlayer[] {
    const players = [...this.playerMap.values()];
    for (const player of players) {
      player.self = this.isSelf(player.playerId);
      player.host = sameId(player.playerId, this.hostId);
    }
    return players.sort((one, other) => Number(other.host) - Number(one.host));
  }

  get playerIds() {
    return this.players.map(player => player.playerId);
  }

  get playerCount() {
    return this.playerMap.size;
  }

  /** The player hosts. */
  get host() {
    return this.isSelf(this.hostId);
  }

  get hostName(): string | null {
    return this.findPlayer(this.hostId)?.username ?? null;
  }

  get isCreator() {
    return this.creatorIds.some(id => this.isSelf(id));
  }

  get creatorIds() {
    return this.players.filter(player => player.isCreator).map(player => player.playerId.toLowerCase());
  }

  get broadcasterIds() {
    return this.players.filter(player => player.canBroadcast).map(player => player.playerId.toLowerCase());
  }

  get broadcasterPlayers() {
    return this.players.filter(player => player.canBroadcast || player.host);
  }

  get audiencePlayers() {
    return this.players.filter(player => !player.canBroadcast && !player.host);
  }

  get audiencePlayersWithCamera() {
    return this.audiencePlayers.filter(player => player.cameraPermission === 1);
  }

  get roleName() {
    return this.canBroadcast || this.host ? 'Broadcaster' : 'Audience';
  }

  get canStartGame() {
    const hasCompany = this.playerCount > 1 || runtime.ALLOW_MULTIPLAYER_ALONE;
    return this.socket !== null && this.host && this.isInStream && hasCompany;
  }

  get isInStream() {
    return this.multiplayerId !== null;
  }

  get isMutedByHost() {
    return !this.host && (this.allAreMuted || this.host_playerIsMuted(app.user.id));
  }

  /** The hearts that this player has collected in the room. */
  get cheersCollected() {
    const own = this.roomCheeringHeartsCollected.find(entry => this.isSelf(entry.playerId));
    return own?.cheeringHeartsCollected ?? 0;
  }

  get calculateCheersHearts() {
    return this.roomCheeringHeartsCollected.reduce((sum, entry) => sum + entry.cheeringHeartsCollected, 0);
  }

  get roomCheeringHeartsCollectedSum() {
    return this.calculateCheersHearts;
  }

  get totalViewsCount() {
    return this.totalAppCount + this.totalWebCount;
  }

  getRoomId(): RoomId | null {
    return this.multiplayerId || null;
  }

  isSelf(playerId: string | null | undefined) {
    return sameId(playerId, app.user.id);
  }

  /** By an id in any case. */
  findPlayer(playerId: string | null | undefined) {
    if (!playerId) return undefined;
    return (
      this.playerMap.get(playerId) ?? [...this.playerMap.values()].find(one => sameId(one.playerId, playerId))
    );
  }

  host_playerIsMuted(playerId: string) {
    return this.hostMuted.has(playerId.toLowerCase());
  }

  /** The role line of the top panels. A host who is a creator sees their share and their hearts. */
  getRoleText() {
    const plain = { cheersCollectedText: '', isCheersCollectedTextVisible: false };
    const competition = app.Managers.competitiveModeManager;
    const competing = competition.isTournament ? competition.getRoleName() : null;
    if (competing) return { ...plain, roleText: competing };
    let roleText = `My role: ${this.roleName}`;
    if (!this.host || !this.isCreator) return { ...plain, roleText };
    if (this.streamShare !== null) {
      const percent = calculateStreamerRevenuePercent(this.streamShare, this.spinOffShare);
      roleText = getRoleSplitShareText(percent, 100 - percent, this.spinOffShare);
    }
    return { roleText, cheersCollectedText: `+${this.cheersCollected}`, isCheersCollectedTextVisible: true };
  }

  /** Returns the removal. A name takes any number of functions. */
  addCallback<Name extends keyof RoomCallbacks>(name: Name, callback: RoomCallback<Name>): () => void {
    const callbacks = this.callbacks.get(name) ?? new Set();
    this.callbacks.set(name, callbacks.add(callback));
    return () => callbacks.delete(callback);
  }

  /** Calls back until the scope ends. */
  on<Name extends keyof RoomCallbacks>(name: Name, scope: Scope, callback: RoomCallback<Name>) {
    scope.add(this.addCallback(name, callback));
  }

  /** Tells whether somebody listened. */
  makeCall<Name extends keyof RoomCallbacks>(name: Name, ...data: RoomCallbacks[Name]) {
    const callbacks = [...(this.callbacks.get(name) ?? [])] as RoomCallback<Name>[];
    for (const callback of callbacks) callback(...data);
    return callbacks.length > 0;
  }

  /** A toast with a button would lead out of the room. */
  readonly preventMultiplayerNotifications = (event: Event) => {
    if ((event as CustomEvent<{ button?: string }>).detail?.button) event.preventDefault();
  };

  /** What the server tells anew with each confirmed join. */
  forgetCompany() {
    this.guestUserProfile.username = GUEST_NAME;
    this.playerMap.clear();
    this.announcedJoins.clear();
    this.roomCheeringHeartsCollected = [];
  }

  clearAudienceLists() {
    for (const list of Object.values(this.audienceMaps)) list.clear();
  }

  protected forgetRoom() {
    this.multiplayerId = this.storyId = this.hostId = this.firstHostId = this.backToScreenType = null;
    this.cheerHost = this.streamShare = this.spinOffShare = null;
    this.waiting = this.wasInLobby = this.playing = this.leaderboardOpen = false;
    this.isReopeningStory = this.isLeavingSoon = this.hasMissedStory = false;
    this.waitingForOwnAdvance = this.isTrustedUser = this.allAreMuted = false;
    this.voteTimer = this.multiplayerXp = this.totalAppCount = this.totalWebCount = 0;
    this.storyOpening.open();
    this.hostMuted.clear();
    this.forgetCompany();
    this.clearAudienceLists();
  }
}
