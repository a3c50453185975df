import type { ProfilesApi } from '../../contracts/game-server/profiles';
import { type Account, MODERATOR } from '../accounts';
import type { Chat } from '../chat/chat';
import { commentBansOf } from '../comments/messages';
import { checked, flag, id, text } from '../plumbing/checks';
import { type Handlers, Refusal } from '../plumbing/framework';
import { table } from '../plumbing/state';
import { otherPlayer } from './blocks';
import { accountOfPlayer, callerOf } from './players';

/** Both by main player: those who may not join live rooms, and those who may not write in group chats. */
export const streamBansOf = table<true>('stream-bans');
export const groupChatBansOf = table<true>('group-chat-bans');

export const holdsAdminKey = ({ adminKey }: Account, shown?: string | null) =>
  adminKey !== undefined && adminKey === shown;

export function chatRoleOf({ adminKey, isVerified, email }: Account) {
  if (adminKey !== undefined) return 'admin' as const;
  return isVerified && email === MODERATOR ? ('moderator' as const) : undefined;
}

const toggle = (
  bansOf: typeof streamBansOf,
  mayBan: (account: Account, key?: string | null) => unknown,
  tell?: (accountId: string) => void,
) =>
  checked({ profilePlayerId: id, value: flag, adminKey: text().nullish() }, call => {
    const { state, body } = call;
    const { account, player } = callerOf(call);
    if (!mayBan(account, body.adminKey)) throw new Refusal(403, { message: 'You may not ban players' });
    const other = otherPlayer(state, player.playerId, body.profilePlayerId);
    if (body.value) bansOf(state).set(other, true);
    else bansOf(state).delete(other);
    tell?.(accountOfPlayer(state, other)?.uuid ?? '');
    return {};
  });

export const bans = (chat: Chat) =>
  ({
    '/toggleGlobalGroupChatBan': toggle(groupChatBansOf, chatRoleOf, accountId =>
      chat.tellOwnRecord(accountId),
    ),
    '/toggleGlobalStreamsBan': toggle(streamBansOf, holdsAdminKey),
    '/toggleGlobalCommentsBan': toggle(commentBansOf, holdsAdminKey),
  }) satisfies Handlers<ProfilesApi>;
