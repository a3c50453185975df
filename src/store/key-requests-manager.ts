import type { DailyLimitStatus, PendingKey } from '../../contracts/game-server/player-data';
import type { LocalStore } from '../storage/local-store';

declare module '../app/registry' {
  interface Managers {
    keyRequests: KeyRequestsManager;
  }
}

const freshDay = (): DailyLimitStatus => ({
  requestsToday: 0,
  endOfDay: new Date().setHours(23, 59, 59, 999),
});

/** The player's records of the trait keys that they asked other players for. */
export class KeyRequestsManager {
  /** When each other player was asked last. */
  userLockoutTimers: Record<string, number> = {};
  /** The keys that are on their way, by the player who was asked. */
  receiveKeyTimers: Record<string, PendingKey> = {};
  dailyLimitStatus = freshDay();

  constructor(private readonly store: LocalStore & { onRebuild(action: () => void): unknown }) {
    this.build();
    store.onRebuild(() => this.build());
  }

  build() {
    this.userLockoutTimers = this.store.readJSON('userLockoutTimers') ?? {};
    this.receiveKeyTimers = this.store.readJSON('receiveKeyTimers') ?? {};
    this.dailyLimitStatus = this.store.readJSON('dailyLimitStatus') ?? freshDay();
  }

  clearReceiveKeyTimers() {
    this.receiveKeyTimers = {};
    this.store.setJSON('receiveKeyTimers', this.receiveKeyTimers);
  }

  resetDailyLimitStatus() {
    this.dailyLimitStatus = freshDay();
    this.store.setJSON('dailyLimitStatus', this.dailyLimitStatus);
  }
}
