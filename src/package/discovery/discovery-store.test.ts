/*
 * Checks the discovery store through its public methods, with the app's side replaced by plain
 * callbacks and a storage kept in a Map. Time is faked, so an answer due after 5000 ms arrives
 * only when a test moves the clock, and the order of competing answers can be chosen exactly. The
 * timing cases start calls without awaiting them, advance the timers and then read the store's
 * fields.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { DelayedSearch } from '../screens/discovery/delayed-search';
import { SEARCH_CATEGORY, type StoryBoxData } from '../search/search-types';
import { DiscoveryStore } from './discovery-store';
import type { DiscoveryCallbacks, WordResults } from './discovery-types';

// Faked timers leave promises alone: cases whose callbacks resolve at once need only await, while
// those with delayed answers must advance the clock.
beforeEach(() => void vi.useFakeTimers());
afterEach(() => void vi.useRealTimers());

/**
 * setTimeout hands its third argument to resolve, so the promise settles with the value once the
 * clock has moved by that many milliseconds.
 */
const after = <Value>(ms: number, value: Value) =>
  new Promise<Value>(resolve => setTimeout(resolve, ms, value));
const storyResults = (bookId: string): WordResults => [[{ bookId }], [], []];

function storeWith(callbacks: Partial<DiscoveryCallbacks>, entries: Record<string, string> = {}) {
  const stored = new Map(Object.entries(entries));
  const store = new DiscoveryStore();
  store.callbacks = {
    norvanStorage: {
      // A Map gives undefined for a missing key, which is turned into null here.
      get: key => stored.get(key) ?? null,
      set: (key, text) => stored.set(key, text),
      delete: key => stored.delete(key),
    },
    // Needed as a default, because displaySearchByPhraseResult gives up at once unless both
    // loaders exist. The empty object counts as no players.
    loadPlayerSearchData: async () => ({}),
    ...callbacks,
  };
  return store;
}

/**
 * The upper bound is left out: numbers(0, 3) gives n0, n1 and n2.
 */
const numbers = (from: number, to: number) =>
  Array.from({ length: to - from }, (_, index) => `n${from + index}`);

// In the case of 51 texts, n0 to n50 are typed; n0 falls out and the list runs from n50 down to
// n1, newest first.
test.each([
  ['a repeated text moves to the front', '', ['abc', 'xyz', 'abc'], ['abc', 'xyz']],
  ['case and blanks count', '', ['Ab', 'ab', 'ab '], ['ab ', 'ab', 'Ab']],
  ['one character is not kept', '', ['a'], []],
  ['the oldest of 51 goes', '', numbers(0, 51), numbers(1, 51).reverse()],
  ['a broken record is empty', '{', ['ab'], ['ab']],
  ['a record that is no list is empty', '{"a":1}', [], []],
])('recent searches: %s', (_name, recentStorage, typed, listed) => {
  const store = storeWith({}, { recentStorage });
  for (const text of typed) {
    store.set({ searchedValue: text });
    store.onBlur();
  }
  // Leaving the field stores the text but doesn't touch the visible list, which follows only on
  // reloadRecentSearches.
  expect(store.recentSearches).toEqual([]);
  store.reloadRecentSearches();
  expect(store.recentSearches).toEqual(listed);
});

const episode = { storyUuid: 'a', episodeUuid: 'b' };

// The first list with an entry decides, in the order stories, episodes, creators, players. Three
// nulls and no players leave nothing to pick, so stories is the fallback.
test.each<[keyof typeof SEARCH_CATEGORY, WordResults | [null, null, null], string[]]>([
  ['STORIES', [[{ bookId: 'a' }], [episode], []], ['p']],
  ['EPISODES', [[], [episode], [{ creatorId: 1 }]], ['p']],
  ['CREATORS', [[], [], [{ creatorId: 1 }]], ['p']],
  ['PLAYERS', [[], [], []], ['p']],
  ['STORIES', [null, null, null], []],
])('a word search opens on %s', async (category, found, results) => {
  const store = storeWith({
    loadSearchData: async () => found,
    loadPlayerSearchData: async () => ({ results }),
  });
  // Starting on hashtags shows that the search itself moves the category, even to the fallback.
  store.set({ selectedCategory: SEARCH_CATEGORY.HASHTAGS });
  await store.displaySearchByPhraseResult('ab');
  expect([store.selectedCategory, store.isLoading]).toEqual([SEARCH_CATEGORY[category], false]);
});

