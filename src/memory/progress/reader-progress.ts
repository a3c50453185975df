import type { BookProgress } from '../../../contracts/engine/threads';
import type { EpisodeId } from '../../../contracts/story-content';
import type { EpisodeRecord } from '../memory-partners';
import type { Thread } from './threads';

/** How far a reader has come in a book. */
export interface ThreadUserProgress {
  /** Where the main thread stands. */
  currentEpisodeId: EpisodeId | null;
  /** Its place in the given list, from 0; -1 when the list doesn't hold it. */
  currentEpisodeIndex: number;
  isCurrentEpisodeComplete: boolean;
  availableEpisodes: EpisodeId[];
  /** Fun mode reads from this thread. */
  furthestThreadId: number | null;
  thread: Thread;
}

/** The engine's `status` of a thread whose current episode is complete. */
export const COMPLETE = 1;

/** The one with the highest number; of equal ones the first. */
function furthestOf(ids: readonly EpisodeId[], records: readonly EpisodeRecord[]): EpisodeId | undefined {
  const chapters = new Map(records.map(({ id, chapter }) => [id, chapter]));
  let furthest: EpisodeId | undefined;
  let highest = 0;
  for (const id of ids) {
    const chapter = chapters.get(id) ?? 0;
    if (chapter > highest) [furthest, highest] = [id, chapter];
  }
  return furthest;
}

/** The thread with most save points in the episode; of equal ones the newest. */
function threadFurthestIn(
  episodeId: EpisodeId | undefined,
  counts: BookProgress['threadsWithCounts'],
): number | null {
  if (episodeId === undefined) return null;
  const threads = Object.entries(counts)
    .map(([id, episodes]) => ({ id: Number(id), count: episodes[episodeId] }))
    .filter(({ count }) => count !== undefined)
    .sort((one, other) => other.count! - one.count! || other.id - one.id);
  return threads[0]?.id ?? null;
}

/** Where a reader stands in a book, or null when none of its episodes can be played. */
export function describeProgress(
  thread: Thread,
  { episodes, threadsWithCounts }: BookProgress,
  records: readonly EpisodeRecord[],
): ThreadUserProgress | null {
  const places = new Map(records.map(({ id }, index) => [id, index]));
  const availableEpisodes = episodes.filter(id => places.has(id));
  if (!thread.currentEpisodeId || availableEpisodes.length === 0) return null;
  // The book may have lost the episode since.
  const isDeleted = !places.has(thread.currentEpisodeId);
  const played = Object.keys(threadsWithCounts[thread.id] ?? {});
  const currentEpisodeId = isDeleted ? (furthestOf(played, records) ?? null) : thread.currentEpisodeId;
  return {
    currentEpisodeId,
    currentEpisodeIndex: places.get(currentEpisodeId ?? '') ?? -1,
    isCurrentEpisodeComplete: isDeleted || thread.status === COMPLETE,
    availableEpisodes,
    furthestThreadId: threadFurthestIn(furthestOf(availableEpisodes, records), threadsWithCounts),
    thread,
  };
}
