import '../../../core/ui/controls.css';
import '../../../core/ui/load-states.css';
import type { ComponentProps, ComponentType } from 'react';
import type { IconProps } from '../../kit/icons';
import { LoadingSpinner } from '../../kit/loading';
import { classNames } from '../../kit/utilities/class-names';
import { DATA_LOAD_FAILED } from '../search-types';
import { OfflineIcon, SearchIcon } from './search-icons';
import styles from './search-parts.module.css';

export const PillButton = ({ className, ...props }: ComponentProps<'button'>) => (
  <button type="button" className={classNames('button button--primary', styles.pill, className)} {...props} />
);

/** Fills its host: the search row on top, the rest below. */
export const SearchScreen = (props: ComponentProps<'div'>) => <div className={styles.screen} {...props} />;

export const SearchLoadingView = () => (
  <div role="status" className={styles.loading}>
    Loading...
    <LoadingSpinner size="var(--15-space)" thickness="var(--1-space)" />
  </div>
);

export const SmallSpinner = () => <LoadingSpinner size="var(--6-space)" thickness="2px" />;

/** With `onRetry` it tells of a failure. */
export const SearchNotice = ({ text, onRetry }: { text: string; onRetry?(): unknown }) => (
  <div role={onRetry ? 'alert' : 'status'} className="load-notice">
    <span className="load-notice__drawing">
      {onRetry ? <OfflineIcon className="icon" /> : <SearchIcon className="icon" />}
    </span>
    <p className="load-notice__text">{text}</p>
    {onRetry && (
      <button type="button" className="button button--secondary button--small" onClick={() => onRetry()}>
        Try again
      </button>
    )}
  </div>
);

export const LoadFailure = ({ onRetry }: { onRetry(): unknown }) => (
  <SearchNotice text={DATA_LOAD_FAILED} onRetry={onRetry} />
);

interface CounterProps {
  icon: ComponentType<IconProps>;
  count: number | string | undefined;
  isVisible: boolean | undefined;
}

export const Counter = ({ icon: CountIcon, count, isVisible }: CounterProps) =>
  isVisible && count !== undefined ? (
    <span className={styles.counter}>
      <CountIcon width={14} height={14} role="img" aria-hidden={false} aria-label="icon" />
      {count}
    </span>
  ) : null;

export const Counters = (props: ComponentProps<'span'>) => <span className={styles.counters} {...props} />;
