import type { INFINITE_SCROLLER_TYPE } from '../../../config/enumerations';

/** Where a recycling list gets its items and rows from; the owning screen implements it. */
export interface InfiniteScrollerSource<Item = unknown> {
  /** While true, nothing is asked for and answers are dropped. */
  isStarting?: boolean;
  /**
   * The page after the last one delivered; nothing when there is nothing more for now. When it throws, the list offers
   * "Try again" in the page's place.
   */
  fetch(
    type: INFINITE_SCROLLER_TYPE,
    scrollIndex: number,
    loadedCount: number,
  ): Promise<readonly Item[] | null | undefined>;
  /** A placeholder row with the class "tombstone"; all are of one size. */
  createTombstone(): HTMLElement;
  /** Fills the recycled row, which showed another item, and returns it; creates a row when there is none. */
  render?(
    item: Item,
    recycled: HTMLElement | undefined,
    type: INFINITE_SCROLLER_TYPE,
    scrollIndex: number,
  ): HTMLElement;
  /** How many items the list holds in all, as far as is known. */
  getMessageCount(type: INFINITE_SCROLLER_TYPE): number;
  /** The story feed's current item, unless it is unknown, the first or the last one. */
  getFeedPosition?(): number | undefined;
  /** The story feed has turned to this item. `isSwipedOn`: forward and by hand, not by a click. */
  setNextStory?(item: { index: number; id: unknown; top: number }, isSwipedOn: boolean): void;
}
