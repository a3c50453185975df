/*
 * Plays saving, resuming and resetting of a book against servers that run in memory. The tests
 * change one counted value, move the place, and open the book again to compare branch, step and
 * count. A second `reader.open()` stands for the app after a restart, a second `sampleReader` on
 * the same address for another phone. Outages and slow answers are set up with
 * `servers.rehearsal.expect` before the requests they are meant for.
 */
import { afterEach, beforeEach, expect, it, onTestFinished, vi } from 'vitest';
import { type RunningServices, startServices } from '../../../services/plumbing/start';
import { sleep } from '../../core/timing/waits';
import { sampleReader } from '../testing/sample-reader';
import { AvailableThreads } from './threads';

const { Main, FunMode, MultiplayerHost, Multiplayer } = AvailableThreads;

let servers: RunningServices;
let reader: Awaited<ReturnType<typeof sampleReader>>;
beforeEach(async () => {
  for (const level of ['error', 'warn', 'log'] as const) vi.spyOn(console, level).mockReturnValue();
  servers = await startServices({ state: 'memory' });
  reader = await sampleReader(servers.address);
});
afterEach(async () => {
  vi.restoreAllMocks();
  await servers.stop();
});

type Memory = ReturnType<typeof reader.open>;

const open = async (memory: Memory, chapter: number, definition = Main) => {
  const { id, version } = reader.book.chapters[chapter - 1]!;
  return memory.checkoutThread(definition, reader.book.id, id, version);
};
/** The place and the counted memory. */
const where = (memory: Memory) => {
  const { branch, index } = memory.getCurrentStoryGraphLocation();
  return [branch, index, memory.getMemoryValueDTO()[reader.book.counted]];
};
/**
 * Changes only the memory in play. The server learns the new count with a later save, so the order
 * of `add` and `moveTo` decides what a restart finds.
 */
const add = (memory: Memory, value: number) =>
  memory.evaluateRememberActionsIfAny({
    type: 'Remember',
    action: { type: 'increase', variable: reader.book.counted, value },
  });
/**
 * Its end doesn't mean that the save has arrived: tests that need this wait for `saves()` or call
 * `saveMissedPlace`.
 */
const moveTo = async (memory: Memory, branch: string, step: number, isSavePoint = false) => {
  memory.setStoryGraphLocation(branch, 1, step, 'intro');
  await memory.pushSavePointToServer(isSavePoint);
};
/**
 * Lists attempts, not successes: a save answered with 500 is here too, with its `status`.
 */
const saves = () => servers.rehearsal.requests.filter(({ path }) => path.endsWith('/save'));

it('goes on at the same place with the same memories after a restart', async () => {
  const memory = reader.open();
  expect((await open(memory, 1)).isNew).toBe(true);
  expect(where(memory)).toEqual(['intro', 0, 0]);
  await add(memory, 2);
  await moveTo(memory, 'hill', 4);
  // Nothing is pushed after this, so the restarted app finds the 2 that went out with `hill`, not
  // 102.
  await add(memory, 100);

  const restarted = reader.open();
  // The old app's writes are on their way.
  await vi.waitFor(() => expect(saves()).toHaveLength(1));
  expect((await open(restarted, 1)).isNew).toBeUndefined();
  expect(where(restarted)).toEqual(['hill', 4, 2]);
  expect(restarted.getPreviousBranch()).toBe('intro');
});

it('carries the memories over the end of an episode, which is saved before the next begins', async () => {
  const memory = reader.open();
  await open(memory, 1);
  await add(memory, 3);
  // Both saves are late by 100 ms. If the completion didn't wait for them, the next episode could
  // be opened before the server has the 3.
  servers.rehearsal.expect({ path: '/save', stall: 100, times: 2 });
  await moveTo(memory, 'hill', 4);
  await memory.recordEpisodeCompletion('end', 9, 7, 'hill');
  expect(saves().at(-1)?.body).toMatchObject({ isFinal: true, branchName: 'end' });

  const episodes = reader.book.chapters;
  const book = { id: reader.book.id, episodes };
  expect(await memory.getEpisodeIdForWherePlayerShouldResumeReadingBook(book)).toBe(episodes[1]?.id);
  await open(memory, 2);
  expect(where(memory)).toEqual(['intro', 0, 3]);
});

