import type {
  GameData,
  PlayerDataApi,
  PlayerRecord,
  ServerPlayerRecord,
} from '../../contracts/game-server/player-data';
import { mustPull, outdateOthers } from '../accounts';
import { rename } from '../author-names';
import { checked } from '../plumbing/checks';
import { type Call, type Handlers, Refusal } from '../plumbing/framework';
import { GAME_DATA } from './game-data-schema';
import { mergeGameData } from './merge-game-data';
import { callerOf, gameDataOf } from './players';

/** What identifies a device stays out of the server's copy. */
function withoutDevice({ id, serverId, ...user }: Partial<PlayerRecord>) {
  return user as ServerPlayerRecord;
}

/** In characters of JSON: some 6,000 episodes. Every look at a profile reads it all. */
const MOST_DATA = 2_000_000;

function store(call: Call<unknown>, data: Partial<GameData<ServerPlayerRecord>>) {
  const caller = callerOf(call);
  const { account, device, player } = caller;
  if (JSON.stringify(data).length > MOST_DATA) throw new Refusal(413, { message: 'That is too much data' });
  // The device still shows another player's data and will soon read this one's.
  if (mustPull(device, account)) return;
  gameDataOf(call.state).set(player.playerId, data);
  player.experience = data.playerLevel?.playerXp;
  player.updatedAt = call.state.timestamp();
  if (data.user?.name) rename(call.state, caller, data.user.name);
  outdateOthers(call.state, account, device);
}

/**
 * One key's upload takes the old value's place; null says that the device knows nothing. A device that doesn't
 * know the newest data has to read it first.
 */
const update = (key: keyof GameData) =>
  checked({ [key]: GAME_DATA[key] }, call => {
    const { device, player } = callerOf(call);
    if (device.isBehind) throw new Refusal(460, { message: 'Another device has changed the data' });
    const value = call.body[key];
    if (value === null || value === undefined) return {};
    const known = gameDataOf(call.state).get(player.playerId);
    let kept: unknown = key === 'user' ? withoutDevice(value as PlayerRecord) : value;
    // The answer to a payment may have been lost on its way to the device.
    if (key === 'purchases') kept = { ...known?.purchases, ...(value as GameData['purchases']) };
    store(call, { ...known, [key]: kept });
    return {};
  });

export const playerData = {
  '/userGameDataDump': checked(GAME_DATA, call => {
    const { player } = callerOf(call);
    const dump = call.body as Partial<GameData<PlayerRecord>>;
    const user = dump.user ? withoutDevice(dump.user) : null;
    const known = () => gameDataOf(call.state).get(player.playerId) ?? {};
    store(call, mergeGameData(known(), { ...dump, user }));
    player.hasDumped = true;
    const { purchases, playerLevel, lastSeen, times, playThroughs, user: own = null } = known();
    return {
      purchases: purchases ?? {},
      player_level: playerLevel ?? null,
      last_seen: lastSeen ?? {},
      times: times ?? {},
      user: own,
      play_throughs: playThroughs ?? {},
    };
  }),

  '/getUserGameData': call => {
    const { account, device, player } = callerOf(call);
    if (mustPull(device, account)) device.dataOf = player.playerId;
    device.isBehind = undefined;
    const gameData = gameDataOf(call.state).get(player.playerId);
    const user = gameData?.user;
    const named = user && { ...user, name: player.name, avatarURL: player.avatarUrl || user.avatarURL };
    return { gameData: { ...gameData, user: named ?? null } };
  },

  '/updateUserDailyLimitStatus': update('dailyLimitStatus'),
  '/updateUserFtueChapters': update('ftueChapters'),
  '/updateUserLastMailId': update('lastMailId'),
  '/updateUserLastReplyId': update('lastReplyId'),
  '/updateUserLastSeen': update('lastSeen'),
  '/updateUserLockoutTimers': update('lockoutTimers'),
  '/updateUserPlayerHistory': update('playerHistory'),
  '/updateUserPlayerLevel': update('playerLevel'),
  '/updateUserPlayThroughs': update('playThroughs'),
  '/updateUserPurchases': update('purchases'),
  '/updateUserReceiveKeyTimers': update('receiveKeyTimers'),
  '/updateUserStoryProgress': update('storyProgress'),
  '/updateUserStoryRewardable': update('storyRewardable'),
  '/updateUserTimes': update('times'),
  '/updateUserObject': update('user'),
} satisfies Handlers<PlayerDataApi>;
