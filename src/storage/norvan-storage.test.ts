/*
 * Drives `NorvanStorage` against an in-memory backing and a scripted server, with fake timers in
 * place of the upload delay. A test queues the server's answers, changes entries through the
 * store, advances the clock and compares the recorded requests. Nothing is uploaded until
 * `connect` has fired the login event, so stores that go without it show pulls or persistence
 * alone. Handing one store's backing to another plays a restart of the app.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import type { ServerPlayerRecord } from '../../contracts/game-server/player-data';
import { memoryStorage } from './backing-storage';
import { NorvanStorage } from './norvan-storage';
import { PLAYER_DATA, type PlayerDataServer, type PulledData } from './player-data';

const USER = { id: 'p1', serverId: 'secret', name: 'Mina', avatarURL: 'picture', color: 'red' };

type Request = [operation: string, value?: unknown];

/** A connected store whose server notes every request; `answers` holds what the next ones meet. */
function start(
  entries: Record<string, string> = {},
  backing = memoryStorage({ user: JSON.stringify(USER), ...entries }),
) {
  const requests: Request[] = [];
  const answers: (() => unknown)[] = [];
  // Notes the request before it answers, so refused ones are counted too. Each call uses up one
  // queued answer; with none left it resolves to undefined, and a throw inside the async function
  // becomes a rejection.
  const answer =
    (operation: string) =>
    async (value?: unknown): Promise<unknown> => {
      requests.push([operation, value]);
      return (answers.shift() ?? (() => undefined))();
    };
  const uploads = [...PLAYER_DATA.values()].flatMap(({ upload }) => upload ?? []);
  const operations = [...uploads, 'userGameDataDump', 'getUserGameData'].map(name => [name, answer(name)]);
  // `logEvent` isn't recorded, so the reports around a dump don't show up in `requests`. It must
  // return a promise, as the store calls `catch` on the result.
  const server = { ...Object.fromEntries(operations), logEvent: async () => {} } as PlayerDataServer;
  const models = {
    playerId: () => 'p1',
    adopt: (user: ServerPlayerRecord) => ({ ...user, id: 'p1' }),
    merge: vi.fn(),
    rebuild: vi.fn(),
    restoreAvatar: async () => {},
  };
  const events = new EventTarget();
  const store = new NorvanStorage(backing, events);
  store.connect(server, models);
  const connect = () => {
    store.registerForEvent();
    events.dispatchEvent(new Event('norvan_connected'));
  };
  return { backing, store, models, requests, answers, connect };
}

/**
 * With the flag set, the first batch skips the dump and sends single keys.
 */
const dumped = { __DATA_DUMPED__: 'true' };
const fail = (originalMessage?: string) => () => {
  throw Object.assign(new Error('refused'), { originalMessage });
};

beforeEach(() => {
  vi.useFakeTimers();
  vi.spyOn(console, 'warn').mockReturnValue();
});
afterEach(() => {
  vi.useRealTimers();
  vi.restoreAllMocks();
});

test('a burst of changes becomes one upload a key, two seconds after the last of them', async () => {
  const { store, requests, connect } = start(dumped);
  store.setJSON('times', { a: 1 });
  await vi.advanceTimersByTimeAsync(5000);
  expect(requests).toEqual([]);
  connect();
  await vi.advanceTimersByTimeAsync(1999);
  // One millisecond before the upload is due, this change starts the two seconds again, so { a: 1
  // } is never sent.
  store.setJSON('times', { a: 2 });
  store.set('lastMailId', null);
  store.set('avatar', 'stays on the device');
  await vi.advanceTimersByTimeAsync(1999);
  expect(requests).toEqual([]);
  await vi.advanceTimersByTimeAsync(1);
  expect(requests).toEqual([['updateUserTimes', { a: 2 }]]);
});

