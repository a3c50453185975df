/*
 * Checks how a reader's standing in a book is worked out, and how saves are queued. Plain objects
 * are fed to `describeProgress`, and a `WriteQueue` runs on fake time over an engine whose `save`
 * succeeds, refuses or never answers, depending on the step.
 */
import { expect, it, vi } from 'vitest';
import type { BookProgress, EngineSavePoint } from '../../../contracts/engine/threads';
import { ServerError } from '../../net/server-error';
import { memoryStorage } from '../../storage/backing-storage';
import { LocalStore } from '../../storage/local-store';
import { describeProgress } from './reader-progress';
import type { SavePoint } from './save-point';
import type { Thread } from './threads';
import { UnsentPlaces } from './unsent-places';
import { WriteQueue } from './write-queue';

const thread = (currentEpisodeId = 'e2') => ({ id: 1, currentEpisodeId, status: 0 }) as Thread;
const RECORDS = ['e1', 'e2', 'e3'].map((id, index) => ({ id, chapter: index + 1, version: 1 }));
const progress = (episodes: string[], threadsWithCounts: BookProgress['threadsWithCounts']) => ({
  bookId: 'b',
  completedEpisodes: [],
  episodes,
  threadsWithCounts,
});

// In the first case threads 1 and 9 both have 4 save points in `e2`, so the higher id wins. In the
// second, no record holds `gone`: `e2` is taken as the highest chapter played, although `e1` has
// more save points, and counts as complete.
it.each([
  [
    'a reader within the book; of two threads as far the newer counts',
    thread(),
    progress(['e1', 'gone', 'e2'], { 1: { e2: 4 }, 9: { e2: 4 }, 3: {} }),
    { currentEpisodeIndex: 1, isCurrentEpisodeComplete: false, availableEpisodes: ['e1', 'e2'] },
    9,
  ],
  [
    'a reader whose episode the book has lost',
    thread('gone'),
    progress(['e1'], { 1: { gone: 7, e1: 2, e2: 1 } }),
    { currentEpisodeId: 'e2', currentEpisodeIndex: 1, isCurrentEpisodeComplete: true },
    1,
  ],
])('describes %s', (_, own, book, expected, furthestThreadId) => {
  expect(describeProgress(own, book, RECORDS)).toMatchObject({ ...expected, furthestThreadId });
});

it('writes one place after another, and holds the end of an episode up for ten seconds at most', async () => {
  vi.useFakeTimers();
  for (const level of ['error', 'warn'] as const) vi.spyOn(console, level).mockReturnValue();
  const written: number[] = [];
  const save = vi.fn(async (_: number, { stepIndex }: EngineSavePoint) => {
    // Never settles, so only the queue's own limit can release the push that waits for it.
    if (stepIndex === 3) await new Promise(() => {});
    if (stepIndex === 1) throw new ServerError(400);
    written.push(stepIndex);
  });
  const unsent = new UnsentPlaces({
    engine: { updateSavePoint: save } as never,
    player: () => ({ saveStoryProgress() {} }) as never,
    store: new LocalStore(memoryStorage()),
  });
  const queue = new WriteQueue(unsent, () => {});
  const push = (step: number, isSavePoint = false) =>
    queue.push(1, { savePoint: { step, episodeId: 'e', memorySnapshot: {} } as SavePoint, isSavePoint });
  for (const step of [0, 1, -1, 2]) void push(step, step === 0 || step === 1);
  await vi.advanceTimersByTimeAsync(0);
  // The attempts are 0, 1 and 2. Step -1 is no save point, so 2 replaces it before its turn, and
  // the 400 for step 1 doesn't hold up what follows.
  expect(save).toHaveBeenCalledTimes(3);
  expect(written).toEqual([0, 2]);

  const end = vi.fn();
  void push(3).then(end);
  await vi.advanceTimersByTimeAsync(9_900);
  expect(end).not.toHaveBeenCalled();
  await vi.advanceTimersByTimeAsync(200);
  expect(end).toHaveBeenCalled();
  vi.useRealTimers();
  vi.restoreAllMocks();
});
