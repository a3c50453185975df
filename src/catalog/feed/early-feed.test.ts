/*
 * Counts calls to the recommender to show when an early answer is used and when the question is
 * sent anew.
 */
import { expect, test, vi } from 'vitest';
import { EarlyFeed } from './early-feed';

const options = { promoListEnabled: false, filterNsfw: true };

test('a start asks for the last feed again, which serves one equal question of the same reader', async () => {
  const getFeed = vi.fn(async () => ({ feed: [] }));
  let reader = 'ann';
  const feed = new EarlyFeed({ getFeed } as never, () => [reader]);
  expect(feed.start()).toEqual([]);
  await feed.ask(options);
  // Has to follow `ask`, which stores an empty list of books.
  feed.keepBooks(['a-book']);
  expect(getFeed).toHaveBeenCalledTimes(1);

  expect(feed.start()).toEqual(['a-book']);
  await feed.ask(options);
  expect(getFeed).toHaveBeenCalledTimes(2);
  await feed.ask(options);
  expect(getFeed).toHaveBeenCalledTimes(3);

  // Call 4 is ann's; bob's differing question makes call 5 and drops her early answer, so hers
  // makes call 6.
  feed.start();
  reader = 'bob';
  await feed.ask(options);
  expect(getFeed).toHaveBeenCalledTimes(5);
  reader = 'ann';
  await feed.ask(options);
  expect(getFeed).toHaveBeenCalledTimes(6);
});
