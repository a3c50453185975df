import { randomUUID } from 'node:crypto';
import type { LinkedPlayer } from '../../contracts/game-server/account';
import type { GameData, ServerPlayerRecord } from '../../contracts/game-server/player-data';
import { isStaffName, nameKey } from '../../contracts/game-server/player-name';
import {
  type Account,
  accountOf,
  accountWithAuthorId,
  createAccount,
  type Device,
  deviceOf,
  devicesOf,
  knownDevice,
  playersOfAccount,
} from '../accounts';
import { type Call, Refusal } from '../plumbing/framework';
import { type State, table } from '../plumbing/state';

/** One player as the game server knows him; what belongs to a feature lies in a table of its own. */
export interface Player {
  playerId: string;
  name: string;
  pronouns?: string;
  avatarUrl: string;
  createdAt: string;
  updatedAt: string;
  hearts: number;
  /** How many hearts were ever bought; gifts are spent before them. */
  boughtHearts?: number;
  coins: number;
  hasDumped: boolean;
  experience?: number;
}

/** Who asks: the device's own player, and the one whose data the account's devices share. */
export interface Caller {
  device: Device;
  account: Account;
  ownId: string;
  player: Player;
}

const FIRST_HEARTS = 120;
const FIRST_COINS = 500;

export const playersOf = table<Player, { nameKey: string }>('players', {
  derived: { nameKey: ({ name }) => nameKey(name) },
  indexes: [['nameKey']],
});

/** What the phones have uploaded, by player. It can be 2 MB, which a list of names must not read. */
export const gameDataOf = table<Partial<GameData<ServerPlayerRecord>>>('game-data');

/** Brings over the uploads that an earlier version kept within the players’ own records. */
export function moveGameData(state: State) {
  type Earlier = Player & { gameData?: Partial<GameData<ServerPlayerRecord>> };
  state.transaction(() => {
    for (const [playerId, player] of playersOf(state).entries() as [string, Earlier][]) {
      const { gameData } = player;
      if (!gameData) continue;
      gameDataOf(state).set(playerId, gameData);
      player.experience = gameData.playerLevel?.playerXp;
      player.gameData = undefined;
    }
  });
}

/** Nobody gets a name that shows nothing or that is for the staff. */
export function isNameFree(state: State, player: Player, name: string) {
  const key = nameKey(name);
  return (
    key !== '' &&
    !isStaffName(name) &&
    !playersOf(state)
      .find({ nameKey: key }, { limit: 2 })
      .some(other => other !== player)
  );
}

/** Players' names are unique. An account's is whatever its owner wrote, and stands only for those who never played. */
export const nameOf = (player: Player | undefined, account: Account | undefined) =>
  (player ? player.name : account?.username) ?? '';

/** Whom a request claims to come from; the paths spell the two fields in several ways. */
export function identityOf({ uncheckedBody }: Pick<Call, 'uncheckedBody'>) {
  const { playerId, player_id, user_id, serverId, server_id } = (uncheckedBody ?? {}) as Record<
    string,
    unknown
  >;
  const claimed = playerId ?? player_id ?? user_id;
  const id = typeof claimed === 'string' && /^[\w-]{1,100}$/.test(claimed) ? claimed.toLowerCase() : '';
  return { id, secret: serverId ?? server_id };
}

function mainPlayer(state: State, account: Account, ownId: string) {
  const players = playersOf(state);
  return (players.get(account.mainPlayerId ?? ownId) ?? players.get(ownId)) as Player;
}

/** The player who sent a request; refuses an id that doesn't belong to the credential. */
export function callerOf(call: Pick<Call, 'state' | 'uncheckedBody'>): Caller {
  const { state } = call;
  const { id, secret } = identityOf(call);
  const device = knownDevice(state, secret);
  if (!id || !device || (device.ownId ?? device.playerId) !== id) {
    throw new Refusal(403, { errorCode: 'invalid_user', message: 'There is no such player' });
  }
  const account = accountOf(state, device);
  if (account.activePlayerId && account.activePlayerId !== id) {
    throw new Refusal(455, { message: 'The account is in use on another device' });
  }
  return { device, account, ownId: id, player: mainPlayer(state, account, id) };
}

