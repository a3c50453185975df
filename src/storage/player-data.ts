import type {
  GameData,
  MergedGameData,
  PlayerLevelRecord,
  PublicPlayerRecord,
  ServerPlayerRecord,
  StoryProgress,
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
  /** Joins a change that the server hasn't seen yet with its newer copy; without it the change wins. */
  join?(own: never, server: never): unknown;
}

const united = (own: object, server: object) => ({ ...server, ...own });

const byBook = (own: StoryProgress, server: StoryProgress) => ({
  ...server,
  ...Object.fromEntries(
    Object.entries(own).map(([book, episodes]) => [book, { ...server[book], ...episodes }]),
  ),
});

/** What episodes have earned and not yet granted is this device's own. */
const higher = (own: PlayerLevelRecord, { playerXp, playerLevel }: PlayerLevelRecord) =>
  playerXp > own.playerXp ? { ...own, playerXp, playerLevel } : own;

function joinPlayer(own: PublicPlayerRecord, server: ServerPlayerRecord): ServerPlayerRecord {
  const history = { ...server.history };
  for (const counter of Object.keys(own.history ?? {}) as (keyof typeof history)[])
    history[counter] = Math.max(own.history[counter], history[counter] ?? 0);
  const finished = Object.entries(own.tutorials ?? {}).filter(([, isFinished]) => isFinished);
  return { ...server, history, tutorials: { ...server.tutorials, ...Object.fromEntries(finished) } };
}

/** The entries of the local store that the game server keeps a copy of. */
export const PLAYER_DATA: ReadonlyMap<string, PlayerDataEntry> = new Map<string, PlayerDataEntry>([
  ['compatible', { fallback: 0 }],
  ['dailyLimitStatus', { upload: 'updateUserDailyLimitStatus', fallback: null }],
  ['ftueChapters', { upload: 'updateUserFtueChapters', fallback: null }],
  ['lastMailId', { upload: 'updateUserLastMailId', fallback: 0, join: Math.max }],
  ['lastReplyId', { upload: 'updateUserLastReplyId', fallback: 0, join: Math.max }],
  ['lastSeen', { upload: 'updateUserLastSeen', fallback: null, join: united }],
  ['lockoutTimers', { upload: 'updateUserLockoutTimers', fallback: null, join: united }],
  ['playerHistory', { upload: 'updateUserPlayerHistory', fallback: null }],
  ['playerLevel', { upload: 'updateUserPlayerLevel', fallback: null, join: higher }],
  ['playThroughs', { upload: 'updateUserPlayThroughs', fallback: null, join: united }],
  ['purchases', { upload: 'updateUserPurchases', fallback: null, join: united }],
  ['receiveKeyTimers', { upload: 'updateUserReceiveKeyTimers', fallback: null, join: united }],
  ['storyProgress', { upload: 'updateUserStoryProgress', fallback: null, join: byBook }],
  ['storyRewardable', { upload: 'updateUserStoryRewardable', fallback: null, join: united }],
  ['times', { upload: 'updateUserTimes', fallback: null, join: united }],
  ['user', { upload: 'updateUserObject', fallback: null, join: joinPlayer }],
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
  /** Who is signed in. */
  playerId(): string;
  /** The record from the server, with what belongs to this device kept. */
  adopt(user: ServerPlayerRecord): PublicPlayerRecord;
  /** Takes over the merged values that a dump was answered with. */
  merge(merged: MergedGameData): void;
  /** Reads everything from the store again. */
  rebuild(): void;
  /** Compares the player's avatar with the server's; changes that another player hasn't sent are dropped. */
  restoreAvatar(isSamePlayer: boolean): Promise<unknown>;
}
