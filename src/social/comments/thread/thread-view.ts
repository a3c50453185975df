import { app } from '../../../app/registry';
import { El } from '../../../core/elements';
import type { Scope } from '../../../core/scope';
import { type CommentRecord, writerOf } from '../actions/comment-record';
import { CommentsPane } from './comments-pane';
import { getUnreadReplyIds } from './read-marks';
import { RepliesPane } from './replies-pane';
import type { Thread } from './thread';
import './thread.css';

interface ThreadViewOptions {
  showsTopic: boolean;
  /** The view has switched between comments and replies. */
  onSwitch(): void;
}

/**
 * A thread as the panel and the board show it: the comments, and over them the replies to one. Each thread gets a
 * view of its own, so neither a late answer nor a post can end up in another thread.
 */
export class ThreadView {
  readonly el = El('div', 'thread-view');
  private readonly comments: CommentsPane | undefined;
  private replies: { pane: RepliesPane; scope: Scope } | undefined;

  constructor(
    private readonly scope: Scope,
    readonly thread: Thread,
    private readonly options: ThreadViewOptions,
  ) {
    const { parentMessage, fromReplyChain, creatorUnreadReplyIds = [] } = thread.request;
    if (!parentMessage || !fromReplyChain) {
      const onReply = (record: CommentRecord) => this.replyClicked(record);
      this.comments = new CommentsPane(scope, thread, { showsTopic: options.showsTopic, onReply });
      this.el.append(this.comments.el);
    }
    if (parentMessage) this.showReplies(parentMessage, Promise.resolve(creatorUnreadReplyIds));
    scope.add(() => this.el.remove());
  }

  get showsReplies() {
    return this.replies !== undefined;
  }

  /** There is a comment list behind the replies. */
  get canReturn() {
    return Boolean(this.replies && this.comments);
  }

  /** Leaves the replies for the comments as they were left. False when there is no such way. */
  returnToComments(): boolean {
    if (!this.replies || !this.comments) return false;
    this.replies.scope.end();
    this.replies.pane.el.remove();
    this.replies = undefined;
    this.comments.el.inert = false;
    this.options.onSwitch();
    this.comments.list.isFrozen = false;
    return true;
  }

  private replyClicked(record: CommentRecord) {
    if (!this.comments || this.replies) return;
    this.comments.list.isFrozen = true;
    this.showReplies(record, getUnreadReplyIds());
    this.options.onSwitch();
    app.Managers.analytics.logEvent('view_replies', {
      message_id: record.id,
      message_player_id: writerOf(record),
      episode_id: this.thread.request.chapterId,
      branch: record.branch,
    });
  }

  private showReplies(parent: CommentRecord, unreadReplyIds: Promise<number[]>) {
    const scope = this.scope.inner();
    const onChange = () => this.comments?.list.redraw();
    const pane = new RepliesPane(scope, this.thread, { parent, unreadReplyIds, onChange });
    this.replies = { pane, scope };
    if (this.comments) this.comments.el.inert = true;
    this.el.append(pane.el);
  }
}
