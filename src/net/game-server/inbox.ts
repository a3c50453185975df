/*
 * Fetches and clears a player's activity, and does the same for the comments and replies that a
 * creator receives. The methods keep no position or read marks themselves: the caller passes the
 * last ids it knows, or the ids to mark, and gets the server's answer back. Failures reach the
 * caller, except in `markActivityNotificationsAsSeen`.
 */
import type { DismissedKind, ReleaseActivity } from '../../../contracts/game-server/inbox';
import type { BookId } from '../../../contracts/story-content';
import type { GameServerConnection } from './connection';

const ACTIVITY_PAGE = 20;

/** The message center's activity, and a creator's inbox of comments. */
export const inbox = (server: GameServerConnection) => ({
  // Without arguments this asks for page 0 with `lastReplyId` 0. The page size isn't open to the
  // caller, so `page` is the only way to step on.
  getMessageCenterData: (lastReplyId = 0, page = 0) =>
    server.post(
      '/getMessageCenterData',
      { pageSize: ACTIVITY_PAGE, lastReplyId, page },
      { identity: 'player_id', comments: true },
    ),
  getReplyChain: (replyId: number) => server.post('/getReplyChain', { replyId }, { comments: true }),
  // Takes the id as a string, where `getReplyChain` takes a number.
  removeFromMessageQueue: (replyId: string) => server.post('/removeFromMessageQueue', { replyId }),
  dismissMessageCenterLike: (type: DismissedKind, id: number | string) =>
    server.post('/dismissMessageCenterLike', { type, id }),
  dismissMessageCenterStory: (type: ReleaseActivity['type'], bookId: BookId) =>
    server.post('/dismissMessageCenterStory', { type, bookId }),
  // The reply id travels as `id`, the system message's under its own name.
  getMessageCenterQueueCount: (lastReplyId: number, lastSystemMessageId?: number) =>
    server.post(
      '/getMessageCenterQueueCount',
      { id: lastReplyId, lastSystemMessageId },
      { needs: 'session' },
    ),
  /** Null when the server doesn't answer. */
  markActivityNotificationsAsSeen: () =>
    server.post('/markActivityNotificationsAsSeen').catch(error => {
      // Any rejection ends here, a refusal as well as silence, so callers must look for null
      // instead of catching.
      console.error('[SERVER] The activity could not be marked as seen.', error);
      return null;
    }),
  getCreatorMCData: (page?: number, pageSize = 30) => server.post('/getCreatorMCData', { page, pageSize }),
  getCreatorUnreadReplyIds: () => server.post('/getCreatorUnreadReplyIds'),
  markCreatorReplyRead: (replyIds: number[]) => server.post('/markCreatorReplyRead', { replyIds }),
  getCreatorUnreadCommentIds: () => server.post('/getCreatorUnreadCommentIds'),
  markCreatorCommentRead: (commentIds: number[]) => server.post('/markCreatorCommentRead', { commentIds }),
  markAllCreatorCommentsAndRepliesRead: (commentIds: number[], replyIds: number[]) =>
    server.post('/markAllCreatorCommentsAndRepliesRead', { commentIds, replyIds }),
});
