/*
 * Checks moveAnchor with plain numbers, without a page.
 */
import { expect, it } from 'vitest';
import { moveAnchor } from './anchor';

const heights = (...measured: number[]) => ({
  // Positions past the measured ones give 0, so the estimate counts for them.
  at: (index: number) => measured[index] ?? 0,
  count: measured.length,
  estimate: 100,
});

// Columns: name, anchor, movement, measured heights, result. In "estimates unmeasured items", 275
// less the measured 50 leaves 225: two estimates of 100 and 25 over, so index 3 and offset 25.
it.each([
  ['stays without a movement', { index: 1, offset: 7 }, 0, [50, 50], { index: 1, offset: 7 }],
  ['moves down over measured items', { index: 0, offset: 10 }, 100, [50, 50, 50], { index: 2, offset: 10 }],
  ['keeps an item that ends at the edge', { index: 0, offset: 0 }, 50, [50, 50], { index: 0, offset: 50 }],
  ['estimates unmeasured items', { index: 0, offset: 0 }, 275, [50], { index: 3, offset: 25 }],
  ['moves up over measured items', { index: 2, offset: 0 }, -60, [50, 50, 50], { index: 0, offset: 40 }],
  [
    'steps back by whole estimates',
    { index: 5, offset: 0 },
    -250,
    [0, 0, 0, 0, 0, 0],
    { index: 3, offset: -50 },
  ],
  ['never passes the first item', { index: 1, offset: 0 }, -250, [0, 0], { index: 0, offset: -150 }],
])('%s', (_, anchor, delta, measured, result) => {
  expect(moveAnchor(anchor, delta, heights(...measured))).toEqual(result);
});