test('a refused upload goes out again with the next batch', async () => {
  const { store, requests, answers, connect } = start(dumped);
  connect();
  answers.push(fail());
  store.set('lastMailId', 7);
  store.set('lastReplyId', 8);
  await vi.advanceTimersByTimeAsync(2000);
  expect(requests.splice(0)).toEqual([
    ['updateUserLastMailId', 7],
    ['updateUserLastReplyId', 8],
  ]);
  // After one failure the wait is 2000 * 2 ** 0, still two seconds. The key that got through has
  // left the waiting set, so only the refused one is sent.
  await vi.advanceTimersByTimeAsync(2000);
  expect(requests.splice(0)).toEqual([['updateUserLastMailId', 7]]);
  await vi.advanceTimersByTimeAsync(60_000);
  expect(requests).toEqual([]);
});

test('the first batch sends everything at once, without what names the player, and then what changed meanwhile', async () => {
  const { store, models, requests, answers, connect } = start();
  store.set('lastMailId', 7);
  answers.push(() => {
    // The dump carried 7. The text is '8' by the time the answer is handled, so the key stays
    // waiting and goes out by itself later in the same batch.
    store.set('lastMailId', 8);
    store.set('lastReplyId', 9);
    return { times: { a: 1 } };
  });
  connect();
  await vi.advanceTimersByTimeAsync(0);
  expect(requests).toEqual([
    ['userGameDataDump', expect.objectContaining({ lastMailId: 7, purchases: null, user: { color: 'red' } })],
    ['updateUserLastMailId', 8],
    ['updateUserLastReplyId', 9],
  ]);
  expect(models.merge).toHaveBeenCalledWith({ times: { a: 1 } });
  expect(store.hasDumpedData()).toBe('true');
});

test('a failed dump is tried again until the server has the data', async () => {
  const { store, models, requests, answers, connect } = start();
  connect();
  // Queued in time, because the first dump starts in a microtask. Attempts fall at 0, 2000 and
  // 6000 ms, as the second failure doubles the wait; hence two requests at 4000 ms and three at
  // 8000. The last message tells that the server has the data, so the flag is set although the
  // call failed.
  answers.push(fail(), fail(), fail('user has already dumped'));
  await vi.advanceTimersByTimeAsync(4000);
  expect([requests.length, store.hasDumpedData()]).toEqual([2, null]);
  await vi.advanceTimersByTimeAsync(4000);
  expect([requests.length, store.hasDumpedData()]).toEqual([3, 'true']);
  expect(models.merge).not.toHaveBeenCalled();
});

test('a pull replaces the entries that the server has, and uploads none of them', async () => {
  const { store, models, requests, answers, connect } = start({ ...dumped, times: '{"a":1}' });
  connect();
  const gameData = { times: null, lastMailId: 4, user: { color: 'blue' } } as unknown as PulledData;
  answers.push(() => ({ gameData }));
  await store.fetchUserGameData();
  await vi.advanceTimersByTimeAsync(5000);
  expect([store.getJSON('times'), store.get('lastMailId')]).toEqual([{ a: 1 }, '4']);
  expect(store.getJSON('user')).toEqual({ id: 'p1', color: 'blue' });
  expect(models.rebuild).toHaveBeenCalledOnce();
  expect(requests).toEqual([['getUserGameData', undefined]]);
});

test('a pull keeps the fields that were edited here and still wait, but for the name, and no others', async () => {
  const { store, answers } = start(dumped);
  store.setJSON('user', { ...USER, name: 'Renamed here', pronouns: 'she', dailyGoals: { id: 4 } });
  const user = { name: 'Renamed elsewhere', pronouns: 'none', dailyGoals: { id: 3 } };
  answers.push(() => ({ gameData: { user } }));
  await store.fetchUserGameData({ isSamePlayer: true });
  // The local name was the same before the pull and after the answer, so the server's wins over
  // the edit.
  expect(store.getJSON('user')).toMatchObject({ name: user.name, pronouns: 'she', dailyGoals: { id: 4 } });

  answers.push(() => {
    // This lands after the store has read the former name. The two differ once the answer is
    // handled, which marks the local name as newer than the pulled one.
    store.setJSON('user', { ...USER, name: 'Renamed meanwhile' });
    return { gameData: { user } };
  });
  await store.fetchUserGameData({ isSamePlayer: true });
  expect(store.getJSON('user')).toMatchObject({ name: 'Renamed meanwhile' });
});

