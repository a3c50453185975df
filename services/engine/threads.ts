/*
 * Keeps how far an account has read in its books, as threads with one resume point and a list of
 * save points. A save moves the resume point and may add to the list; a reset shortens the list
 * and moves what it cut off to a backup thread. Handlers reach threads through `ownThread` or
 * `ownThreads`, which limit them to the signed-in account, and change the stored objects in place.
 * `moveThreads` serves the case where one account takes over the reading of another.
 */
import { z } from 'zod';
import type {
  EngineSavePoint,
  EngineThread,
  StoredSavePoint,
  ThreadsApi,
} from '../../contracts/engine/threads';
import type { BookId, EpisodeId } from '../../contracts/story-content';
import { signedInAccount } from '../accounts';
import { anyRecord, checked, count, flag, id, text } from '../plumbing/checks';
import { type Call, type Handlers, Refusal } from '../plumbing/framework';
import { type State, table } from '../plumbing/state';

interface StoredThread {
  accountId: string;
  thread: EngineThread;
  /**
   * Where reading goes on. It needn't be in `savePoints`, as an ordinary save sets this alone.
   */
  resumePoint: StoredSavePoint | null;
  /** In the order in which they were reached. */
  savePoints: StoredSavePoint[];
}

/**
 * The mode of which `PUT /v2/threads` reuses an existing thread instead of making another.
 */
const MAIN = 0;
/** What a reset took out of the main thread can still be played for fun. */
const BACKUP = 1;

/**
 * The book's id stands inside `thread`, so it is derived here to let `find` look threads up by
 * account and book.
 */
const threadsOf = table<StoredThread, { bookId: BookId }>('threads', {
  derived: { bookId: ({ thread }) => thread.bookId },
  indexes: [['accountId', 'bookId']],
});

/**
 * The last two fields may be left out and are then stored as null.
 */
const savePoint = {
  episodeId: id,
  state: anyRecord(500_000),
  isFinal: flag,
  isSavePoint: flag,
  branchName: text(),
  stepIndex: z.int(),
  prevBranchName: text().nullable().default(null),
  revision: z.number().nullable().default(null),
};
/**
 * The first shape that fits wins: a body with both fields is a reset to the save point.
 */
const resetTarget = z.union([z.object({ savePointId: count }), z.object({ episodeUuid: id })]);

const ownThreads = (call: Call, bookId: BookId) =>
  threadsOf(call.state).find({ accountId: signedInAccount(call).uuid, bookId });

/**
 * Another account's thread gives the same 404 as one that doesn't exist, so the answer doesn't
 * tell them apart.
 */
function ownThread(call: Call<unknown>): StoredThread {
  const { uuid } = signedInAccount(call);
  const stored = threadsOf(call.state).get(call.params.thread ?? '');
  if (stored?.accountId !== uuid) throw new Refusal(404, { message: 'No such thread' });
  return stored;
}

/**
 * A new thread stands nowhere yet: no episode, no points. `cutOff` fills in the returned object
 * afterwards, so it has to be the stored one.
 */
function createThread(state: State, accountId: string, bookId: BookId, mode: number): StoredThread {
  const id = state.nextId('thread');
  const thread = { id, mode, bookId, currentEpisodeId: null, status: 0 };
  return threadsOf(state).set(id, { accountId, thread, resumePoint: null, savePoints: [] });
}

/**
 * Compares position only; ids, story state and revision may differ. `Boolean` puts 0 and a missing
 * flag on a par.
 */
const isSamePlace = (one: EngineSavePoint, other: EngineSavePoint) =>
  one.episodeId === other.episodeId &&
  one.branchName === other.branchName &&
  one.stepIndex === other.stepIndex &&
  Boolean(one.isFinal) === Boolean(other.isFinal);

/**
 * Episode and status change together: status 1 means that the thread stands at an ending.
 */
