/*
 * Holds what the discovery page shows: the results of a word search, the pages of found players
 * and the home shelves. Callbacks supplied by the app do the loading, and answers are written to
 * observed fields through set. Each load takes a marker when it starts and checks it after
 * waiting, so that an answer overtaken by a newer load is thrown away. Home loads and searches
 * have separate markers and separate loading flags, so neither ends the other.
 */
import { createContext } from 'react';
import type { EpisodeMatch } from '../../../contracts/engine/catalogue';
import type { BookId } from '../../../contracts/story-content';
import { Latest } from '../../core/latest';
import { observeFields, SearchContext, withPage } from '../search/search-context';
import {
  type CreatorEntry,
  LOADED_PLAYERS_LIMIT,
  SEARCH_CATEGORY,
  type StoryBoxData,
  type StoryEntry,
  SUPERSEDED,
} from '../search/search-types';
import {
  type CategoryShelf,
  CONTINUE_PLAYING,
  type DiscoveryCallbacks,
  type PlayerResults,
  type SearchAnswer,
  STORAGE_NSFW_NAME,
} from './discovery-types';

const { STORIES, EPISODES, CREATORS, PLAYERS } = SEARCH_CATEGORY;

const NO_WORD_RESULTS = { storiesList: null, episodesList: null, creatorsList: null, playersList: null };

/**
 * Reduces an answer without usable players (undefined, superseded or the three nulls) to an empty
 * object, so that callers can destructure it with defaults.
 */
const playersOf = (answer: SearchAnswer<PlayerResults>): PlayerResults =>
  !answer || answer === SUPERSEDED || Array.isArray(answer) ? {} : answer;

/** The discovery page's searches and its home content. */
export class DiscoveryStore extends SearchContext<DiscoveryCallbacks> {
  /**
   * The result lists start empty. Null stands for no results to show: after a cleaning, a failed
   * search or an answer of three nulls.
   */
  storiesList: readonly StoryEntry[] | null = [];
  episodesList: readonly EpisodeMatch[] | null = [];
  creatorsList: readonly CreatorEntry[] | null = [];
  playersList: readonly string[] | null = [];
  totalCountOfFoundPlayers = 0;
  continuePlayingIDData: readonly BookId[] = [];
  /**
   * True from the arrival of the shelves until the recent books come, if the app says that some
   * were played. It keeps the shelf's place meanwhile.
   */
  isContinuePlayingDue = false;
  shelvesListData: readonly CategoryShelf[] = [];
  isHomeLoading = false;

  private readonly homeLoads = new Latest();

  constructor() {
    super('recentStorage');
    // Must run here and not in the base constructor, since this class's fields exist only once
    // super has returned.
    observeFields(this);
  }

  /**
   * Adds no behaviour; the signature lets callers pass this class's own fields.
   */
  override set(changes: Partial<DiscoveryStore>) {
    super.set(changes);
  }

  override get isLoading() {
    return this.isSearching || this.isHomeLoading;
  }

  /**
   * A hashtag value is enough by itself, whereas search text counts only outside a search by tags.
   */
  get areResultsDue() {
    return this.hashtagValue.length > 0 || (this.hasSearchText && !this.isSearchByTags);
  }

  showNsfwContent() {
    return this.callbacks?.norvanStorage.get(STORAGE_NSFW_NAME)?.trim() === 'true';
  }

  /**
   * The setting is read only for a listed tag. Without a list, no tag is hidden.
   */
  isHiddenTag(tag: string) {
    return Boolean(this.callbacks?.nsfwHashtagsList?.includes(tag)) && !this.showNsfwContent();
  }

  /** Whether a card leaves its shelf; one whose details are still on their way stays. */
  dropsCard(details: StoryBoxData | null | undefined, shelfType: string) {
    // Null drops the card; undefined means that the details aren't known yet.
    if (!details) return details === null;
    if (details.tags?.some(tag => this.isHiddenTag(tag))) return true;
    // Tournaments and shell games are kept out of this one shelf, while the hidden tags above
    // apply to every shelf.
    return shelfType === CONTINUE_PLAYING && Boolean(details.tournament?.isTournament || details.isShellGame);
  }

