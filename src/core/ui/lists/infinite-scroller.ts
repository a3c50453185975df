import { INFINITE_SCROLLER_TYPE } from '../../../config/enumerations';
import { El } from '../../elements';
import { log } from '../../log';
import { failureState } from '../load-states';
import { type Anchor, type Heights, isAfter, moveAnchor } from './anchor';
import type { InfiniteScrollerSource } from './infinite-scroller-source';
import { getInfiniteScrollIndex, isStorySwipeType, runwayItems, runwayLength } from './scroller-types';
import { type SwipeCallbacks, SwipePaging } from './swipe-paging';
import './infinite-scroller.css';

export interface ScrollerItem<Item> {
  /** Nothing until the item is loaded. Owners may change it in place. */
  data: Item | null;
  node: HTMLElement | null;
  height: number;
  top: number;
}

export type RenderFunction<Item> = NonNullable<InfiniteScrollerSource<Item>['render']>;

/** A page may come back empty so often before the list waits for the next scroll. */
const EMPTY_PAGES = 3;

/** The fields that may hold an item's id, the most telling first. */
const ID_FIELDS = [
  'feedItemId',
  'followItemId',
  'patronItemId',
  'messageId',
  'replyId',
  'commentId',
  'bookId',
] as const;

const isTombstone = (node: Element) => node.classList.contains('tombstone');

/**
 * Turns a scrolling container into a list of any length. Only the items near the screen have elements, and
 * elements that scroll away are filled anew. What is learned late about heights never moves what is on screen:
 * the scroll position follows the item at the top edge (the anchor).
 */
export class InfiniteScroller<Item = unknown> {
  /** Names the current run: an answer to an older one is dropped. */
  index = -1;
  type: INFINITE_SCROLLER_TYPE = INFINITE_SCROLLER_TYPE.LIMITED_ITEMS;
  items_: ScrollerItem<Item>[] = [];
  loadedItems_ = 0;
  bound = false;
  disposed = false;
  /** For the types whose items are pages. */
  paging: SwipePaging<Item> | undefined;

  private scroller_!: HTMLElement;
  private source_!: InfiniteScrollerSource<Item>;
  private render!: RenderFunction<Item>;
  private seedData: readonly Item[] | undefined;
  private anchorItem: Anchor = { index: 0, offset: 0 };
  private anchorScrollTop = 0;
  private maxAnchor: Anchor | undefined;
  private firstAttachedItem_ = 0;
  private lastAttachedItem_ = 0;
  private tombstoneSize_ = 0;
  private tombstones_: HTMLElement[] = [];
  private scrollRunway_: HTMLElement | undefined;
  private scrollRunwayEnd_ = 0;
  private requestInProgress_ = false;
  private emptyPages = 0;
  /** How often in a row the next page has failed. */
  private failures = 0;
  /** Stands in the place of a page that could not be loaded, and ends the list until it is asked for again. */
  private notice: HTMLElement | undefined;
  private frame = 0;

  private readonly onScroll = () => {
    this.emptyPages = 0;
    const isOwn = Math.abs(this.scroller_.scrollTop - this.anchorScrollTop) < 1;
    // Once by itself, since the reader may still be far from the notice; then they decide.
    if (this.notice && this.failures === 1 && !isOwn) this.tryAgain();
    else this.onScroll_();
  };
  private readonly tryAgain = () => this.setNotice(undefined);
  private readonly sizes = new ResizeObserver(entries => this.onSizes(entries));

  constructor(...run: Parameters<InfiniteScroller<Item>['restart']>) {
    if (run[0]) this.restart(...run);
    else console.error('InfiniteScrollManager scroller missing (1)');
  }

  /** Starts a new run, on the same container or another one, which its owner has emptied. */
  restart(
    scroller: HTMLElement | null | undefined,
    source: InfiniteScrollerSource<Item>,
    type: INFINITE_SCROLLER_TYPE,
    seedData: readonly Item[] = [],
    renderFunc?: RenderFunction<Item>,
    swipeCallbacks?: SwipeCallbacks<Item>,
  ) {
    if (!scroller) {
      console.error('InfiniteScrollManager scroller missing (2)');
      return;
    }
    this.unbind();
    this.scrollRunway_?.remove();
    this.scroller_ = scroller;
    this.source_ = source;
    this.type = type;
    this.index = getInfiniteScrollIndex(type);
    const render = renderFunc ?? source.render;
    if (!render) throw new Error('A list needs a function that renders its items.');
    this.render = render.bind(source);
    this.disposed = false;
    this.items_ = [];
    this.loadedItems_ = 0;
    this.anchorItem = { index: 0, offset: 0 };
    this.anchorScrollTop = 0;
    this.maxAnchor = undefined;
    this.firstAttachedItem_ = this.lastAttachedItem_ = 0;
    this.tombstones_ = [];
    this.requestInProgress_ = false;
    this.emptyPages = 0;
    this.failures = 0;
    this.notice = undefined;
    // Owners change items in place, which must not reach the records that they were made of.
    this.seedData = JSON.parse(JSON.stringify(seedData));
    this.paging = isStorySwipeType(type) ? this.createPaging(swipeCallbacks) : undefined;

    this.scrollRunwayEnd_ = 0;
    this.scrollRunway_ = El('div', `${type}-runway scroller-runway`, ' ');
    this.scrollRunway_.setAttribute('index', String(this.index));
    this.scroller_.classList.add('scroller');
    this.scroller_.append(this.scrollRunway_);
    this.rebind();
    this.onResize_();
  }

