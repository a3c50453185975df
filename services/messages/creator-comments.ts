/*
 * Lists the comments on all books that the caller wrote or co-wrote, one page at a time, with the
 * liveliest threads first. Messages are gathered book by book, grouped into threads under their
 * comments, then sorted and cut.
 */
import { z } from 'zod';
import type { InboxApi } from '../../contracts/game-server/inbox';
import { catalogue } from '../catalogue';
import { messagesOf } from '../comments/messages';
import { callerOf } from '../game-server/players';
import { checked, count } from '../plumbing/checks';
import type { Handlers } from '../plumbing/framework';
import { dateOf, writingOf } from './feed';

/** The comments on a creator's own books, by their last activity. */
export const creatorComments = {
  '/getCreatorMCData': checked({ page: count.default(0), pageSize: z.int().min(1).max(50) }, call => {
    const { state, body } = call;
    const viewer = callerOf(call);
    const { authorId } = viewer.account;
    const messages = catalogue(state)
      .filter(({ record }) => [record.author, ...record.coAuthors].some(({ id }) => id === authorId))
      .flatMap(({ record }) => messagesOf(state).find({ bookId: record.id }));
    const comments = messages.filter(({ parentId }) => parentId === null);
    // A thread starts at its comment's own time, so one without replies still has its place in the
    // order.
    const threads = new Map(
      comments.map(comment => [comment.id, { comment, time: comment.time, unread: 0 }]),
    );
    for (const { parentId, time, unreadBy } of messages) {
      // Comments themselves, and replies whose comment isn't among these messages, are passed
      // over.
      const thread = parentId !== null && threads.get(parentId);
      if (!thread) continue;
      thread.time = Math.max(thread.time, time);
      // Counts only replies; unread comments have a total of their own below.
      if (unreadBy === authorId) thread.unread++;
    }
    // Sorting and both totals cover all threads, not just the page asked for.
    const all = [...threads.values()].sort((one, other) => other.time - one.time);
    const start = body.page * body.pageSize;
    return {
      writerMCData: all.slice(start, start + body.pageSize).map(({ comment, time, unread }) => ({
        ...writingOf(state, viewer, comment),
        id: comment.id,
        storyId: comment.storyId,
        branch: comment.branch,
        replies: comment.replies,
        score: comment.stars,
        unreadCount: unread,
        lastUpdated: dateOf(time),
      })),
      totalUnreadReplies: all.reduce((sum, { unread }) => sum + unread, 0),
      totalUnreadComments: comments.filter(({ unreadBy }) => unreadBy === authorId).length,
      totalLength: all.length,
    };
  }),
} satisfies Handlers<InboxApi>;
