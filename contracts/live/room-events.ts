import type { EpisodeId, EpisodeNumber } from '../story-content';
import type {
  Advance,
  AudienceType,
  Build,
  CameraPermissionValue,
  Cheer,
  ChoiceKind,
  HeartsCollected,
  LiveIdentity,
  MemoryAlertRecord,
  NextStory,
  Participant,
  ProgressPanelRecord,
  RevenueShares,
  RoomId,
  RoomProgress,
  StoryKind,
  VideoConfig,
  VoteEnd,
} from './records';

/** The socket's handshake. */
export interface LiveAuth extends LiveIdentity {
  source: 'mobile';
}

interface InRoom {
  multiplayerId: RoomId;
}

interface AtPlayer extends InRoom {
  targetPlayerId: string;
}

interface WithCamera {
  hasCameraPermission: CameraPermissionValue;
}

interface Beat extends InRoom, Build {
  heartbeats: number;
  videoCount: number;
}

/** The choice that a vote is about. */
interface Decision extends InRoom, Build {
  storyId: EpisodeNumber;
  /** The branch's name. */
  choice: string;
  branchId: number;
  /** The story's count of decisions. */
  decision: number;
  choiceType: ChoiceKind;
}

export interface Join extends InRoom, Build {
  storyId: EpisodeNumber;
  /** False from the live feed's preview. */
  hasCameraPermission: CameraPermissionValue | false;
  storyType?: StoryKind;
  /** In a competition: 1 for the host, 2 for a competitor. */
  role?: number;
  /** These three go with room 0, which asks for a room. */
  episodeId?: EpisodeId | EpisodeNumber;
  newRoom?: boolean;
  liveChatUrl?: string;
  isSpectatorOnly?: boolean | null;
}

/**
 * What the app sends, after its `LiveIdentity`. On the wire the name follows the protocol's version:
 * "v5/join".
 */
export interface RoomCommands {
  join: Join;
  confirmJoin: InRoom & Build;
  rejoin: InRoom & WithCamera & Build;
  resync: InRoom &
    WithCamera &
    Build & { storyId: EpisodeNumber; playerIds: string[]; isHost: boolean; votingInProgress: boolean };
  leave: InRoom & Build;
  /** 0 audience, 1 broadcaster, 2 competitor. */
  changeRole: InRoom & Build & { otherPlayerId: string; role: number };
  vote_v2: Decision & { answer: number; isGood: boolean | null };
  startMultiplayer: InRoom & {
    branch: string;
    step: number;
    variables: Record<string, unknown>;
    clearInactiveUser: boolean;
    isLeaderboard: boolean;
  };
  startVoteTimer_v2: Decision;
  addDecisionPoint: { storyId: EpisodeNumber; branch: string };
  setNextEpisode: InRoom &
    Build & { event: 'setNextEpisode'; previousStoryId: EpisodeNumber; nextStoryInfo: NextStory };
  hostMutePlayer: AtPlayer & { mute: boolean };
  hostSetMuteAll: InRoom & { muted: boolean };
  hostKickPlayer: AtPlayer;
  multiplayerShutDown: InRoom;
  /** With `repair` and no target it asks the server to send everybody the room's place again. */
  makePlayerHost: InRoom & { targetPlayerId?: string; repair?: true };
  makeSelfHost: InRoom & { hostPlayerId: string | null; transferType: string };
  rejectHostTransfer: InRoom;
  setLargeVideo: InRoom & { largeVideo: boolean };
  requestVideoPermission: AtPlayer;
  setVideoPermissionStatus: InRoom & WithCamera;
  enterLeaderboard: InRoom & Build & { hostName: string | null };
  heartbeat: Beat;
  heartbeatStop: Beat;
}

/** What a member posts for the whole room, the sender included. */
export interface RelayedEvents {
  advance: Advance;
  emoji_v2: { key: string };
  /** For the player who has reconnected: when the running vote ends, by the sender's clock. */
  voteTimerInProgress: { currentPath: Partial<Advance> | undefined; voteTimer: number; playerId: string };
  update_audience_list: { playerId: string; isFollowing: boolean };
  showChoiceMemoryAlertModal: MemoryAlertRecord;
  dismissChoiceMemoryAlertModal: Record<string, never>;
  showChoiceMemoryMyProgressPanel: ProgressPanelRecord;
  dismissChoiceMemoryMyProgressPanel: Record<string, never>;
}

export interface ConnectedToRoom extends InRoom, RevenueShares {
  timed: boolean;
  max: number;
  maxBroadcasters: number;
  /** The room that was asked for is full: this is a new one. */
  overflow: boolean;
  canBroadcast: boolean;
  host: boolean;
  liveChatUrl: string;
  isTrusted?: boolean;
  audienceType: AudienceType;
  videoConfig?: VideoConfig;
}

export interface ResyncedToRoom {
  statusData?: { status: number; errorCode?: string };
  progressData?: RoomProgress & {
    active: 0 | 1;
    started: 0 | 1;
    leaderboardActive: 0 | 1;
    choiceResults?: VoteEnd;
  };
  profile?: Participant;
  participants?: Participant[];
  hearts?: HeartsCollected[];
}

/** What the server sends, under these very names. Only "maintenance" has the version before it. */
export interface RoomEvents extends RelayedEvents {
  reconned: undefined;
  resyncedToRoom: ResyncedToRoom;
  multiplayerStarted: RoomProgress & RevenueShares;
  /** The id is empty when nobody has taken over. */
  newHost: {
    playerId: string;
    norvanId?: string;
    silent?: boolean;
    method?: 'auto' | 'manual';
    playthroughData?: unknown;
  };
  connectedToRoom: ConnectedToRoom;
  reconnectedToRoom: { canBroadcast: boolean };
  disconnectedFromRoom: InRoom;
  /** For spectators. */
  participants: { participants: Participant[] };
  leaving: { playerId: string; isWebGuest?: boolean };
  someoneConnectedToRoom: {
    profile: Participant;
    totalAppCount?: number;
    totalWebCount?: number;
    isWebGuest?: boolean;
  };
  someoneReconnectedToRoom: { playerId: string };
  /** Ids in lower case. */
  changeBroadcastersSet: { broadcasters: string[] };
  setNextEpisode: NextStory;
  shutDown: { message: string };
  voteStart: unknown;
  voteEnd: VoteEnd;
  /** 1 for large. */
  setLargeVideo: { playerId: string; largeVideo: number; videoConfig?: VideoConfig };
  liveChatMessageUpdate: unknown;
  /** The status "request" asks the player for the camera. */
  requestPermissions: { status: string; message: string; header?: string };
  refreshPermissions: { playerId: string; cameraPermission: CameraPermissionValue };
  /** The type is "auto" when the host has left. */
  requestHostTransfer: {
    transferType: string;
    message: string;
    header: string;
    cancelLabel: string;
    okLabel: string;
  };
  multiplayerStateUpdate: RoomProgress;
  socket_error: { message: string };
  playerLeftRoom: unknown;
  settingsChange: { timed: boolean };
  setMuteAll: { muted?: boolean };
  muteChange: { muted: string[] };
  kicked: { player: string };
  cheer: Cheer;
  roomCheeringHeartsCollected: HeartsCollected[];
  /** The round. */
  nextCompetitiveGame: number | undefined;
}

/** The events in the form that Socket.IO's types take. */
export type RoomListeners = { [Name in keyof RoomEvents]: (data: RoomEvents[Name]) => void };
