import { onTestFinished, vi } from 'vitest';
import { VOTE_TIMER } from '../../../contracts/live/records';
import { Timers } from '../../plumbing/timers';
import type { Rooms } from '../rooms';

/** Holds the stand-in's timers until the test lets them run. Sockets keep the real time. */
export function holdTimers(isHeld = (delay: number) => delay > 0) {
  const pending = new Set<{ delay: number; run(): void }>();
  const { after } = Timers.prototype;
  const spy = vi.spyOn(Timers.prototype, 'after').mockImplementation(function (this: Timers, delay, work) {
    if (!isHeld(delay)) return after.call(this, delay, work);
    const timer = { delay, run: () => (this as unknown as { run(work: () => void): void }).run(work) };
    pending.add(timer);
    return () => void pending.delete(timer);
  });
  onTestFinished(() => spy.mockRestore());
  return {
    pending,
    /** Waits for timers that were set for exactly this long, and runs them. */
    async elapse(delay: number) {
      const due = () => [...pending].filter(timer => timer.delay === delay);
      await vi.waitUntil(() => due().length > 0);
      for (const timer of due()) if (pending.delete(timer)) timer.run();
    },
  };
}

/** Sets the rooms' pace. A vote that starts at this pace stays open until the returned function ends it. */
export function holdVotes(rooms: Rooms, pace = 7) {
  rooms.pace = pace;
  const timers = holdTimers(delay => delay === VOTE_TIMER * pace);
  return () => timers.elapse(VOTE_TIMER * pace);
}
