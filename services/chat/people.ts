import type { ChatUser, OwnUser } from '../../contracts/hosted-chat';
import { accountsOf, digest, playersOfAccount, signatureOfAccount } from '../accounts';
import { playersOf } from '../game-server/players';
import { chatRoleOf, groupChatBansOf } from '../game-server/rights';
import { Refusal } from '../plumbing/framework';
import { type State, table } from '../plumbing/state';

/** Somebody who has connected to the chat, by the uuid of their account. */
interface Chatter {
  id: string;
  joinedAt: number;
  mutes: string[];
}

export const chattersOf = table<Chatter>('chat-users');

/** The player whose data the account's devices share; empty for an account that nobody has played with. */
export const playerIdOfUser = (state: State, id: string) =>
  accountsOf(state).get(id)?.mainPlayerId ?? playersOfAccount(state, id)[0] ?? '';

export const isStaff = (role: string | undefined) => role === 'admin' || role === 'moderator';

/** Name and picture are the player's of now. */
export function chatUser(state: State, id: string): ChatUser {
  const account = accountsOf(state).get(id);
  if (!account) return { id, name: 'Reader' };
  const playerId = playerIdOfUser(state, id);
  const player = playersOf(state).get(playerId);
  return {
    id,
    name: player?.name || 'Reader',
    image: player?.avatarUrl ?? '',
    role: chatRoleOf(account) ?? (account.isCreator ? 'approved_creators' : 'user'),
    banned: groupChatBansOf(state).has(playerId),
  };
}

export const mutesOf = (state: State, id: string) => chattersOf(state).get(id)?.mutes ?? [];

export const ownUser = (state: State, id: string): OwnUser => ({
  ...chatUser(state, id),
  mutes: [...mutesOf(state, id)],
});

export function chatToken(state: State, id: string) {
  const account = accountsOf(state).get(id);
  if (!account) throw new Refusal(401, { message: 'There is no such account' });
  return `${id}.${signatureOfAccount(state, account, 'chat ')}`;
}

/** Whose token this is. Digests are compared, so the time taken tells nothing. */
export function holderOf(state: State, token: string) {
  const [id = ''] = token.split('.');
  if (digest(token) !== digest(chatToken(state, id)))
    throw new Refusal(401, { message: 'That is no chat token' });
  return id;
}