// Null details drop the card and undefined ones keep it. A setting that is not exactly true, such
// as a lone brace, hides the listed tag.
test.each([
  [{ tags: ['steamy'] }, 'new', 'false', true],
  [{ tags: ['steamy'] }, 'new', '{', true],
  [{ tags: ['steamy'] }, 'new', 'true', false],
  [{ tournament: { isTournament: true } }, 'new', '', false],
  [{ tournament: { isTournament: true } }, 'continue-playing', '', true],
  [{ isShellGame: true }, 'new', '', false],
  [{ isShellGame: true }, 'continue-playing', '', true],
  [null, 'new', 'true', true],
  [undefined, 'new', '', false],
])(
  'a card with %j on "%s", the setting being "%s", is dropped: %s',
  (details, shelf, showNsfwContent, drops) => {
    const store = storeWith({ nsfwHashtagsList: ['steamy'] }, { showNsfwContent });
    expect(store.dropsCard(details as StoryBoxData, shelf)).toBe(drops);
  },
);

test('"Continue Playing" has its place before its books come', async () => {
  // The outer promise resolves at once but holds an unsettled one for the recent books, so at 100
  // ms only their place is known.
  const store = storeWith({ loadStories: async () => [after(5000, ['a']), [], true] });
  const home = store.loadHome();
  await vi.advanceTimersByTimeAsync(100);
  expect([store.isContinuePlayingDue, store.continuePlayingIDData]).toEqual([true, []]);
  await vi.runAllTimersAsync();
  await home;
  expect([store.isContinuePlayingDue, store.continuePlayingIDData]).toEqual([false, ['a']]);
});

test('only the newest query counts, and the shelves end no search', async () => {
  const store = storeWith({
    loadStories: () => after(500, [Promise.resolve([]), [], false]),
    loadSearchData: text => after(text === 'old' ? 5000 : 1000, storyResults(text)),
    // More tags answer sooner: one takes 1000 ms, two take 500. The count for the single tag thus
    // comes after the newer count of 2 and must be ignored. Three tags report no success, which
    // has to clear the count to null.
    loadStoriesIdsBySearchAndTags: (_text, { length }) =>
      after(1000 / length, { success: length < 3, results: [], totalCount: length }),
  });
  void store.displaySearchByPhraseResult('old');
  void store.loadHome();
  store.onInput('new');
  // The home content has arrived at 500 ms, but the search is still out, so loading must go on.
  await vi.advanceTimersByTimeAsync(600);
  expect(store.isLoading).toBe(true);
  await vi.runAllTimersAsync();
  expect([store.storiesList, store.isLoading]).toEqual([[{ bookId: 'new' }], false]);

  const countAfter = async (...selections: string[][]) => {
    for (const tags of selections) {
      store.set({ selectedHashtags: tags });
      void store.refreshTagCount();
    }
    await vi.runAllTimersAsync();
    return store.totalCountOfFoundStories;
  };
  expect(await countAfter(['a'], ['a', 'b'])).toBe(2);
  expect(await countAfter(['a', 'b', 'c'])).toBeNull();
});

test('users come one page at a time, none twice, and their total only shrinks', async () => {
  // The second page starts one user early, so n9 comes twice when pages hold ten. Its total of 99
  // must not replace the 19 of the first page.
  const loadPlayerSearchData = vi.fn(async (_text: string, limit: number, offset: number) => ({
    results: offset ? numbers(offset - 1, offset - 1 + limit) : numbers(0, limit),
    totalCount: offset ? 99 : 19,
  }));
  const store = storeWith({ loadSearchData: async () => [[], [], []], loadPlayerSearchData });
  await store.searchRecent('ab');
  // The two simultaneous calls may cost one request between them. The call after them finds 19 of
  // 19 users loaded and asks for nothing.
  await Promise.all([store.loadNextPlayers(), store.loadNextPlayers()]);
  await store.loadNextPlayers();
  expect(store.playersList).toEqual(numbers(0, 19));
  expect(loadPlayerSearchData).toHaveBeenCalledTimes(2);
});

// Both moments fall before the search callback is reached. The typed text outlives the closing and
// runs on reopening, trimmed and in lower case.
test.each([100, 500])('a search that a closing cuts short after %i ms runs at the next visit', async ms => {
  const delayed = new DelayedSearch();
  const search = vi.fn(async (query: string) => storyResults(query));
  const store = storeWith({ loadSearchData: text => delayed.run(text, search) });
  const close = store.open();
  store.onInput(' Dark ');
  await vi.advanceTimersByTimeAsync(ms);
  close();
  delayed.cancel();
  await vi.runAllTimersAsync();
  expect(search).not.toHaveBeenCalled();
  store.open();
  await vi.runAllTimersAsync();
  expect([store.storiesList, store.isLoading]).toEqual([[{ bookId: 'dark' }], false]);
});
