/*
 * Runs the sharing against a mocked request: two calls for 'a' get one promise and fail together,
 * and the key is free again afterwards.
 */
import { expect, test, vi } from 'vitest';
import { shareRunning } from './share-running';

test('callers of one key share a running request, and one that has failed is made again', async () => {
  // The one rejection falls to the first request, which is the shared one for 'a'; 'b' already
  // gets the plain answer.
  const ask = vi.fn(async (key: string) => key).mockRejectedValueOnce(new Error('offline'));
  const load = shareRunning(ask);

  const outcomes = await Promise.allSettled([load('a'), load('a'), load('b')]);
  expect(outcomes.map(({ status }) => status)).toEqual(['rejected', 'rejected', 'fulfilled']);
  expect(ask).toHaveBeenCalledTimes(2);
  expect(await load('a')).toBe('a');
});
