import { useVirtualizer } from '@tanstack/react-virtual';
import { observer } from 'mobx-react-lite';
import { useContext, useEffect, useRef } from 'react';
import type { BookId } from '../../../../contracts/story-content';
import { useIntersectionObserver } from '../../kit/hooks/use-intersection-observer';
import { useToggle } from '../../kit/hooks/use-toggle';
import { ChevronNextIcon } from '../../kit/icons';
import { classNames } from '../../kit/utilities/class-names';
import { getCSSValue } from '../../kit/utilities/get-css-value';
import { SmallSpinner } from '../../search/components/search-parts';
import type { DetailsCache } from '../../search/details-cache';
import { DiscoveryCtx } from '../discovery-store';
import styles from './shelves.module.css';
import { StoryBox } from './story-box';

/** A card with the gap after it. */
const CARD_STEPS = 41;

/** In the page's own unit, so that the cards follow a resized window at once. */
const widthOf = (cards: number) => `calc(${cards * CARD_STEPS} * var(--space))`;

interface CardsProps {
  type: string;
  books: readonly BookId[];
  cache: DetailsCache;
  showsCounters?: boolean;
}

/** Only the cards in view and their neighbours exist. */
function Cards({ books, ...card }: CardsProps) {
  const scroller = useRef<HTMLDivElement>(null);
  const pitch = getCSSValue(widthOf(1));
  const row = useVirtualizer({
    horizontal: true,
    count: books.length,
    getScrollElement: () => scroller.current,
    estimateSize: () => pitch,
    overscan: 1,
  });
  // biome-ignore lint/correctness/useExhaustiveDependencies: the sizes are stale when the window has changed the pitch.
  useEffect(() => row.measure(), [row, pitch]);
  return (
    <div ref={scroller} className={styles.cards}>
      <ul style={{ width: widthOf(books.length) }}>
        {row.getVirtualItems().map(({ index }) => (
          <li key={books[index]} style={{ left: widthOf(index) }}>
            <StoryBox {...card} bookId={books[index]!} />
          </li>
        ))}
      </ul>
    </div>
  );
}

interface StoryShelfProps extends CardsProps {
  title: string;
  /** Its books are on their way, and find their place kept. */
  isDue?: boolean;
  onSearch?(): void;
}

function ShelfHeader({ title, type, onSearch }: StoryShelfProps) {
  const { callbacks } = useContext(DiscoveryCtx);
  const text = title === 'featured' || title === 'new' ? `${title} Games` : title;
  if (callbacks?.unclickableShelves?.includes(type)) return <h2 className={styles.plainHeader}>{text}</h2>;
  const onClick = () => {
    onSearch?.();
    callbacks?.onClickHashTag?.(type);
  };
  return (
    <h2>
      <button type="button" className={styles.header} onClick={onClick}>
        <span className={styles.badge}>#</span>
        <span className={styles.headerText}>{text}</span>
        <span className={styles.badge}>
          <ChevronNextIcon width={6} height={11} strokeWidth={3.5} />
        </span>
      </button>
    </h2>
  );
}

/** A shelf has its height from the start, and gets its cards when it first comes into view. */
function FilledShelf(props: StoryShelfProps) {
  const { title, onSearch, isDue, ...cards } = props;
  const [wasSeen, setSeen] = useToggle();
  const place = useIntersectionObserver({ onIntersection: setSeen });
  return (
    <section
      ref={place}
      aria-label={title}
      className={classNames(styles.shelf, props.showsCounters && styles.counted)}
    >
      <ShelfHeader {...props} />
      {cards.books.length > 0 ? (
        wasSeen && <Cards {...cards} />
      ) : (
        <div className={styles.due}>
          <SmallSpinner />
        </div>
      )}
    </section>
  );
}

export const StoryShelf = observer((props: StoryShelfProps) => {
  const store = useContext(DiscoveryCtx);
  const books = [...new Set(props.books)].filter(id => !store.dropsCard(props.cache.get(id), props.type));
  return books.length > 0 || props.isDue ? <FilledShelf {...props} books={books} /> : null;
});
