/*
 * Shows the results of one category as a virtual list that loads its details row by row and its
 * entries page by page. SearchResultsList turns entries into rows with ids, drops those known to
 * have no details and gives the rest to VirtualRows. A trigger after the last row asks for the
 * next page when it comes into view; the longer list then arrives through the props. An empty list
 * ends in a notice instead, for no results or for a failure.
 */
import { useVirtualizer } from '@tanstack/react-virtual';
import { observer } from 'mobx-react-lite';
import { type ReactNode, useCallback, useRef, useState } from 'react';
import { useIntersectionObserver } from '../../kit/hooks/use-intersection-observer';
import { getCSSValue } from '../../kit/utilities/get-css-value';
import { DetailsCache } from '../details-cache';
import { type Details, type ResultEntry, SEARCH_CATEGORY, type StoryBoxData } from '../search-types';
import { LoadFailure, SearchNotice, SmallSpinner } from './search-parts';
import { isOfPeople, SearchResultItem } from './search-result-item';
import styles from './search-results.module.css';

export interface RowHandlers {
  getItemDetails(category: SEARCH_CATEGORY, entry: ResultEntry): Details | undefined;
  handleClickItem(category: SEARCH_CATEGORY, entry: ResultEntry, details: StoryBoxData): void;
}

interface SearchResultsListProps extends RowHandlers {
  listToDisplay: readonly ResultEntry[] | null;
  /** What one result is, such as "game". */
  noun: string;
  searchedValue: string;
  searchCategoryType: SEARCH_CATEGORY;
  /** The list is empty because the search failed. */
  hasFailed?: boolean;
  /** Searches again, after a failure of the search or of every row. */
  onRetry(): unknown;
  /**
   * Without it the list has no trigger and stays as long as it was given.
   */
  loadNextStories?(): Promise<void>;
  /**
   * Null or absent falls back to the number of entries loaded so far.
   */
  totalCount?: number | null;
}

/**
 * The order decides: an entry with an episodeUuid is known by it even if it has a creatorId as
 * well, and bookId is what remains.
 */
function idOf(entry: ResultEntry) {
  if (typeof entry === 'string') return entry;
  if ('episodeUuid' in entry) return entry.episodeUuid;
  return 'creatorId' in entry ? entry.creatorId : entry.bookId;
}

function LoadNextTrigger({ loadNext }: { loadNext(): Promise<void> }) {
  const [isLoading, setIsLoading] = useState(false);
  // Goes on watching after the first sighting, so a page that failed to load can be asked for
  // again when the end comes back into view.
  const end = useIntersectionObserver({
    dontDisconnectWhenIntersect: true,
    async onIntersection() {
      setIsLoading(true);
      // The failure is swallowed so that the spinner is taken away either way and no rejection is
      // left unhandled.
      await loadNext().catch(() => undefined);
      setIsLoading(false);
    },
  });
  return (
    <div ref={end} className={styles.trigger}>
      {isLoading && <SmallSpinner />}
    </div>
  );
}

interface VirtualRowsProps {
  rows: { id: string; entry: ResultEntry }[];
  rowHeight: number;
  drawRow(row: VirtualRowsProps['rows'][number]): ReactNode;
  /** Follows the last row. */
  children: ReactNode;
}

/**
 * The list element has the height of all rows together, so the scrollbar is right though few rows
 * exist. With 40 rows estimated at 100 pixels it is 4000 high, and the row with index 3 stands at
 * 300. Rows are measured once drawn, found by their data-index, and the real heights replace the
 * estimates.
 */
function VirtualRows({ rows, rowHeight, drawRow, children }: VirtualRowsProps) {
  const scroller = useRef<HTMLDivElement>(null);
  const list = useVirtualizer({
    count: rows.length,
    // A function, because the ref is still null during the first render.
    getScrollElement: () => scroller.current,
    getItemKey: useCallback((index: number) => rows[index]!.id, [rows]),
    estimateSize: () => rowHeight,
    overscan: 2,
  });
  return (
    <div ref={scroller} className={styles.list} data-list="results">
      <ul style={{ height: list.getTotalSize() }}>
        {list.getVirtualItems().map(({ key, index, start }) => (
          <li key={key} ref={list.measureElement} data-index={index} data-id={key} style={{ top: start }}>
            {drawRow(rows[index]!)}
          </li>
        ))}
      </ul>
      {children}
    </div>
  );
}

/** The results of one category. Only the rows in view exist; their details are kept while the list stands. */
export const SearchResultsList = observer((props: SearchResultsListProps) => {
  const { searchCategoryType: category, noun, loadNextStories } = props;
  // One cache for as long as the component is mounted, also across a change of category. That is
  // why row ids begin with the noun: equal ids of two kinds of result would otherwise share their
  // details.
  const [cache] = useState(() => new DetailsCache());
  const entries = props.listToDisplay ?? [];
  // Counts entries, not rows, so results dropped for want of details don't lower it. A total of 1
  // reads "1 game", and 2 reads "2 games".
  const total = props.totalCount ?? entries.length;
  // Only null removes a row; undefined means not loaded yet and must stay, since a row has to be
  // drawn to be loaded. Reading the cache here redraws the list when an answer turns out null: 3
  // entries with one null leave 2 rows.
  const rows = entries
    .map(entry => ({ id: `${noun} ${idOf(entry)}`, entry }))
    .filter(({ id }) => cache.get(id) !== null);
  const noResults = <SearchNotice text={`No results for "${props.searchedValue}"`} />;
  const failure = <LoadFailure onRetry={props.onRetry} />;
  // Tests entries, not rows. If there are entries but all their rows have dropped out, the list is
  // still drawn, with the failure after its trigger, so a next page can yet bring rows.
  if (entries.length === 0) return props.hasFailed ? failure : noResults;
  return (
    <>
      {category === SEARCH_CATEGORY.HASHTAGS && (
        <p className={styles.count}>
          <b>{total}</b> {noun}
          {total !== 1 && 's'}
        </p>
      )}
      <VirtualRows
        key={category}
        rows={rows}
        rowHeight={getCSSValue(isOfPeople(category) ? 'var(--20-space)' : 'var(--25-space)')}
        drawRow={({ id, entry }) => (
          <SearchResultItem
            id={id}
            category={category}
            cache={cache}
            getDetails={() => props.getItemDetails(category, entry)}
            onClick={details => props.handleClickItem(category, entry, details)}
          />
        )}
      >
        {/* Each page gets a new trigger, which also reports an end that never left the view. */}
        {loadNextStories && <LoadNextTrigger key={entries.length} loadNext={loadNextStories} />}
        {rows.length === 0 && failure}
      </VirtualRows>
    </>
  );
});
