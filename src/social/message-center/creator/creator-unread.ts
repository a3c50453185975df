import { app } from '../../../app/registry';
import { log } from '../../../core/log';
import { messageCenterManager } from '../../mail/managers';

/** The comments and replies on a creator's episodes that they haven't read. What is marked leaves the lists. */
export class CreatorUnread {
  /** The comment panel takes out of this very list what it marks. */
  replyIds: number[] = [];
  commentIds: number[] = [];
  private isKnown = false;

  get count() {
    return this.replyIds.length + this.commentIds.length;
  }

  forget() {
    this.isKnown = false;
  }

  async refresh() {
    const server = app.Managers.serverGateway;
    const lists = await Promise.all([server.getCreatorUnreadReplyIds(), server.getCreatorUnreadCommentIds()]);
    Object.assign(this, { replyIds: lists[0].replyIds, commentIds: lists[1].commentIds, isKnown: true });
  }

  async whenKnown() {
    if (!this.isKnown) await this.refresh();
  }

  markReplies(listed: number[]) {
    return this.mark('replyIds', listed, app.Managers.serverGateway.markCreatorReplyRead);
  }

  markComments(listed: number[]) {
    return this.mark('commentIds', listed, app.Managers.serverGateway.markCreatorCommentRead);
  }

  /** Throws when the server refuses. */
  async markAll() {
    await app.Managers.serverGateway.markAllCreatorCommentsAndRepliesRead(this.commentIds, this.replyIds);
    this.replyIds = [];
    this.commentIds = [];
    // More may have been written since the lists were read.
    this.forget();
  }

  private async mark(
    list: 'replyIds' | 'commentIds',
    listed: number[],
    send: (ids: number[]) => Promise<unknown>,
  ) {
    const ids = this[list].filter(id => listed.includes(id));
    if (ids.length === 0) return;
    try {
      await send(ids);
    } catch (error) {
      return log.warn('[MESSAGES] Read marks could not be sent.', error);
    }
    this[list] = this[list].filter(id => !ids.includes(id));
    void messageCenterManager.updateBadgeCounts();
  }
}
