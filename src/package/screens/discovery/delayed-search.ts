/*
 * Holds each query back for a fixed delay and passes on only the newest. A new run cancels the
 * wait before it, and an answer overtaken by another query is dropped as superseded.
 */
import { DISCOVER_SEARCH_DELAY } from '../../../config/timers';
import type { SearchAnswer } from '../../discovery/discovery-types';
import { SUPERSEDED } from '../../search/search-types';

/** Searches only the last query of those that follow each other quickly. */
export class DelayedSearch {
  private current = '';
  private cutShort = () => {};

  async run<Results>(
    text: string,
    search: (query: string) => Promise<Results>,
  ): Promise<SearchAnswer<Results>> {
    const query = text.trim().toLowerCase();
    this.current = query;
    this.cancel();
    if (!query) return [null, null, null];
    const hasWaited = await new Promise<boolean>(resolve => {
      const timer = setTimeout(resolve, DISCOVER_SEARCH_DELAY, true);
      this.cutShort = () => {
        clearTimeout(timer);
        // Clearing the timer alone would leave the earlier run awaiting forever; false lets it
        // return.
        resolve(false);
      };
    });
    if (!hasWaited) return SUPERSEDED;
    const results = await search(query);
    // Cancelling doesn't stop a search already sent, so its late answer is dropped here if the
    // query has changed.
    return this.current === query ? results : SUPERSEDED;
  }

  /** Ends the search that is still waiting. */
  cancel() {
    this.cutShort();
  }
}
