import { app } from '../../../app/registry';
import { log } from '../../../core/log';
import { isCreator } from '../../people/is-creator';
import type { CommentRecord } from '../actions/comment-record';

const unreadAmong = (records: CommentRecord[], unread: number[]) =>
  records.flatMap(({ id }) => (id !== undefined && unread.includes(id) ? id : []));

/** A failure leaves the marks and the badge as they were. */
const logFailure = (error: unknown) => log.warn('[COMMENTS] Read marks could not be updated.', error);

/** Tells the server which of a creator's unread comments are on this page. */
export async function markCommentsRead(page: CommentRecord[]) {
  if (!isCreator() || page.length === 0) return;
  const { serverGateway, messageCenterManager } = app.Managers;
  try {
    const ids = unreadAmong(page, (await serverGateway.getCreatorUnreadCommentIds()).commentIds);
    if (ids.length === 0) return;
    await serverGateway.markCreatorCommentRead(ids);
    messageCenterManager.updateBadgeCounts();
  } catch (error) {
    logFailure(error);
  }
}

/** None for a reader who is no creator. */
export async function getUnreadReplyIds(): Promise<number[]> {
  if (!isCreator()) return [];
  const answer = await app.Managers.serverGateway.getCreatorUnreadReplyIds().catch(logFailure);
  return answer?.replyIds ?? [];
}

/** Resolves with how many of a creator's unread replies on this page the server has marked. */
export async function markRepliesRead(page: CommentRecord[], unread: number[]) {
  const ids = unreadAmong(page, unread);
  if (ids.length === 0) return 0;
  try {
    await app.Managers.serverGateway.markCreatorReplyRead(ids);
    // The list may be the message center's own.
    unread.splice(0, unread.length, ...unread.filter(id => !ids.includes(id)));
    app.Managers.messageCenterManager.updateBadgeCounts();
    return ids.length;
  } catch (error) {
    logFailure(error);
    return 0;
  }
}
