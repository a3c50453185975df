/*
 * Draws the search input with what stands under it before results are due: a button to the tags,
 * the recent searches or the tag selection. Typing, focus, blur and Cancel go straight to the
 * SearchContext, whose flags then decide which of these parts are drawn. The caller decides
 * through isSearchedResultsVisible when results take over. Mounting the panel also opens the
 * store, and unmounting closes it.
 */
import { observer } from 'mobx-react-lite';
import { type ReactNode, useEffect, useRef } from 'react';
import { CloseGrayIcon } from '../../kit/icons';
import { classNames } from '../../kit/utilities/class-names';
import type { SearchContext } from '../search-context';
import { HistoryIcon, SearchIcon } from './search-icons';
import styles from './search-panel.module.css';
import { PillButton } from './search-parts';
import { TagsSelection } from './tags-selection';

/** A server refuses a pasted page of text, which would read as a failed search. */
const LONGEST_SEARCH = 100;

type StoreProps = { store: SearchContext };

/**
 * Enter only takes the focus away; the search itself is started by typing, after the store's
 * delay. The blur makes the store remember the text if it is long enough.
 */
const SearchBar = observer(({ store, placeholder = 'Search' }: StoreProps & { placeholder?: string }) => {
  const field = useRef<HTMLInputElement>(null);
  const { isSearchActive } = store;
  // The back button ends a search with the focus still in the field, and only a new focus begins the next.
  useEffect(() => {
    // Leaving the field calls store.onBlur, but cancel has emptied the text by then, so the ended
    // search is not saved from here.
    if (!isSearchActive) field.current?.blur();
  }, [isSearchActive]);
  return (
    <>
      <label className={styles.field}>
        <SearchIcon width={18} height={18} />
        <input
          ref={field}
          type="search"
          enterKeyHint="search"
          maxLength={LONGEST_SEARCH}
          autoComplete="off"
          autoCapitalize="none"
          spellCheck={false}
          aria-label={placeholder}
          placeholder={placeholder}
          value={store.searchedValue}
          onChange={event => store.onInput(event.target.value)}
          onFocus={() => store.onFocus()}
          onBlur={() => store.onBlur()}
          onKeyDown={event => event.key === 'Enter' && event.currentTarget.blur()}
        />
      </label>
      <button
        type="button"
        className={classNames(styles.cancel, isSearchActive && styles.shown)}
        onClick={() => store.cancel()}
      >
        Cancel
      </button>
    </>
  );
});

function RecentSearchItem({ store, text }: StoreProps & { text: string }) {
  const remove = () => {
    store.deleteItemFromStorage(text);
    // Storage is not observable, so the list on display has to be read again after the removal.
    store.reloadRecentSearches();
  };
  return (
    <li>
      <button type="button" className={styles.recent} onClick={() => store.searchRecent(text)}>
        <HistoryIcon width={20} height={20} />
        <span>{text}</span>
      </button>
      <button type="button" className="icon-button" aria-label={`Remove ${text}`} onClick={remove}>
        <CloseGrayIcon width={18} height={18} />
      </button>
    </li>
  );
}

/**
 * The text can serve as the key of a row because the store removes an equal entry before it saves
 * a new one.
 */
const RecentSearchesList = observer(({ store }: StoreProps) => {
  const clear = () => {
    store.deleteAllItemsInStorage();
    // Emptied directly, since reading the list again would write an empty record back into the
    // storage just cleared. An empty list also makes the panel drop this section.
    store.set({ recentSearches: [] });
  };
  return (
    <section className={styles.recents}>
      <header>
        <h2>Recent searches</h2>
        <button type="button" onClick={clear}>
          Clear all
        </button>
      </header>
      <ul>
        {store.recentSearches.map(text => (
          <RecentSearchItem key={text} store={store} text={text} />
        ))}
      </ul>
    </section>
  );
});

interface SearchPanelProps {
  contextProvider: SearchContext;
  /** What "See Results" does. */
  handleClickSearchByHashtag?(tags: readonly string[]): void;
  isSearchedResultsVisible: boolean;
  searchPlaceholder?: string;
  /** Stands beside the search bar. */
  children?: ReactNode;
}

/** The top of a search screen: the input, and until results are due the recent searches or the tags. */
export const SearchPanel = observer((props: SearchPanelProps) => {
  const { contextProvider: store, isSearchedResultsVisible } = props;
  // isSearchByTags keeps this apart from showsHints, so the tags and the recent searches are not
  // drawn together. Once results are visible, both are false.
  const showsTags = store.isSearchByTags && !isSearchedResultsVisible;
  const showsHints = store.isSearchActive && !store.isSearchByTags && !isSearchedResultsVisible;
  useEffect(() => {
    // Reads through the store's callbacks; without them the list comes out empty, so they should
    // be set before this effect runs.
    store.reloadRecentSearches();
    // The returned function becomes the effect's cleanup and cancels a search still waiting for
    // its delay when the panel goes or gets another store.
    return store.open();
  }, [store]);
  useEffect(() => {
    // Runs when the tags appear, also on a return from results. It starts a new query, which makes
    // answers still under way stale, so it must not run while results are loading or on view.
    if (showsTags) void store.refreshTagCount();
  }, [store, showsTags]);
  return (
    <>
      {!store.isHashtagSearchActive && (
        <div className={styles.row}>
          <SearchBar store={store} placeholder={props.searchPlaceholder} />
          {props.children}
        </div>
      )}
      {showsHints && (
        <PillButton
          className={classNames('button--small', styles.byTags)}
          onClick={() => store.openTagSelection()}
        >
          Search by Tags
        </PillButton>
      )}
      {showsHints && store.isSearchListVisible && store.recentSearches.length > 0 && (
        <RecentSearchesList store={store} />
      )}
      {showsTags && <TagsSelection store={store} onSeeResults={props.handleClickSearchByHashtag} />}
    </>
  );
});