  /** Continues the run after `unbind`. */
  rebind() {
    if (this.bound || this.disposed || !this.scroller_) return;
    this.bound = true;
    this.scroller_.addEventListener('scroll', this.onScroll, { passive: true });
    window.addEventListener('online', this.tryAgain);
    this.paging?.bind();
    this.sizes.observe(this.scroller_);
    for (const { node } of this.items_) if (node && !isTombstone(node)) this.sizes.observe(node);
  }

  unbind() {
    if (!this.bound) return;
    this.bound = false;
    this.scroller_.removeEventListener('scroll', this.onScroll);
    window.removeEventListener('online', this.tryAgain);
    this.paging?.unbind();
    this.sizes.disconnect();
    cancelAnimationFrame(this.frame);
    this.frame = 0;
  }

  /** Ends the run; the owner empties the container. `restart` begins another one. */
  dispose() {
    if (this.disposed) return;
    this.unbind();
    this.disposed = true;
    this.items_ = [];
    this.scrollRunway_?.remove();
  }

  scrollerIsValid(scrollIndex: number): boolean {
    return !this.disposed && scrollIndex === this.index && !this.source_.isStarting;
  }

  /** Lays the list out again after a change of its size or of the number of items. */
  onResize_() {
    if (this.disposed || !this.scroller_) return;
    const tombstone = this.source_.createTombstone();
    tombstone.classList.remove('removed');
    tombstone.classList.add('scroller-item');
    this.scroller_.append(tombstone);
    this.tombstoneSize_ = tombstone.offsetHeight;
    tombstone.remove();
    this.onScroll_();
  }

  /** Takes this very item, or the one with this id, out of the list, and tells where it was. The owner lowers its count. */
  remove(id: unknown) {
    const position = this.positionOf(id);
    if (position < 0) return position;
    const [item] = this.items_.splice(position, 1);
    if (item?.node) this.discard(item.node);
    this.loadedItems_--;
    if (position < this.lastAttachedItem_) this.lastAttachedItem_--;
    if (position < this.firstAttachedItem_) this.firstAttachedItem_--;
    if (position < this.anchorItem.index) this.anchorItem.index--;
    this.layOutSoon();
    return position;
  }

  /** Puts a removed item back. The owner raises its count and calls `onResize_`. */
  insert(position: number, data: Item) {
    this.items_.splice(Math.min(position, this.loadedItems_++), 0, { data, node: null, height: 0, top: 0 });
    if (position < this.anchorItem.index) this.anchorItem.index++;
  }

  private createPaging(callbacks: SwipeCallbacks<Item> | undefined) {
    const isStoryFeed = this.type === INFINITE_SCROLLER_TYPE.STORY;
    return new SwipePaging<Item>(
      {
        element: this.scroller_,
        items: () => this.items_,
        anchor: () => {
          // The event of the last scroll may still be on its way.
          this.onScroll_();
          return this.anchorItem;
        },
        turned: (item, isSwipedOn) => isStoryFeed && this.source_.setNextStory?.(item, isSwipedOn),
      },
      this.seedData?.[0],
      callbacks,
    );
  }

  private positionOf(id: unknown): number {
    for (const field of ID_FIELDS) {
      const position = this.items_.findIndex(({ data }) => {
        const value = (data as Record<string, unknown> | null)?.[field];
        return id !== undefined && id !== null && (data === id || value === id);
      });
      if (position >= 0) return position;
    }
    return -1;
  }

  private get heights(): Heights {
    return {
      at: index => this.items_[index]?.height ?? 0,
      count: this.items_.length,
      estimate: this.tombstoneSize_,
    };
  }

  private get count() {
    return this.notice ? this.loadedItems_ + 1 : this.source_.getMessageCount(this.type);
  }

  private sizeOf(index: number) {
    return this.items_[index]?.height || this.tombstoneSize_;
  }

