import type { EpisodeId } from '../story-content';

/** What a player has done and owns: kept on the device, copied to the game server. */

export interface PlayerHistoryCounters {
  decisions: number;
  stories: number;
  /** Furthest step of the avatar onboarding. */
  tutorialStep: number;
  /** Furthest step of the profile onboarding. */
  profileStep: number;
  /** Seconds in the foreground. */
  timeSpent: number;
}

export type TutorialFlags = Record<string, boolean>;

/** Progress of the current daily goal; empty while there is none. */
export interface DailyGoalProgress {
  id?: number;
  progress?: number;
  /** 1 in progress, 2 complete. */
  state?: number;
  claimed?: number;
  nextGoalTime?: string | number | null;
  lastTaskCompleteTime?: string | number | null;
  nextTaskAvailableTime?: string | number | null;
  [field: string]: unknown;
}

/** The player record without what belongs to one device. */
export interface PublicPlayerRecord {
  version: string;
  color: string;
  history: PlayerHistoryCounters;
  tutorials: TutorialFlags;
  pronouns?: string;
  /** 0: no creator. */
  authorId?: number;
  createdAt?: string;
  /** The name that the server last reported. */
  username?: string;
  dailyGoals?: DailyGoalProgress;
  /** A count kept by earlier versions. */
  coins?: number;
  [field: string]: unknown;
}

export interface PlayerRecord extends PublicPlayerRecord {
  id: string;
  /** This install's credential: never shown, never logged. */
  serverId: string;
  name: string;
  avatarURL?: string;
}

/** The server's copy of the player record. */
export interface ServerPlayerRecord extends PublicPlayerRecord {
  name?: string;
  avatarURL?: string;
}

export interface DailyLimitStatus {
  requestsToday: number;
  endOfDay: number;
}

export interface PlayHistory {
  last_story: EpisodeId;
  last_story_finished: EpisodeId;
}

export interface PlayerLevelRecord {
  playerLevel: number;
  playerXp: number;
  /** Points earned in an episode and not yet granted. */
  bankedXp: Record<EpisodeId, number>;
}

export interface PendingKey {
  request: number;
  response: number;
  traitId: string;
  username?: string;
  avatar?: unknown;
  avatarURL?: string;
}

/** Times in milliseconds by key. */
export type Times = Record<string, number>;
/** Owned avatar items by item id. */
export type OwnedItems = Record<string, true>;
/** The number of the play-through that the player is on. */
export type PlayThroughs = Record<EpisodeId, number>;
/** Where episodes stand: by book and episode, older entries by their own id. */
export type StoryProgress = Record<string, Record<string, unknown>>;

/** The player's data as one record, a member for each stored key. */
export interface GameData<User = PublicPlayerRecord> {
  compatible: number;
  dailyLimitStatus: DailyLimitStatus | null;
  ftueChapters: unknown[] | null;
  lastMailId: number;
  lastReplyId: number;
  lastSeen: Times | null;
  lockoutTimers: Times | null;
  playerHistory: PlayHistory | null;
  playerLevel: PlayerLevelRecord | null;
  playThroughs: PlayThroughs | null;
  purchases: OwnedItems | null;
  receiveKeyTimers: Record<string, PendingKey> | null;
  storyProgress: StoryProgress | null;
  /** Started episodes that carry a reward. */
  storyRewardable: Record<string, 1> | null;
  times: Times | null;
  user: User | null;
}

/** The device's dump merged with what the server already had. */
export interface MergedGameData {
  purchases: OwnedItems;
  player_level: PlayerLevelRecord | null;
  last_seen: Times;
  times: Times;
  user: PublicPlayerRecord | null;
  play_throughs: PlayThroughs;
}

type Update<Key extends keyof GameData> = { request: Pick<GameData<PlayerRecord>, Key>; answer: unknown };

export interface PlayerDataApi {
  /** Refused with the message "user has already dumped" when the server wants no other dump. */
  '/userGameDataDump': { request: GameData; answer: MergedGameData };
  '/getUserGameData': { request: undefined; answer: { gameData: Partial<GameData<ServerPlayerRecord>> } };
  '/updateUserDailyLimitStatus': Update<'dailyLimitStatus'>;
  '/updateUserFtueChapters': Update<'ftueChapters'>;
  '/updateUserLastMailId': Update<'lastMailId'>;
  '/updateUserLastReplyId': Update<'lastReplyId'>;
  '/updateUserLastSeen': Update<'lastSeen'>;
  '/updateUserLockoutTimers': Update<'lockoutTimers'>;
  '/updateUserPlayerHistory': Update<'playerHistory'>;
  '/updateUserPlayerLevel': Update<'playerLevel'>;
  '/updateUserPlayThroughs': Update<'playThroughs'>;
  '/updateUserPurchases': Update<'purchases'>;
  '/updateUserReceiveKeyTimers': Update<'receiveKeyTimers'>;
  '/updateUserStoryProgress': Update<'storyProgress'>;
  '/updateUserStoryRewardable': Update<'storyRewardable'>;
  '/updateUserTimes': Update<'times'>;
  '/updateUserObject': Update<'user'>;
}
