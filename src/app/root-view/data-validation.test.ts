/*
 * Checks which differences make the server's copy count as newer than the device's. Each case
 * holds only the family it is about, since a missing one never counts as ahead.
 */
import { expect, test } from 'vitest';
import { isBehindServer, type ServerCopy } from './data-validation';

const own: ServerCopy = {
  user: { name: 'Mina', history: { stories: 2, decisions: 9 }, tutorials: { avatar: true, home: false } },
  playerLevel: { playerXp: 120, playerLevel: 3 },
  purchases: { hat: 1 },
  ftueChapters: null,
};

// Tutorials compare by how many are finished, not by name: `store` alone equals `avatar` alone, 1
// to 1. An empty chapter list still beats the device's null.
test.each<[string, ServerCopy, boolean]>([
  ['the same level', { playerLevel: { playerXp: 120, playerLevel: 3 } }, false],
  ['more experience', { playerLevel: { playerXp: 121, playerLevel: 3 } }, true],
  ['more owned items', { purchases: { hat: 1, coat: 1 } }, true],
  ['fewer stories', { user: { history: { stories: 1 } } }, false],
  ['more decisions', { user: { history: { decisions: 10 } } }, true],
  ['as many finished tutorials', { user: { tutorials: { store: true, home: false } } }, false],
  ['one more finished tutorial', { user: { tutorials: { store: true, home: true } } }, true],
  ['a list of tutorial chapters', { ftueChapters: [] }, true],
  ['another name', { user: { name: 'Zoë' } }, true],
])('a server copy with %s', (_, server, expected) => expect(isBehindServer(server, own)).toBe(expected));

// Any name from the server that differs counts, so "Mina" against "" is a change.
test('a name that was wiped here is missed', () => {
  expect(isBehindServer({ user: { name: 'Mina' } }, { user: { name: '' } })).toBe(true);
});
