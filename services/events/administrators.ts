/*
 * Checks administrators' keys and tells their holders who a host is. Both handlers describe the
 * host through `describeHost`, which answers only for creators with a main player.
 * `requireAdminKey` is the check that throws, and the editing of events uses it too.
 */
import type { GameServerApi } from '../../contracts/game-server/game-server-api';
import { type Account, accountWithEmail, creatorIdOf } from '../accounts';
import { accountOfPlayer, type Caller, callerOf, playersOf } from '../game-server/players';
import { holdsAdminKey } from '../game-server/rights';
import { checked, text } from '../plumbing/checks';
import { type Handlers, Refusal } from '../plumbing/framework';
import type { State } from '../plumbing/state';

export const adminKey = text().nullish();

export function requireAdminKey(caller: Caller, key: string | null | undefined) {
  if (!holdsAdminKey(caller.account, key))
    throw new Refusal(403, { message: 'Only administrators may do that' });
}

function describeHost(state: State, account: Account | undefined) {
  const player = playersOf(state).get(account?.mainPlayerId ?? '');
  // An unknown account, one that is no creator and one without a player all give undefined.
  if (!account?.isCreator || !player) return undefined;
  const { playerId, name: username, avatarUrl } = player;
  return { playerId, username, avatarUrl, email: account.email ?? '', creatorId: creatorIdOf(account) };
}

/** Only an administrator learns who is behind an address, or a host's address. */
export const administrators = {
  '/validateAdminKey': checked({ adminKey, hostPlayerId: text().optional() }, call => {
    const { state, body } = call;
    const isAdmin = holdsAdminKey(callerOf(call).account, body.adminKey);
    // A wrong key is an ordinary answer here, not an error: `isAdmin` is false, and the host isn't
    // even looked up.
    const host = isAdmin && body.hostPlayerId ? accountOfPlayer(state, body.hostPlayerId) : undefined;
    return { isAdmin, eventHostData: describeHost(state, host) };
  }),

  '/validateHostByEmail': checked({ adminKey, email: text(254) }, call => {
    // The key comes before the lookup, so without it the answer is the same 403 whatever the
    // address.
    requireAdminKey(callerOf(call), call.body.adminKey);
    const host = describeHost(call.state, accountWithEmail(call.state, call.body.email));
    // Spreading undefined adds nothing, so an address without a host gives just `isValid: false`.
    return { isValid: Boolean(host), ...host };
  }),
} satisfies Handlers<GameServerApi>;
