import { z } from 'zod';
import type { InboxApi } from '../../contracts/game-server/inbox';
import { callerOf } from '../game-server/players';
import { checked, count } from '../plumbing/checks';
import type { Call, Handlers } from '../plumbing/framework';
import { messagesOf } from './messages';

const ids = z.array(count).max(1000);

const unreadIds = (call: Call, areReplies: boolean) =>
  messagesOf(call.state)
    .find({ unreadBy: callerOf(call).account.authorId })
    .filter(({ parentId }) => (parentId !== null) === areReplies)
    .map(({ id }) => id);

/** Ids of messages on other creators' books are ignored. */
export function markRead(call: Call, read: number[]) {
  const unreadBy = callerOf(call).account.authorId;
  for (const message of messagesOf(call.state).find({ unreadBy, id: { oneOf: read } }))
    message.unreadBy = null;
  return {};
}

/** What has been written on a creator's books since they last looked. */
export const unreadComments = {
  '/getCreatorUnreadCommentIds': call => ({ commentIds: unreadIds(call, false) }),
  '/getCreatorUnreadReplyIds': call => ({ replyIds: unreadIds(call, true) }),
  '/markCreatorCommentRead': checked({ commentIds: ids }, call => markRead(call, call.body.commentIds)),
  '/markCreatorReplyRead': checked({ replyIds: ids }, call => markRead(call, call.body.replyIds)),
  '/markAllCreatorCommentsAndRepliesRead': checked({ commentIds: ids, replyIds: ids }, call =>
    markRead(call, [...call.body.commentIds, ...call.body.replyIds]),
  ),
} satisfies Handlers<InboxApi>;