  async loadHome() {
    const run = this.homeLoads.start();
    this.set({ isHomeLoading: true });
    if (!this.callbacks?.loadStories)
      return console.error('[DiscoveryTabContent] missing function loadStories');
    // A rejection is logged and becomes undefined, which is then handled like an empty answer: the
    // data error is set and the old shelves stay.
    const home = await this.callbacks.loadStories().catch(error => {
      console.error('[DiscoveryTabContent] loadStories', error);
    });
    if (run.isStale) return;
    if (home) this.set({ shelvesListData: home[1], isContinuePlayingDue: home[2] });
    this.set({ isDataError: !home, isHomeLoading: false });
    // Awaited only after loading has ended, so slow recent books don't hold back the shelves. A
    // newer home load may start during this wait, hence the second check for staleness.
    const continuePlayingIDData = await home?.[0];
    if (continuePlayingIDData && !run.isStale)
      this.set({ continuePlayingIDData, isContinuePlayingDue: false });
  }

  override cleanSearchData() {
    super.cleanSearchData();
    this.set({ ...NO_WORD_RESULTS, hashtagStoriesList: null });
  }

  /** After the results of picked tags; those of a shelf lead back to the shelves. */
  returnToTags() {
    if (this.isSearchByTags) this.openTagSelection();
  }

  /** The phone's back button: as the arrow over a tag's results, else as "Cancel". */
  goBack() {
    if (!this.isHashtagSearchActive) return this.cancel();
    this.cleanSearchData();
    this.returnToTags();
  }

  async displaySearchByPhraseResult(text: string) {
    const { callbacks } = this;
    if (!callbacks?.loadSearchData || !callbacks.loadPlayerSearchData)
      return this.set({ isSearching: false });
    const query = this.startQuery(true);
    try {
      // Both requests run side by side, and nothing is shown until both have answered. If either
      // rejects, the whole search counts as failed.
      const [found, players] = await Promise.all([
        callbacks.loadSearchData(text),
        callbacks.loadPlayerSearchData(text, LOADED_PLAYERS_LIMIT, 0, true),
      ]);
      // The search that took this one's place ends the wait, at the latest that of the next mount.
      if (query.isStale || found === SUPERSEDED || players === SUPERSEDED) return;
      if (!found) return this.set({ isSearching: false });
      const [storiesList, episodesList, creatorsList] = found;
      const { results: playersList = [], totalCount = 0 } = playersOf(players);
      // With no stories, one episode and one player the index is 1, which selects episodes. If all
      // are empty or null it is -1, which selects no category, and stories steps in.
      const first = [storiesList, episodesList, creatorsList, playersList].findIndex(list => list?.length);
      this.set({
        storiesList,
        episodesList,
        creatorsList,
        playersList,
        totalCountOfFoundPlayers: playersList.length > 0 ? totalCount : 0,
        selectedCategory: [STORIES, EPISODES, CREATORS, PLAYERS][first] ?? STORIES,
        isSearching: false,
      });
    } catch (error) {
      console.error('[DiscoveryNew] displaySearchByPhraseResult', error);
      // An overtaken search still logs its failure but must not wipe the results of the newer one.
      if (!query.isStale) this.set({ ...NO_WORD_RESULTS, isSearching: false, isSearchError: true });
    }
  }

  loadNextPlayers() {
    return this.loadPage(async query => {
      const { playersList: list, totalCountOfFoundPlayers: total, searchedValue, callbacks } = this;
      // A null list, an empty text or a list that has reached the total ends the paging without a
      // request.
      if (!list || !searchedValue || list.length >= total) return;
      try {
        const answer = await callbacks?.loadPlayerSearchData?.(
          searchedValue.trim(),
          LOADED_PLAYERS_LIMIT,
          list.length,
          false,
        );
        // The page belongs to the text it was asked for, so it must not be added to the list of a
        // later search.
        if (query.isStale) return;
        const { results = [], totalCount = 0 } = playersOf(answer);
        // The total may only shrink: with 19 known, a later 99 is ignored and a later 15 is taken.
        // A missing total counts as 0 and changes nothing.
        if (totalCount > 0 && totalCount < total) this.set({ totalCountOfFoundPlayers: totalCount });
        this.set({ playersList: withPage(list, results) });
      } catch (error) {
        // List and total stay as they were, so a later call can ask for the same offset again.
        console.error('[DiscoveryNew] loadMore', error);
      }
    });
  }
}

/** Lives as long as the page, so that a second visit finds the search of the first. */
export const discoveryStore = new DiscoveryStore();

/**
 * The shared store is also the default value, so a component outside a provider gets the same
 * instance.
 */
export const DiscoveryCtx = createContext(discoveryStore);
