/*
 * Small building blocks shared by the search components: button, layout, loading and failure
 * notices, and counters. They hold no state; what they show comes from their props.
 */
import '../../../core/ui/controls.css';
import type { ComponentProps, ComponentType } from 'react';
import type { IconProps } from '../../kit/icons';
import { LoadNotice } from '../../kit/load-states';
import { LoadingSpinner } from '../../kit/loading';
import { classNames } from '../../kit/utilities/class-names';
import { DATA_LOAD_FAILED } from '../search-types';
import styles from './search-parts.module.css';

/**
 * The caller's class is taken out and joined to the button's own. Other props come last, so they
 * can replace even the type.
 */
export const PillButton = ({ className, ...props }: ComponentProps<'button'>) => (
  <button type="button" className={classNames('button button--primary', styles.pill, className)} {...props} />
);

/** Fills its container: the search row on top, the rest below. */
export const SearchScreen = (props: ComponentProps<'div'>) => <div className={styles.screen} {...props} />;

export const SearchLoadingView = () => (
  <div role="status" className={styles.loading}>
    Loading...
    <LoadingSpinner />
  </div>
);

export const SmallSpinner = () => <div className="spinner spinner--small" />;

export const SearchNotice = ({ text }: { text: string }) => <LoadNotice drawing="search" text={text} />;

/**
 * For a load that failed, as against SearchNotice, which has a text but no action to offer.
 */
export const LoadFailure = ({ onRetry }: { onRetry(): unknown }) => (
  <LoadNotice drawing="offline" text={DATA_LOAD_FAILED} action={{ label: 'Try again', run: onRetry }} />
);

interface CounterProps {
  icon: ComponentType<IconProps>;
  /** What is counted, for screen readers. */
  label: string;
  /**
   * Undefined hides the counter, while 0 is shown.
   */
  count: number | string | undefined;
  isVisible: boolean | undefined;
}

/**
 * Both conditions are needed: a count that is known but not marked visible stays hidden, and so
 * does a visible one without a number.
 */
export const Counter = ({ icon: CountIcon, label, count, isVisible }: CounterProps) =>
  isVisible && count !== undefined ? (
    <span className={styles.counter}>
      <CountIcon width={14} height={14} role="img" aria-hidden={false} aria-label={label} />
      {count}
    </span>
  ) : null;

/**
 * Props are spread after the class, so a className from the caller replaces this one instead of
 * joining it as in PillButton.
 */
export const Counters = (props: ComponentProps<'span'>) => <span className={styles.counters} {...props} />;
