import { app } from '../../app/registry';
import { type ChatUserData, forgetForeignToken } from '../api/chat-store';

/** The player as both chats connect them. The token of an earlier account goes before anything could use it. */
export function currentChatUser(): ChatUserData {
  const { norvanId: id = '', name, id: playerId, serverId, userData } = app.user;
  forgetForeignToken(id);
  return { id, name: name || id, avatarURL: userData.avatarURL ?? '', playerId, serverId };
}
