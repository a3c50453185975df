/*
 * Draws one row of search results. The row asks the shared DetailsCache for its details when it
 * comes into view and shows a spinner until they are there. It observes the cache, so the answer
 * redraws this row without help from the list. The category then decides which picture, texts and
 * counters are drawn.
 */
import { observer } from 'mobx-react-lite';
import { Portrait, SmallCover } from '../../kit/framed-picture';
import { useIntersectionObserver } from '../../kit/hooks/use-intersection-observer';
import { classNames } from '../../kit/utilities/class-names';
import type { DetailsCache } from '../details-cache';
import { type Details, SEARCH_CATEGORY, type StoryBoxData } from '../search-types';
import { CommentsIcon, FavoritesIcon, FollowersIcon, StoryIcon } from './search-icons';
import { Counter, Counters, SmallSpinner } from './search-parts';
import styles from './search-results.module.css';

const { STORIES, EPISODES, CREATORS, HASHTAGS, PLAYERS } = SEARCH_CATEGORY;

/**
 * The list uses this too, for its row height, so picture, row style and height change together for
 * creators and players.
 */
export const isOfPeople = (category: SEARCH_CATEGORY) => category === CREATORS || category === PLAYERS;

/**
 * An episode has its own title as the heading and the story's title in the line below; other
 * categories use title as the heading. HASHTAGS rows look like STORIES rows, and PLAYERS rows have
 * just a portrait and a name.
 */
function SearchResultItemContent({
  category,
  details,
}: {
  category: SEARCH_CATEGORY;
  details: StoryBoxData;
}) {
  // commentsCount serves two purposes: for a creator the same field is shown under the label
  // "Stories", with the same visibility flag.
  const { image, title, commentsCount, isCommentsVisible } = details;
  return (
    <>
      {isOfPeople(category) ? <Portrait src={image} /> : <SmallCover src={image} className={styles.cover} />}
      <span className={styles.texts}>
        <b className="line-clamp-3" dir="auto">
          {category === EPISODES ? details.episodeTitle : title}
        </b>
        {!isOfPeople(category) && (
          <span className={styles.line} dir="auto">
            {details.author}
          </span>
        )}
        {category === EPISODES && (
          <i className={styles.line}>
            <StoryIcon width={14} height={14} /> From the story '{title}'
          </i>
        )}
        {(category === STORIES || category === HASHTAGS) && (
          <Counters>
            <Counter
              icon={CommentsIcon}
              label="Comments"
              count={commentsCount}
              isVisible={isCommentsVisible}
            />
            <Counter
              icon={FavoritesIcon}
              label="Favorites"
              count={details.favoritesCount}
              isVisible={details.isFavoritesVisible}
            />
          </Counters>
        )}
        {category === CREATORS && (
          <Counters>
            <Counter icon={StoryIcon} label="Stories" count={commentsCount} isVisible={isCommentsVisible} />
            <Counter
              icon={FollowersIcon}
              label="Followers"
              count={details.subscriptionsCount ?? 0}
              isVisible
            />
          </Counters>
        )}
      </span>
    </>
  );
}

interface SearchResultItemProps {
  /**
   * Key in the cache, so it must be unique across all the categories that share that cache.
   */
  id: string;
  category: SEARCH_CATEGORY;
  cache: DetailsCache;
  /**
   * Called by the cache at most once for an id, however often the row is drawn. Undefined is kept
   * as null, meaning no details.
   */
  getDetails(): Details | undefined;
  onClick(details: StoryBoxData): void;
}

export const SearchResultItem = observer(
  ({ id, category, cache, getDetails, onClick }: SearchResultItemProps) => {
    // Loading waits for the row to be seen, so rows that are never scrolled to cost no request.
    // Scrolling back is harmless, as the cache ignores an id it has already asked for.
    const row = useIntersectionObserver<HTMLButtonElement>({
      onIntersection: () => cache.load(id, getDetails),
    });
    // Undefined while the answer is awaited. Details with a later part are set twice, so the row
    // may first appear with partial data and be redrawn with the rest. Clicks do nothing until the
    // first part is there.
    const details = cache.get(id);
    return (
      <button
        ref={row}
        type="button"
        className={classNames(styles.row, isOfPeople(category) && styles.person, !details && styles.waiting)}
        aria-label={details ? undefined : 'Loading'}
        onClick={() => details && onClick(details)}
      >
        {details ? <SearchResultItemContent category={category} details={details} /> : <SmallSpinner />}
      </button>
    );
  },
);
