/*
 * Supplies what is shown during a wait: a covering layer, a title, a turning ring and a phrase
 * picked at random. The parts are independent, and the caller puts them together.
 */
import '../../core/ui/controls.css';
import { type ComponentProps, useState } from 'react';
import styles from './loading.module.css';
import { classNames } from './utilities/class-names';
import { randomArrayElement } from './utilities/random-array-element';

export const loadingPhrases = [
  'Recruiting cute love interests...',
  'Bringing your fantasies to life...',
  'Filling plot holes...',
  'Recruiting cute love interests...',
  'Polishing plot armor....',
  'Casting side characters...',
  'Vanquishing writer’s block...',
  'Conjuring your book boyfriend...',
  'Conjuring your book girlfriend...',
  'Ever seen a story write itself? Us neither, so get writing!',
  'Nobody’s house is cleaner than a writer who’s supposed to be writing their next Norvan Story.',
  'Write with your heart, read with your imagination.',
  'A Norvan Story is a dream you hold in your hand.',
  'Remember to join the Discord to meet other awesome creators!',
  'Need help getting started? Ask your questions on the Norvan Discord!',
];

/** One phrase, drawn when the component is created and kept for its life. */
export const useLoadingPhrase = () => useState(() => randomArrayElement(loadingPhrases))[0];

/**
 * The caller's class is added to the curtain's own, while other props, the label among them, may
 * replace the defaults.
 */
export const LoadingCurtain = ({ className, ...props }: ComponentProps<'div'>) => (
  <div role="status" aria-label="Loading" className={classNames(styles.curtain, className)} {...props} />
);

/**
 * Here the class comes after the props, so one from the caller has no effect.
 */
export const LoadingTitle = (props: ComponentProps<'p'>) => <p {...props} className={styles.title} />;

interface SpinnerProps {
  /** Of the ring behind the turning quarter. */
  mainColor?: string;
  /**
   * Any CSS length; it serves as both width and height.
   */
  size?: string;
  thickness?: string;
}

/**
 * The colour goes to the left, right and bottom borders, and the top one keeps the stylesheet's
 * colour as the turning quarter. Props left out set no inline style, so the stylesheet decides.
 */
export const LoadingSpinner = ({ mainColor, size, thickness }: SpinnerProps) => (
  <div
    className="spinner"
    style={{
      width: size,
      height: size,
      borderWidth: thickness,
      borderInlineColor: mainColor,
      borderBottomColor: mainColor,
    }}
  />
);