it('writes an episode’s end again that the server has lost', async () => {
  const memory = reader.open();
  await open(memory, 1);
  await add(memory, 3);
  servers.rehearsal.expect({ path: '/save', status: 500 });
  await expect(memory.recordEpisodeCompletion('end', 9, 7, 'hill')).rejects.toMatchObject({ status: 500 });
  // Still away when the shelf asks for the reader's place.
  servers.rehearsal.expect({ path: '/save', status: 500 });
  await memory.getCurrentEpisodeForBook(reader.book.id);
  // The end has now failed twice and must still arrive before this opening reads the memories, or
  // the count would be 0.
  await open(memory, 2);
  expect(where(memory)).toEqual(['intro', 0, 3]);
});

/** Reads to the end of the first episode while the engine takes no save, until `servers.rehearsal.reset()`. */
async function endUnsaved() {
  const memory = reader.open();
  const thread = await open(memory, 1);
  await moveTo(memory, 'hill', 1);
  await memory.saveMissedPlace();
  servers.rehearsal.expect({ path: '/save', status: 500, times: Number.POSITIVE_INFINITY });
  await add(memory, 3);
  await moveTo(memory, 'choice', 0, true);
  await moveTo(memory, 'hill', 9);
  await memory.recordEpisodeCompletion('end', 9, 7, 'hill').catch(() => undefined);
  return { memory, thread };
}

it('sends the choices and the end that were lost by itself, without the places in between', async () => {
  await endUnsaved();
  servers.rehearsal.reset();
  // The reset also empties the list of requests, so these are the saves sent since. The plain step
  // `hill` 9 is left out because the end outdates it, whereas a choice must stay there to go back
  // to.
  await vi.waitFor(() => expect(saves()).toHaveLength(2));
  expect(saves().map(({ body }) => body)).toMatchObject([{ branchName: 'choice' }, { isFinal: true }]);
});

it('goes on from an unsent end after a restart, even while the engine still takes no save', async () => {
  const { thread } = await endUnsaved();
  const restarted = reader.open();
  // The restarted app finds the unsent end on the device. `ReaderThreads` lays it over the
  // engine's answer, so the episode counts as complete before the engine knows of it.
  expect(await restarted.getCurrentEpisodeForBook(reader.book.id)).toMatchObject({
    isCurrentEpisodeComplete: true,
  });
  // A reset now would begin without the memories that the end brings along.
  await expect(
    restarted.resetThreadToEpisode(thread, reader.book.id, reader.book.chapters[1]!.id),
  ).rejects.toThrow();
  servers.rehearsal.reset();
  await open(restarted, 2);
  expect(where(restarted)).toEqual(['intro', 0, 3]);
});

// The unsent end carries a count of 3, but the other phone has written since. Its place wins in
// both cases, and the count of 0 shows that nothing of the old end has slipped in.
it.each([
  ['a place that another phone has saved', 'elsewhere'],
  ['a later reset', 'intro'],
])('never undoes %s with an unsent end', async (_, branch) => {
  const { thread } = await endUnsaved();
  servers.rehearsal.reset();
  const otherPhone = (await sampleReader(servers.address)).open();
  if (branch === 'intro')
    await otherPhone.resetThreadToEpisode(thread, reader.book.id, reader.book.chapters[0]!.id);
  await open(otherPhone, 1);
  await moveTo(otherPhone, branch, 0);
  await otherPhone.saveMissedPlace();
  const restarted = reader.open();
  await open(restarted, 1);
  expect(where(restarted)).toEqual([branch, 0, 0]);
});