export const playerOf = (call: Call<unknown>) => callerOf(call).player;

export function accountOfPlayer(state: State, playerId: string): Account | undefined {
  const device = devicesOf(state).first({ playerId: playerId.toLowerCase() });
  return device && accountOf(state, device);
}

/** The player whose data this one's account shares; nothing for an unknown id. */
export function mainPlayerIdOf(state: State, playerId: string) {
  const account = accountOfPlayer(state, playerId);
  return account && (account.mainPlayerId ?? playerId.toLowerCase());
}

export function playerIdOfAuthor(state: State, authorId: number) {
  const account = accountWithAuthorId(state, authorId);
  return account && (account.mainPlayerId ?? playersOfAccount(state, account.uuid)[0]);
}

/** Bought hearts stay with their buyer, whichever player of the account goes on. */
export function moveBoughtHearts(state: State, fromId: string, toId: string) {
  const [from, to] = [playersOf(state).get(fromId), playersOf(state).get(toId)];
  if (!from || !to || from === to) return;
  const amount = Math.min(from.boughtHearts ?? 0, from.hearts);
  from.hearts -= amount;
  from.boughtHearts = 0;
  to.hearts += amount;
  to.boughtHearts = (to.boughtHearts ?? 0) + amount;
}

/** Lets a device in; its first login makes the player. */
export function signIn(call: Call): Caller {
  const { state } = call;
  const { id, secret } = identityOf(call);
  const device = deviceOf(state, secret);
  const players = playersOf(state);
  const known = device.ownId ?? device.playerId;
  const isTaken = known ? known !== id : players.has(id);
  if (!id || isTaken) throw new Refusal(401, { message: 'The credential belongs to another player' });
  if (!players.has(id)) players.set(id, newPlayer(id, state.timestamp()));
  device.playerId ??= id;
  const account = accountOf(state, device);
  account.activePlayerId = id;
  return { device, account, ownId: id, player: mainPlayer(state, account, id) };
}

function newPlayer(playerId: string, now: string): Player {
  return {
    playerId,
    name: '',
    avatarUrl: '',
    createdAt: now,
    updatedAt: now,
    hearts: FIRST_HEARTS,
    coins: FIRST_COINS,
    hasDumped: false,
  };
}

/**
 * Ends what the account's devices and tokens may do, but for the device with this key. The others go on as new
 * guests; their players stay with the account.
 */
export function signOutDevices(state: State, account: Account, keptKey = '') {
  const devices = devicesOf(state);
  const kept = devices.get(keptKey);
  for (const device of devices.find({ accountId: account.uuid })) {
    if (device === kept || device.isSample) continue;
    const guest = createAccount(state);
    device.accountId = guest.uuid;
    device.dataOf = device.isBehind = undefined;
    if (!device.playerId) continue;
    devices.set(randomUUID(), { accountId: account.uuid, playerId: device.playerId });
    device.ownId ??= device.playerId;
    device.playerId = guest.mainPlayerId = randomUUID();
    playersOf(state).set(device.playerId, newPlayer(device.playerId, state.timestamp()));
  }
  account.activePlayerId = undefined;
  account.tokenSeries = (account.tokenSeries ?? 0) + 1;
}

/** The players of an account as its owner chooses between them. */
export function linkedPlayers(state: State, account: Account): LinkedPlayer[] {
  const players = playersOf(state);
  return playersOfAccount(state, account.uuid).flatMap((playerId, index) => {
    const player = players.get(playerId);
    if (!player) return [];
    const history = gameDataOf(state).get(playerId)?.user?.history;
    return {
      player_id: playerId,
      id: index + 1,
      username: player.name,
      avatar_url: player.avatarUrl,
      email: account.email ?? '',
      experience: player.experience ?? 0,
      story_count: history?.stories ?? 0,
      decision_count: history?.decisions ?? 0,
      updated_at: player.updatedAt,
      isPrimary: playerId === account.mainPlayerId,
    };
  });
}
