/*
 * Provides the cards and the scrolling row from which characters and expressions are picked. The
 * three kinds of card share one button, which handles title, selection, click and long press, and
 * differ only in the picture they put inside. That picture isn't mounted before the button has
 * been seen, so its requests wait as well. The row shows a spinner in place of its cards while
 * their list is loading.
 */
import { type ComponentProps, type ReactNode, useRef } from 'react';
import type { CharacterProperties, CustomExpression } from '../../../../contracts/story-content';
import { useIntersectionObserver } from '../../../package/kit/hooks/use-intersection-observer';
import { useLongPress } from '../../../package/kit/hooks/use-long-press';
import { useToggle } from '../../../package/kit/hooks/use-toggle';
import { ChevronNextIcon, ChevronPrevIcon } from '../../../package/kit/icons';
import { LoadingSpinner } from '../../../package/kit/loading';
import { CustomCharacterFace } from '../../../package/pictures/custom-character-face';
import { DefaultCharacter } from '../../../package/pictures/default-character';
import styles from './pickers.module.css';

/**
 * In CSS pixels, for one press of an arrow.
 */
const ARROW_STEP = 20;

interface OptionProps {
  title: string;
  isSelected: boolean;
  onClick(): void;
  /**
   * Expression cards leave this out; useLongPress is still called then, with undefined, since a
   * hook must run on each render.
   */
  onLongPress?(): void;
}

/** A ref for a button, and whether that button has come into view. */
export function useIsSeen() {
  const [isSeen, onIntersection] = useToggle();
  return [useIntersectionObserver<HTMLButtonElement>({ onIntersection }), isSeen] as const;
}

const Spinner = () => (
  <LoadingSpinner size="var(--10-space)" thickness="var(--1-space)" mainColor="var(--accent)" />
);

/** Its picture is requested only when the card comes into view. */
function SelectOption({
  title,
  isSelected,
  onClick,
  onLongPress,
  children,
}: OptionProps & { children: ReactNode }) {
  const [card, isSeen] = useIsSeen();
  return (
    <button
      ref={card}
      type="button"
      className={styles.card}
      aria-label={title}
      aria-pressed={isSelected}
      onClick={onClick}
      {...useLongPress(onLongPress)}
    >
      <span className={styles.picture}>{isSeen && children}</span>
      <span className={styles.title}>{title}</span>
    </button>
  );
}

/**
 * Taken from the component's own props, so a change of their types there reaches the card without
 * a second edit.
 */
type Figure = Pick<
  ComponentProps<typeof DefaultCharacter>,
  'properties' | 'fetchCharacterView' | 'isFaceOnly'
>;

export function DefaultCharacterCard({
  properties,
  fetchCharacterView,
  isFaceOnly,
  ...option
}: OptionProps & Figure) {
  // The figure is mounted hidden while it loads, because it is the one that reports onLoad. If it
  // were left out until then, the spinner would never go away.
  const [isLoaded, onLoad] = useToggle();
  return (
    <SelectOption {...option}>
      {!isLoaded && <Spinner />}
      <DefaultCharacter
        {...{ properties, fetchCharacterView, isFaceOnly, onLoad }}
        hidden={!isLoaded}
        draggable={false}
      />
    </SelectOption>
  );
}

export const CustomCharacterCard = ({
  properties,
  ...option
}: OptionProps & { properties: CharacterProperties }) => (
  <SelectOption {...option}>
    <img src={properties.image} alt={option.title} draggable={false} />
  </SelectOption>
);

export function CustomCharacterExpressionCard({
  expressionConfig: { imageURL, portraitCoordinates },
  assetImageURL,
  ...option
}: OptionProps & { expressionConfig: CustomExpression; assetImageURL: string }) {
  // The first "assets/img" in the address gives way to the given origin, so "assets/img/a.png"
  // becomes the origin followed by "/a.png". An address without that part stays as it is.
  const address = imageURL.replace('assets/img', assetImageURL);
  return (
    <SelectOption {...option}>
      {portraitCoordinates ? (
        <CustomCharacterFace
          expressionConfig={{ imageURL: address, portraitCoordinates }}
          width={300}
          height={300}
        />
      ) : (
        <img src={address} alt="" draggable={false} />
      )}
    </SelectOption>
  );
}

export function ScrollableSelect({ isLoading, children }: { isLoading: boolean; children: ReactNode }) {
  const row = useRef<HTMLDivElement>(null);
  // Moves the row from where it stands, so three presses to the right add up to 60 pixels. The
  // browser stops at either end, and without a mounted row nothing happens.
  const scroll = (left: number) => row.current?.scrollBy({ left });
  return (
    <div className={styles.strip}>
      <button
        type="button"
        className={styles.arrow}
        aria-label="Scroll left"
        onClick={() => scroll(-ARROW_STEP)}
      >
        <ChevronPrevIcon />
      </button>
      <div ref={row} className={styles.row}>
        {isLoading ? (
          <div className={styles.empty}>
            <Spinner />
          </div>
        ) : (
          children
        )}
      </div>
      <button
        type="button"
        className={styles.arrow}
        aria-label="Scroll right"
        onClick={() => scroll(ARROW_STEP)}
      >
        <ChevronNextIcon />
      </button>
    </div>
  );
}
