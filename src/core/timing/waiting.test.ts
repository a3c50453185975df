/*
 * Checks the queue, the cooldown, the tap guard and the waits against a fake clock, so that limits
 * can be tested to the millisecond. Each test moves the time itself, and the async ones use the
 * async advance, which also lets promise callbacks run between timers.
 */
import { EventEmitter } from 'node:events';
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { disableButtonToPreventDoubleClick } from '../touch/taps';
import { ActionCoolDown } from './action-cool-down';
import { AsyncFunctionQueue } from './async-function-queue';
import { addTimeout, countdown, sleep, waitFor, waitUntil } from './waits';

beforeEach(() => {
  vi.useFakeTimers();
});
afterEach(() => {
  vi.useRealTimers();
  vi.restoreAllMocks();
});

test('jobs run one at a time, and a failure holds none back', async () => {
  vi.spyOn(console, 'error').mockImplementation(() => {});
  const done: string[] = [];
  const queue = new AsyncFunctionQueue();
  queue.enqueue(async () => {
    await sleep(100);
    done.push('slow');
  });
  queue.enqueue(() => {
    throw new Error('broken');
  });
  queue.enqueue(() => done.push('quick'));
  // At 99 ms the first job still sleeps and holds the others back. One more millisecond lets all
  // three run, the broken one leaving only its logged error.
  await vi.advanceTimersByTimeAsync(99);
  expect(done).toEqual([]);
  await vi.advanceTimersByTimeAsync(1);
  expect(done).toEqual(['slow', 'quick']);
  expect(console.error).toHaveBeenCalledOnce();
});

test('a cooldown drops what comes too early, also after a failure', () => {
  const action = vi.fn().mockImplementationOnce(() => {
    throw new Error('broken');
  });
  const coolDown = new ActionCoolDown(action, 1000);
  expect(() => coolDown.call()).toThrow('broken');
  // Dropped: no time has passed since the failed call, which started the cooldown all the same.
  // Two of the three calls therefore reach the action.
  coolDown.call();
  vi.advanceTimersByTime(1000);
  coolDown.call();
  expect(action).toHaveBeenCalledTimes(2);
});

test('taps count from the last accepted one of the same button', () => {
  // The pauses put the taps at 0, 400, 751 and 1200 ms. The third comes only 351 ms after the
  // refused one but 751 after the accepted one, so it passes; the fourth is 449 ms after that and
  // is refused.
  const accepted = [0, 400, 351, 449].map(pause => {
    vi.advanceTimersByTime(pause);
    return disableButtonToPreventDoubleClick('test_play_click');
  });
  expect(accepted).toEqual([true, false, true, false]);
  expect(disableButtonToPreventDoubleClick('test_other_click')).toBe(true);
});

test('a countdown tells every second down to 0', async () => {
  // Every number is preceded by a second of sleep, so counting from 2 takes three seconds: 2 at
  // 1000 ms, 1 at 2000, 0 at 3000.
  const tell = vi.fn();
  const end = countdown(2, tell);
  await vi.advanceTimersByTimeAsync(3000);
  await end;
  expect(tell.mock.calls).toEqual([[2], [1], [0]]);
});

test('a wait for a socket event ends with its data or in time, and leaves no listener', async () => {
  const socket = new EventEmitter();
  // The listener is added before `waitFor` first awaits, so an event emitted right after the call
  // is not missed.
  const answer = waitFor(socket, 'left');
  socket.emit('left', 'room 5');
  expect(await answer).toBe('room 5');
  // 0.01 seconds are rounded up to a tenth, hence the 100 ms below. The expectation is attached
  // before the clock moves, or the rejection would come while nobody handles it.
  const silence = expect(waitFor(socket, 'left', 0.01)).rejects.toThrow('Timeout');
  await vi.advanceTimersByTimeAsync(100);
  await silence;
  expect(socket.listenerCount('left')).toBe(0);
});

test('a wait whose stop holds never settles', async () => {
  const settled = vi.fn();
  let rounds = 0;
  // True from the third round on: rounds run at 0, 250 and 500 ms, so nothing is settled at 499.
  const check = () => ++rounds >= 3;
  waitUntil(check, 250, () => false).then(settled);
  await vi.advanceTimersByTimeAsync(499);
  expect(settled).not.toHaveBeenCalled();
  await vi.advanceTimersByTimeAsync(1);
  expect(settled).toHaveBeenCalledOnce();
  // The check holds at once here, but the stop test wins, so not even `finally` runs.
  waitUntil(check, 250, () => true).finally(settled);
  await vi.advanceTimersByTimeAsync(1000);
  expect(settled).toHaveBeenCalledOnce();
});

test("a time limit passes on the promise's own failure", async () => {
  await expect(addTimeout(Promise.reject(new Error('own')), 10)).rejects.toThrow('own');
});
