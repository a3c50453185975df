/*
 * Keeps two maps from key to time, one for first times and one for last sightings, in memory and
 * in the local store. Both setters read the store again before they change a map, so that entries
 * of another window aren't overwritten, and then report to the server. Server maps pulled later
 * fill gaps only.
 */
import type { Times } from '../../../contracts/game-server/player-data';
import { log } from '../../core/log';
import type { LocalStore } from '../../storage/local-store';
import { dictionary, withMissing } from './dictionary';

declare module '../../app/registry' {
  interface Managers {
    date: DateManager;
  }
}

export interface TimesServer {
  /** Times in whole seconds. */
  setUserTime(key: string, time: number): Promise<unknown>;
  setUserLastSeen(key: string, time: number): Promise<unknown>;
}

const TIMES = 'times';
const LAST_SEEN = 'lastSeen';
const LAUNCH = 'launch';

const seconds = () => Math.floor(Date.now() / 1000);
const ignore = () => undefined;

/** When something happened first (an episode's completion) and when it was last seen, in milliseconds. */
export class DateManager {
  times!: Times;
  lastseen!: Times;

  constructor(
    private readonly store: LocalStore,
    private readonly server: TimesServer,
  ) {
    this.build();
  }

  build() {
    this.times = dictionary(this.store.readJSON<Times>(TIMES));
    this.lastseen = dictionary(this.store.readJSON<Times>(LAST_SEEN));
    // The launch time is written once; later builds find it and save nothing.
    if (this.times[LAUNCH]) return;
    this.times[LAUNCH] = Date.now();
    this.save();
  }

  getTime(key: string): number {
    return this.times[key] ?? 0;
  }

  /** Keeps the first time of a key. */
  setTime(key: string, time?: number) {
    if (!time) return;
    // Another window may have finished an episode.
    this.build();
    // A stored 0 counts as no time: with 0 stored, 5000 is kept, and a later 9000 changes nothing.
    if (!this.times[key]) {
      this.times[key] = time;
      this.save();
    }
    // The server gets the current clock, not `time`, and also hears of repeats. A failed request
    // is dropped.
    this.server.setUserTime(key, seconds()).catch(ignore);
  }

  setLastSeenTime(key: string, time?: number) {
    if (!time) return;
    this.build();
    this.lastseen[key] = time;
    this.store.setJSON(LAST_SEEN, this.lastseen);
    this.server.setUserLastSeen(key, seconds()).catch(ignore);
  }

  save() {
    this.store.setJSON(TIMES, this.times);
  }

  patchTimes(server: Times | null) {
    if (!server) return;
    // Own { a: 9 } with the server's { a: 5, b: 7 } gives { a: 9, b: 7 }.
    this.times = withMissing(this.times, server);
    this.save();
    log.info(`[DateManager] patchTimes = ${Object.keys(this.times).length}`);
  }

  patchLastSeen(server: Times | null) {
    if (!server) return;
    this.lastseen = withMissing(this.lastseen, server);
    this.store.setJSON(LAST_SEEN, this.lastseen);
    log.info(`[DateManager] patchLastSeen = ${Object.keys(this.lastseen).length}`);
  }
}
