import { randomBytes } from 'node:crypto';
import { type Account, ADMINISTRATOR, accountOf, accountsOf, type Device } from './accounts';
import { moveChatter } from './chat/messages';
import { moveMessages } from './comments/messages';
import { moveDrafts } from './engine/authoring/drafts';
import { moveThreads } from './engine/threads';
import { block, blocksOf, isBlockedEitherWay } from './game-server/blocks';
import { copyDecisions } from './game-server/decisions';
import {
  befriend,
  friendRequestsOf,
  friendshipStatus,
  friendshipsOf,
  separate,
} from './game-server/friendships';
import { moveBoughtHearts } from './game-server/players';
import type { State } from './plumbing/state';

/**
 * From now on the device plays as this account; returns it. An account that nobody has played with yet joins
 * the device's nameless one, so that nothing done so far is lost.
 */
export function linkDevice(state: State, device: Device, account: Account): Account {
  const own = accountOf(state, device);
  if (own !== account && !own.email && !account.mainPlayerId) {
    accountsOf(state).delete(account.uuid);
    const { email, isVerified, password, provider, username } = account;
    return linkDevice(state, device, Object.assign(own, { email, isVerified, password, provider, username }));
  }
  if (own !== account) {
    if (!own.email) takeAlong(state, device, own, account);
    account.registeredName ??= own.registeredName;
    device.accountId = account.uuid;
    account.isMainChosen = false;
  }
  account.mainPlayerId ??= device.playerId;
  account.activePlayerId = device.ownId ?? device.playerId;
  if (account.email === ADMINISTRATOR) account.adminKey ??= randomBytes(16).toString('hex');
  return account;
}

/** Nobody can sign in to a nameless account again, so what its owner wrote, read and bought goes along. */
function takeAlong(state: State, { playerId }: Device, guest: Account, account: Account) {
  moveDrafts(state, guest.uuid, account.uuid);
  const episodes = moveThreads(state, guest.uuid, account.uuid);
  moveChatter(state, guest.uuid, account.uuid);
  if (!playerId || !account.mainPlayerId) return;
  copyDecisions(state, episodes, playerId, account.mainPlayerId);
  replacePlayer(state, playerId, account.mainPlayerId);
}

/** To everybody else, the players of an account are one person: the one who goes on. */
function replacePlayer(state: State, fromId: string, toId: string) {
  if (fromId === toId) return;
  moveBoughtHearts(state, fromId, toId);
  moveMessages(state, fromId, toId);
  for (const { playerId, blockedId } of blocksOf(state).find()) {
    if (playerId === fromId && blockedId !== toId) block(state, toId, blockedId);
    if (blockedId === fromId && playerId !== toId) block(state, playerId, toId);
  }
  for (const { otherId } of friendshipsOf(state).find({ playerId: fromId })) {
    separate(state, fromId, otherId);
    if (otherId !== toId && !isBlockedEitherWay(state, toId, otherId)) befriend(state, toId, otherId);
  }
  const requests = friendRequestsOf(state);
  for (const side of ['playerId', 'otherId'] as const) {
    for (const request of requests.find({ [side]: fromId })) {
      requests.delete(`${request.playerId} ${request.otherId}`);
      const moved = { ...request, [side]: toId };
      const { playerId, otherId } = moved;
      const isFree = friendshipStatus(state, playerId, otherId) === 'notFriends';
      if (isFree && !isBlockedEitherWay(state, playerId, otherId))
        requests.set(`${playerId} ${otherId}`, moved);
    }
  }
}

/** Every device that shows another player has to read the data anew. */
export function chooseMainPlayer(state: State, account: Account, playerId: string) {
  if (account.mainPlayerId) replacePlayer(state, account.mainPlayerId, playerId);
  account.mainPlayerId = playerId;
  account.isMainChosen = true;
}