it('follows the reader to another phone after a pause, in place of writing over it', async () => {
  const memory = reader.open();
  await open(memory, 1);
  await moveTo(memory, 'hill', 1);
  await memory.saveMissedPlace();
  const otherPhone = (await sampleReader(servers.address)).open();
  await open(otherPhone, 1);
  await moveTo(otherPhone, 'elsewhere', 2);
  await otherPhone.saveMissedPlace();

  // Only `Date` is faked: the app sees a pause of a minute, while its timers and those of
  // `waitFor` go on running.
  vi.useFakeTimers({ toFake: ['Date'], now: Date.now() + 60_000 });
  onTestFinished(() => void vi.useRealTimers());
  await moveTo(memory, 'hill', 2);
  await vi.waitFor(() =>
    expect(reader.partners.followReader).toHaveBeenCalledExactlyOnceWith(reader.book.id),
  );
  // This step must be neither sent nor announced again, as the story played here is out of date
  // until it is opened anew.
  await moveTo(memory, 'hill', 3);
  await open(memory, 1);
  expect(where(memory)).toEqual(['elsewhere', 2, 0]);
  // The place that a story opens by may have been asked for before this.
  await moveTo(otherPhone, 'further', 3);
  await otherPhone.saveMissedPlace();
  // Finds out without a write that the other phone has moved on, which sends the reader after it a
  // second time.
  await memory.currentPlay!.thread.confirmPlace();
  expect(reader.partners.followReader).toHaveBeenCalledTimes(2);
  await open(memory, 1);
  expect(where(memory)).toEqual(['further', 3, 0]);
  await moveTo(memory, 'hill', 4);
  await memory.saveMissedPlace();
  expect(saves().at(-1)?.body).toMatchObject({ stepIndex: 4 });
});

it('tries again soon, however often the reader has tapped while the line was gone', async () => {
  const memory = reader.open();
  await open(memory, 1);
  servers.rehearsal.expect({ path: '/save', status: 500, times: 6 });
  for (let step = 1; step <= 6; step++) {
    await moveTo(memory, 'hill', step);
    // Waiting for each attempt makes six separate failures. Otherwise a newer step could replace
    // one not yet sent, and some refusals would be left over.
    await vi.waitFor(() => expect(saves()).toHaveLength(step));
  }
  // The seventh attempt comes without a tap. A delay that kept growing with each failed tap could
  // miss these 4 s.
  await vi.waitFor(() => expect(saves().at(-1)?.status).toBe(200), 4000);
});

it('keeps an unsent end from another account on the same phone', async () => {
  await endUnsaved();
  servers.rehearsal.reset();
  const other = await sampleReader(servers.address, 'noor');
  // Both accounts now share one store, as on one phone. The other reader must leave the end alone,
  // and its owner must still find it: the two saves are the choice and the end.
  other.partners.store = reader.partners.store;
  await other.open().saveMissedPlace();
  await reader.open().saveMissedPlace();
  expect(saves().map(({ status }) => status)).toEqual([200, 200]);
});

it('asks once for the threads and the variables of a book that is opened', async () => {
  const memory = reader.open();
  // This lookup leaves its threads to the opening that follows within `THREADS_FRESH_MS`. That
  // makes one request for the threads and one for the variables.
  await memory.getCurrentEpisodeForBook(reader.book.id);
  await open(memory, 1);
  const asked = servers.rehearsal.requests.filter(({ path }) => path.endsWith(reader.book.id));
  expect(asked).toHaveLength(2);
});

it('asks again for the book’s memories, and plays no story without them', async () => {
  const memory = reader.open();
  await open(memory, 1);
  await add(memory, 5);
  await moveTo(memory, 'hill', 1);
  const refusal = { path: `/getStoryVariables/${reader.book.id}`, status: 503 };
  // One refusal is made good by a second request, so this opening succeeds and 5 goes on to 6. Two
  // in a row, below, make the opening fail instead of starting without the memories.
  servers.rehearsal.expect(refusal);
  await open(memory, 1);
  await add(memory, 1);
  await moveTo(memory, 'hill', 2);
  servers.rehearsal.expect({ ...refusal, times: 2 });
  await expect(open(memory, 1)).rejects.toMatchObject({ status: 503 });
  await open(memory, 1);
  expect(where(memory)).toEqual(['hill', 2, 6]);
});

