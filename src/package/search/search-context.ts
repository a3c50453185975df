import { isObservableProp, makeObservable, observableRef, runInAction } from 'mobx';
import type { BookId } from '../../../contracts/story-content';
import { Latest, type Run } from '../../core/latest';
import { debounce } from '../kit/utilities/timing';
import { RecentSearches } from './recent-searches';
import {
  DEBOUNCE_TIME,
  LOADED_STORIES_LIMIT,
  SEARCH_CATEGORY,
  SEARCH_TYPE,
  type SearchCallbacks,
} from './search-types';

/** A shorter text is neither remembered nor shown results for. */
const SHORTEST_SEARCH = 2;

/** The list with the new entries of its next page; a list that has shifted meanwhile repeats some. */
export function withPage<Entry>(
  list: readonly Entry[],
  page: readonly Entry[],
  keyOf = (entry: Entry): unknown => entry,
) {
  const known = new Set(list.map(keyOf));
  return [...list, ...page.filter(entry => !known.has(keyOf(entry)))];
}

/** For a store with a parent class, which `makeAutoObservable` refuses: the fields that a class adds. */
export function observeFields(store: object) {
  const added = Object.keys(store).filter(name => !isObservableProp(store, name));
  makeObservable(store, Object.fromEntries(added.map(name => [name, observableRef])));
}

/** The state of a search screen. It outlives the screen's mounts, and asks servers only through the app. */
export abstract class SearchContext<
  Callbacks extends SearchCallbacks = SearchCallbacks,