  private onScroll_() {
    // A hidden container has no sizes yet: the observer calls again when it shows.
    if (this.disposed || this.tombstoneSize_ === 0 || this.scroller_.clientHeight === 0) return;
    const { scrollTop, offsetHeight } = this.scroller_;
    const delta = scrollTop - this.anchorScrollTop;
    if (scrollTop <= 0) {
      this.anchorItem = { index: 0, offset: 0 };
    } else {
      const anchor = moveAnchor(this.anchorItem, delta, this.heights);
      this.anchorItem = this.maxAnchor && isAfter(anchor, this.maxAnchor) ? { ...this.maxAnchor } : anchor;
    }
    this.anchorScrollTop = scrollTop;

    const first = this.anchorItem.index;
    const last = moveAnchor(this.anchorItem, offsetHeight, this.heights).index;
    const { count } = this;
    const runway = runwayItems(this.type);
    const feedPosition = delta < 0 ? undefined : this.source_.getFeedPosition?.();
    if (feedPosition) this.fill(feedPosition - runway, feedPosition + runway, count);
    else this.fill(first - runway, last + runway, count);
  }

  private fill(start: number, end: number, count: number) {
    // A list may turn out shorter than its source first said.
    while (this.items_.length > Math.max(count, this.loadedItems_)) this.items_.pop()?.node?.remove();
    this.firstAttachedItem_ = Math.max(0, Math.min(start, count));
    this.lastAttachedItem_ = Math.max(this.firstAttachedItem_, Math.min(end, count));
    this.attachContent();
  }

  private attachContent() {
    // Before any element is made: items that are there already need no tombstones.
    if (this.seedData && this.needsItems) {
      this.take(this.seedData);
      this.seedData = undefined;
    }
    this.attachNodes(this.releaseNodes());
    this.measure();
    this.place();
    this.findEnd();
    this.moveRunway();
    if (Math.abs(this.scroller_.scrollTop - this.anchorScrollTop) >= 1) {
      this.scroller_.scrollTop = this.anchorScrollTop;
    }
    this.maybeRequestContent();
  }

  /** Takes the elements from the items that left the range; returns those that can show another item. */
  private releaseNodes(): HTMLElement[] {
    const spare: HTMLElement[] = [];
    this.items_.forEach((item, position) => {
      if (!item.node) return;
      const isAttached = position >= this.firstAttachedItem_ && position < this.lastAttachedItem_;
      if (isTombstone(item.node)) {
        if (isAttached && !item.data) return;
        item.node.classList.add('removed');
        this.tombstones_.push(item.node);
      } else {
        if (isAttached) return;
        if (item.node === this.notice) item.node.remove();
        else spare.push(item.node);
      }
      item.node = null;
    });
    return spare;
  }

  /** Gives every item of the range an element, in the order in which they are read. */
  private attachNodes(spare: HTMLElement[]) {
    while (this.items_.length < this.lastAttachedItem_) this.addItem_();
    let next: Element | null = this.scrollRunway_ ?? null;
    for (let position = this.lastAttachedItem_ - 1; position >= this.firstAttachedItem_; position--) {
      const item = this.items_[position]!;
      if (!item.node) {
        item.node = this.createNode(item, spare);
        item.top = -1;
        this.scroller_.insertBefore(item.node, next);
      }
      next = item.node;
    }
    for (const node of spare) this.discard(node);
  }

  private createNode({ data }: ScrollerItem<Item>, spare: HTMLElement[]): HTMLElement {
    if (data === null && this.notice) return this.notice;
    if (data === null) {
      const tombstone = this.tombstones_.pop() ?? this.source_.createTombstone();
      tombstone.classList.remove('removed');
      tombstone.classList.add('scroller-item');
      return tombstone;
    }
    const recycled = spare.pop();
    const node = this.render(data, recycled, this.type, this.index);
    if (recycled && node !== recycled) this.discard(recycled);
    node.classList.add('scroller-item');
    if (this.bound) this.sizes.observe(node);
    return node;
  }

  private discard(node: HTMLElement) {
    this.sizes.unobserve(node);
    node.remove();
  }

  private get attached() {
    return this.items_.slice(this.firstAttachedItem_, this.lastAttachedItem_);
  }

  private measure() {
    for (const item of this.attached)
      if (item.data || item.node === this.notice) item.height = item.node!.offsetHeight || item.height;
  }

