import type { BookRecord } from '../../../contracts/story-content';
import type { INFINITE_SCROLLER_TYPE } from '../../config/enumerations';
import { El } from '../../core/elements';
import { InfiniteScroller } from '../../core/ui/lists/infinite-scroller';
import type { InfiniteScrollerSource } from '../../core/ui/lists/infinite-scroller-source';
import { ShowcaseStoryItem } from '../cover/showcase-story-item';

/** Where one of the two feeds gets its further pages. */
export type FeedPages = Omit<InfiniteScrollerSource<BookRecord>, 'createTombstone' | 'render'>;

/** A list of covers that fill the screen one at a time. */
export class FeedList {
  private scroller: InfiniteScroller<BookRecord> | undefined;
  /** An author's picture loads when their card first comes into view. */
  private readonly observer = new IntersectionObserver(entries => {
    for (const { target, isIntersecting } of entries) {
      if (!isIntersecting) continue;
      this.observer.unobserve(target);
      ShowcaseStoryItem.getInstance(target)?.view.loadAvatar();
    }
  });

  constructor(
    private readonly el: HTMLElement,
    private readonly type: INFINITE_SCROLLER_TYPE,
  ) {}

  show(firstPage: BookRecord[], pages: FeedPages) {
    this.clear();
    this.el.hidden = false;
    const source = { ...pages, createTombstone, render: this.storyListRender };
    if (this.scroller) this.scroller.restart(this.el, source, this.type, firstPage);
    else this.scroller = new InfiniteScroller(this.el, source, this.type, firstPage);
    // The arrow keys turn the feed at once.
    if (document.activeElement === document.body) this.el.focus({ preventScroll: true });
  }

  clear() {
    this.observer.disconnect();
    this.scroller?.dispose();
    this.el.replaceChildren();
    this.el.scrollTop = 0;
    this.el.hidden = true;
  }

  private readonly storyListRender = (book: BookRecord, recycled: HTMLElement | undefined) => {
    const item = (recycled && ShowcaseStoryItem.getInstance(recycled)) ?? new ShowcaseStoryItem();
    item.setState(book);
    this.observer.unobserve(item.el);
    this.observer.observe(item.el);
    return item.el;
  };
}

const createTombstone = () => El('div', 'cover tombstone');
