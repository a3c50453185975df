/*
 * Files message center entries for a chat message: one for each person mentioned and, if it is a
 * top-level post in the announcements, one for everybody with a chat entry. The two steps are
 * independent, so a person mentioned in an announcement gets both.
 */
import type { ChatMessage } from '../../contracts/hosted-chat';
import { fileActivity } from '../messages/activity';
import type { State } from '../plumbing/state';
import type { GroupChannel } from './channels';
import { chattersOf, mutesOf, playerIdOfUser } from './people';

/** Tells the message center of mentions, and every member of a post in the announcements. */
export function fileChatNews(state: State, message: ChatMessage, { data, isAnnouncements }: GroupChannel) {
  const { id: messageId, user, mentioned_users = [] } = message;
  if (!user) return;
  const extra = { channel: { name: data.name } };
  const news = { type: 'group_chat' as const, channelId: data.id, messageId, extra };
  const sender = playerIdOfUser(state, user.id);
  for (const { id } of mentioned_users) {
    // A mention by somebody whom the person has muted is dropped. Announcements don't look at
    // mutes.
    if (!mutesOf(state, id).includes(user.id))
      fileActivity(state, playerIdOfUser(state, id), { ...news, subType: 1 }, sender);
  }
  if (!isAnnouncements || message.parent_id) return;
  // Drawn once, before the loop, so that all copies of one announcement carry the same feedItemId.
  const feedItemId = state.nextId('chat announcement');
  for (const { id } of chattersOf(state).find())
    fileActivity(state, playerIdOfUser(state, id), { ...news, subType: 2, feedItemId }, sender);
}
