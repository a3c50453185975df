/*
 * Tests how a reader's progress becomes the rows of the episode page, and what a tap on such a row
 * leads to. Each case of the first table overlays a few facts on a reader who has read nothing.
 * The resulting rows are joined into one line of words, so states, save points and the current row
 * are compared together.
 */
import { expect, it } from 'vitest';
import type { EpisodeListEntry } from '../../../contracts/story-content';
import {
  actionFor,
  type EpisodeRow,
  EpisodeState,
  type ReaderFacts,
  setEpisodeStates,
} from './episode-states';

/**
 * Frozen, because modules run in strict mode: a write to an entry instead of to its copy would
 * throw here.
 */
const episodes = [...'abcd'].map(
  (id, index) => Object.freeze({ id, chapter: index + 1 }) as EpisodeListEntry,
);
const among = (ids: string) => (id: string) => ids.includes(id);
/**
 * The index is derived from the id, at('b') giving 1, because the states compare the current
 * episode by id but earlier and later ones by index.
 */
const at = (id: string, isCurrentEpisodeComplete = false, available = '') => ({
  thread: {
    currentEpisodeId: id,
    currentEpisodeIndex: 'abcd'.indexOf(id),
    isCurrentEpisodeComplete,
    availableEpisodes: [...available],
  },
});

const newcomer: ReaderFacts = {
  thread: null,
  hasLocks: true,
  isStream: false,
  isAuthor: false,
  isBookRestricted: false,
  isRestricted: among(''),
  isComplete: among(''),
  isInProgress: among(''),
};

// A star marks "My Game", brackets the episode that comes next.
it.each<[string, Partial<ReaderFacts>, string]>([
  ['an unread book', {}, '[Start] Locked Locked Locked'],
  ['two episodes read, without a thread', { isComplete: among('ab') }, 'Replay Replay [Start*] Locked'],
  [
    'the last in progress',
    { isComplete: among('abc'), isInProgress: among('d') },
    'Replay Replay Replay [Resume*]',
  ],
  ['all read, without a thread', { isComplete: among('abcd') }, 'Replay Replay Replay [Replay]'],
  ['no locks', { hasLocks: false, isBookRestricted: true }, 'Start Start Start [Start]'],
  ['a thread in the middle, taken back', at('b', false, 'abc'), 'Replay [Resume*] Replay Locked'],
  ['a thread at an episode’s end', at('b', true), 'Replay Replay [Start*] Locked'],
  ['a thread at the book’s end', at('d', true), 'Replay Replay Replay [Replay]'],
  ['a stream', { ...at('b'), isStream: true }, 'Replay [Resume] Locked Locked'],
  [
    'a restricted next episode',
    { ...at('a', true), isRestricted: among('b') },
    '[Replay] Restricted Locked Locked',
  ],
  ['a restricted book', { isBookRestricted: true }, '[Restricted] Restricted Restricted Restricted'],
  ['its author', { ...at('a'), isBookRestricted: true, isAuthor: true }, '[Resume*] Start Start Start'],
  ['its author, who hasn’t read it', { isAuthor: true }, '[Start] Start Start Start'],
])('the rows for %s', (_, facts, expected) => {
  const { rows, current } = setEpisodeStates(episodes, { ...newcomer, ...facts });
  const words = rows.map(row => {
    // The keys stand in the order of their values 0 to 4, so state 2 finds 'Resume'. Reordering
    // EpisodeState without renumbering it would print wrong words.
    const word = Object.keys(EpisodeState)[row.state] + (row.isSavePoint ? '*' : '');
    // Compares identity, so current has to be the very object in rows.
    return row === current ? `[${word}]` : word;
  });
  expect(words.join(' ')).toBe(expected);
});

// Only a chapter beyond the current one is ahead: 2 at chapter 2 plays, 3 warns. A stream
// overrides both.
it.each([
  ['Resume', 2, false, 'play'],
  ['Start', 2, false, 'play'],
  ['Start', 3, false, 'fun warning'],
  ['Replay', 2, false, 'mode choice'],
  ['Replay', 3, false, 'fun warning'],
  ['Replay', 1, true, 'stream warning'],
] as const)('a tap on %s of chapter %i, at chapter 2 (stream: %s)', (state, chapter, isStream, action) => {
  expect(actionFor({ state: EpisodeState[state], chapter } as EpisodeRow, 2, isStream)).toBe(action);
});
