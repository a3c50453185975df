/*
 * Sends each call to one of two stores, mostly by whether the thread is the main one. Questions
 * about a whole book go to the remote store whatever the thread. The local store holds places for
 * one book at a time and is emptied when a save point of another book is pulled.
 */
import type { BookId, EpisodeId } from '../../../contracts/story-content';
import { FUN_MODE_SAVE_POINTS } from '../../config/flags';
import { StatsigVariables } from '../../config/statsig-variables';
import { log } from '../../core/log';
import type { EpisodeRecord, MemoryPartners } from '../memory-partners';
import type { ReplayPoint, SavePoint } from './save-point';
import type { ISavePointRepository, ListingRules, SavePointStore } from './save-point-repository';
import type { Thread, ThreadDefinition } from './threads';

/** The main thread lives on the engine, the others in memory; what concerns a whole book is the engine's. */
export class ThreadAwareSavePointRepository implements ISavePointRepository {
  /**
   * The book of the latest pull. It is undefined at first, so the first pull empties the local
   * store too.
   */
  private bookId: BookId | undefined;

  constructor(
    private readonly remote: ISavePointRepository,
    private readonly local: SavePointStore & { clear(): void },
    private readonly flags: MemoryPartners['flags'],
  ) {}

  async pullCurrentSavePointForEpisode(thread: Thread, bookId: BookId, episodeId: EpisodeId) {
    // This runs for main threads as well. Pulling from book A, again from A and then from B
    // empties the store at the first and third pull, so places of A can't turn up in B.
    if (bookId !== this.bookId) this.local.clear();
    this.bookId = bookId;
    if (!thread.threadDefinition.isMain) {
      try {
        // The `await` is needed: without it a rejected promise would leave the method without
        // passing through the `catch`, and the remote store would not be tried.
        return await this.local.pullCurrentSavePointForEpisode(thread, bookId, episodeId);
      } catch (error) {
        log.warn('Failed to pull local save point for episode. Using remote instead.', error);
      }
    }
    // For a thread other than the main one this is the fallback. A failure here reaches the
    // caller.
    return this.remote.pullCurrentSavePointForEpisode(thread, bookId, episodeId);
  }

  pushSavePoint(thread: Thread, savePoint: SavePoint, isSavePoint?: boolean) {
    return this.storeOf(thread).pushSavePoint(thread, savePoint, isSavePoint);
  }

  resetThreadToEpisode(thread: Thread, bookId: BookId, episodeId: EpisodeId, wanted?: AbortSignal) {
    return this.storeOf(thread).resetThreadToEpisode(thread, bookId, episodeId, wanted);
  }

  resetThreadTo(thread: Thread, savePoint: ReplayPoint) {
    return this.storeOf(thread).resetThreadTo(thread, savePoint);
  }

  async pullThreadForEpisode(thread: Thread, episodeId: EpisodeId, rules?: ListingRules) {
    // The flag is asked for only when the thread isn't the main one. Any value other than 'local'
    // leads to the remote listing. Pushes and resets don't look at the flag, since `storeOf` goes
    // by the thread alone.
    const isLocal = !thread.threadDefinition.isMain && (await this.funModeSavePoints()) === 'local';
    return (isLocal ? this.local : this.remote).pullThreadForEpisode(thread, episodeId, rules);
  }

  getAvailableEpisodes(bookId: BookId, episodes: readonly EpisodeRecord[]) {
    return this.remote.getAvailableEpisodes(bookId, episodes);
  }

  getCurrentEpisodeForBook(bookId: BookId) {
    return this.remote.getCurrentEpisodeForBook(bookId);
  }

  pullThreadForBook(definition: ThreadDefinition, bookId: BookId, threadId?: number | null) {
    return this.remote.pullThreadForBook(definition, bookId, threadId);
  }

  clearLocalSavePointRepository() {
    this.local.clear();
  }

  private storeOf({ threadDefinition }: Thread): SavePointStore {
    return threadDefinition.isMain ? this.remote : this.local;
  }

  private async funModeSavePoints() {
    // A flag that can't be read and one without a value both end in the configured default, so a
    // listing doesn't fail because of the flag.
    return (
      (await this.flags.get(StatsigVariables.FunModeSavePoints).catch(() => undefined)) ??
      FUN_MODE_SAVE_POINTS
    );
  }
}
