/*
 * Keeps the state of the template search and fetches its results in pages through a callback from
 * the app. A new search replaces the list with its first page, and `loadNextPrompts` adds further
 * pages until the list reaches the total count. Both drop an answer whose query has become stale.
 * The module's single store is also the default value of the context.
 */
import { createContext } from 'react';
import type { BookId } from '../../../contracts/story-content';
import { observeFields, SearchContext, withPage } from '../search/search-context';
import {
  LOADED_STORIES_LIMIT,
  type ResultPage,
  SEARCH_CATEGORY,
  type SearchCallbacks,
} from '../search/search-types';

type Template = { id: BookId };

export interface PromptSearchOptions extends SearchCallbacks {
  getPromptsBySearchValue?(
    text: string,
    limit: number,
    offset: number,
  ): Promise<ResultPage<Template> | undefined>;
  onClickStory?(bookId: BookId, source: 'search'): unknown;
}

const entriesOf = ({ results }: ResultPage<Template>) => results.map(book => ({ bookId: book.id, book }));

/** The search for templates. */
export class PromptSearchStore extends SearchContext<PromptSearchOptions> {
  promptsList: readonly { bookId: BookId; book: Template }[] = [];

  constructor() {
    super('recentStoragePrompts');
    // Must follow `super`, because this class's own fields don't exist before it returns.
    observeFields(this);
  }

  override set(changes: Partial<PromptSearchStore>) {
    super.set(changes);
  }

  get areResultsDue() {
    return this.hashtagValue.length > 0 || this.hasSearchText;
  }

  /** A search that fails leaves the earlier results in place. */
  async displaySearchByPhraseResult(text: string) {
    const query = this.startQuery(true);
    // A missing callback, a rejection and an answer without `success` all end as a search error.
    const page = await this.callbacks
      ?.getPromptsBySearchValue?.(text, LOADED_STORIES_LIMIT, 0)
      .catch(error => {
        console.error('[PromptSearchScreen] Search', error);
      });
    // Tested before any change, so a slow answer to an older text can neither replace newer
    // results nor end the newer search's busy state.
    if (query.isStale) return;
    if (page?.success) {
      this.set({
        promptsList: entriesOf(page),
        selectedCategory: SEARCH_CATEGORY.STORIES,
        totalCountOfFoundStories: page.totalCount,
      });
    }
    this.set({ isSearching: false, isSearchError: !page?.success });
  }

  loadNextPrompts() {
    return this.loadPage(async query => {
      const { promptsList: list, callbacks } = this;
      // After a failed search the rows belong to an earlier text.
      if (this.isSearchError || list.length >= (this.totalCountOfFoundStories ?? 0)) return;
      // The list's length is the offset: with 40 rows of 100 the request starts at 40, and with
      // 100 the check above has already returned.
      const page = await callbacks
        ?.getPromptsBySearchValue?.(this.searchedValue, LOADED_STORIES_LIMIT, list.length)
        .catch(() => undefined);
      // A failed page changes nothing, so the next call asks for the same offset again.
      if (!page?.success || query.isStale) return;
      this.set({ promptsList: withPage(list, entriesOf(page), ({ bookId }) => bookId) });
    });
  }
}

export const promptSearchStore = new PromptSearchStore();

export const PromptSearchCtx = createContext(promptSearchStore);
