/*
 * Shows a chain of replies that is loaded backwards, page by page, from the reply in the activity
 * item up to the comment at its head. fetchReplies gets a page, addPage turns it into records and
 * rows, and changeTop puts these above the older ones while holding the scroll position. The
 * records are shared, changeable objects: deletions, taps and new replies alter them, and draw
 * then brings all rows up to date. The composer answers whichever record is the target, at first
 * the newest.
 */
import type { ReplyActivity, ReplyChain } from '../../../../contracts/game-server/inbox';
import { app } from '../../../app/registry';
import { MESSAGE_POSTED } from '../../../config/texts';
import { El } from '../../../core/elements';
import { log } from '../../../core/log';
import { Composer } from '../../../core/ui/components/composer';
import { ConfirmModal } from '../../../core/ui/dialogs/confirm-modal';
import { showNotice } from '../../../core/ui/dialogs/notification-modal';
import { failureState, loadingShapes } from '../../../core/ui/load-states';
import { setShown } from '../../../core/ui/parts';
import {
  appearanceOf,
  type CommentRecord,
  isOwn,
  isReply,
  isSameText,
} from '../../comments/actions/comment-record';
import { postComment } from '../../comments/actions/post-comment';
import { createCommentRow, drawCommentRow } from '../../comments/thread/comment-row';
import { Thread } from '../../comments/thread/thread';
import { messageCenterManager } from '../../mail/managers';
import { watchBlocks } from '../../people/blocked-players';
import type { View } from '../view';
import { tapComment } from './message-controls';
import { commentOf, openThread } from './open-thread';
import './threads.css';

/** Scrolling up into this many pixels at the top loads older replies. */
const TOP_PX = 50;
/**
 * Counted from the start of a load, so scrolling at the top can't send requests in quick
 * succession.
 */
const LOAD_PAUSE_MS = 500;

/** The way from a comment down to one reply, oldest first, with a composer that answers any entry of it. */
export class ReplyChainView {
  private readonly panel = El('div', 'message-panel reply-chain');
  /** Above the oldest entry: the way to older ones, or their failure. */
  private readonly top = El('div', 'reply-chain__top');
  private readonly thread: Thread;
  private readonly composer: Composer;
  /**
   * Older pages are added last, so the order in here isn't the order on the screen. While it is
   * empty, the next page counts as the first.
   */
  private readonly entries = new Map<HTMLElement, CommentRecord>();
  private comment: CommentRecord | undefined;
  private target: CommentRecord | undefined;
  /**
   * The id of the oldest reply known so far, from which the next page leads further up.
   */
  private fetchMoreId: number;
  private canContinue = false;
  private isFetching = false;
  private lastLoad = Number.NEGATIVE_INFINITY;
  private lastScrollTop = 0;

  constructor(
    private readonly view: View,
    private readonly item: ReplyActivity,
    private readonly openInput: boolean,
  ) {
    const { scope, el } = view;
    this.fetchMoreId = item.replyId;
    this.thread = new Thread({ chapterId: item.storyId, branchId: item.branch, location: 'messagecenter' });
    this.composer = new Composer(scope, {
      submit: text => this.postReply(text),
      submitLabel: 'REPLY',
      unsent: this.thread.unsentText(item.replyId),
      keyboard: app.Managers.keyboard,
    });
    // Hidden until the first page is in, because postReply needs both a target and the comment.
    setShown(this.composer.el, false);
    this.panel.append(this.top);
    el.classList.add('above-keyboard');
    el.append(this.panel, this.composer.el);
    scope.listen(this.panel, 'scroll', () => this.loadMoreReplies(), { passive: true });
    scope.listen(this.panel, 'click', (event: Event) => this.tap(event.target as Element));
    // The comment panel changes the comment's record, and gives the focus back when it closes.
    scope.listen(el.firstElementChild!, 'focusin', () => this.draw());
    scope.listen(window, 'comment_deleted', ({ detail }) => {
      // Only marks the record; its row changes with the next draw.
      for (const record of this.entries.values()) if (isSameText(record, detail)) record.deleted = 1;
    });
    watchBlocks(scope, () => this.draw());
    void this.fetchReplies();
  }

  /** Asks first when there is a draft. */
  async mayLeave() {
    if (this.composer.text === '') return true;
    const discards = await new ConfirmModal().open("This can't be undone and you'll lose your draft.", {
      headerLabel: 'Discard Reply?',
      okLabel: 'DISCARD',
      cancelLabel: 'BACK',
    });
    // The view may have ended while the question was open, and then going back must not switch the
    // tab.
    if (!discards || this.view.scope.isEnded) return false;
    this.composer.text = '';
    return true;
  }

  /** The comment with all its replies, in the comment panel. */
  showComment() {
    if (this.comment) this.openPanel('comment-link', this.comment);
  }

  showThread() {
    this.openPanel('reply-chain-story-title');
  }

  private openPanel(source: string, parentMessage?: CommentRecord) {
    this.composer.close();
    void openThread(this.view.scope, this.item, { source, parentMessage, isAtOnce: true });
  }