test('what was not uploaded before the app ended goes out after its next login', async () => {
  const first = start(dumped);
  first.store.set('lastMailId', 7);
  // The new store reads the waiting keys from the shared backing in its constructor.
  const second = start({}, first.backing);
  second.connect();
  await vi.advanceTimersByTimeAsync(2000);
  expect(second.requests).toEqual([['updateUserLastMailId', 7]]);
  const third = start({}, first.backing);
  third.connect();
  await vi.advanceTimersByTimeAsync(2000);
  expect(third.requests).toEqual([]);
});

const level = (playerXp: number) => ({ playerLevel: 1, playerXp, bankedXp: {} });
const history = (stories: number, decisions: number) => ({ history: { stories, decisions }, tutorials: {} });

// In these cases the `playerLevel` with more XP wins, whichever side has it, while the counters in
// `user` are compared one by one: stories 3 and 2 give 3, decisions 1 and 9 give 9.
test.each([
  { key: 'purchases', own: { a: true }, server: { b: true }, joined: { a: true, b: true } },
  { key: 'playerLevel', own: level(20), server: level(10), joined: level(20) },
  { key: 'playerLevel', own: level(20), server: level(30), joined: level(30) },
  { key: 'lastMailId', own: 3, server: 5, joined: 5 },
  {
    key: 'storyProgress',
    own: { x: { e1: {} } },
    server: { x: { e2: {} }, y: {} },
    joined: { x: { e1: {}, e2: {} }, y: {} },
  },
  { key: 'user', own: history(3, 1), server: history(2, 9), joined: { ...history(3, 9), id: 'p1' } },
])('a change of $key that waits is joined with the newer copy, not replaced', async change => {
  const { key, own, server, joined } = change;
  const { store, requests, answers, connect } = start(dumped);
  connect();
  // The hold keeps the change waiting however long the clock runs; the pull below lifts it and
  // schedules the joined value.
  store.holdUploads();
  store.setJSON(key, own);
  await vi.advanceTimersByTimeAsync(5000);
  expect(requests.splice(0)).toEqual([]);
  answers.push(() => ({ gameData: { [key]: server } }));
  await store.fetchUserGameData({ isSamePlayer: true });
  expect(store.getJSON(key)).toEqual(joined);
  await vi.advanceTimersByTimeAsync(2000);
  expect(requests.at(-1)?.[1]).toEqual(joined);
});

test('a pull of another player whose answer was lost is still due after the next start', async () => {
  const { store, answers, backing } = start(dumped);
  answers.push(fail());
  await expect(store.fetchUserGameData()).rejects.toThrow();
  // The switching flag was written before the request and is removed only after a rebuild, so the
  // failed pull leaves it in the backing.
  const next = start({}, backing);
  expect(next.store.isSwitchingPlayer()).toBe(true);
  next.answers.push(() => ({ gameData: {} }));
  await next.store.fetchUserGameData();
  expect(next.store.isSwitchingPlayer()).toBe(false);
});

test('another player’s data takes the place of everything, and nothing of the former one follows', async () => {
  const { store, requests, answers, connect } = start(dumped);
  connect();
  store.setJSON('purchases', { a: true });
  answers.push(() => ({ gameData: { purchases: { b: true } } }));
  await store.fetchUserGameData();
  // Long enough for the upload that the change had scheduled. The pull has emptied the waiting
  // set, so no batch finds anything to send; for the same player the two purchases would have been
  // joined instead.
  await vi.advanceTimersByTimeAsync(5000);
  expect(store.getJSON('purchases')).toEqual({ b: true });
  expect(requests).toEqual([['getUserGameData', undefined]]);
});
