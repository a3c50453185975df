/*
 * Lets those with the right to do so ban a player from group chats, live streams or comments, or
 * lift such a ban. One shared handler does the work for the three paths, which differ in the table
 * they write, in who may use them and in who is told afterwards.
 */
import type { ProfilesApi } from '../../contracts/game-server/profiles';
import type { Account } from '../accounts';
import type { Chat } from '../chat/chat';
import { commentBansOf } from '../comments/messages';
import type { Rooms } from '../live/rooms';
import { checked, flag, id, text } from '../plumbing/checks';
import { type Handlers, Refusal } from '../plumbing/framework';
import { otherPlayer } from './blocks';
import { accountOfPlayer, callerOf } from './players';
import { chatRoleOf, groupChatBansOf, holdsAdminKey, streamBansOf } from './rights';

/**
 * The right is asked for with both the account and the key sent along, and any truthy answer
 * grants it. A check by role can therefore do without the key.
 */
const toggle = (
  bansOf: typeof streamBansOf,
  mayBan: (account: Account, key?: string | null) => unknown,
  tell?: (accountId: string, isBanned: boolean) => void,
) =>
  checked({ profilePlayerId: id, value: flag, adminKey: text().nullish() }, call => {
    const { state, body } = call;
    const { account, player } = callerOf(call);
    if (!mayBan(account, body.adminKey)) throw new Refusal(403, { message: 'You may not ban players' });
    // Bans are kept under the account's main player, whichever linked player was named. An unknown
    // player and the caller are refused.
    const other = otherPlayer(state, player.playerId, body.profilePlayerId);
    if (body.value) bansOf(state).set(other, true);
    else bansOf(state).delete(other);
    // Comes after the table has changed, so that whoever is told and reads the ban finds the new
    // value.
    tell?.(accountOfPlayer(state, other)?.uuid ?? '', body.value);
    return {};
  });

export const bans = (chat: Chat, rooms: Rooms) =>
  ({
    '/toggleGlobalGroupChatBan': toggle(groupChatBansOf, chatRoleOf, accountId =>
      chat.tellOwnRecord(accountId),
    ),
    '/toggleGlobalStreamsBan': toggle(streamBansOf, holdsAdminKey, (accountId, isBanned) => {
      // Only a new ban signs the account out of the rooms. Lifting one has nothing to undo there.
      if (isBanned) rooms.signOut(accountId);
    }),
    '/toggleGlobalCommentsBan': toggle(commentBansOf, holdsAdminKey),
  }) satisfies Handlers<ProfilesApi>;
