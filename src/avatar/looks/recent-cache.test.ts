/*
 * Checks the cache's order of eviction and its retries by counting how often values are made.
 */
import { expect, test, vi } from 'vitest';
import { RecentCache } from './recent-cache';

test('what was asked for longest ago goes first, and a failure is tried again', async () => {
  // The weight is the text's length, so two texts of two letters fill the cache.
  const cache = new RecentCache<string>(4, text => text.length);
  const make = vi.fn(async (text: string) => {
    if (text === 'no') throw new Error(text);
    return text;
  });
  const ask = (text: string) => cache.get(text, () => make(text));

  expect(await Promise.all([ask('aa'), ask('aa'), ask('bb')])).toEqual(['aa', 'aa', 'bb']);
  await ask('aa');
  // The total becomes 6, and "bb" goes because "aa" was asked for again.
  await ask('cc');
  expect(make).toHaveBeenCalledTimes(3);
  await ask('aa');
  expect(make).toHaveBeenCalledTimes(3);
  await ask('bb');
  expect(make).toHaveBeenCalledTimes(4);

  await expect(ask('no')).rejects.toThrow();
  await expect(ask('no')).rejects.toThrow();
  expect(make).toHaveBeenCalledTimes(6);
});
