/*
 * Lets a player block, unblock and report others, who may be named by a player's or a creator's
 * id. Both kinds of id are first turned into one key, the main player or a substitute for a
 * creator without a player, and blocks and reports are stored under the caller's key and that one.
 * Other code asks here whether a block exists, in one direction or in either.
 */
import { z } from 'zod';
import type { ProfilesApi } from '../../contracts/game-server/profiles';
import { accountWithAuthorId } from '../accounts';
import { catalogue } from '../catalogue';
import { anyRecord, checked, count, id, text } from '../plumbing/checks';
import { type Handlers, Refusal } from '../plumbing/framework';
import { type State, table } from '../plumbing/state';
import { separate } from './friendships';
import { mainPlayerIdOf, playerIdOfAuthor, playerOf } from './players';

/** By "{player} {blocked player}"; both are their accounts' main players. */
export const blocksOf = table<{ playerId: string; blockedId: string; time: number }>('blocks', {
  indexes: [['playerId']],
});

const playerReportsOf = table<{ location: string; data: object; time: number }>('player-reports');

/**
 * Looks in one direction only: the first player has blocked the second. The order of the two ids
 * in the key matters.
 */
export const hasBlocked = (state: State, playerId: string | undefined, otherId: string) =>
  blocksOf(state).has(`${playerId} ${otherId}`);

export const isBlockedEitherWay = (state: State, one: string, other: string) =>
  hasBlocked(state, one, other) || hasBlocked(state, other, one);

/**
 * Blocking also separates the two, and lifting the block later doesn't undo that. Blocking again
 * only renews the time.
 */
export function block(state: State, playerId: string, blockedId: string) {
  blocksOf(state).set(`${playerId} ${blockedId}`, { playerId, blockedId, time: state.now() });
  separate(state, playerId, blockedId);
}

/** Stands for the player of a creator who has none. */
export const creatorKey = (creatorId: number) => `creator-${creatorId}`;

/** Without the sample community the library's authors have no accounts either. */
const isCreator = (state: State, creatorId: number) =>
  accountWithAuthorId(state, creatorId) !== undefined ||
  catalogue(state).some(({ record }) => record.author.id === creatorId);

/**
 * Gives the main player if the creator has one, the substitute key if the creator merely exists,
 * and false for an unknown id.
 */
const creatorsPlayer = (state: State, creatorId: number) =>
  playerIdOfAuthor(state, creatorId) ?? (isCreator(state, creatorId) && creatorKey(creatorId));

/** The main player behind a player's or a creator's id; refuses an unknown one, and the caller. */
export function otherPlayer(
  state: State,
  callerId: string,
  playerId?: string | null,
  creatorId?: number | null,
) {
  // A player's id wins if both are sent. With neither, creator 0 is looked up, which normally ends
  // in the refusal below.
  const found = playerId ? mainPlayerIdOf(state, playerId) : creatorsPlayer(state, creatorId ?? 0);
  if (!found) throw new Refusal(404, { message: 'There is no such player' });
  // Works only if the caller's id is a main player's too, since the found one is. It also catches
  // callers who name their own creator id or another player linked to them.
  if (found === callerId) throw new Refusal(400, { message: 'That is you' });
  return found;
}

/**
 * Either id may be left out, as the apps know some people only as creators. Having at least one is
 * checked when the player is looked up.
 */
const blocked = { blockedPlayerId: id.nullish(), blockedCreatorId: count.nullish() };
const reported = z.object({
  reportedPlayerId: id.nullish(),
  reportedCreatorId: count.nullish(),
  location: text(),
  data: anyRecord(2000).default({}),
});

export const blocks = {
  '/blockUser': checked(blocked, call => {
    const { state, body } = call;
    const { playerId } = playerOf(call);
    block(state, playerId, otherPlayer(state, playerId, body.blockedPlayerId, body.blockedCreatorId));
    return {};
  }),

  '/unblockUser': checked(blocked, call => {
    const { state, body } = call;
    const { playerId } = playerOf(call);
    // Resolved in the same way as for blocking, so that the key matches even if the other id of
    // the same person is sent this time.
    const other = otherPlayer(state, playerId, body.blockedPlayerId, body.blockedCreatorId);
    blocksOf(state).delete(`${playerId} ${other}`);
    return {};
  }),

  '/reportUser': checked(reported, call => {
    const { state, body } = call;
    const { playerId } = playerOf(call);
    const other = otherPlayer(state, playerId, body.reportedPlayerId, body.reportedCreatorId);
    const { location, data } = body;
    // One report is kept for each pair, so a later one replaces the location, data and time of the
    // earlier.
    playerReportsOf(state).set(`${playerId} ${other}`, { location, data, time: state.now() });
    return {};
  }),
} satisfies Handlers<ProfilesApi>;
