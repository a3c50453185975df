import type { LinkedPlayer } from '../../contracts/game-server/account';
import type { GameData, ServerPlayerRecord } from '../../contracts/game-server/player-data';
import { type Account, accountOf, type Device, deviceOf, knownDevice, playersOfAccount } from '../accounts';
import { type Call, Refusal } from '../plumbing/framework';
import type { State } from '../plumbing/state';

/** One player as the game server knows him; what belongs to a feature lies in a collection of its own. */
export interface Player {
  playerId: string;
  name: string;
  pronouns?: string;
  avatarUrl: string;
  createdAt: string;
  updatedAt: string;
  hearts: number;
  coins: number;
  hasDumped: boolean;
  gameData: Partial<GameData<ServerPlayerRecord>>;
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

export const playersOf = (state: State) => state.collection<Player>('players');

function identityOf(body: unknown) {
  const { playerId, player_id, user_id, serverId, server_id } = (body ?? {}) as Record<string, unknown>;
  return { id: String(playerId ?? player_id ?? user_id ?? '').toLowerCase(), secret: serverId ?? server_id };
}

function mainPlayer(state: State, account: Account, ownId: string) {
  const players = playersOf(state);
  return (players.get(account.mainPlayerId ?? ownId) ?? players.get(ownId)) as Player;
}

/** The player who sent a request; refuses an id that doesn't belong to the credential. */
export function callerOf({ body, state }: Call<unknown>): Caller {
  const { id, secret } = identityOf(body);
  const device = knownDevice(state, secret);
  if (!id || device?.playerId !== id) {
    throw new Refusal(403, { errorCode: 'invalid_user', message: 'There is no such player' });
  }
  const account = accountOf(state, device);
  if (account.activePlayerId && account.activePlayerId !== id) {
    throw new Refusal(455, { message: 'The account is in use on another device' });
  }
  return { device, account, ownId: id, player: mainPlayer(state, account, id) };
}

export const playerOf = (call: Call<unknown>) => callerOf(call).player;

/** Lets a device in; its first login makes the player. */
export function signIn({ body, state }: Call<unknown>): Caller {
  const { id, secret } = identityOf(body);
  const device = deviceOf(state, secret);
  const players = playersOf(state);
  const isTaken = device.playerId ? device.playerId !== id : players.has(id);
  if (!id || isTaken) throw new Refusal(401, { message: 'The credential belongs to another player' });
  if (!players.has(id)) players.set(id, newPlayer(id));
  device.playerId = id;
  const account = accountOf(state, device);
  account.activePlayerId = id;
  return { device, account, ownId: id, player: mainPlayer(state, account, id) };
}

function newPlayer(playerId: string): Player {
  const now = new Date().toISOString();
  return {
    playerId,
    name: '',
    avatarUrl: '',
    createdAt: now,
    updatedAt: now,
    hearts: FIRST_HEARTS,
    coins: FIRST_COINS,
    hasDumped: false,
    gameData: {},
  };
}

/** The players of an account as its owner chooses between them. */
export function linkedPlayers(state: State, account: Account): LinkedPlayer[] {
  const players = playersOf(state);
  return playersOfAccount(state, account.uuid).flatMap((playerId, index) => {
    const player = players.get(playerId);
    if (!player) return [];
    const { user, playerLevel } = player.gameData;
    return {
      player_id: playerId,
      id: index + 1,
      username: player.name,
      avatar_url: player.avatarUrl,
      email: account.email ?? '',
      experience: playerLevel?.playerXp ?? 0,
      story_count: user?.history.stories ?? 0,
      decision_count: user?.history.decisions ?? 0,
      updated_at: player.updatedAt,
      isPrimary: playerId === account.mainPlayerId,
    };
  });
}
