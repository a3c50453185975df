import type {
  GameData,
  MergedGameData,
  PublicPlayerRecord,
  ServerPlayerRecord,
} from '../../contracts/game-server/player-data';

/** The operation of the game-server client that uploads one key alone. */
export type PlayerDataUpload =
  | 'updateUserDailyLimitStatus'
  | 'updateUserFtueChapters'
  | 'updateUserLastMailId'
  | 'updateUserLastReplyId'
  | 'updateUserLastSeen'
  | 'updateUserLockoutTimers'
  | 'updateUserPlayerHistory'
  | 'updateUserPlayerLevel'
  | 'updateUserPlayThroughs'
  | 'updateUserPurchases'
  | 'updateUserReceiveKeyTimers'
  | 'updateUserStoryProgress'
  | 'updateUserStoryRewardable'
  | 'updateUserTimes'
  | 'updateUserObject';

interface PlayerDataEntry {
  upload?: PlayerDataUpload;
  /** Sent while the device has no value. */
  fallback: number | null;
}

/** The entries of the local store that the game server keeps a copy of. */
export const PLAYER_DATA: ReadonlyMap<string, PlayerDataEntry> = new Map<string, PlayerDataEntry>([
  ['compatible', { fallback: 0 }],
  ['dailyLimitStatus', { upload: 'updateUserDailyLimitStatus', fallback: null }],
  ['ftueChapters', { upload: 'updateUserFtueChapters', fallback: null }],
  ['lastMailId', { upload: 'updateUserLastMailId', fallback: 0 }],
  ['lastReplyId', { upload: 'updateUserLastReplyId', fallback: 0 }],
  ['lastSeen', { upload: 'updateUserLastSeen', fallback: null }],
  ['lockoutTimers', { upload: 'updateUserLockoutTimers', fallback: null }],
  ['playerHistory', { upload: 'updateUserPlayerHistory', fallback: null }],
  ['playerLevel', { upload: 'updateUserPlayerLevel', fallback: null }],
  ['playThroughs', { upload: 'updateUserPlayThroughs', fallback: null }],
  ['purchases', { upload: 'updateUserPurchases', fallback: null }],
  ['receiveKeyTimers', { upload: 'updateUserReceiveKeyTimers', fallback: null }],
  ['storyProgress', { upload: 'updateUserStoryProgress', fallback: null }],
  ['storyRewardable', { upload: 'updateUserStoryRewardable', fallback: null }],
  ['times', { upload: 'updateUserTimes', fallback: null }],
  ['user', { upload: 'updateUserObject', fallback: null }],
]);

/** What the server's copy holds. */
export type PulledData = Partial<GameData<ServerPlayerRecord>>;

/** What the store asks of the game server. */
export type PlayerDataServer = Record<PlayerDataUpload, (value: never) => Promise<unknown>> & {
  /** Sends everything at once; answers with the server's merged values. */
  userGameDataDump(data: GameData): Promise<MergedGameData>;
  getUserGameData(): Promise<{ gameData: PulledData }>;
  logEvent(info: Record<string, unknown>): Promise<unknown>;
};

/** What the store asks of the player's models. */
export interface PlayerDataModels {
  /** The record from the server, with what belongs to this device kept. */
  adopt(user: ServerPlayerRecord): PublicPlayerRecord;
  /** Takes over the merged values that a dump was answered with. */
  merge(merged: MergedGameData): void;
  /** Reads everything from the store again. */
  rebuild(): void;
  /** Compares the player's avatar with the server's. */
  restoreAvatar(): Promise<unknown>;
}
