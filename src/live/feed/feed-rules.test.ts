/*
 * Checks which card a released drag settles on among three, and how a polled list is compared with
 * the shown one.
 */
import { expect, test } from 'vitest';
import type { Lobby } from '../../../contracts/live/records';
import { compareStreams, settleIndex } from './feed-rules';

// The short flick misses the 50 pixel threshold by one, so 0.05 is rounded to 0. Past the end,
// floor(2) + 1 gives 3, cut to 2.
test.each([
  ['a flick up', 0.1, -50, 300, 1],
  ['a flick down', 0.9, 60, 100, 0],
  ['a short flick', 0.05, -49, 100, 0],
  ['a slow drag short of the half', 0.49, -300, 301, 0],
  ['a slow drag to the half', 0.5, -320, 900, 1],
  ['a flick past the end', 2, -80, 100, 2],
])('%s settles', (_, position, distance, elapsed, index) => {
  expect(settleIndex(position, distance, elapsed, 3)).toBe(index);
});

test('a poll adds copies by popularity, equal ones in its own order, and names what has ended', () => {
  const room = (sessionId: number, count: number) =>
    ({ sessionId, app_participants: count, web_participants: 1 }) as Lobby;
  const polled = [room(2, 7), room(3, 5), room(4, 9), room(5, 5)];
  const { added, removed } = compareStreams([room(1, 1), room(2, 1)], polled);
  // Session 4 has 10 participants; 3 and 5 tie at 6.
  expect(added.map(stream => stream.sessionId)).toEqual([4, 3, 5]);
  expect(added[0]).not.toBe(polled[2]);
  expect(removed).toEqual([room(1, 1)]);
});
