/*
 * Runs saveEpisodeCompleted with partners that merely note that they were called, and compares the
 * notes for different kinds of endings. finish() builds a book of two chapters and a play, saves,
 * and returns the notes as one text. On the way it checks that the lock is held during the saving
 * and released afterwards, also when the saving fails.
 */
import { expect, it, vi } from 'vitest';
import type { EpisodeMetadata } from '../../catalog/episode-metadata';
import { AvailableThreads } from '../../memory/progress/threads';
import { EpisodePlay } from '../episode-play';
import { readingAlone } from '../live/live-session';
import { createScreenState } from '../state/screen-state';
import type { StoryPartners } from '../story-partners';
import { episodeSavingLock, saveEpisodeCompleted } from './episode-completion';

/**
 * These have to pass isUUID: an episode with any other id never marks its book as completed, and
 * the note "book" would be missing for LAST.
 */
const FIRST = '5f3e19a0-0000-4000-8000-000000000001';
const LAST = '5f3e19a0-0000-4000-8000-000000000002';

interface Ending {
  episode?: string;
  thread?: EpisodePlay['threadDefinition'];
  inRoom?: boolean;
  isRefused?: boolean;
}

/** Finishes an episode, and tells who heard of it. */
async function finish({
  episode = FIRST,
  thread = AvailableThreads.Main,
  inRoom = false,
  isRefused = false,
}: Ending) {
  const told: string[] = [];
  // Makes a partner's method that notes its name as soon as it is called. The note comes before
  // the error, so a deaf partner still counts as told. The friends' log is deaf wherever it is
  // called, which shows that its failure doesn't fail the saving.
  const hears =
    (name: string, isDeaf = false) =>
    async () => {
      told.push(name);
      if (isDeaf) throw new Error(name);
    };
  const partners = {
    user: {
      loadPlayHistory: () => ({}),
      savePlayHistory: hears('history'),
      clearStoryProgress() {},
      saveStoryPlaythroughs: (_id: string, count: number) => told.push(`play-through ${count}`),
      incrementStoriesCompleted: hears('count'),
      pushPlayerUpdateAsync: hears('player'),
    },
    activityLog: { add: hears('friends', true) },
    dailyGoalsManager: { updateProgress: hears('goal') },
    choiceMemoryManager: {
      getCurrentStoryGraphLocation: () => ({ branch: 'end', branchId: 4, index: 7 }),
      getPreviousBranch: () => 'before',
      recordEpisodeCompletion: hears('thread', isRefused),
    },
    date: { setTime: hears('time') },
    recommender: { setBookCompleted: hears('book') },
    startRoute: { removeState() {} },
  } as object as StoryPartners;
  const state = createScreenState(episode, 1, false, inRoom, 500);
  state.multiplayerSession = inRoom;
  // The saving stores this count plus one, hence "play-through 2" in the expected texts.
  state.playthroughCount = 1;
  const metadata = { id: episode, book: { chapters: [{ id: FIRST }, { id: LAST }] } } as EpisodeMetadata;
  const play = new EpisodePlay(state, metadata, thread, {}, readingAlone, partners);
  const saving = saveEpisodeCompleted(play);
  // Looked at before any wait: the lock must be taken within the call itself, or an episode opened
  // straight afterwards would not find it.
  expect(episodeSavingLock.isLocked()).toBe(true);
  // A rejection becomes the last note. In the refused case "player" is missing, because the saving
  // stops at the failed record and never gets to the player's update.
  await saving.catch(() => told.push('failure'));
  expect(episodeSavingLock.isLocked()).toBe(false);
  // The order matters for the last alone: the player's record counts everything before it.
  const last = told.pop();
  // Sorting leaves the order of the other calls open, so they can be rearranged without breaking
  // the test.
  return `${told.sort().join(', ')}, then ${last}`;
}

it.each<[string, Ending, string]>([
  ['an episode', {}, 'count, friends, goal, history, play-through 2, thread, time, then player'],
  [
    'the last one of a book',
    { episode: LAST },
    'book, count, friends, goal, history, play-through 2, thread, time, then player',
  ],
  [
    'one read for fun',
    { thread: AvailableThreads.FunMode },
    'count, friends, goal, play-through 2, thread, then player',
  ],
  ['one played in a room', { inRoom: true }, 'count, thread, then player'],
  [
    'one whose end the server refuses',
    { isRefused: true },
    'count, friends, goal, history, play-through 2, thread, time, then failure',
  ],
])('the end of %s is told to everybody whom it concerns', async (_, ending, told) => {
  vi.spyOn(console, 'log').mockImplementation(() => {});
  vi.spyOn(console, 'info').mockImplementation(() => {});
  expect(await finish(ending)).toBe(told);
});
