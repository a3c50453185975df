/*
 * Shows one comment with its replies above a composer, and keeps the comment's reply count in step
 * with both. The list asks loadPage for its pages, and its reply callback aims the composer at a
 * record; post sends the draft with that aim and then loads the list again. The parent record is
 * shared with the caller, so a change of its count redraws this list and tells the caller through
 * onChange.
 */
import { app } from '../../../app/registry';
import { INFINITE_SCROLLER_TYPE } from '../../../config/enumerations';
import { El } from '../../../core/elements';
import type { Scope } from '../../../core/scope';
import { Composer } from '../../../core/ui/components/composer';
import { appearanceOf, type CommentRecord, idOf, replyCountOf } from '../actions/comment-record';
import { postComment } from '../actions/post-comment';
import { CommentList } from './comment-list';
import { markRepliesRead } from './read-marks';
import type { Thread } from './thread';

export interface RepliesOptions {
  parent: CommentRecord;
  unreadReplyIds: Promise<number[]>;
  /** The parent may have changed. */
  onChange(): void;
}

/** One comment with its replies, and the field that answers the comment or one of them. */
export class RepliesPane {
  readonly el = El('div', 'thread-pane thread-pane--replies');
  readonly composer: Composer;
  private readonly list: CommentList;
  /** The reply that the draft answers; nothing while it answers the comment. */
  private replyParentMessage: CommentRecord | undefined;

  constructor(
    private readonly scope: Scope,
    private readonly thread: Thread,
    private readonly options: RepliesOptions,
  ) {
    this.list = new CommentList(scope, {
      type: INFINITE_SCROLLER_TYPE.REPLY,
      thread,
      parent: options.parent,
      loadPage: page => this.loadPage(page),
      onReply: record => {
        // Answering the parent itself clears the aim, so the post goes out without a
        // parentReplyId. The test is by identity, so the list has to hand back the same object
        // that it was given.
        this.aimAt(record === options.parent ? undefined : record);
        this.composer.open();
      },
      onChange: () => this.redraw(),
    });
    this.composer = new Composer(scope, {
      submit: text => this.post(text),
      unsent: thread.unsentText(idOf(options.parent)),
      keyboard: app.Managers.keyboard,
    });
    this.el.append(this.list.el, this.composer.el);
    void this.list.load();
  }

  private aimAt(reply: CommentRecord | undefined) {
    this.replyParentMessage = reply;
    this.composer.addressee = reply && appearanceOf(reply, this.thread.freshPicture).username;
  }

  private redraw() {
    this.list.redraw();
    this.options.onChange();
  }

  private setReplyCount(count: number) {
    const { parent } = this.options;
    parent.replies = parent.replyCount = count;
    this.redraw();
  }

  private async loadPage(page: number) {
    const { thread } = this;
    const { parent, unreadReplyIds } = this.options;
    const episodeNumber = await thread.findEpisodeNumber();
    const answer = await app.Managers.serverChat.getStoryReplies(
      episodeNumber,
      thread.branch,
      idOf(parent),
      page,
    );
    const { replies = [], messageCount = 0 } = answer;
    // The server's total replaces the local count on the first page only; later pages leave it
    // alone.
    if (page === 0) this.setReplyCount(messageCount);
    // Replies that arrive after the pane's scope has ended are not marked as read.
    if (!this.scope.isEnded) {
      void unreadReplyIds
        .then(unread => markRepliesRead(replies, unread))
        .then(count => count > 0 && thread.request.onRepliesRead?.(count));
    }
    return { records: replies, total: messageCount };
  }

  private async post(text: string) {
    const { parent } = this.options;
    const answered = { parentId: idOf(parent), parentReplyId: this.replyParentMessage?.id };
    // The count goes up before the server answers and back if the post fails: from 4 to 5, then to
    // 4 again. The aim is read before the wait, and a failure keeps it for another try.
    const before = replyCountOf(parent);
    this.setReplyCount(before + 1);
    if (!(await postComment(this.thread, text, answered))) {
      this.setReplyCount(before);
      return false;
    }
    this.aimAt(undefined);
    void this.list.load();
    return true;
  }
}
