/*
 * Drives the flag manager with a fake flag service, a fixed configuration and a store in memory.
 * The tests follow a flag from its name to its value, count the reports that reading causes, and
 * check what a reader gets while the service or the new configuration is late or fails.
 */
import { beforeEach, expect, test, vi } from 'vitest';
import { memoryStorage } from '../../storage/backing-storage';
import { LocalStore } from '../../storage/local-store';
import { StatsigManager } from './statsig-manager';

/**
 * `both` is a constant and a gate, to show which one wins; `off` must stay false and not count as
 * absent. `lost` asks for a gate that the fake service doesn't know and `empty` for a value that
 * the experiment lacks, so both end at their defaults.
 */
const CONFIGURATION = {
  constants: { both: 'constant', off: false },
  gates: {
    both: { path: 'g', default: false },
    open: { path: 'g', default: false },
    lost: { path: 'x', default: true },
  },
  experiments: {
    look: { experiment: 'looks', path: 'colour', default: 'grey' },
    empty: { experiment: 'looks', path: 'size', default: 0 },
  },
};
/**
 * Shared by the tests, so it is reset before each of them; otherwise the counts of reports would
 * add up.
 */
const logEvent = vi.fn();
const reportsOf = (name: string) => logEvent.mock.calls.filter(([event]) => event === name);

function start(
  changes: Record<string, unknown> = {},
  clientKey = 'key',
  store = new LocalStore(memoryStorage()),
) {
  const service = {
    initialize: vi.fn(async () => {}),
    checkGate: (name: string) => (name === 'g' ? true : undefined),
    getExperiment: () => ({ values: { colour: 'red' }, ruleId: 'r1' }),
    logEvent: vi.fn(),
    ...changes,
  };
  const loadConfiguration = vi.fn(async () => CONFIGURATION);
  const manager = new StatsigManager({
    environment: 'test',
    clientKey,
    service,
    loadConfiguration,
    playerId: () => 'me',
    store,
    logEvent,
  });
  return { service, loadConfiguration, manager };
}

beforeEach(() => {
  vi.spyOn(console, 'warn').mockImplementation(() => {});
  logEvent.mockReset();
});

test('resolves constants before gates and gates before experiments', async () => {
  const { loadConfiguration, manager, service } = start();
  // `constructor` is a property that plain objects inherit. It has to come out undefined like
  // `unknown`, which holds only as long as the manager looks at own properties.
  const names = ['both', 'off', 'open', 'lost', 'look', 'empty', 'unknown', 'constructor'];
  const values = await Promise.all(names.map(name => manager.get(name)));
  expect(values).toEqual(['constant', false, true, true, 'red', 0, undefined, undefined]);
  // The eight reads run at once and still share a single start.
  expect(loadConfiguration).toHaveBeenCalledTimes(1);
  expect(service.initialize.mock.calls).toEqual([
    ['key', { userID: 'me' }, { environment: { tier: 'test' } }],
  ]);
});

test('reports an experiment until it has a value, and the whole configuration once', async () => {
  const { manager } = start();
  for (const name of ['look', 'look', 'empty', 'empty']) await manager.get(name);
  // The whole configuration is reported in the background, and no read waits for it. It reads
  // every name once more, which matters for the counts below.
  await vi.waitFor(() => expect(reportsOf('user_config')).toHaveLength(1));
  const labels = reportsOf('ab_test').map(([, { test_label }]) => test_label);
  // 'red' is truthy and kept after the first read. The default 0 is falsy and resolved anew each
  // time: two reads above and one for the whole report make three.
  expect(labels.filter(label => label === 'look')).toHaveLength(1);
  expect(labels.filter(label => label === 'empty')).toHaveLength(3);
  expect(reportsOf('ab_test')[0]?.[1]).toEqual({
    test_id: 'r1',
    test_name: 'looks',
    test_label: 'look',
    group_name: 'colour',
    group_value: 'red',
  });
  expect(reportsOf('user_config')[0]?.[2]).toMatchObject({ both: 'constant', open: true, look: 'red' });
});

test.each([
  ['is away', { initialize: () => Promise.reject(new Error('away')) }, 'key'],
  ['has no key', {}, ''],
])('answers with defaults while the service %s', async (_, changes, key) => {
  const { manager, service } = start(changes, key);
  expect(await Promise.all(['open', 'lost', 'look'].map(name => manager.get(name)))).toEqual([
    false,
    true,
    'grey',
  ]);
  await manager.logEvent('story_started');
  // An event without a ready service is dropped quietly: the call above resolves all the same.
  expect(service.logEvent).not.toHaveBeenCalled();
});

test('keeps no screen waiting for a service that hangs, and takes its answers later', async () => {
  vi.useFakeTimers();
  let answer = () => {};
  const { manager } = start({
    initialize: () =>
      new Promise<void>(resolve => {
        // Keeps the service's answer in the test's hands, so that it can come after the manager
        // has given up waiting.
        answer = resolve;
      }),
  });
  const value = manager.get('look');
  // 5000 is the longest that the manager waits at its start. The default it then gives is not
  // kept, as the service has not settled; that is why 'red' can follow.
  await vi.advanceTimersByTimeAsync(5000);
  expect(await value).toBe('grey');
  answer();
  // Moves the clock by nothing, but lets the promise callbacks that follow the answer run.
  await vi.advanceTimersByTimeAsync(0);
  expect(await manager.get('look')).toBe('red');
  vi.useRealTimers();
});

test('goes by the last visit’s configuration until the new one is there', async () => {
  const store = new LocalStore(memoryStorage());
  store.setJSON('flagConfiguration', { ...CONFIGURATION, constants: { both: 'last' } });
  const { loadConfiguration, manager } = start({}, 'key', store);
  // The load takes 20 ms. `get` doesn't wait for it, as the stored configuration is enough to
  // start, while `getNew` allows up to 200 ms. 'last' was kept by the first read, so 'constant'
  // also shows that a new configuration clears the cache.
  loadConfiguration.mockReturnValue(new Promise(resolve => setTimeout(resolve, 20, CONFIGURATION)));
  expect(await manager.get('both')).toBe('last');
  expect(await manager.getNew('both')).toBe('constant');
  expect(store.readJSON('flagConfiguration')).toEqual(CONFIGURATION);
});
