/*
 * Holds save points in nested maps: by book, then thread name, then episode. `pushSavePoint`
 * appends to an episode's list, the two resets replace or remove lists, and
 * `pullCurrentSavePointForEpisode` reads the first entry of a list or derives a start from the
 * episode stored before. The order of the episodes in a thread's map matters, because its last
 * entry is taken as the episode just read.
 */
import type { BookId, EpisodeId } from '../../../contracts/story-content';
import { log } from '../../core/log';
import type { MemoryPartners } from '../memory-partners';
import { convertMemoriesToServerResponseFormat, toValueMap } from '../variables/memory-values';
import {
  episodeStart,
  type LoadableSavePoint,
  type ReplayPoint,
  type SavePoint,
  toEngineForm,
} from './save-point';
import type { SavePointStore } from './save-point-repository';
import type { Thread } from './threads';

interface KeptSavePoint extends SavePoint {
  /** The reader went back to it: the episode goes on from there. */
  isChosen?: true;
}

/** Save points by episode, in the order in which the episodes were first stored. */
type StoredThread = Map<EpisodeId, KeptSavePoint[]>;

const memoriesOf = (savePoint: SavePoint) =>
  convertMemoriesToServerResponseFormat(toValueMap(savePoint.memorySnapshot));

/** Keeps the progress of one play session, for threads that the engine never sees. */
export class InMemorySavePointRepository implements SavePointStore {
  /**
   * Nothing here is written to storage, so the progress lasts as long as this object or until
   * `clear`.
   */
  private readonly books = new Map<BookId, Map<string, StoredThread>>();

  constructor(private readonly partners: Pick<MemoryPartners, 'analytics' | 'catalogue'>) {}

  clear() {
    this.books.clear();
  }

  async pullCurrentSavePointForEpisode(
    { threadDefinition: { name } }: Thread,
    bookId: BookId,
    episodeId: EpisodeId,
  ): Promise<LoadableSavePoint> {
    const thread = this.books.get(bookId)?.get(name);
    if (!thread) log.warn(`[SAVE] Nothing is kept of the thread ${name} in ${bookId}.`);
    // The first entry, not the latest: it holds the earliest memories kept for the episode, or the
    // chosen point after a reset.
    const [first] = thread?.get(episodeId) ?? [];
    if (first) {
      const { isChosen, ...savePoint } = { ...first, memorySnapshot: memoriesOf(first) };
      // A chosen point is continued at its own branch and step. Any other is turned into the
      // episode's beginning with that entry's memories, so an episode left halfway starts over.
      // `isChosen` is taken off first and doesn't reach the caller.
      return isChosen ? savePoint : episodeStart(savePoint);
    }
    const savePoint = thread && (await this.continueWith(thread, bookId, episodeId));
    if (!savePoint) throw new Error('Cannot start an episode without completing previous episode');
    return savePoint;
  }

  async pushSavePoint({ threadDefinition: { name } }: Thread, savePoint: SavePoint) {
    this.report(savePoint);
    const threads = this.books.get(savePoint.bookId) ?? new Map<string, StoredThread>();
    const thread = threads.get(name) ?? new Map<EpisodeId, SavePoint[]>();
    const episode = thread.get(savePoint.episodeId) ?? [];
    // `Map.set` returns the map, which lets one line link all three levels. Setting a key that
    // exists keeps its position, so returning to an earlier episode doesn't make it the last one.
    // The list is linked before the push below, which still reaches it because it is the same
    // array.
    this.books.set(savePoint.bookId, threads.set(name, thread.set(savePoint.episodeId, episode)));
    episode.push(savePoint);
  }

  /**
   * The chosen point replaces everything kept of the episode and so becomes its first entry, the
   * one that the next pull reads. Later episodes stay. If the book or the thread has nothing kept
   * yet, nothing is stored.
   */
  async resetThreadTo({ threadDefinition: { name } }: Thread, point: ReplayPoint) {
    const { bookId, episodeId } = point;
    this.books
      .get(bookId)
      ?.get(name)
      ?.set(episodeId, [
        {
          bookId,
          episodeId,
          episodeRevision: point.revision,
          previousBranch: point.prevBranchName,
          branch: point.branchName,
          step: point.stepIndex,
          memorySnapshot: point.state,
          isEpisodeComplete: point.isFinal,
          isChosen: true,
        },
      ]);
  }

  async resetThreadToEpisode({ threadDefinition: { name } }: Thread, bookId: BookId, episodeId: EpisodeId) {
    const order = await this.orderOfEpisodes(bookId);
    const position = order.indexOf(episodeId);
    // Resetting to the second of three episodes drops the second and third and keeps the first,
    // whose ending can then lead into the second again. An episode that isn't in the list is
    // dropped alone.
    const dropped = position < 0 ? [episodeId] : order.slice(position);
    const thread = this.books.get(bookId)?.get(name);
    for (const id of dropped) thread?.delete(id);
  }

  async pullThreadForEpisode({ bookId, threadDefinition: { name } }: Thread, episodeId: EpisodeId) {
    const savePoints = this.books.get(bookId)?.get(name)?.get(episodeId);
    if (!savePoints) log.error(`[SAVE] Nothing is kept of ${episodeId} on the thread ${name}.`);
    return (savePoints ?? []).map(toEngineForm);
  }

  /** The next episode starts with what the one before it has left. */
  private async continueWith(thread: StoredThread, bookId: BookId, episodeId: EpisodeId) {
    const episodes = (await this.partners.catalogue.getEpisodeList(bookId))?.episodes ?? [];
    // The last entry of the map is the episode stored most recently for the first time; an empty
    // thread gives neither id nor list.
    const [previousId, stored] = [...thread].at(-1) ?? [];
    const position = episodes.findIndex(({ id }) => id === episodeId);
    const last = stored?.at(-1);
    const isNext = position >= 0 && position === episodes.findIndex(({ id }) => id === previousId) + 1;
    // Only the direct successor of a completed episode may start: with the previous one at index
    // 1, the wanted one must be at index 2. Otherwise the caller throws.
    if (!isNext || !last?.isEpisodeComplete) return undefined;
    const episodeRevision = episodes[position]?.version ?? null;
    return episodeStart({ bookId, episodeId, episodeRevision, memorySnapshot: memoriesOf(last) });
  }

  private async orderOfEpisodes(bookId: BookId) {
    return ((await this.partners.catalogue.getEpisodeList(bookId))?.episodes ?? []).map(({ id }) => id);
  }

  private report({ bookId, episodeId, episodeRevision, branch, step }: SavePoint) {
    try {
      this.partners.analytics.logEvent(
        'local_playthrough',
        { story_key: episodeId, branch, step },
        { story_uuid: bookId, story_revision: episodeRevision },
      );
    } catch {
      // A lost event must not cost the place.
    }
  }
}
