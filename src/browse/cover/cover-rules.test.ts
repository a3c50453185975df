/*
 * Checks the two pure rules behind a cover: which episode the line names, and which buttons show.
 * Both tables feed plain facts in and compare the answer, so no page or user is needed.
 */
import { expect, it } from 'vitest';
import { type ButtonFacts, coverButtons, episodePosition } from './cover-rules';

/**
 * Four episodes with the ids a to d, so a string such as 'ab' below can stand for a list of ids.
 */
const episodes = [...'abcd'].map((uuid, index) => ({ uuid, chapter: index + 1, createdAt: '' }));

it.each<[string, begun: string, current: string | undefined, finished: string, count: number, uuid: string]>([
  ['an unread book', '', undefined, '', 1, 'a'],
  ['the second episode in progress', 'ab', 'b', 'a', 2, 'b'],
  ['the second episode finished', 'ab', 'b', 'ab', 3, 'b'],
  ['a return to the first episode', 'ab', 'a', 'ab', 2, 'a'],
  ['every episode begun', 'abcd', 'd', 'abc', 4, 'a'],
  ['records of episodes that are gone', 'xy', 'y', 'xy', 1, 'a'],
])('the episode line for %s', (_, begun, currentId, finished, count, uuid) => {
  // In the third row, b is the furthest begun, current and finished, so two begun plus the one
  // about to start gives 3. Ids x and y match no episode and are filtered out, which leaves the
  // answer for an unread book.
  const records = { begun: [...begun], currentId, isFinished: (id: string) => finished.includes(id) };
  expect(episodePosition(episodes, records)).toMatchObject({ count, current: { uuid } });
});

/**
 * The facts of an ordinary book; a row states just what differs from them.
 */
const usual: ButtonFacts = {
  hasEpisodes: true,
  canStream: true,
  isRestricted: false,
  isAuthor: false,
  isTournament: false,
  isTournamentAllowedByNoneCreators: false,
};
const open = { isTournament: true, isTournamentAllowedByNoneCreators: true };

it.each<[string, Partial<ButtonFacts>, play: boolean, stream: string | false]>([
  ['a usual book', {}, true, 'secondary'],
  ['a book without streaming', { canStream: false }, true, false],
  ['a book without episodes', { hasEpisodes: false }, false, false],
  ['a restricted book', { isRestricted: true }, false, false],
  ['the own restricted book', { isRestricted: true, isAuthor: true }, true, 'secondary'],
  ['an open tournament, even a restricted one', { ...open, isRestricted: true }, false, 'primary'],
  ['a tournament for its author, to a reader', { isTournament: true }, false, false],
  ['a tournament for its author, to the author', { isTournament: true, isAuthor: true }, false, 'primary'],
])('the buttons of %s', (_, facts, play, stream) => {
  // `stream` is compared exactly, so a hidden button must be false and not undefined.
  expect(coverButtons({ ...usual, ...facts })).toEqual({ play, stream });
});
