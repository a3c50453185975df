/*
 * Draws the live sessions as an open band or, when closed, as a badge with their number. The state
 * lives in one `LiveStripStore` for each mounted strip: the component starts and pauses its
 * polling, taps and buttons call its methods, and the MobX observers redraw when it changes.
 */
import { observer } from 'mobx-react-lite';
import { useEffect, useState } from 'react';
import { counted } from '../../core/text/formats';
import { Portrait } from '../kit/framed-picture';
import { AppIcon, CloseGrayIcon } from '../kit/icons';
import { classNames } from '../kit/utilities/class-names';
import styles from './live-session-strip.module.css';
import { type LiveSessionStripOptions, LiveStripStore, type StripSession } from './live-strip-store';

const ActiveLivesBadge = ({ count, onClick }: { count: number; onClick(): void }) => (
  <button type="button" className={styles.pill} onClick={onClick}>
    {counted(count, 'Active Live')}
    <AppIcon name="down" width={16} height={16} />
  </button>
);

const LiveSessionStripCloseButton = ({ onClick }: { onClick(): void }) => (
  <button type="button" aria-label="Close" className={styles.close} onClick={onClick}>
    <CloseGrayIcon width={18} height={18} />
  </button>
);

/**
 * The name is left out when the session has none; `dir="auto"` lets each name run in the direction
 * of its own script.
 */
const LiveLobbyItem = ({ session, onClick }: { session: StripSession; onClick(): void }) => (
  <button type="button" className={styles.session} onClick={onClick}>
    <span className={styles.halos}>
      <Portrait src={session.avatar_url} alt="Avatar" />
    </span>
    <span className={styles.live}>LIVE</span>
    {session.username && (
      <span className={styles.name} dir="auto">
        {session.username}
      </span>
    )}
  </button>
);

const LiveLobbiesList = observer(({ store }: { store: LiveStripStore }) => (
  <div className={styles.sessions}>
    {store.sessions.map(session => (
      <LiveLobbyItem key={session.sessionId} session={session} onClick={() => store.tap(session)} />
    ))}
  </div>
));

/** A band of the live sessions that run now. The options of its first drawing hold throughout. */
export const LiveSessionStrip = observer((props: LiveSessionStripOptions & { isPaused: boolean }) => {
  const { isPaused, isVisiblePermanently } = props;
  // The function form creates the store at the first drawing only; a new store each time would
  // lose the sessions and the ended ones it remembers.
  const [store] = useState(() => new LiveStripStore(props));
  // Pausing or unmounting runs the cleanup, which stops the timer. Ending the pause calls `start`,
  // which loads at once and allows taps again. `pause` can be handed over bare because the store
  // binds its methods.
  useEffect(() => {
    if (isPaused) return;
    store.start();
    return store.pause;
  }, [store, isPaused]);

  const count = store.sessions.length;
  if (!store.isOpen) {
    // A closed strip on the discovery screen draws nothing at all, not even the badge.
    return count > 0 && !store.isOnDiscovery ? <ActiveLivesBadge count={count} onClick={store.open} /> : null;
  }
  // An open strip can be empty when it is permanent, or for a moment after its last session was
  // dropped and before the next load closes it.
  return (
    <section
      aria-label="Live sessions"
      className={classNames(styles.band, isVisiblePermanently && styles.permanent)}
    >
      {isVisiblePermanently && <h2 className={styles.title}>Live Now</h2>}
      {count > 0 ? (
        <LiveLobbiesList store={store} />
      ) : (
        <p className={styles.empty}>
          There are no active streams at this time.
          <br />
          Start your own!
        </p>
      )}
      {!isVisiblePermanently && !store.isOnDiscovery && <LiveSessionStripCloseButton onClick={store.close} />}
    </section>
  );
});