> extends RecentSearches<Callbacks> {
  isSearching = false;
  isSearchError = false;
  isDataError = false;
  isSearchActive = false;
  isHashtagSearchActive = false;
  isSearchByTags = false;
  isTagsSelectingVisible = false;
  isSearchListVisible = false;
  /** As typed. */
  searchedValue = '';
  /** The tags of the results, as against those that are being picked. */
  hashtagValue: readonly string[] = [];
  selectedHashtags: readonly string[] = [];
  /** Newest first. */
  recentSearches: readonly string[] = [];
  searchType: SEARCH_TYPE = SEARCH_TYPE.WORDS;
  selectedCategory: SEARCH_CATEGORY = SEARCH_CATEGORY.STORIES;
  hashtagStoriesList: readonly BookId[] | null = [];
  /** Null when the tags could not be counted. */
  totalCountOfFoundStories: number | null = 0;

  private readonly queries = new Latest();
  private query = this.queries.start();
  private nextPage: Promise<void> | undefined;
  private cancelDelay = () => {};

  constructor(storageKey: string) {
    super(storageKey);
    observeFields(this);
  }

  set(changes: Partial<SearchContext>) {
    runInAction(() => Object.assign(this, changes));
  }

  /** The screen's word search. */
  abstract displaySearchByPhraseResult(text: string): Promise<void>;

  get isLoading() {
    return this.isSearching;
  }

  get isInSearchMode() {
    return this.isSearchActive || this.isHashtagSearchActive;
  }

  get hasSearchText() {
    return this.searchedValue.trim().length >= SHORTEST_SEARCH;
  }

  reloadRecentSearches() {
    this.set({ recentSearches: this.getRecentSearches().reverse() });
  }

  /** Leaves search mode; the selected tags stay. */
  cleanSearchData() {
    this.startQuery(false);
    this.set({
      isTagsSelectingVisible: false,
      isSearchActive: false,
      isHashtagSearchActive: false,
      searchedValue: '',
      hashtagValue: [],
    });
  }

  onInput(text: string) {
    this.set({ searchedValue: text });
    // Or the results of the former text would stand under the new one until the delay has ended.
    this.startQuery(this.hasSearchText && !this.isSearchByTags);
    this.cancelDelay = debounce(
      SearchContext,
      () =>
        void (this.isSearchByTags ? this.refreshTagCount() : this.displaySearchByPhraseResult(text.trim())),
      DEBOUNCE_TIME,
    );
  }

  onFocus() {
    this.reloadRecentSearches();
    if (this.searchedValue.length >= SHORTEST_SEARCH) return;
    this.cleanSearchData();
    this.set({ isSearchActive: true, isSearchListVisible: true, searchType: SEARCH_TYPE.WORDS });
    if (this.isSearchByTags) void this.refreshTagCount();
  }

  /** The list on display stays as it is: a finger may be on its way to one of the rows. */
  onBlur() {
    if (this.searchedValue.length >= SHORTEST_SEARCH) this.saveItemInStorage(this.searchedValue);
  }

  cancel() {
    this.set({ isSearchListVisible: false, isSearchByTags: false });
    this.cleanSearchData();
  }

  searchRecent(text: string) {
    this.set({
      searchedValue: text,
      isHashtagSearchActive: false,
      isSearchListVisible: false,
      searchType: SEARCH_TYPE.WORDS,
    });
    return this.displaySearchByPhraseResult(text.trim());
  }

  /** Runs the search in force again, after it has failed. */
  retry() {
    return this.searchType === SEARCH_TYPE.HASHTAGS
      ? this.updateSearchByTagsResult(this.hashtagValue)
      : this.displaySearchByPhraseResult(this.searchedValue.trim());
  }

  openTagSelection() {
    this.set({ isSearchActive: true, isSearchByTags: true, isTagsSelectingVisible: true });
  }

  /** The first page of the books that have all of these tags. */
  async updateSearchByTagsResult(tags: readonly string[]) {
    if (!this.callbacks?.loadStoriesIdsBySearchAndTags) return;
    const query = this.startQuery(true);
    this.set({ hashtagValue: tags, searchType: SEARCH_TYPE.HASHTAGS, isHashtagSearchActive: true });
    const page = await this.askByTags(tags, LOADED_STORIES_LIMIT);
    if (query.isStale) return;
    this.set({
      hashtagStoriesList: page?.results ?? [],
      totalCountOfFoundStories: page?.totalCount ?? 0,
      selectedCategory: SEARCH_CATEGORY.HASHTAGS,
      isSearching: false,
      isSearchError: !page,
    });
  }

  loadNextHashtagStories() {
    return this.loadPage(async query => {
      const list = this.hashtagStoriesList;
      if (!list || list.length >= (this.totalCountOfFoundStories ?? 0)) return;
      const page = await this.askByTags(this.hashtagValue, LOADED_STORIES_LIMIT, list.length);
      if (page && !query.isStale) this.set({ hashtagStoriesList: withPage(list, page.results) });
    });
  }

  /** Null when the app could not count. */
  async getNumOfStoriesByHashtagSearch(tags: readonly string[]) {
    if (!this.callbacks?.loadStoriesIdsBySearchAndTags) return 0;
    return (await this.askByTags(tags, 1, 0))?.totalCount ?? null;
  }

  async refreshTagCount() {
    const query = this.startQuery(false);
    const count = await this.getNumOfStoriesByHashtagSearch(this.selectedHashtags);
    if (!query.isStale) this.set({ totalCountOfFoundStories: count });
  }

  /** For a mount: runs a word search again that the last closing has cut short. Returns the closing. */
  open(): () => void {
    if (this.isSearching && this.searchType === SEARCH_TYPE.WORDS) {
      void this.displaySearchByPhraseResult(this.searchedValue.trim());
    }
    return () => this.cancelDelay();
  }

  /** From now on no answer to an older query counts: no list, no page and no count. */
  protected startQuery(isSearching: boolean): Run {
    this.cancelDelay();
    this.nextPage = undefined;
    this.query = this.queries.start();
    this.set({ isSearching, isSearchError: false });
    return this.query;
  }

  /** One page of the query in force at a time. */
  protected loadPage(load: (query: Run) => Promise<void>): Promise<void> {
    const { query } = this;
    this.nextPage ??= load(query).finally(() => {
      if (!query.isStale) this.nextPage = undefined;
    });
    return this.nextPage;
  }

  /** Nothing on failure. */
  private async askByTags(tags: readonly string[], limit: number, offset?: number) {
    const page = await this.callbacks
      ?.loadStoriesIdsBySearchAndTags?.(this.searchedValue.trim(), tags, limit, offset)
      .catch(() => undefined);
    return page?.success ? page : undefined;
  }
}
