/*
 * Draws the category tabs over search results and the header over hashtag results. Both observe
 * the SearchContext they are given and change it through its own methods, so a click redraws them
 * by way of the store.
 */
import { observer } from 'mobx-react-lite';
import { tagLabel } from '../../../config/runtime';
import { ChevronLeftIcon } from '../../kit/icons';
import type { SearchContext } from '../search-context';
import { SEARCH_CATEGORY } from '../search-types';
import styles from './search-results.module.css';

/**
 * Label and category, in the order of the tabs. HASHTAGS has no tab, so no tab is marked as
 * selected while that category is in force.
 */
const TABS = [
  ['GAMES', SEARCH_CATEGORY.STORIES],
  ['Episodes', SEARCH_CATEGORY.EPISODES],
  ['Creators', SEARCH_CATEGORY.CREATORS],
  ['Users', SEARCH_CATEGORY.PLAYERS],
] as const;

export const SearchCategoryTabs = observer(
  ({ contextProvider: store }: { contextProvider: SearchContext }) => (
    <div role="tablist" className={styles.tabs}>
      {TABS.map(([label, category]) => (
        <button
          key={category}
          type="button"
          role="tab"
          aria-selected={category === store.selectedCategory}
          onClick={() => store.set({ selectedCategory: category })}
        >
          {label}
        </button>
      ))}
    </div>
  ),
);

interface HashtagResultsHeaderProps {
  contextProvider: SearchContext;
  clickBackCallback?(): void;
}

/**
 * One "#" stands before the whole list: labels x and y give "Results for #x,y".
 */
export const HashtagResultsHeader = observer(
  ({ contextProvider: store, clickBackCallback }: HashtagResultsHeaderProps) => {
    const goBack = () => {
      // Runs before the callback, so that the callback finds search mode already left and the
      // query in force made stale.
      store.cleanSearchData();
      clickBackCallback?.();
    };
    return (
      <header className={styles.header}>
        <button type="button" className="icon-button" aria-label="Back" onClick={goBack}>
          <ChevronLeftIcon opacity={1} />
        </button>
        <h2>Results for #{store.hashtagValue.map(tagLabel).join(',')}</h2>
      </header>
    );
  },
);
