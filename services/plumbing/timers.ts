/*
 * Runs delayed and repeating work against the state. Both kinds of timer share one set of pending
 * handles, which is what lets a single stop clear them together.
 */
import type { State } from './state';

/** Timers that end when the stand-in stops. Each run is a transaction; one that fails is logged. */
export class Timers {
  private readonly pending = new Set<NodeJS.Timeout>();
  private isStopped = false;

  constructor(private readonly state: State) {}

  /** Returns what cancels it. */
  after(milliseconds: number, work: () => void): () => void {
    const timer = setTimeout(() => {
      // A timer that has fired can't fire again, so its handle leaves the set before the work
      // runs.
      this.pending.delete(timer);
      this.run(work);
    }, milliseconds);
    return this.track(timer);
  }

  every(milliseconds: number, work: () => void): () => void {
    return this.track(setInterval(() => this.run(work), milliseconds));
  }

  stop() {
    this.isStopped = true;
    for (const timer of this.pending) clearTimeout(timer);
    this.pending.clear();
  }

  private track(timer: NodeJS.Timeout) {
    // A timer asked for after the stop is cleared at once, before its work can run.
    if (this.isStopped) clearTimeout(timer);
    else this.pending.add(timer);
    return () => {
      clearTimeout(timer);
      this.pending.delete(timer);
    };
  }

  private run(work: () => void) {
    try {
      this.state.transaction(work);
    } catch (error) {
      console.error('[SERVICES] A timer failed.', error);
    }
  }
}
