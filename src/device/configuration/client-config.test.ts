/*
 * Checks `ClientConfig` against a mocked server, a mocked story engine and a fake clock.
 * `beforeEach` restores the usual answers of the configuration and the tags, and `start` builds a
 * new config on a store, so a test overrides just what it is about. The hashtag tables are
 * different: they live in the shared `runtime` object and outlast a test.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { runtime } from '../../config/runtime';
import { fakeStore } from '../testing/fake-phone';
import { ClientConfig } from './client-config';

const SLOW = { threshold: 5000 };
/**
 * 'mystery' stands in two groups with different labels, to show that the later group wins. Setting
 * isn't among the offered groups below.
 */
const TAGS = {
  Genre: {
    tags: [
      { title: 'mystery', label: 'Mystery' },
      { title: 'steamy', label: 'Steamy', nsfw: true },
    ],
  },
  Mood: { tags: [{ title: 'mystery', label: 'Mysterious' }] },
  Setting: { tags: [{ title: 'fog', label: 'Fog' }] },
};

const getClientConfigData = vi.fn();
const getGroupedBookTags = vi.fn();

/**
 * 'gone' has no entry in TAGS, so filling the tables has to skip it.
 */
const getHashtags = vi.fn(async () => ({
  groups: ['Genre', 'gone', 'Mood'].map(group => ({ group })) as never,
}));

function start(store = fakeStore()) {
  const server = () => ({ getClientConfigData, getHashtags });
  return {
    store,
    config: new ClientConfig({ server, store, user: () => ({ norvanId: 'me' }), getGroupedBookTags }),
  };
}

beforeEach(() => {
  vi.useFakeTimers();
  vi.spyOn(console, 'warn').mockImplementation(() => {});
  vi.spyOn(console, 'error').mockImplementation(() => {});
  // Of two entries with one key the later counts, so `url` is 'new'; the 0 of 'sharing' reads as
  // an empty section.
  getClientConfigData.mockReset().mockResolvedValue([
    { k: 'merch', v: { url: 'old' } },
    { k: 'merch', v: { url: 'new' } },
    { k: 'sharing', v: 0 },
    { k: 'bandwidth_error', v: SLOW },
  ]);
  getGroupedBookTags.mockReset().mockResolvedValue(TAGS);
});
afterEach(() => {
  vi.useRealTimers();
});

test('asks at most every 30 seconds, and again at once after a refusal', async () => {
  const { config } = start();
  await Promise.all([config.load(), config.load()]);
  vi.advanceTimersByTime(29_000);
  await config.load();
  expect(getClientConfigData).toHaveBeenCalledTimes(1);
  // Now exactly 30 seconds have passed, which no longer counts as fresh. The refusal keeps 'new'
  // but leaves no fetch time, so the next load asks a third time without a wait.
  vi.advanceTimersByTime(1000);
  getClientConfigData.mockRejectedValueOnce({ status: 500 });
  await config.load();
  expect(config.getValue('merch', 'url')).toBe('new');
  await config.load();
  expect(getClientConfigData).toHaveBeenCalledTimes(3);
});

test('keeps the start waiting once for a server that hangs, and takes its late answer', async () => {
  const { config } = start();
  let answer = (_: unknown) => {};
  getClientConfigData.mockReturnValueOnce(new Promise(resolve => (answer = resolve)));
  // Not awaited yet: it settles only once the clock below has moved on by the 5 seconds of
  // patience.
  const loading = config.load();
  await vi.advanceTimersByTimeAsync(5000);
  await loading;
  // The request is still open, so this load finds its wait already over and sends no second one.
  await config.load();
  answer([{ k: 'merch', v: { url: 'late' } }]);
  await vi.advanceTimersByTimeAsync(0);
  expect(config.getValue('merch', 'url')).toBe('late');
  expect(getClientConfigData).toHaveBeenCalledTimes(1);
});

test('gives items, and null for what is missing or empty', async () => {
  const { config } = start();
  expect(config.getValue('merch', 'url')).toBeNull();
  await config.load();
  expect(config.getValue('merch', 'url')).toBe('new');
  expect(config.getValue('merch', 'toString')).toBeUndefined();
  expect(config.getObjectForKey('sharing')).toBeNull();
  expect(config.getObjectForKey('constructor')).toBeNull();
});

test('tells every listener of each load, also after one that fails', async () => {
  const { config } = start();
  const replaced = vi.fn();
  const listener = vi.fn();
  config.setListener('sidemenu', replaced);
  config.setListener('broken', () => {
    throw new Error('broken');
  });
  config.setListener('sidemenu', listener);
  // Stands behind 'broken', so the second call shows that the loop went on.
  config.setListener('last', listener);
  await config.load();
  expect(replaced).not.toHaveBeenCalled();
  expect(listener).toHaveBeenCalledTimes(2);
});

test('knows the tags of the offered groups, and keeps them while the engine is away', async () => {
  const { config, store } = start();
  await config.load();
  expect(runtime.ALL_HASHTAGS).toEqual(['mystery', 'steamy']);
  expect(runtime.NSFW_HASHTAGS).toEqual(['steamy']);
  expect(runtime.HASHTAG_LABELS).toEqual({ mystery: 'Mysterious', steamy: 'Steamy', fog: 'Fog' });
  expect(store.get('bandwidthError')).toBe(JSON.stringify(SLOW));

  vi.advanceTimersByTime(30_000);
  getGroupedBookTags.mockResolvedValue(undefined);
  await config.load();
  expect(runtime.NSFW_HASHTAGS).toEqual(['steamy']);

  vi.advanceTimersByTime(30_000);
  // The tags have to be back, because the slow-network settings are handled only after them; the
  // empty answer then deletes the stored ones.
  getGroupedBookTags.mockResolvedValue(TAGS);
  getClientConfigData.mockResolvedValue([]);
  await config.load();
  expect(store.get('bandwidthError')).toBeNull();
});

test('keeps the slow-network settings when the offered tags are refused', async () => {
  const { config, store } = start();
  // An error with a status counts as a refusal: the tables stay, and the load goes on to the
  // settings.
  getHashtags.mockRejectedValueOnce({ status: 500 });
  await config.load();
  expect(store.get('bandwidthError')).toBe(JSON.stringify(SLOW));
});

// The player is 'me' from `start`, so a list that names somebody else gives false.
test.each([
  [{ all: true }, true],
  [{ users: { me: true } }, true],
  [{ users: { somebody: true } }, false],
])('reports the feeds of %j: %s', async (value, isReported) => {
  getClientConfigData.mockResolvedValue([{ k: 'recommender_logging', v: value }]);
  const { config } = start();
  await config.load();
  expect(config.logRecommenderForUser()).toBe(isReported);
});