  private async fetchReplies() {
    // Scrolling, the button and a retry all lead here, so a second call during a load is dropped.
    if (this.isFetching) return;
    this.isFetching = true;
    this.lastLoad = performance.now();
    this.changeTop(this.entries.size ? El('span', 'spinner spinner--small') : loadingShapes());
    try {
      const { replyChain } = await messageCenterManager.getReplyChain(this.fetchMoreId);
      if (!this.view.scope.isEnded) this.addPage(replyChain);
    } catch (error) {
      log.warn('[MESSAGES] A reply chain could not be loaded.', error);
      this.canContinue = false;
      this.changeTop(failureState(() => this.fetchReplies()));
      // Brings the failure into view. As canContinue is already false, this jump to the top can't
      // set off another load.
      this.panel.scrollTop = 0;
    }
    this.isFetching = false;
  }

  private addPage(chain: ReplyChain) {
    const isFirst = this.entries.size === 0;
    const { storyId, branch } = this.item;
    // Kept from the first page on, as later code compares the target with this very object.
    this.comment ??= commentOf(chain);
    // An empty page ends the chain even if the server promises more; otherwise the same id would
    // be asked for again and again.
    this.canContinue = chain.canContinue && chain.replies.length > 0;
    // If the first page holds replies 7, 8 and 9, the next request asks for 7 and may bring 5, 6
    // and 7.
    this.fetchMoreId = chain.replies[0]?.id ?? this.fetchMoreId;
    // An older page ends with the reply that is at the top already.
    const replies = (isFirst ? chain.replies : chain.replies.slice(0, -1)).map(reply => ({
      ...reply,
      parentReplyId: reply.parentReplyId ?? null,
      timestamp: reply.createdAt,
      storyId,
      branch,
    }));
    // The comment joins the rows only when nothing older is left to load, so no gap shows between
    // it and the replies.
    const records = this.canContinue ? replies : [this.comment, ...replies];
    const rows = records.map(record => this.createEntry(record));
    // The newest reply, or the comment itself when there are no replies.
    if (isFirst) this.target = records.at(-1);
    // Fills the new rows before they are inserted, so that changeTop measures them at their full
    // height.
    this.draw();

    const earlier = El(
      'button',
      { type: 'button', className: 'button button--quiet button--small' },
      'Earlier replies',
    );
    earlier.onclick = () => this.fetchReplies();
    this.changeTop(this.canContinue ? earlier : '', rows);
    if (!isFirst) return;
    setShown(this.composer.el, true);
    this.panel.scrollTop = this.panel.scrollHeight;
    if (this.openInput) this.composer.open();
  }

  /** Changes what lies above the entries without moving them on the screen. */
  private changeTop(content: Node | string, olderRows: HTMLElement[] = []) {
    // The entry that was the oldest until now serves as the mark. If new rows push it from 80 to
    // 680 pixels, scrollTop grows by 600. On the first page there is none, and nothing is shifted.
    const anchor = this.top.nextElementSibling;
    const place = () => anchor?.getBoundingClientRect().top ?? 0;
    const before = place();
    this.top.replaceChildren(content);
    this.top.after(...olderRows);
    const shift = place() - before;
    if (shift) this.panel.scrollTop += shift;
    // Without this, the scroll event that follows the correction could pass for a move by the
    // user.
    this.lastScrollTop = this.panel.scrollTop;
  }

  private loadMoreReplies() {
    const { scrollTop } = this.panel;
    const movedUp = scrollTop < this.lastScrollTop;
    this.lastScrollTop = scrollTop;
    const hasPaused = performance.now() - this.lastLoad > LOAD_PAUSE_MS;
    if (this.canContinue && movedUp && scrollTop < TOP_PX && hasPaused) void this.fetchReplies();
  }

  private createEntry(record: CommentRecord) {
    const row = createCommentRow();
    if (isReply(record) && !isOwn(record)) row.prepend(El('p', 'reply-chain__note', 'Replied to you.'));
    this.entries.set(row, record);
    return row;
  }

  private draw() {
    const { target, thread } = this;
    for (const [row, record] of this.entries) {
      drawCommentRow(row, record, false, thread.freshPicture);
      row.classList.toggle('is-target', record === target);
    }
    // Undefined until the first page has set a target.
    this.composer.addressee = target && appearanceOf(target, thread.freshPicture).username;
  }

  private tap(target: Element) {
    // A tap outside the entries finds no row and so no record.
    const record = this.entries.get(target.closest<HTMLElement>('.comment')!);
    if (!record || (isOwn(record) && target.closest('.comment__portrait'))) return;
    tapComment(
      target,
      record,
      () => this.draw(),
      () => this.setReplyTarget(record),
    );
  }

  private setReplyTarget(record: CommentRecord) {
    this.target = record;
    this.draw();
    this.composer.open();
  }

  private async postReply(text: string) {
    // Held from before the wait, so a target picked while the reply is being sent doesn't get its
    // count.
    const { target, comment } = this;
    if (!target || !comment) return false;
    // An answer to the comment itself has no parent reply; an answer to a reply names that reply
    // as well as the comment.
    const parentReplyId = target === comment ? undefined : target.id;
    if (!(await postComment(this.thread, text, { parentId: comment.id, parentReplyId }))) return false;
    // The comment's count grows with replies at any depth, the target's only with answers to
    // itself. The new reply isn't added to the chain.
    comment.replies = (comment.replies ?? 0) + 1;
    if (target !== comment) target.replyCount = (target.replyCount ?? 0) + 1;
    this.draw();
    showNotice(MESSAGE_POSTED);
    return true;
  }
}
