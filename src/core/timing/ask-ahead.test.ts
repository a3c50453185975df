/*
 * Checks when a question takes the answer that was asked for ahead and when it asks again. A
 * counter or a mock's one-time results tell the two requests apart, and faked time lets answers
 * grow old without waiting.
 */
import { expect, test, vi } from 'vitest';
import { Scope } from '../scope';
import { askAhead } from './ask-ahead';

// The early request gets "1". Answers of "2" and "3" therefore mean that it was passed over, and
// its "1" must then have gone to `drop`. The 61 seconds lie just beyond the minute for which an
// answer is fresh.
test.each([
  ['serves the next call, and only that', () => {}, ['1', '2'], []],
  ['is dropped with its scope', (scope: Scope) => scope.end(), ['2', '3'], ['1']],
  ['grows old', () => vi.advanceTimersByTime(61_000), ['2', '3'], ['1']],
])('an answer that was asked for ahead %s', async (_, meanwhile, answers, dropped) => {
  vi.useFakeTimers();
  let count = 0;
  const unused: string[] = [];
  const ask = askAhead(
    async (_key: string) => String(++count),
    answer => unused.push(answer),
  );
  const scope = new Scope();
  ask.ahead(scope, 'a');
  meanwhile(scope);
  expect([await ask('a'), await ask('a')]).toEqual(answers);
  expect(unused).toEqual(dropped);
});

test('what failed ahead, has changed since or stays away is asked for anew', async () => {
  vi.useFakeTimers();
  const load = vi.fn(async () => 'new').mockRejectedValueOnce(new Error('offline'));
  const ask = askAhead(load);
  const scope = new Scope();
  ask.ahead(scope);
  expect(await ask()).toBe('new');
  load.mockResolvedValueOnce('old');
  ask.ahead(scope);
  ask.forget();
  expect(await ask()).toBe('new');
  // This early request never settles, so only the time limit can lead to a new one.
  load.mockReturnValueOnce(new Promise(() => {}));
  ask.ahead(scope);
  // Not awaited yet: the limit of 2000 ms runs on faked time, which moves only with the next line.
  const answer = ask();
  await vi.advanceTimersByTimeAsync(2000);
  expect(await answer).toBe('new');
});