function standAt({ thread }: StoredThread, episodeId: EpisodeId, isFinal: boolean) {
  thread.currentEpisodeId = episodeId;
  thread.status = isFinal ? 1 : 0;
}

/** Keeps the first `count` save points; the others go to a thread of their own. */
function cutOff(state: State, stored: StoredThread, count: number): number | null {
  // `splice` shortens the stored list itself and returns the rest: of five points with a count of
  // 3, the last two come out.
  const later = stored.savePoints.splice(count);
  const last = later.at(-1);
  // With nothing cut off there is no backup, and the caller passes the null on as
  // `backupThreadId`.
  if (!last) return null;
  const backup = createThread(state, stored.accountId, stored.thread.bookId, BACKUP);
  backup.savePoints = later;
  // The backup goes on from the furthest point that was cut, and `standAt` brings its episode and
  // status in line with that.
  backup.resumePoint = last;
  standAt(backup, last.episodeId, last.isFinal === 1);
  return backup.thread.id;
}

/** Hands over the books that the other account hasn't begun. Returns the episodes that were read in them. */
export function moveThreads(state: State, fromAccountId: string, toAccountId: string): EpisodeId[] {
  const all = threadsOf(state);
  const existing = all.find({ accountId: toAccountId });
  // A thread without a resume point was only opened, so its book doesn't count as begun and can
  // still be taken over.
  const begun = new Set(existing.filter(({ resumePoint }) => resumePoint).map(({ thread }) => thread.bookId));
  const moved = all.find({ accountId: fromAccountId }).filter(({ thread }) => !begun.has(thread.bookId));
  const books = new Set(moved.map(({ thread }) => thread.bookId));
  // The receiver's unbegun threads make way, or the book would have two main threads. If the
  // receiver has begun A and only opened B, and the giver has both, B moves and replaces the
  // opened one, while A stays with the giver.
  for (const { thread } of existing) if (books.has(thread.bookId)) all.delete(thread.id);
  for (const stored of moved) stored.accountId = toAccountId;
  // The resume point is added because it may be missing from the list; the `Set` below drops
  // repeated episodes.
  const points = moved.flatMap(({ savePoints, resumePoint }) => [
    ...savePoints,
    ...(resumePoint ? [resumePoint] : []),
  ]);
  return [...new Set(points.map(({ episodeId }) => episodeId))];
}

