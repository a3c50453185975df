import type { EpisodeId } from '../../contracts/story-content';
import { log } from '../core/log';

declare module './registry' {
  interface Managers {
    startRoute: StartRouteManager;
  }
}

const KEY = 'startRoute';

interface Store {
  get(key: string): string | null;
  setJSON(key: string, value: unknown): void;
  delete(key: string): void;
}

/** Remembers that an episode is open. Every launch begins on the usual first screen and drops the record. */
export class StartRouteManager {
  constructor(private readonly store: Store) {}

  get needsToRestoreState() {
    return this.store.get(KEY) !== null;
  }

  saveState(screen: 'story', options: { storyId: EpisodeId; version?: number }) {
    log.info('StartRouteManager:saveState', screen, options);
    this.store.setJSON(KEY, { screen, options });
  }

  removeState() {
    log.info('StartRouteManager:removeState');
    this.store.delete(KEY);
  }

  /** Consumes the record; it opens no screen. */
  restoreState() {
    this.removeState();
  }
}
