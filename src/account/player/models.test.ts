/*
 * Checks the player's models on a store filled with chosen entries, mostly without a server. The
 * cases cover raising levels, merging server data, first and last times, owned items and trait
 * keys. Results are read from the store as well as from the models, since a change that isn't
 * saved would be lost at the next load.
 */
import { beforeEach, expect, test, vi } from 'vitest';
import type { PlayerRecord } from '../../../contracts/game-server/player-data';
import { fakePartners } from '../testing/fake-partners';
import { playerDataModels } from './create-player-models';
import { DateManager } from './date-manager';
import { Keys } from './keys';
import { PlayerLevel } from './player-level';
import { Purchases } from './purchases';
import { Traits } from './traits';
import { User } from './user';

beforeEach(() => {
  vi.spyOn(console, 'log').mockReturnValue();
});

function start(entries?: Record<string, unknown>) {
  const partners = fakePartners(entries);
  const { store, analytics } = partners;
  // The date manager chains a catch onto each call, so these must return promises.
  const server = { setUserTime: vi.fn(async () => {}), setUserLastSeen: vi.fn(async () => {}) };
  const playerLevel = new PlayerLevel(store, analytics);
  return { ...partners, server, playerLevel, date: new DateManager(store, server) };
}

// A grant raises by one level at most. From 0, 250 points reach level 1 although level 2 needs
// only 200; progress is then (250 - 5) / 195, above 1. The next grant, even of 0 points, brings
// level 2. At the cap of 10, experience is cut from 102,500 to 102,200, and further grants add
// nothing.
test.each([
  // [level, experience, banked] → [level, experience]
  { from: [0, 0, 4], to: [0, 4], progress: 0.8 },
  { from: [0, 0, 250], to: [1, 250], progress: 245 / 195 },
  { from: [1, 250, 0], to: [2, 250], progress: 50 / 400 },
  { from: [9, 102_000, 500], to: [10, 102_200], progress: 1 },
  { from: [10, 102_200, 500], to: [10, 102_200], progress: 1 },
])('a grant at $from leads to $to', ({ from: [playerLevel, playerXp, banked], to, progress }) => {
  const stored = { playerLevel, playerXp, bankedXp: { 'ep-1': banked } };
  const { playerLevel: level, analytics, store } = start({ playerLevel: stored });
  level.grantExperience('ep-1');
  expect([level.data.playerLevel, level.data.playerXp]).toEqual(to);
  expect(level.percentTowardsNextLevel()).toBeCloseTo(progress);
  // The bank is emptied even at the cap, where its points are not added.
  expect(store.getJSON('playerLevel')).toMatchObject({ bankedXp: { 'ep-1': 0 } });
  expect(analytics.logBranchEvent).toHaveBeenCalledTimes(to[0] === playerLevel ? 0 : 1);
});

test('merged data from the server only fills gaps and raises what is behind', () => {
  const models = start({
    purchases: { a: true },
    playerLevel: { playerLevel: 3, playerXp: 700, bankedXp: { 'ep-1': 5 } },
    times: { launch: 1, a: 9 },
    lastSeen: { a: 9 },
    playThroughs: { a: 5 },
  });
  const { store, playerLevel, date } = models;
  const user = new User(models as unknown as ReturnType<typeof fakePartners>);
  const purchases = new Purchases(store);
  // Merging doesn't touch the balances, so an empty object will do.
  const balance = {} as never;
  const { merge } = playerDataModels(
    { user, playerLevel, purchases, date, hearts: balance, coins: balance },
    async () => {},
  );
  const server = {
    purchases: { a: true, b: true },
    last_seen: { a: 1, b: 2 },
    times: { a: 5, b: 7 },
  } as const;
  const rest = { user: null as unknown as PlayerRecord, play_throughs: { a: 3, b: 2 } };
  // Level 9 is refused because its experience only equals the device's 700.
  merge({ ...server, ...rest, player_level: { playerLevel: 9, playerXp: 700, bankedXp: {} } });
  expect(playerLevel.data.playerLevel).toBe(3);
  // 1400 is more than 700, so level and experience are taken together. The banked points stay the
  // device's own, although the server sends none.
  merge({ ...server, ...rest, player_level: { playerLevel: 4, playerXp: 1400, bankedXp: {} } });
  expect(store.getJSON('playerLevel')).toEqual({ playerLevel: 4, playerXp: 1400, bankedXp: { 'ep-1': 5 } });
  expect(store.getJSON('purchases')).toEqual({ a: true, b: true });
  expect(store.getJSON('times')).toEqual({ launch: 1, a: 9, b: 7 });
  expect(store.getJSON('lastSeen')).toEqual({ a: 9, b: 2 });
  expect(store.getJSON('playThroughs')).toEqual({ a: 5, b: 2 });
});

test('the first time of a key holds, while the server hears of each', () => {
  const { date, server, store } = start({ times: { launch: 1, 'ep-1': 0 } });
  // Without a time nothing is stored or sent, which leaves two server calls for the three
  // attempts.
  date.setTime('ep-1');
  date.setTime('ep-1', 5000);
  date.setTime('ep-1', 9000);
  date.setLastSeenTime('ep-1', 7000);
  // An inherited name such as toString finds nothing, because the map has no prototype.
  expect([date.getTime('ep-1'), date.getTime('toString')]).toEqual([5000, 0]);
  expect(server.setUserTime).toHaveBeenCalledTimes(2);
  expect(store.getJSON('lastSeen')).toEqual({ 'ep-1': 7000 });
});

test('an item is new once', () => {
  const purchases = new Purchases(start().store);
  // A repeat within one list doesn't matter: newness is judged against what was owned before. A
  // missing list counts as empty.
  expect([purchases.addList(['a', 'a']), purchases.add('a'), purchases.addList()]).toEqual([
    true,
    false,
    false,
  ]);
  expect([purchases.has('a'), purchases.has('constructor')]).toEqual([true, false]);
});

test('keys start at none a trait; unknown traits are dropped; a level brings slots', () => {
  const { store, playerLevel } = start();
  const traits = new Traits(store);
  const onFirstInventory = vi.fn();
  const keys = new Keys(store, traits, playerLevel, onFirstInventory);
  expect([keys.data.keys.length, keys.data.maxKeys]).toEqual([7, 4]);
  // Five points reach level 1, whose listener raises the maximum from 4 to 5 and saves it.
  playerLevel.grantExperienceAmount(5);
  expect(store.getJSON('inventory')).toMatchObject({ maxKeys: 5 });

  const stored = [
    { traitId: 'humor', count: 2 },
    { traitId: 'greed', count: 9 },
  ];
  store.setJSON('inventory', { keys: stored, maxKeys: 4 });
  keys.loadData();
  expect([keys.getKeysByTrait('humor').count, keys.getKeysByTrait('greed').count]).toEqual([2, 0]);
  // The second load found an inventory, so the callback didn't run again.
  expect(onFirstInventory).toHaveBeenCalledOnce();
});
