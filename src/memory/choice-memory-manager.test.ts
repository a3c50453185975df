/*
 * Tests the manager against a fake engine, server and catalogue, while threads, banks and checks
 * are the real ones. Each test gets a new manager, which has no play until a checkout, so tests
 * that read the current play check out a thread first. The partners and their store are shared by
 * all tests.
 */
import { afterEach, beforeEach, expect, it, vi } from 'vitest';
import type { AnswerRequirement, CheckCondition } from '../../contracts/story-content';
import { app } from '../app/registry';
import { memoryStorage } from '../storage/backing-storage';
import { LocalStore } from '../storage/local-store';
import { ChoiceMemoryManager, type RestrictedAnswer } from './choice-memory-manager';
import type { MemoryPartners } from './memory-partners';
import { AvailableThreads } from './progress/threads';
import { Memory } from './variables/memory';
import { MemoryChangeReport } from './variables/remember-result';

const { Main, MultiplayerAudience } = AvailableThreads;
const reported = vi.fn();
/**
 * The default answers; a test overrides one for a single call with the "Once" variants.
 */
const engine = {
  getThreadsForBook: vi.fn(async () => [{ id: 1, mode: 0, bookId: 'b', currentEpisodeId: 'e2', status: 1 }]),
  getResumePoint: vi.fn(async () => ({ currentEpisodeId: 'e1', latestResumePoint: null })),
  getSavePointsForEpisode: async () => ({ savePoints: [] }),
};
const partners = {
  engine,
  store: new LocalStore(memoryStorage()),
  server: { engineImage: 'http://images', choiceMemory_getPlaythrough: async () => ({}) },
  catalogue: {
    getStoryInfo: (id: string) => ({ id, bookId: 'b', chapter: 1, version: 1 }),
    getStoryData: () => undefined,
    getStoryCharacters: () => undefined,
  },
  getConfiguration: () => ({ title: { gained: 'You gained', removed: 'You lost' }, button: 'Go on' }),
} as unknown as MemoryPartners;

let memory: ChoiceMemoryManager;
beforeEach(() => {
  app.Managers.bugTracking = { captureException: reported } as never;
  for (const level of ['error', 'warn', 'log'] as const) vi.spyOn(console, level).mockReturnValue();
  // Stands in for the book's memory definitions: trust starts at 2, the number that the
  // requirements below are measured against.
  vi.stubGlobal('fetch', async () => Response.json({ trust: { type: 'number', defaultValue: 2 } }));
  memory = new ChoiceMemoryManager(partners);
});
afterEach(() => {
  vi.restoreAllMocks();
  vi.unstubAllGlobals();
  // The rows below expect exact numbers of reports, so calls of an earlier row mustn't count.
  reported.mockClear();
});

// Columns: current episode, status, the book's episodes, expected episode, expected reports.
// Status 1 counts as complete: E2 is found at place 1 despite its case, so e3 follows. After the
// last episode, or when the current one isn't in the list, the reader stays where they are and one
// report is made. An empty book throws inside the method, which reports it and gives undefined.
it.each([
  ['e2', 0, ['e1', 'e2', 'e3'], 'e2', 0],
  ['E2', 1, ['e1', 'e2', 'e3'], 'e3', 0],
  ['e2', 1, ['e1', 'e2'], 'e2', 1],
  ['gone', 1, ['e1'], 'gone', 1],
  [null, 0, ['e1', 'e2'], 'e1', 0],
  [null, 0, [], undefined, 1],
])(
  'resumes a reader in %s with status %i of %j at %s',
  async (currentEpisodeId, status, list, next, errors) => {
    const thread = { id: 1, mode: 0, bookId: 'b', currentEpisodeId: currentEpisodeId as string, status };
    engine.getThreadsForBook.mockResolvedValueOnce([thread]);
    const book = { id: 'b', episodes: list.map(id => ({ id })) };
    expect(await memory.getEpisodeIdForWherePlayerShouldResumeReadingBook(book)).toBe(next);
    expect(reported).toHaveBeenCalledTimes(errors);
  },
);

it('marks answers whose requirement isn’t met', async () => {
  await memory.checkoutThread(Main, 'b', 'e1');
  // Gives the answer's two flags after the check that trust is at least the value.
  const mark = (value: number, treatment?: string, more: RestrictedAnswer = {}) => {
    const check = { operator: 'atLeast', variable: 'trust', value } as CheckCondition;
    const answer: RestrictedAnswer = {
      ...more,
      requirement: { check, visualTreatmentIfNotMet: treatment } as AnswerRequirement,
    };
    memory.updateChoiceButtonState(answer);
    return [answer.isHidden, answer.isDisabled];
  };
  // Trust of 2 meets the requirement, so the flags aren't touched and remain undefined.
  expect(mark(2, 'hide')).toEqual([undefined, undefined]);
  expect(mark(3, 'Hide')).toEqual([true, false]);
  expect(mark(3, 'DISABLE')).toEqual([false, true]);
  // An unmet requirement sets both flags anew, so the earlier isHidden is overwritten even by a
  // treatment that matches neither.
  expect(mark(3, 'blur', { isHidden: true })).toEqual([false, false]);
  // Without a treatment the answer is locked.
  expect(mark(3)).toEqual([false, true]);
});

it('tells of gains and losses', () => {
  const trust = Memory.fromDTO('trust', { type: 'number', defaultValue: 3, displayName: 'Trust' });
  const show = (before: number) =>
    memory.getMemoryDataForRewardModal(new MemoryChangeReport(true, trust, before, ''));
  // From 5 to 3 is a change of -2, a loss, which brings its own sign. No change at all counts as a
  // gain and gets a plus.
  expect(show(5)).toMatchObject({
    title: 'You lost',
    subHeading: 'Trust changed.',
    imageText: '-2',
    uiModifications: { isBannerHidden: true, isBurstHidden: true, titleClassName: 'highlight-light' },
  });
  expect(show(3)).toMatchObject({
    title: 'You gained',
    imageText: '+0',
    buttonText: 'Go on',
    uiModifications: { isBannerHidden: false, titleClassName: undefined },
  });
});

it('leaves the place of an audience alone, and the later of two checkouts in charge', async () => {
  await memory.checkoutThread(MultiplayerAudience, 'b', 'e1');
  // Ignored for an audience, so the place stays at the start of intro, with no branchId.
  memory.setStoryGraphLocation('hill', 3, 4, 'intro');
  expect(memory.getCurrentStoryGraphLocation()).toEqual({ branch: 'intro', branchId: undefined, index: 0 });

  // The promise hands over its resolve function at once, so the test decides when the engine
  // answers the slow checkout.
  let answer = (_: null) => {};
  engine.getResumePoint.mockReturnValueOnce(new Promise(resolve => (answer = resolve)) as never);
  const slow = memory.checkoutThread(Main, 'b', 'e1');
  await memory.checkoutThread(MultiplayerAudience, 'b', 'e2');
  answer({ currentEpisodeId: 'e1', latestResumePoint: null } as never);
  // The overtaken checkout still gives its own thread, but e2 remains the current play.
  expect((await slow).threadDefinition).toBe(Main);
  expect(memory.currentPlay?.episodeId).toBe('e2');
});
