/*
 * Keeps the game server's record of a player's progress up to date and reads it back. There are
 * two ways to write: `userGameDataDump` sends the game data as one body, while the `updateUser…`
 * methods send a single part under its own name. Nothing is cached or merged here; the methods
 * post what they are given and return the server's answer.
 */
import type { GameData, PlayerRecord } from '../../../contracts/game-server/player-data';
import type { GameServerConnection } from './connection';

/**
 * Its fields type the updates below, so a changed field in the contract shows up in the matching
 * method.
 */
type Data = GameData<PlayerRecord>;

/** The server's copy of what the player has done and owns. */
export const playerData = (server: GameServerConnection) => ({
  // The body is the data itself, not wrapped in a field. The server merges it with what it holds
  // and answers with the result under names such as `player_level`.
  userGameDataDump: (data: GameData) => server.post('/userGameDataDump', data),
  getUserGameData: () => server.post('/getUserGameData'),
  updateUserDailyLimitStatus: (dailyLimitStatus: Data['dailyLimitStatus']) =>
    server.post('/updateUserDailyLimitStatus', { dailyLimitStatus }),
  updateUserFtueChapters: (ftueChapters: Data['ftueChapters']) =>
    server.post('/updateUserFtueChapters', { ftueChapters }),
  updateUserLastMailId: (lastMailId: number) => server.post('/updateUserLastMailId', { lastMailId }),
  updateUserLastReplyId: (lastReplyId: number) => server.post('/updateUserLastReplyId', { lastReplyId }),
  updateUserLastSeen: (lastSeen: Data['lastSeen']) => server.post('/updateUserLastSeen', { lastSeen }),
  updateUserLockoutTimers: (lockoutTimers: Data['lockoutTimers']) =>
    server.post('/updateUserLockoutTimers', { lockoutTimers }),
  updateUserPlayerHistory: (playerHistory: Data['playerHistory']) =>
    server.post('/updateUserPlayerHistory', { playerHistory }),
  updateUserPlayerLevel: (playerLevel: Data['playerLevel']) =>
    server.post('/updateUserPlayerLevel', { playerLevel }),
  // Null leaves the stored counts as they are; it doesn't clear them.
  updateUserPlayThroughs: (playThroughs: Data['playThroughs']) =>
    server.post('/updateUserPlayThroughs', { playThroughs }),
  updateUserPurchases: (purchases: Data['purchases']) => server.post('/updateUserPurchases', { purchases }),
  updateUserReceiveKeyTimers: (receiveKeyTimers: Data['receiveKeyTimers']) =>
    server.post('/updateUserReceiveKeyTimers', { receiveKeyTimers }),
  updateUserStoryProgress: (storyProgress: Data['storyProgress']) =>
    server.post('/updateUserStoryProgress', { storyProgress }),
  updateUserStoryRewardable: (storyRewardable: Data['storyRewardable']) =>
    server.post('/updateUserStoryRewardable', { storyRewardable }),
  updateUserTimes: (times: Data['times']) => server.post('/updateUserTimes', { times }),
  updateUserObject: (user: PlayerRecord) => server.post('/updateUserObject', { user }),
});
