/*
 * Checks the rules that work on a book's record without any service: the author line, the verified
 * badge, the age label and the choice of episodes. Small made-up entries and authors stand for the
 * records.
 */
import { afterEach, expect, it, vi } from 'vitest';
import type { BookAuthor, BookRecord } from '../../../contracts/story-content';
import { getPrintableAuthorName } from './author-line';
import { filterCompleteEpisodeList, getFirstEpisode } from './book-episodes';
import { updateStoryLabelIfNone } from './story-labels';

afterEach(() => void vi.useRealTimers());

/**
 * Revisions of one episode share a uuid; hoursAgo sets the age that the label rules look at.
 */
const entry = (uuid: string, chapter: number, revision: number, hoursAgo = 0) => ({
  uuid,
  chapter,
  revision,
  createdAt: new Date(Date.now() - hoursAgo * 3_600_000).toISOString(),
});
const [ann, bo, cy] = ['Ann', 'Bo', 'Cy'].map(
  firstName => ({ id: 1, name: '', firstName, username: firstName.toLowerCase() }) as BookAuthor,
) as [BookAuthor, BookAuthor, BookAuthor];

// A sole author goes by full name or else username, hence 'ann'; among several, first names come
// first, and an empty one falls back to the username, hence 'bo'.
it.each([
  [{ author: ann }, 'ann'],
  [{ author: { ...ann, fullname: ' Ann Lee ' } }, 'Ann Lee'],
  [{ author: ann, coAuthors: [bo] }, 'Ann & Bo'],
  [{ author: ann, coAuthors: [{ ...bo, firstName: '' }, cy] }, 'Ann, bo & Cy'],
  [{ author: ann, data: { author: ' The Club ' } }, 'The Club'],
  [{}, ''],
])('prints the author line of %j', (book, line) => {
  expect(getPrintableAuthorName(book)).toBe(line);
});

it.each([
  ['', false],
  ['67', true],
])('with the setting "%s", author 67 always bears the badge: %s', async (setting, isNamed) => {
  vi.stubEnv('VITE_VERIFIED_AUTHOR_ID', setting);
  // The setting is read while modules load, so they must be loaded afresh after the stub.
  vi.resetModules();
  const { isVerifiedAuthor } = await import('./author-line');
  expect([{ id: 67 }, { id: 8, isVerified: true }, {}].map(isVerifiedAuthor)).toEqual([isNamed, true, false]);
});

// The earliest date of an episode decides: a revision from 10 hours ago doesn't make one from 200
// hours ago recent.
it.each([
  ['all episodes are recent', [entry('a', 1, 1, 10), entry('b', 2, 1, 10)], 'NEW'],
  ['one episode is recent', [entry('a', 1, 1, 200), entry('b', 2, 1, 10)], 'UPDATED'],
  ['only a revision is recent', [entry('a', 1, 1, 200), entry('a', 1, 2, 10)], undefined],
  ['there are none', [], undefined],
])('labels a book when %s', (_, episodes, label) => {
  const book: Pick<BookRecord, 'data' | 'episodes'> = { episodes };
  updateStoryLabelIfNone(book);
  expect(book.data?.label).toBe(label);
});

it('lists the latest revision of each episode, and knows where a book begins', () => {
  // a2 replaces a1 under the same uuid, and sorting by chapter then puts b first.
  const [a1, b, a2] = [entry('a', 2, 1), entry('b', 1, 1), entry('a', 2, 2)];
  expect(filterCompleteEpisodeList([a1, b, a2])).toEqual([b, a2]);
  const episodes = [entry('x', 5, 9), entry('y', 2, 1), entry('y', 2, 3)];
  // A numeric id goes by the lowest chapter, 2, and there by the highest revision, 3 over 1.
  expect(getFirstEpisode({ id: '12', episodes })).toBe(episodes[2]);
  expect(getFirstEpisode({ id: 'an-id', episodes })).toBe(episodes[0]);
});
