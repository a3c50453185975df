import type { User } from '../../account/player/user';
import { type ChatUserData, forgetForeignToken } from './chat-store';

/** The player as both chats connect them. The token of an earlier account goes before anything could use it. */
export function chatUserOf(user: User): ChatUserData {
  const { norvanId: id = '', name, id: playerId, serverId, userData } = user;
  forgetForeignToken(id);
  return { id, name: name || id, avatarURL: userData.avatarURL ?? '', playerId, serverId };
}
