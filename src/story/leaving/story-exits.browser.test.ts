/*
 * Checks which screens a way out of an episode passes through, that competing ways out lead away
 * once, and which next episode may be played. `open` builds a real EpisodePlay and StoryExits over
 * fake partners, from USUAL plus the differences of a case. The fake screens write their names to
 * `places` and end the play's scope, as the root view does when it replaces a story. The back
 * button hooks outlive a case unless its scope ends, so a case must either leave or end the scope
 * itself.
 */
import { expect, it, vi } from 'vitest';
import { app } from '../../app/registry';
import { askBackButtonHook } from '../../core/ui/back-button';
import { AvailableThreads } from '../../memory/progress/threads';
import { playableNextEpisode } from '../ending/next-episode';
import { EpisodePlay } from '../episode-play';
import { readingAlone } from '../live/live-session';
import { createScreenState } from '../state/screen-state';
import type { StoryPartners } from '../story-partners';
import { StoryExits } from './story-exits';

const CHAPTERS = ['e-1', 'e-2'].map(id => ({ id, key: id }));
/** Each published revision of an episode has an entry. */
const BOOK = {
  author: { id: 7 },
  episodes: [1, 2, 3, 1].map(chapter => ({ uuid: `x-${chapter}`, chapter })),
};
const nothing = () => undefined;

/**
 * Eleven stories is one above the fallback limit of ten, so back leaves at once unless a case
 * lowers the number. The casts widen null and empty values so that Case accepts other ones.
 */
const USUAL = {
  episodeId: 'e-1',
  hasRecord: true,
  exitTo: 'story',
  backTo: null as string | null,
  stories: 11,
  inRoom: false,
  thread: AvailableThreads.Main,
  availableEpisodes: [] as string[],
  begun: [] as string[],
  restricted: undefined as object | undefined,
  isAuthor: false,
  isCurrentEpisodeComplete: false,
  /** Of the other book; null without a place in it. */
  currentEpisodeId: 'x-3' as string | null,
  authorId: 0,
  /** Where the reader's own story goes on. */
  ownEpisode: 'e-2',
};
type Case = Partial<typeof USUAL>;

function open(differences: Case) {
  const {
    episodeId,
    hasRecord,
    exitTo,
    backTo,
    stories,
    inRoom,
    thread,
    availableEpisodes,
    begun,
    restricted,
    isAuthor,
    isCurrentEpisodeComplete,
    currentEpisodeId,
    authorId,
    ownEpisode,
  } = { ...USUAL, ...differences };
  const places: string[] = [];
  const state = Object.assign(createScreenState(episodeId, 1, false, inRoom, 0), {
    episodeId,
    bookId: 'b-1',
    isAuthor,
  });
  // `exitStory` assigns `currentPath` on the room, so the room is a copy and the shared
  // `readingAlone` stays as it was.
  const live = {
    ...readingAlone,
    room: { ...readingAlone.room, playing: inRoom },
    screen: { ...readingAlone.screen, promptExit: async () => void places.push('cheers') },
  };
  const show =
    (name: string) =>
    async (first?: unknown, second: object = {}) => {
      // Another book is opened without a thread, which counts as Main here.
      const { thread = AvailableThreads.Main, resume } = second as Partial<Case> & { resume?: boolean };
      const details = name === 'story' ? [first, thread.name, resume && 'resumed'] : [];
      places.push([name, ...details].filter(Boolean).join(' '));
      // With the play over, `leave` stops after its route. Otherwise it would go on to
      // `showMainScreenSimple`, which these partners lack.
      play.scope.end();
    };
  const partners = {
    user: {
      userData: { history: { stories }, authorId },
      loadPlayHistory: nothing,
      pushPlayerUpdate: nothing,
      getStoryProgress: (id: string) => (begun.includes(id) ? {} : null),
    },
    clientConfig: {
      // Undefined for the story limit makes StoryExits fall back to its own count.
      getValue: (section: string) => (section === 'restricted_games' ? restricted : undefined),
    },
    episodes: { isEpisodeComplete: () => false },
    storyAvatarManager: { getAvatarStyleForStoryUuid: () => 'authors' },
    storyManager: { getStoryById: async () => (hasRecord ? BOOK : null) },
    notificationPrompt: { tryOpen: nothing },
    storyCover: { show: () => places.push('cover') },
    getInstance: () => ({
      showMainScreen: show('landing'),
      showDiscoveryNewScreen: show('discovery'),
      // The values are joined in the order the route wrote them: the book, then the episode or the
      // action, as in "feed b-1 e-2".
      showShowcaseScreen: (options: object) => show(['feed', ...Object.values(options)].join(' '))(),
      showStoryScreen: show('story'),
      exitIntoPointedScreenType: show('schedule'),
    }),
    analytics: { logEvent: nothing },
    streamsFeedManager: { start: nothing },
    notificationManager: { sendTag: nothing },
    statsigManager: { get: async () => exitTo },
    choiceMemoryManager: {
      getCurrentEpisodeForBook: async () => ({ currentEpisodeId, isCurrentEpisodeComplete }),
      getEpisodeIdForWherePlayerShouldResumeReadingBook: async () => ownEpisode,
    },
  } as object as StoryPartners;
  // The catalogue's own rules ask the registry.
  Object.assign(app, { clientConfig: partners.clientConfig, user: partners.user });
  // The chapter after this id is the next one: e-2 follows e-1, while e-2 and "12" have none.
  const metadata = { id: episodeId, book: { chapters: CHAPTERS } } as never;
  const play: EpisodePlay = new EpisodePlay(state, metadata, thread, { availableEpisodes }, live, partners);
  play.openedWith.backToScreenType = backTo;
  return {
    play,
    places,
    exits: new StoryExits(play, { el: document.createElement('div'), cleanup: nothing }),
  };
}

