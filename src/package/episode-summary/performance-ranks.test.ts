/*
 * Checks how points become stars, and how the rows of a summary are matched, ordered and left out.
 */
import { expect, it } from 'vitest';
import { getSortedPerformanceRanks, getStars } from './performance-ranks';

/**
 * Out of order on purpose, so that getStars has to sort by sortOrder.
 */
const scale = (top = 30) => [
  { rank: 'star3', minRequirement: 30, sortOrder: 3 },
  { rank: 'star1', minRequirement: 10, sortOrder: 1 },
  { rank: 'star2', minRequirement: 20, sortOrder: 2 },
  { rank: 'starMax', minRequirement: top, sortOrder: 4 },
];

it.each([
  [9, 0],
  [10, 1],
  [20, 2],
  [99, 3],
  [Number.NaN, 0],
])('%d points are %d stars', (value, stars) => {
  expect(getStars(scale(), value)).toBe(stars);
});

it('sorts by stars, then points, then the file, and leaves out what has no scale', () => {
  // b, c and a have two stars each: 25 points put b first, and c precedes a as "C" does in the
  // ranks.
  const values = { a: 20, b: 25, c: 20, d: 30, flat: 5, empty: 5, unranked: 5 };
  const memories = Object.entries(values).map(([key, value]) => ({ key, value, displayName: key, icon: '' }));
  const usual = { ranks: scale() };
  const ranks = {
    C: usual,
    a: usual,
    b: usual,
    d: usual,
    other: usual,
    flat: { ranks: scale(0) },
    empty: { ranks: [] },
  };
  expect(getSortedPerformanceRanks(ranks, memories).map(({ memory }) => memory.key)).toEqual([
    'd',
    'b',
    'c',
    'a',
  ]);
  // One entry without ranks empties the whole summary, not just its own row.
  expect(getSortedPerformanceRanks({ ...ranks, a: {} as never }, memories)).toEqual([]);
});
