import type { BookId, EpisodeId, EpisodeNumber } from '../story-content';

/** A room's number; it never repeats. */
export type RoomId = number;
/** Milliseconds that a vote runs. */
export const VOTE_TIMER = 10_000;
export type AudienceType = 'broadcaster' | 'patron' | 'follower' | 'guest' | 'webGuest';
/** Disabled, enabled, requested. */
export type CameraPermissionValue = 0 | 1 | 2;
export type ChoiceKind = 'regular' | 'elimination';
export type StoryKind = 'regular' | 'competitive';
/** Settings of the video channel, which the app passes on unread. */
export type VideoConfig = Record<string, unknown>;

/** Stands at the beginning of everything that the app sends. */
export interface LiveIdentity {
  playerId: string;
  serverId: string;
}

export interface Build {
  build: string | number;
}

export interface Participant {
  playerId: string;
  /** The account's id. */
  norvanId: string;
  username: string;
  avatarUrl: string;
  canBroadcast: boolean;
  cameraPermission: CameraPermissionValue;
  isAuthor: boolean;
  isCreator: boolean;
  isChatModerator: boolean;
  /** Of the host. */
  isPatron: boolean;
  /** Of the host. */
  isFollower: boolean;
  /** Competes in a competitive room. */
  isPlayer: boolean;
  audienceType: AudienceType;
  /** Only in lists of participants. */
  host?: boolean;
  /** Only in lists of participants: the host's video fills the screen. */
  largeVideo?: boolean | number;
}

export interface ParticipantsReply {
  participants: Participant[];
  /** Those who were in the room before. */
  oldParticipants: Participant[];
}

/** A room as lists show it. */
export interface Lobby {
  sessionId: RoomId;
  story_id: EpisodeNumber;
  started: boolean;
  startDate: string;
  /** The host's name, picture and id. */
  username: string;
  avatar_url: string;
  player_id: string;
  userCount: number;
  broadcasterCount: number;
  /** Their names, joined by ",". */
  broadcasters?: string;
  app_participants: number;
  web_participants: number;
  /** The scheduled event that the room belongs to. */
  event_title?: string;
  eventId?: number;
  id?: number;
  build?: string | number;
  storyUuid?: BookId;
  episodeUuid?: EpisodeId;
  chapter?: number;
}

export interface MultiplayerLobbiesResult {
  lobbies: Lobby[];
  roomCap: number;
}

/** Where every phone of the room goes next, with what the host's story remembers. */
export interface Advance {
  branch: string;
  branchId: number;
  index: number;
  variables?: Record<string, unknown>;
}

export interface RoomProgress {
  /** Of the episode that the room plays. Its author may have released another one since the start. */
  revision?: number;
  lastAdvance?: Advance | null;
  decisionCount?: number;
}

export interface VoteEnd {
  winningAnswer: number;
  votingResults: {
    /** The branch's name, "_" and the decision count. */
    choice: string;
    answer: number;
    votes: number;
    players: { playerId: string; deviceId: string; isBroadcaster: boolean; avatar_url: string }[];
  }[];
  decisionCount?: number;
  /** These two come only after an elimination. */
  survivingPlayers?: { norvanId: string }[];
  scoreBoard?: Record<string, unknown>;
}

/** The author's share of a room's hearts, and what a spin-off owes its template: fractions. */
export interface RevenueShares {
  streamShare?: number | null;
  spinOffShare?: number | null;
}

/** The episode that a room plays next. */
export interface NextStory extends RevenueShares {
  episodeId: EpisodeId;
  /** Its place in the book. */
  episodeNumber: number;
  episodeTitle: string;
  /** The cover as a style value: "url(…)". */
  image: string;
  storyId: BookId;
  storyIdInt: EpisodeNumber;
  /** The book's title. */
  storyTitle: string;
  storyType: StoryKind;
  /** The story picker built it. */
  updating?: boolean;
}

export interface CheerHost {
  id?: string | null;
  name?: string | null;
  isCreator?: 0 | 1;
}

export interface LeaderboardEntry {
  playerId: string;
  deviceId: string;
  norvanId: string;
  username: string;
  avatar_url: string;
  winningChoices: number;
  totalChoices: number;
}

export interface LeaderboardReply {
  leaderboard: { votes: LeaderboardEntry[] };
  /** Of a competitive room: the winners by their ids. */
  scoreboard?: { players: Record<string, unknown> };
  cheerHost?: CheerHost;
  /** The episode that the host has chosen already. */
  nextStoryId?: EpisodeNumber;
}

export interface RoomEmoji {
  /** The key that the room hears. */
  name: string;
  emoji?: string;
  url?: string;
  /** Style properties of the picture that flies over the screen. */
  properties?: Record<string, string>;
  /** Style properties of its button. */
  properties_button?: Record<string, string>;
  /** Only for players with an admin key. */
  admin?: boolean;
}

export interface Cheer {
  player: { playerId: string; avatarUrl: string; name: string };
  cost: { hearts: number };
}

export interface HeartsCollected {
  playerId: string;
  cheeringHeartsCollected: number;
}

/** The dialog about one changed story variable. */
export interface MemoryAlertRecord {
  title?: string;
  subHeading?: string;
  image?: string;
  imageText?: string;
  buttonText?: string;
  uiModifications?: {
    isImageTitleHidden?: boolean;
    isBannerHidden?: boolean;
    isBurstHidden?: boolean;
    titleClassName?: string;
  };
  thread?: unknown;
}

export interface ProgressPanelRecord {
  progressPanelUi: unknown;
  memories: unknown;
  thread?: unknown;
}
