import { RECENT_SEARCH_LIMIT, type SearchCallbacks } from './search-types';

/** The part of a search store that keeps its recent searches in the app's storage. */
export class RecentSearches<Callbacks extends SearchCallbacks> {
  /** Those of the latest mount. */
  callbacks: Callbacks | undefined;

  constructor(readonly norvanStorageVarName: string) {}

  /** Oldest first. A record that can't be read counts as empty. */
  getRecentSearches(): string[] {
    const stored = this.callbacks?.norvanStorage.get(this.norvanStorageVarName);
    if (!stored) this.storeSearches([]);
    try {
      return JSON.parse(stored || '[]').filter((entry: unknown) => typeof entry === 'string');
    } catch {
      return [];
    }
  }

  saveItemInStorage(text: string) {
    this.storeSearches([...this.searchesWithout(text), text].slice(-RECENT_SEARCH_LIMIT));
  }

  deleteItemFromStorage(text: string) {
    this.storeSearches(this.searchesWithout(text));
  }

  deleteAllItemsInStorage() {
    this.callbacks?.norvanStorage.delete(this.norvanStorageVarName);
  }

  private searchesWithout(text: string) {
    return this.getRecentSearches().filter(entry => entry !== text);
  }

  private storeSearches(searches: string[]) {
    this.callbacks?.norvanStorage.set(this.norvanStorageVarName, JSON.stringify(searches));
  }
}
