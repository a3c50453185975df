/*
 * Pins down the order in which ftueGetPrimaryUser ranks players, and the messages of
 * registrationErrors at the borders of its rules.
 */
import { expect, test } from 'vitest';
import type { LinkedPlayer } from '../../../contracts/game-server/account';
import { ftueGetPrimaryUser } from './primary-user';
import { registrationErrors } from './registration-rules';

const plain = {
  id: 5,
  username: 'Mina',
  isPrimary: false,
  story_count: 3,
  experience: 100,
  updated_at: '2026-03-02T00:00:00Z',
  decision_count: 9,
} as LinkedPlayer;

// Each row but the last wins by one criterion and loses by the next, which proves that the first
// one counts more.
test.each<[string, Partial<LinkedPlayer>]>([
  ['the main player, whatever the episodes', { isPrimary: true, story_count: 0 }],
  ['more episodes, whatever the experience', { story_count: 4, experience: 0 }],
  ['more experience, whatever the date', { experience: 101, updated_at: '2026-04-01T00:00:00Z' }],
  ['the earlier date, whatever the decisions', { updated_at: '2026-03-01T00:00:00Z', decision_count: 0 }],
  ['more decisions, whatever the id', { decision_count: 10, id: 6 }],
  ['the smaller id', { id: 4 }],
])('an account goes on with %s', (_, difference) => {
  const winner = { ...plain, ...difference };
  // The plain player stands first, so a tie would return it and fail the test. The nameless main
  // player would win if names weren't required.
  expect(ftueGetPrimaryUser([plain, winner, { ...plain, username: '', isPrimary: true }])).toBe(winner);
});

test.each([
  ['a'.repeat(16), ''],
  ['a'.repeat(17), 'Must have less than 16 characters'],
  ['', 'Must have at least 2 characters'],
  ['  ', ''],
  ['Zoë', 'Must only contain letters or numbers'],
  ['Ann Marie', 'Must only contain letters or numbers'],
])('the name "%s" gives "%s"', (name, message) => {
  expect(registrationErrors({ firstName: name, lastName: name, email: 'a@b' })).toEqual({
    firstName: message,
    lastName: message,
    email: 'Invalid email',
  });
});
