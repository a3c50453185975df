/*
 * Runs `LocalStore` over an in-memory backing whose raw entries are seeded before the store is
 * built, since its constructor renames old keys, and compares what the store returns with what the
 * backing holds.
 */
import { expect, test } from 'vitest';
import { memoryStorage } from './backing-storage';
import { LocalStore } from './local-store';

test('old names are renamed at start and understood ever after', () => {
  const backing = memoryStorage({ USER_AVATAR: '1', playthroughs: 'old', other: 'x', playThroughs: 'new' });
  const store = new LocalStore(backing);
  expect(store.get('avatar')).toBe('1');
  expect(store.get('playThroughs')).toBe('old');
  expect(['USER_AVATAR', 'playthroughs'].map(key => backing.getItem(key))).toEqual([null, null]);
  store.set('playerlevel', 'text');
  expect(backing.getItem('playerLevel')).toBe('text');
  // Renaming overwrote the text 'new', so avatar, playThroughs, other and playerLevel remain.
  expect(backing.length).toBe(4);
});

test('only a changed text is reported, under its current name', () => {
  const changed: string[] = [];
  class WatchedStore extends LocalStore {
    protected override entryChanged(key: string) {
      changed.push(key);
    }
  }
  const store = new WatchedStore(memoryStorage({ count: '5' }));
  // The number 5 becomes '5', the text already there, so the store returns before it writes or
  // reports.
  store.set('count', 5);
  store.set('missing', null);
  store.delete('count');
  expect(changed).toEqual([]);
  store.set('lastseen', true);
  store.set('lastseen', null);
  expect(changed).toEqual(['lastSeen', 'lastSeen']);
});

test('JSON values keep null apart from a missing entry', () => {
  const store = new LocalStore(memoryStorage());
  store.setJSON('times', null);
  expect([store.get('times'), store.getJSON('times'), store.getJSON('none')]).toEqual(['null', null, null]);
  store.set('times', '{');
  expect(() => store.getJSON('times')).toThrow(SyntaxError);
  expect(store.readJSON('times')).toBeNull();
});

test('clearing keeps only what a developer has set for the device', () => {
  const backing = memoryStorage({ a: '1', ENV_SERVER: 'local', b: '2', debug: '1', c: '3', d: '4' });
  new LocalStore(backing).clear();
  // Removing by live index would skip entries: with c gone, d moves into its place and is passed
  // over, so index 2 would hold 'd' here instead of null.
  expect([0, 1, 2].map(index => backing.key(index))).toEqual(['ENV_SERVER', 'debug', null]);
});
