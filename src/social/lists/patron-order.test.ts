/*
 * Runs both patron orders over one grouped list and compares places and names.
 */
import { expect, test } from 'vitest';
import { groupPatrons, sortPatrons } from './patron-order';

/**
 * Old, Undated and New stay listed. The anonymous, the non-primary and the nameless record become
 * a count of 3, hence `4 3`: place 4, count 3. By rank, Old and Undated tie at 50 and keep their
 * given order.
 */
const patrons = groupPatrons([
  { username: 'Old', is_primary: true, rank: 50, created_at: '2024-01-01' },
  { username: 'Deleted', is_primary: true, anonymous: true, rank: 900 },
  { username: 'Undated', is_primary: true, rank: 50 },
  { username: 'Second phone', is_primary: false },
  { username: '', is_primary: true },
  { username: 'New', is_primary: true, rank: 10, created_at: '2025-01-01' },
]);

test.each([
  ['date', ['1 New', '2 Old', '3 Undated', '4 3']],
  ['rank', ['1 Old', '2 Undated', '3 New', '4 3']],
] as const)('patrons by %s, with the count of the unnamed ones last', (order, rows) => {
  const sorted = sortPatrons(patrons, order);
  expect(sorted.map(row => `${row.rankNum} ${row.username ?? row.anonymousCount}`)).toEqual(rows);
});
