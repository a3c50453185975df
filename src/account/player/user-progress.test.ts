/*
 * Checks how started episodes and play-through counts are stored and read back, with a real user
 * on top of fake partners. Each test builds its own pair, if needed with progress already in the
 * store, and compares the user's answers or the stored JSON. The fakes know ep-1 as an episode of
 * book-1 but have no book for ep-9 and 42.
 */
import { beforeEach, expect, test, vi } from 'vitest';
import { fakePartners } from '../testing/fake-partners';
import { User } from './user';

beforeEach(() => {
  vi.spyOn(console, 'log').mockReturnValue();
});

const start = (storyProgress?: object) => {
  const partners = fakePartners(storyProgress && { storyProgress });
  return { partners, user: new User(partners) };
};
const place = { currentPath: { branch: 'a', index: 2 } };

test('progress is kept by book, and by itself where the book is unknown', () => {
  const { partners, user } = start();
  for (const episodeId of ['ep-1', 'ep-9', '42']) user.saveStoryProgress({ episodeId, ...place });
  expect(partners.store.getJSON('storyProgress')).toEqual({
    'book-1': { 'ep-1': { episodeId: 'ep-1', ...place } },
    'ep-9': { episodeId: 'ep-9', ...place },
    '42': { episodeId: '42', ...place },
  });
  expect(['ep-1', 'ep-9', '42', 'ep-2'].map(id => user.isInProgress(id))).toEqual([true, true, true, false]);
  expect(user.getEpisodeIdsForStory('book-1')).toEqual(['ep-1']);
});

test('an entry without its book counts only where a book is not known to the record', () => {
  const { user } = start({ 'ep-1': place });
  // The book of ep-1 is known, so the first call looks in book-1 alone and finds nothing. The
  // second falls back to the entry at the top level, because book-1 has no entry at all.
  expect([user.getStoryProgress('ep-1'), user.isEpisodeInProgress('ep-1')]).toEqual([null, true]);
});

test('a live session leaves the progress alone', () => {
  const { partners, user } = start({ 'book-1': { 'ep-1': place } });
  partners.isPlayingLive.mockReturnValue(true);
  user.clearStoryProgress('ep-1');
  user.saveStoryProgress({ episodeId: '42' });
  expect([user.getStoryProgress('ep-1'), user.isEpisodeInProgress('ep-1')]).toEqual([null, true]);
  expect(partners.store.getJSON('storyProgress')).toEqual({ 'book-1': { 'ep-1': place } });
});

test('clearing the last episode leaves a book without progress', () => {
  const { user } = start({ 'book-1': { 'ep-1': { ...place, story_revision: 7 } }, '42': {} });
  expect([user.hasStoryProgress('book-1'), user.getInProgressRevision('ep-1')]).toEqual([true, 7]);
  user.clearStoryProgress('ep-1');
  // Clearing leaves book-1 behind as an empty object, which counts as no progress. The equally
  // empty 42 still counts, since its id is no UUID.
  expect([user.hasStoryProgress('book-1'), user.hasStoryProgress('42')]).toEqual([false, true]);
});

test('an episode never finished is on its first play-through', () => {
  const { user } = start();
  user.saveStoryPlaythroughs('ep-1', 3);
  expect(['ep-1', 'ep-2'].map(id => user.loadStoryPlaythroughs(id))).toEqual([3, 1]);
});