it('ends in the reset’s state, however slow the saves before it were', async () => {
  const memory = reader.open();
  const thread = await open(memory, 1);
  await moveTo(memory, 'intro', 0, true);
  await add(memory, 4);
  // If the reset overtook these slow saves, they would land after it and put the reader back on
  // `hill` with a count of 4.
  servers.rehearsal.expect({ path: '/save', stall: 150, times: 2 });
  await moveTo(memory, 'hill', 1, true);
  await moveTo(memory, 'hill', 2);
  await memory.resetThreadToEpisode(thread, reader.book.id, reader.book.chapters[0]!.id);
  // The reset leaves the memory in play as it was; only the next opening takes over the new state.
  expect(where(memory)).toEqual(['hill', 2, 4]);
  await open(memory, 1);
  expect(where(memory)).toEqual(['intro', 0, 0]);
});

it('goes back to a choice, and tells when the server refuses', async () => {
  const memory = reader.open();
  const thread = await open(memory, 1);
  await add(memory, 1);
  await moveTo(memory, 'choice', 0, true);
  await add(memory, 1);
  await moveTo(memory, 'hill', 2);
  // This choice was saved with a count of 1, before the second `add`. Going back must restore that
  // 1, while a refused reset leaves the 2.
  const point = (await memory.getThreadForEpisode(thread, reader.book.chapters[0]!.id))[0]!;
  servers.rehearsal.expect({ path: '/reset', status: 500 });
  await expect(memory.resetThreadToSavePoint(thread, point)).rejects.toMatchObject({ status: 500 });
  await open(memory, 1);
  expect(where(memory)).toEqual(['hill', 2, 2]);
  await memory.resetThreadToSavePoint(thread, point);
  await open(memory, 1);
  expect(where(memory)).toEqual(['choice', 0, 1]);
  // The beginning is offered too when the engine has listed none.
  await thread.resetTo({ ...point, branchName: 'intro', id: undefined });
  await open(memory, 1);
  expect(where(memory)).toEqual(['intro', 0, 0]);
});

it('goes back to a choice of a replay for fun', async () => {
  reader.partners.flags.get.mockResolvedValue('local' as never);
  const memory = reader.open();
  const thread = await open(memory, 1, FunMode);
  await moveTo(memory, 'intro', 1);
  await add(memory, 1);
  await moveTo(memory, 'choice', 0, true);
  await add(memory, 1);
  const points = await memory.getThreadForEpisode(thread, reader.book.chapters[0]!.id);
  // The second round shows that a reset doesn't use the point up. The choice comes second in this
  // list, and was saved with 1, not the 2 reached later.
  for (const _ of ['once', 'and again']) {
    await memory.resetThreadToSavePoint(thread, points[1]!);
    await open(memory, 1, FunMode);
    expect(where(memory)).toEqual(['choice', 0, 1]);
  }
});

it('leaves with a notice rather than begin a second main thread beside one that can’t be read', async () => {
  const memory = reader.open();
  await open(memory, 1);
  const path = `/threads/book/${reader.book.id}`;
  // An opening keeps no threads for the next one, so the second `open` asks the engine and meets
  // the 500. Taking that for an empty list would create another main thread.
  servers.rehearsal.expect({ path, status: 500 });
  await expect(open(memory, 1)).rejects.toThrow('Failed to create thread. Redirecting to main screen');
  expect(reader.partners.leaveWithNotice).toHaveBeenCalledWith('Something went wrong. Please try again!');
  expect(await reader.partners.engine.getThreadsForBook(reader.book.id)).toHaveLength(1);
});

it.each<[string, (memory: Memory) => Promise<unknown>]>([
  [
    'a reader elsewhere who has left the story while its thread was awaited',
    memory => {
      // The opening must be under way before `uninit`, and is returned so that its failure can
      // still be seen.
      const opening = open(memory, 1);
      memory.uninit();
      return opening;
    },
  ],
  [
    'a host out of their room whose story can’t start',
    memory => memory.checkoutForHosting(reader.book.id, reader.book.chapters[0]!.id),
  ],
])('doesn’t send %s', async (_, checkOut) => {
  const memory = reader.open();
  servers.rehearsal.expect({ path: `/threads/book/${reader.book.id}`, status: 500 });
  await expect(checkOut(memory)).rejects.toThrow('Failed to create thread');
  expect(reader.partners.leaveWithNotice).not.toHaveBeenCalled();
});

