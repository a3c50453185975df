import { app } from '../../../app/registry';
import type { INFINITE_SCROLLER_TYPE } from '../../../config/enumerations';
import { sameId } from '../../../core/data/same-id';
import { El } from '../../../core/elements';
import { Latest, type Run } from '../../../core/latest';
import { log } from '../../../core/log';
import type { Scope } from '../../../core/scope';
import { InfiniteScroller } from '../../../core/ui/lists/infinite-scroller';
import type { InfiniteScrollerSource } from '../../../core/ui/lists/infinite-scroller-source';
import { emptyState, failureState } from '../../../core/ui/load-states';
import { type BlockChange, watchBlocks } from '../../people/blocked-players';
import { openBottomMenu } from '../actions/bottom-menu';
import { type CommentRecord, writerOf } from '../actions/comment-record';
import { popStar, pressedMessageStar } from '../actions/star';
import { COMMENTS_PAGE_SIZE } from '../server-chat';
import { createCommentRow, createTombstone, drawCommentRow } from './comment-row';
import type { Thread } from './thread';

export interface CommentListOptions {
  type: INFINITE_SCROLLER_TYPE;
  thread: Thread;
  /** One page, from 0, and how many records the server has in all. */
  loadPage(page: number): Promise<{ records: CommentRecord[]; total: number }>;
  /** Heads the list as a card. */
  parent?: CommentRecord;
  emptyText?: string;
  onReply(record: CommentRecord): void;
  /** A record has changed, which another list may show too. */
  onChange(): void;
}

/** The scroller copies its items, so they only point at the records. */
interface Item {
  position: number;
}

const PLACEHOLDER_ROWS = 4;

/** A list of comments or replies that loads page by page, with the controls of its rows. */
export class CommentList implements InfiniteScrollerSource<Item> {
  readonly el = El('div', 'comment-list');
  records: CommentRecord[] = [];
  private readonly rows = El('div', 'comment-list__rows');
  private readonly loads = new Latest();
  private readonly recordOfRow = new WeakMap<Element, CommentRecord>();
  private scroller: InfiniteScroller<Item> | undefined;
  private run: Run = this.loads.start();
  private nextPage = 0;
  /** The length that the list will have once all pages are in. */
  private length = 0;

  constructor(
    private readonly scope: Scope,
    private readonly options: CommentListOptions,
  ) {
    scope.listen(this.rows, 'click', event => this.onTap(event.target));
    watchBlocks(scope, change => this.onBlockChange(change));
    scope.add(() => {
      this.loads.cancel();
      this.scroller?.dispose();
    });
  }

  /** Starts afresh with the first page. Only the newest load draws. */
  async load() {
    if (this.scope.isEnded) return;
    const { parent, emptyText, type } = this.options;
    const run = this.loads.start();
    this.run = run;
    this.scroller?.dispose();
    this.records = parent ? [parent] : [];
    this.nextPage = 0;
    this.length = this.records.length;
    this.rows.replaceChildren(
      ...this.records.map((_, position) => this.render({ position })),
      ...Array.from({ length: PLACEHOLDER_ROWS }, createTombstone),
    );
    this.rows.scrollTop = 0;
    this.el.replaceChildren(this.rows);
    this.el.ariaBusy = 'true';
    const page = await this.fetch().catch(error => {
      log.warn('[COMMENTS] The first page could not be loaded.', error);
      if (!run.isStale) this.el.append(failureState(() => this.load()));
    });
    if (run.isStale) return;
    this.el.ariaBusy = null;
    if (this.records.length === 0) {
      this.rows.remove();
      if (page) this.el.append(emptyState({ drawing: 'chat', text: emptyText }));
      return;
    }
    this.rows.replaceChildren();
    const items = this.records.map((_, position) => ({ position }));
    this.scroller = new InfiniteScroller(this.rows, this, type, items);
  }

  /** Keeps its height while it is hidden: more room would move a list that stands at its end. */
  set isFrozen(isFrozen: boolean) {
    this.el.style.flex = isFrozen ? `0 0 ${this.el.offsetHeight}px` : '';
  }

  /** Draws the rows on screen anew from their records. */
  redraw() {
    for (const row of this.rows.querySelectorAll<HTMLElement>('.comment')) {
      this.draw(row, this.recordOfRow.get(row)!);
    }
  }

  /** The rows that the next page adds; nothing when it comes too late. */
  async fetch(): Promise<Item[] | undefined> {
    const { run, records, options } = this;
    const page = await options.loadPage(this.nextPage);
    if (run.isStale) return undefined;
    this.nextPage++;
    const head = options.parent ? 1 : 0;
    // Pages shift while others post.
    const known = new Set(records.slice(head).map(({ id }) => id));
    const added = page.records.filter(({ id }) => !known.has(id));
    const items = added.map(record => ({ position: records.push(record) - 1 }));
    const remaining = page.total - this.nextPage * COMMENTS_PAGE_SIZE;
    this.length = records.length + (page.records.length < COMMENTS_PAGE_SIZE ? 0 : Math.max(0, remaining));
    return items;
  }

  render({ position }: Item, recycled = createCommentRow()) {
    this.draw(recycled, this.records[position]!);
    return recycled;
  }

  readonly createTombstone = createTombstone;

  getMessageCount() {
    return this.length;
  }

  private draw(row: HTMLElement, record: CommentRecord) {
    this.recordOfRow.set(row, record);
    drawCommentRow(row, record, record === this.options.parent, this.options.thread.freshPicture);
  }

  private onBlockChange({ playerId, isBlocked }: BlockChange) {
    // Only the server has the text of a row that it has masked.
    const isMasked = this.records.some(record => record.blocked && sameId(writerOf(record), playerId));
    if (!isBlocked && isMasked) void this.load();
    else this.redraw();
  }

  private onTap(target: Element) {
    const button = target.closest('button');
    const record = button && this.recordOfRow.get(button.closest('.comment')!);
    if (!record) return;
    const { thread, onReply, onChange } = this.options;
    if (button.matches('.comment-star')) {
      void pressedMessageStar(record, onChange, thread);
      popStar(button);
    } else if (button.matches('.comment__reply')) onReply(record);
    else if (button.matches('.comment__menu')) void openBottomMenu(record, { redraw: onChange });
    else if (writerOf(record)) void app.viewPlayerProfile(writerOf(record));
  }
}
