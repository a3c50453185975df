/*
 * Checks both halves of a page turn: whether a finger's travel and time count as a flick, and
 * where a list comes to rest after it.
 */
import { expect, it } from 'vitest';
import { type Direction, decidePage, flickDirection } from './page-decision';

it.each([
  [-50, 300, 'up'],
  [50, 300, 'down'],
  [-49, 300, ''],
  [-50, 301, ''],
])('a finger that travels %i px in %i ms flicks "%s"', (distance, time, direction) => {
  expect(flickDirection(distance, time)).toBe(direction);
});

const items = [{ data: 'a' }, { data: 'b' }, { data: 'c' }, { data: null }, { data: null }];

// Pages are 600 px tall, so an offset of 300 turns on and 299 falls back. The last two items are
// placeholders without data.
it.each<[string, number, number, Direction, page: number, index: number]>([
  ['a flick up', 0, 60, 'up', 1, 1],
  ['a flick down', 1, 540, 'down', 1, 1],
  ['a flick down on the first page', 0, 0, 'down', 0, 0],
  ['a drag of half a page', 0, 300, '', 1, 1],
  ['a drag of a pixel less', 0, 299, '', 0, 0],
  ['a flick to a page that is still loading', 2, 60, 'up', 3, 2],
  ['a flick up on a page that is still loading', 3, 0, 'up', 3, 3],
  ['a flick up on the last page', 4, 0, 'up', 4, 4],
])('the page after %s', (_, anchor, offset, direction, page, index) => {
  expect(decidePage(items, { index: anchor, offset }, 600, direction)).toMatchObject({ page, index });
});