/** Readers' threads. `episodesOf` gives a book's episodes in their order. */
export const threads = (episodesOf: (bookId: BookId) => EpisodeId[]) =>
  ({
    'PUT /v2/threads': checked({ bookId: id, mode: count }, call => {
      const { bookId, mode } = call.body;
      const { uuid } = signedInAccount(call);
      // Asking again for a main thread returns the same one. Any other mode makes a new thread
      // each time.
      const existing = mode === MAIN && ownThreads(call, bookId).find(({ thread }) => thread.mode === MAIN);
      const { thread } = existing || createThread(call.state, uuid, bookId, mode);
      return { data: { thread } };
    }),

    'GET /v2/threads/book/:book': call => ({
      data: { threads: ownThreads(call, call.params.book ?? '').map(({ thread }) => thread) },
    }),

    'GET /v2/threads/book/:book/episodes': call => {
      const bookId = call.params.book ?? '';
      const all = ownThreads(call, bookId);
      const points = all.flatMap(({ savePoints, resumePoint }) =>
        resumePoint ? [...savePoints, resumePoint] : savePoints,
      );
      // An ending in any of the account's threads of this book completes the episode, backups
      // included.
      const completed = new Set(points.flatMap(({ isFinal, episodeId }) => (isFinal ? [episodeId] : [])));
      const reached = new Set(points.map(({ episodeId }) => episodeId));
      const order = episodesOf(bookId);
      // The first episode is open from the start, the others once they were reached or the one
      // before was completed. With order a, b, c and an ending in a, the list is a and b; c waits
      // for an ending of b.
      const open = order.filter(
        (episode, index) => index === 0 || reached.has(episode) || completed.has(order[index - 1] ?? ''),
      );
      const threadsWithCounts: Record<string, Record<EpisodeId, number>> = {};
      for (const { thread, savePoints } of all) {
        const counts: Record<EpisodeId, number> = {};
        // Counts listed save points only; a resume point that isn't listed is left out.
        for (const { episodeId } of savePoints) counts[episodeId] = (counts[episodeId] ?? 0) + 1;
        threadsWithCounts[thread.id] = counts;
      }
      return { data: { bookId, episodes: open, completedEpisodes: [...completed], threadsWithCounts } };
    },

    'GET /v2/threads/:thread/resume': call => {
      const { thread, resumePoint } = ownThread(call);
      return { data: { currentEpisodeId: thread.currentEpisodeId, latestResumePoint: resumePoint } };
    },

    'GET /v2/threads/:thread/episodes/:episode': call => ({
      data: {
        savePoints: ownThread(call).savePoints.filter(({ episodeId }) => episodeId === call.params.episode),
      },
    }),

    'PUT /v2/threads/:thread/save': checked(savePoint, call => {
      const stored = ownThread(call);
      const { isSavePoint, episodeId, state, isFinal, branchName, stepIndex, prevBranchName, revision } =
        call.body;
      const place = { episodeId, state, branchName, stepIndex, prevBranchName, revision };
      const id = call.state.nextId('save point');
      const point: StoredSavePoint = { ...place, id, isFinal: isFinal ? 1 : 0, isFake: 0 };
      // Every save moves the resume point, whether or not it is listed below.
      stored.resumePoint = point;
      standAt(stored, episodeId, point.isFinal === 1);
      // Ends are listed in any case: the next episode looks for them.
      if (!isSavePoint && !isFinal) return { data: { threadId: stored.thread.id, resumeId: id } };
      // If the place is already listed, this comes out shorter than the list. A question then
      // leaves the list as it was, while an ending takes the old one's place and goes to the end.
      const others = stored.savePoints.filter(known => !isSamePlace(known, point));
      // Readers go back to a question as they first met it. The next episode starts with the last ending.
      if (isFinal || others.length === stored.savePoints.length) stored.savePoints = [...others, point];
      return { data: { threadId: stored.thread.id, savePointId: id } };
    }),

    'POST /v2/threads/:thread/reset': checked(resetTarget, call => {
      const stored = ownThread(call);
      const { savePoints, thread } = stored;
      if ('savePointId' in call.body) {
        const { savePointId } = call.body;
        // An unknown id gives -1, and reading index -1 gives undefined, which the check below
        // turns into a 404.
        const index = savePoints.findIndex(({ id }) => id === savePointId);
        const point = savePoints[index];
        if (!point) throw new Refusal(404, { message: 'No such save point' });
        // The chosen point itself stays. With five points and the second one chosen, `index` is 1,
        // two are kept and three go to the backup.
        const backupThreadId = cutOff(call.state, stored, index + 1);
        stored.resumePoint = point;
        standAt(stored, point.episodeId, point.isFinal === 1);
        return { data: { threadId: thread.id, backupThreadId, newSavePoint: point } };
      }
      const { episodeUuid } = call.body;
      // The cut begins at the episode's first save point, so the whole episode and all that was
      // listed after it leave the thread.
      const index = savePoints.findIndex(({ episodeId }) => episodeId === episodeUuid);
      // The -1 of an episode without save points mustn't reach `cutOff`, where `splice(-1)` would
      // take off the last point.
      const backupThreadId = index < 0 ? null : cutOff(call.state, stored, index);
      // What remains last is usually from an earlier episode, or null if nothing remains, while
      // the thread itself already stands at the start of the requested one.
      stored.resumePoint = stored.savePoints.at(-1) ?? null;
      standAt(stored, episodeUuid, false);
      return { data: { threadId: thread.id, backupThreadId, newSavePoint: stored.resumePoint } };
    }),
  }) satisfies Handlers<ThreadsApi>;
