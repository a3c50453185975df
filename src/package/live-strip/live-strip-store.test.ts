/*
 * Tests the strip's store without drawing it: when it polls, when it opens and closes, and how it
 * answers taps. Fake timers start at 0 and replace real waiting, and `started` gives each test a
 * store whose first load has been answered.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { GENERIC_FAILURE } from '../../config/texts';
import { type LiveSessionStripOptions, LiveStripStore } from './live-strip-store';

const sessions = (count: number) => Array.from({ length: count }, (_, index) => ({ sessionId: index + 1 }));

// Some rows make loads or taps fail on purpose, and the store logs these; the mock keeps the
// output quiet.
beforeEach(() => {
  vi.useFakeTimers({ now: 0 });
  vi.spyOn(console, 'error').mockImplementation(() => {});
});
afterEach(() => void vi.useRealTimers());

async function started(options: Partial<LiveSessionStripOptions>) {
  const store = new LiveStripStore({
    getMultiplayerLobbies: async () => ({ lobbies: sessions(2) }),
    onClickStory: async () => undefined,
    displayNotificationModal() {},
    ...options,
  });
  store.start();
  // Moving on by 0 ms lets the first load's promises settle while the clock stands still.
  await vi.advanceTimersByTimeAsync(0);
  return store;
}

// A load's answer moves the step on only after the next wait has been set. So the first wait of 1
// s leads to 1, then 4 s to 5, 8 s to 13, 12 s to 25 and 15 s to 40, and the last repeats to 55.
test.each([
  [[1000, 4000, 8000, 12_000, 15_000], 56, [0, 1, 5, 13, 25, 40, 55]],
  [undefined, 3, [0, 1, 2, 3]],
])('with the waits %j it loads on time, and quickly again after a pause', async (waits, until, expected) => {
  const times: number[] = [];
  const store = await started({
    liveSessionsPollIntervals: waits,
    async getMultiplayerLobbies() {
      times.push(Date.now() / 1000);
      return { lobbies: [] };
    },
  });
  await vi.advanceTimersByTimeAsync(until * 1000);
  store.pause();
  // Brings the clock to 100 s in both rows; a load during the pause would show up in `times`.
  await vi.advanceTimersByTimeAsync((100 - until) * 1000);
  store.start();
  await vi.advanceTimersByTimeAsync(1000);
  expect(times).toEqual([...expected, 100, 101]);
});

// The numbers are the sessions that each load finds, with -1 for a failed load. In the first row 3
// opens the strip, 0 closes it, and 2 leaves it closed, since only the load made by `start` may
// open it.
test.each([
  ['opens only at its first load', {}, [3, 0, 2], [true, false, false]],
  ['stays open when permanent', { isVisiblePermanently: true }, [0, 1], [true, true]],
  ['can leave the opening to the player', { startsClosed: true }, [3, 3], [false, false]],
  ['stays closed for a new player', { screenName: 'discovery', getIsNewUser: () => true }, [3], [false]],
  ['keeps its state when a load fails', {}, [3, -1], [true, true]],
])('the strip %s', async (_name, options, counts, expected) => {
  const coming = [...counts];
  const store = await started({
    ...options,
    async getMultiplayerLobbies() {
      const count = coming.shift()!;
      if (count < 0) throw new Error('offline');
      return { lobbies: sessions(count) };
    },
  });
  // The first load is already done, so each state is checked before the clock moves on to the
  // next.
  for (const isOpen of expected) {
    expect(store.isOpen).toBe(isOpen);
    await vi.advanceTimersByTimeAsync(1000);
  }
});

test.each([
  ['"ok"', async () => ({ status: 'ok' as const, message: '' }), 1, 2, undefined],
  ['an error', async () => ({ status: 'error' as const, message: 'Over' }), 2, 1, 'Over'],
  ['no answer', async () => undefined, 2, 2, undefined],
  ['a failure', () => Promise.reject(new Error('offline')), 2, 2, GENERIC_FAILURE],
])('taps after %s', async (_name, answer, calls, left, message) => {
  const [onClickStory, displayNotificationModal] = [vi.fn(answer as () => Promise<undefined>), vi.fn()];
  const store = await started({ onClickStory, displayNotificationModal });
  // Both taps begin before the first is answered, so the second is ignored.
  await Promise.all(store.sessions.map(store.tap));
  expect([store.sessions.length, displayNotificationModal.mock.lastCall?.[0]]).toEqual([left, message]);
  // Shows whether taps are allowed again: after "ok" they stay blocked, which leaves one call, and
  // otherwise this makes the second.
  await store.tap(store.sessions[0]!);
  expect(onClickStory).toHaveBeenCalledTimes(calls);
  // The app's list still holds the session that has ended.
  const shown = store.sessions.length;
  // The next load brings both sessions again. In the "error" row both have been dropped by now, so
  // the list must stay empty.
  await vi.advanceTimersByTimeAsync(1000);
  expect(store.sessions).toHaveLength(shown);
});
