import { type Account, MODERATOR } from '../accounts';
import { table } from '../plumbing/state';

/** Both by main player: those who may not join live rooms, and those who may not write in group chats. */
export const streamBansOf = table<true>('stream-bans');
export const groupChatBansOf = table<true>('group-chat-bans');

export const holdsAdminKey = ({ adminKey }: Account, shown?: string | null) =>
  adminKey !== undefined && adminKey === shown;

export function chatRoleOf({ adminKey, isVerified, email }: Account) {
  if (adminKey !== undefined) return 'admin' as const;
  return isVerified && email === MODERATOR ? ('moderator' as const) : undefined;
}