it('gives a reset 15 s with all that it waits for, and doesn’t send it afterwards', async () => {
  const memory = reader.open();
  const thread = await open(memory, 2);
  const { engine } = reader.partners;
  const after =
    <Value>(ms: number, value: Value) =>
    () =>
      sleep(ms).then(() => value);
  vi.useFakeTimers();
  onTestFinished(() => void vi.useRealTimers());
  const start = { branchName: 'intro', stepIndex: 0, state: {} };
  // The save takes 9 s and the list 7 s. Each fits into 15 s, but one after the other they need
  // 16, so the limit has to span the whole reset rather than begin anew with each request.
  vi.spyOn(engine, 'updateSavePoint').mockImplementation(after(9000, {} as never));
  vi.spyOn(engine, 'getSavePointsForEpisode').mockImplementation(
    after(7000, { savePoints: [start] } as never),
  );
  const reset = vi.spyOn(engine, 'resetThreadToEpisode');
  const failed = vi.fn();
  await moveTo(memory, 'hill', 1);
  memory.resetThreadToEpisode(thread, reader.book.id, reader.book.chapters[1]!.id).catch(failed);
  await vi.advanceTimersByTimeAsync(15_000);
  expect(failed).toHaveBeenCalled();
  // The list arrives at 16 s, when the caller has already heard of the failure. A reset sent then
  // would move the thread unexpectedly.
  await vi.advanceTimersByTimeAsync(15_000);
  expect(reset).not.toHaveBeenCalled();
});

it('takes over a place from the time before threads', async () => {
  const { choiceMemory_getPlaythrough } = reader.partners.server;
  const { counted, chapters, id } = reader.book;
  // `toResponse` takes only the number 1 as complete, so `true` gives `isComplete: false`, and its
  // `||` turns revision 0 into null. The missing step falls back to the default.
  choiceMemory_getPlaythrough.mockResolvedValue({
    playthroughData: { id: 7, branch: 'old', isCompleted: true, revision: 0 },
    variables: [{ id: 1, variable: counted, value: 6 }],
  });
  const memory = reader.open();
  await open(memory, 2);
  // Without progress noted on the device for this episode, the old memories are taken but not the
  // old branch. The entry set next makes `old` count and supplies the previous branch.
  expect(where(memory)).toEqual(['intro', 0, 6]);
  reader.progress.set(chapters[1]!.id, { storyId: id, episodeId: chapters[1]!.id, previousBranch: 'past' });
  await open(memory, 2);
  expect(where(memory)).toEqual(['old', 0, 6]);
  expect(memory.currentPlay).toMatchObject({ isComplete: false, revision: null, previousBranch: 'past' });
});

it('keeps a live session in memory, for the next episode only', async () => {
  const memory = reader.open();
  const thread = await open(memory, 1, MultiplayerHost);
  // The room is sent the thread, and mustn't hear of anything behind it.
  expect(Object.keys(JSON.parse(JSON.stringify(thread))).sort()).toEqual([
    'bookId',
    'currentEpisodeId',
    'id',
    'isNew',
    'mode',
    'status',
    'threadDefinition',
  ]);
  await add(memory, 8);
  await moveTo(memory, 'hill', 3, true);
  await memory.recordEpisodeCompletion('end', 9, 7, 'hill');
  await open(memory, 2, Multiplayer);
  expect(where(memory)).toEqual(['intro', 0, 8]);
  expect(saves()).toEqual([]);
  expect(reader.partners.analytics.logEvent).toHaveBeenCalledTimes(2);
  // The first opening has used up what was carried over, so the same episode doesn't get the 8
  // again.
  await open(memory, 2, Multiplayer);
  expect(where(memory)).not.toEqual(['intro', 0, 8]);
});

it('begins a replay without what the replay before it has left', async () => {
  const memory = reader.open();
  await open(memory, 1);
  await open(memory, 1, FunMode);
  await add(memory, 8);
  // The completion is still running when the local save points are cleared. Whatever it writes
  // afterwards must not survive, or the next replay would begin with 8.
  const ended = memory.recordEpisodeCompletion('end', 9, 7, 'hill');
  memory.clearLocalSavePointRepository();
  await ended;
  await open(memory, 1, FunMode);
  expect(where(memory)).toEqual(['intro', 0, 0]);
});