// Vitest lifts this call above the imports, so the routes get the fake although it stands down
// here.
vi.mock('../../app/loaders/loading-screen-manager', () => ({
  LoadingScreenManager: { getInstance: () => ({ showLoadingScreen() {}, hideLoadingScreen() {} }) },
}));

const back = (exits: StoryExits) => exits.onBackButtonClick();
const FINISHED: Case = { isCurrentEpisodeComplete: true };
/**
 * The stored place wins over the episode asked for: x-3 opens, and x-1 does so only when there is
 * no place.
 */
const toOtherBook = (exits: StoryExits) => exits.exitStoryIntoNewStory('b-2', 'x-1');
/**
 * The book stays the same, so `threadFor` decides. FunMode turns into Main when e-2 has no
 * progress and the reader's own story goes on there; with progress, or with their own place at
 * e-1, it stays.
 */
const goOn = (exits: StoryExits) => exits.exitStory({ bookId: 'b-1', episodeId: 'e-2' });

// Finished x-3 leads to the cover because the second entry for chapter 1, listed after it, must
// not pass for a next episode. Finished x-2 opens as x-2 without resuming, since the root view
// moves on to x-3. With a restriction the same case stays closed, and without a book record even
// the cover is out of reach, which leaves the landing screen.
it.each<[string, Case, (exits: StoryExits) => Promise<unknown>]>([
  ['cover, discovery', {}, back],
  ['discovery', { exitTo: 'discover' }, back],
  ['landing', { hasRecord: false }, back],
  ['landing', { episodeId: '12' }, back],
  ['schedule', { backTo: 'event_schedule' }, back],
  ['landing', { backTo: 'profile' }, back],
  ['story x-3 Main resumed', {}, toOtherBook],
  ['story x-1 Main', { currentEpisodeId: null }, toOtherBook],
  ['story x-2 Main', { ...FINISHED, currentEpisodeId: 'x-2' }, toOtherBook],
  ['cover, discovery', FINISHED, toOtherBook],
  ['cover, discovery', { ...FINISHED, currentEpisodeId: 'x-2', restricted: { 5: true } }, toOtherBook],
  ['cover, discovery', { currentEpisodeId: null, restricted: { 5: true } }, toOtherBook],
  ['story x-3 Main resumed', { restricted: { 5: true }, authorId: 7 }, toOtherBook],
  ['landing', { ...FINISHED, currentEpisodeId: 'x-2', hasRecord: false }, toOtherBook],
  ['cover, discovery', {}, exits => exits.exitStory({ toBookPage: true })],
  ['story e-2 Main', {}, goOn],
  ['story e-2 FunMode', { thread: AvailableThreads.FunMode, begun: ['e-2'] }, goOn],
  ['story e-2 Main', { thread: AvailableThreads.FunMode }, goOn],
  ['story e-2 FunMode', { thread: AvailableThreads.FunMode, ownEpisode: 'e-1' }, goOn],
  ['feed b-2', {}, exits => exits.exitStory({ bookId: 'b-2' })],
  ['feed b-1 e-2', {}, exits => exits.handleStoryLeave()],
  ['feed b-1 skip-carousel', { episodeId: 'e-2' }, exits => exits.handleStoryLeave()],
  ['landing', { episodeId: '12' }, exits => exits.handleStoryLeave()],
])('a way out leads once to %s, with %j', async (expected, differences, leave) => {
  const { exits, places } = open(differences);
  // `begin` ends `staying` before anything is awaited, so the first call wins and the second call
  // and the back press find it ended.
  await Promise.all([leave(exits), leave(exits), askBackButtonHook()]);
  expect(places.join(', ')).toBe(expected);
  // The play's scope has taken its back button hook away; one left behind would answer the presses
  // of the next case.
  expect(await askBackButtonHook()).toBeUndefined();
});

it.each<[Case, string, string]>([
  [{ stories: 3 }, 'Little Different?', 'cover, discovery'],
  [{ inRoom: true }, 'Are you sure you want to leave this session?', 'cheers, cover, discovery'],
])('with %j back asks first, and leaves at the next press', async (differences, question, expected) => {
  const { play, places } = open(differences);
  await askBackButtonHook();
  await expect.poll(() => document.body.textContent).toContain(question);
  expect(places).toEqual([]);
  // Leaving takes several awaits and a short delay, so the press is repeated until the play is
  // over. Presses after the way out has begun do nothing. In a room the second press counts as OK
  // in the dialog, and the cheer prompt comes before the route.
  await expect.poll(() => askBackButtonHook().then(() => play.isOver)).toBe(true);
  expect(places.join(', ')).toBe(expected);
});

// A restriction removes the next episode except for the author, and FunMode needs it among the
// available episodes.
it.each<[Case, string | undefined]>([
  [{}, 'e-2'],
  [{ episodeId: 'e-2' }, undefined],
  [{ restricted: { 5: true } }, undefined],
  [{ restricted: { 5: true }, isAuthor: true }, 'e-2'],
  [{ thread: AvailableThreads.FunMode }, undefined],
  [{ thread: AvailableThreads.FunMode, availableEpisodes: ['e-2'] }, 'e-2'],
])('with %j the next episode is %s', (differences, expected) => {
  const { play } = open(differences);
  expect(playableNextEpisode(play)?.id).toBe(expected);
  // No screen is shown here to end the scope, so the hook taken by StoryExits has to be released
  // by hand.
  play.scope.end();
});
