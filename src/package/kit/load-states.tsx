// Also presses "Try again" when the network is back.
import '../../core/ui/load-states';
import type { Notice } from '../../core/ui/load-states';
import { AppIcon } from './icons';

/** Grey shapes in the form of the rows that are loading. */
export const LoadingRows = () => (
  <div className="loading-shapes loading-shapes--rows" role="status" aria-label="Loading">
    {[1, 2, 3, 4, 5].map(row => (
      <span key={row} />
    ))}
  </div>
);

/** Stands in the place of a list that has nothing to show, or could not be loaded. */
export const LoadNotice = ({ drawing, title, text, action }: Notice) => (
  <div className="load-notice" role={drawing === 'offline' ? 'alert' : 'status'}>
    <span className="load-notice__drawing">
      <AppIcon name={drawing} className="icon" />
    </span>
    {title && <p className="load-notice__title">{title}</p>}
    {text && <p className="load-notice__text">{text}</p>}
    {action && (
      <button type="button" className="button button--secondary button--small" onClick={() => action.run()}>
        {action.label}
      </button>
    )}
  </div>
);