  /** Moves the elements to their places, counted from the anchor, which stays where it is. */
  private place() {
    let top = 0;
    for (let position = 0; position < this.anchorItem.index; position++) top += this.sizeOf(position);
    this.anchorScrollTop = top + this.anchorItem.offset;

    for (let position = this.anchorItem.index; position > this.firstAttachedItem_; position--) {
      top -= this.sizeOf(position - 1);
    }
    for (let position = this.anchorItem.index; position < this.firstAttachedItem_; position++) {
      top += this.sizeOf(position);
    }
    for (let position = this.firstAttachedItem_; position < this.lastAttachedItem_; position++) {
      const item = this.items_[position]!;
      if (item.top !== top) item.node!.style.transform = `translateY(${top}px)`;
      item.top = top;
      top += this.sizeOf(position);
    }
    this.scrollRunwayEnd_ = Math.max(this.scrollRunwayEnd_, top + runwayLength(this.type));
  }

  /** The lowest anchor: the one at which the last item ends at the container's bottom. */
  private findEnd() {
    const { count } = this;
    if (this.items_.length < count || this.items_.length === 0) {
      this.maxAnchor = undefined;
      return;
    }
    let index = this.items_.length;
    let height = 0;
    while (index > 0 && height < this.scroller_.clientHeight) height += this.sizeOf(--index);
    this.maxAnchor = { index, offset: height - this.scroller_.clientHeight };
  }

  private moveRunway() {
    if (this.maxAnchor && this.items_.at(-1)?.height) {
      const end = this.items_.reduce((sum, _, position) => sum + this.sizeOf(position), 0);
      this.scrollRunwayEnd_ = Math.min(this.scrollRunwayEnd_, end);
    }
    if (this.scrollRunway_) this.scrollRunway_.style.transform = `translateY(${this.scrollRunwayEnd_ - 1}px)`;
  }

  private get needsItems() {
    return (
      !this.notice &&
      this.scrollerIsValid(this.index) &&
      this.lastAttachedItem_ > this.loadedItems_ &&
      this.loadedItems_ < this.source_.getMessageCount(this.type)
    );
  }

  private maybeRequestContent() {
    if (this.requestInProgress_ || !this.needsItems || this.emptyPages >= EMPTY_PAGES) return;
    this.requestInProgress_ = true;
    void this.request(this.index);
  }

  private async request(scrollIndex: number) {
    const { items_ } = this;
    let answer: readonly Item[] | null | undefined;
    let hasFailed = false;
    try {
      answer = await this.source_.fetch(this.type, scrollIndex, this.loadedItems_);
    } catch (error) {
      log.warn('[UI] A page of a list could not be loaded.', error);
      hasFailed = true;
    }
    // Every run has a list of its own, while runs of other types may bear the same number.
    if (items_ !== this.items_) return;
    this.requestInProgress_ = false;
    this.failures = hasFailed ? this.failures + 1 : 0;
    if (hasFailed) return this.setNotice(failureState(this.tryAgain));
    this.addContent(scrollIndex, answer);
    if (this.items_.length > this.source_.getMessageCount(this.type)) this.onScroll_();
  }

  /** The notice takes the place of all placeholders; without it they come back, and the page is asked for. */
  private setNotice(notice: HTMLElement | undefined) {
    if (notice || this.notice)
      while (this.items_.length > this.loadedItems_) this.items_.pop()!.node?.remove();
    notice?.classList.add('scroller-item');
    notice?.classList.toggle('scroller-page', Boolean(this.paging));
    this.notice = notice;
    this.emptyPages = 0;
    // The reader may have scrolled on over placeholders, which are gone now.
    if (notice && this.anchorItem.index > this.loadedItems_)
      this.anchorItem = { index: this.loadedItems_, offset: 0 };
    this.onScroll_();
    // The browser may have moved the shorter list, which is no scroll of the reader's.
    if (notice) this.onScroll_();
  }

  private addContent(scrollIndex: number, answer: readonly Item[] | null | undefined) {
    if (!this.scrollerIsValid(scrollIndex) || !Array.isArray(answer)) return;
    this.take(answer);
    this.attachContent();
  }

  private take(page: readonly Item[]) {
    this.emptyPages = page.length ? 0 : this.emptyPages + 1;
    for (const data of page) {
      if (this.items_.length <= this.loadedItems_) this.addItem_();
      this.items_[this.loadedItems_++]!.data = data;
    }
  }

  private addItem_() {
    this.items_.push({ data: null, node: null, height: 0, top: 0 });
  }

  /** Rows may grow after they were measured: a typeface or a picture arrives, a text unfolds. */
  private onSizes(entries: readonly ResizeObserverEntry[]) {
    if (entries.some(({ target }) => target === this.scroller_)) {
      this.onResize_();
      return;
    }
    const hasChanged = this.attached.some(
      ({ node, data, height }) => data && node?.offsetHeight && node.offsetHeight !== height,
    );
    if (hasChanged) this.layOutSoon();
  }

  private layOutSoon() {
    if (this.frame || !this.bound) return;
    this.frame = requestAnimationFrame(() => {
      this.frame = 0;
      this.onScroll_();
    });
  }
}
