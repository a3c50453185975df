/*
 * One card on a shelf: cover, label, title, author and, if wanted, counters. The card asks for its
 * details when it comes into view and puts them in the cache it shares with other cards; until the
 * cache has them it shows a spinner. A click goes to the app's callback with the id of the game
 * and the type of the shelf.
 */
import { observer } from 'mobx-react-lite';
import { useContext } from 'react';
import type { BookId } from '../../../../contracts/story-content';
import { SmallCover } from '../../kit/framed-picture';
import { useIntersectionObserver } from '../../kit/hooks/use-intersection-observer';
import { CheckIcon } from '../../kit/icons';
import { classNames } from '../../kit/utilities/class-names';
import {
  CommentsIcon,
  FavoritesIcon,
  LikesIcon,
  PlayIcon,
  TrophyIcon,
} from '../../search/components/search-icons';
import { Counter, Counters, SmallSpinner } from '../../search/components/search-parts';
import type { DetailsCache } from '../../search/details-cache';
import type { StoryBoxData } from '../../search/search-types';
import { DiscoveryCtx } from '../discovery-store';
import styles from './story-box.module.css';

/**
 * A tournament takes precedence: a game that could also be resumed shows only the tournament
 * label.
 */
function Label({ tournament, isResumeButtonVisible }: StoryBoxData) {
  if (tournament?.isTournament) {
    return (
      <span className={classNames(styles.label, styles.survival)}>
        <TrophyIcon width={14} height={14} /> Survival
      </span>
    );
  }
  return isResumeButtonVisible ? (
    <span className={styles.label}>
      <PlayIcon width={14} height={14} fill="currentColor" /> Resume
    </span>
  ) : null;
}

/**
 * `showsCounters` admits the row of counters as a whole; each counter then has its own visibility
 * flag in the details.
 */
const Content = ({ details, showsCounters }: { details: StoryBoxData; showsCounters?: boolean }) => (
  <>
    <span className={styles.picture}>
      <SmallCover src={details.image} className={styles.cover} />
      <Label {...details} />
    </span>
    <b className="line-clamp-2" dir="auto">
      {details.title}
    </b>
    <span className={styles.author}>
      <span className="line-clamp-2" dir="auto">
        {details.author}
      </span>
      {details.isVerified && (
        <span role="img" aria-label="Author verification" className={styles.verified}>
          <CheckIcon width={10} height={10} color="currentColor" strokeWidth={4} />
        </span>
      )}
    </span>
    {showsCounters && (
      <Counters>
        <Counter
          icon={CommentsIcon}
          label="Comments"
          count={details.commentsCount}
          isVisible={details.isCommentsVisible}
        />
        <Counter
          icon={LikesIcon}
          label="Likes"
          count={details.likesCount}
          isVisible={details.isLikesVisible}
        />
        <Counter
          icon={FavoritesIcon}
          label="Favorites"
          count={details.favoritesCount}
          isVisible={details.isFavoritesVisible}
        />
      </Counters>
    )}
  </>
);

interface StoryBoxProps {
  bookId: BookId;
  /** Of its shelf. */
  type: string;
  cache: DetailsCache;
  showsCounters?: boolean;
}

export const StoryBox = observer(({ bookId, type, cache, showsCounters }: StoryBoxProps) => {
  const { callbacks } = useContext(DiscoveryCtx);
  const card = useIntersectionObserver<HTMLButtonElement>({
    onIntersection() {
      // Without a loader the card stays on its spinner unless the details are already in the
      // cache.
      const load = callbacks?.loadProgressStory;
      if (load) void cache.load(bookId, () => load(bookId));
    },
  });
  // The card draws from the cache rather than from the result of its own request, so details that
  // another card loaded serve here too. The "Loading" label must go once they are there, because
  // an `aria-label` would replace the title and author for screen readers. Clicking needs only the
  // id and the type, so it works before the details arrive.
  const details = cache.get(bookId);
  return (
    <button
      ref={card}
      type="button"
      className={styles.card}
      aria-label={details ? undefined : 'Loading'}
      onClick={() => callbacks?.onClickStory?.(bookId, type)}
    >
      {details ? (
        <Content details={details} showsCounters={showsCounters} />
      ) : (
        <span className={styles.picture}>
          <SmallSpinner />
        </span>
      )}
    </button>
  );
});
