import type { BookId, EpisodeId } from '../../../contracts/story-content';
import { log } from '../../core/log';
import { AsyncFunctionQueue } from '../../core/timing/async-function-queue';
import type { EpisodeRecord } from '../memory-partners';
import type { ReplayPoint, SavePoint } from './save-point';
import type { ISavePointRepository } from './save-point-repository';
import type { ThreadAwareSavePointRepository } from './thread-aware-save-point-repository';
import type { Thread, ThreadDefinition } from './threads';

const COMPLETION_LIMIT = 10_000;

/**
 * Lets the story push a place at every step without waiting, while the places are written one at a time and
 * in order. Resets and questions about the main thread come after all writes before them.
 */
export class SingleWriteQueueSaveRepository implements ISavePointRepository {
  private readonly queue = new AsyncFunctionQueue();
  /** The newest place of each main thread, by the thread's id. */
  private readonly newest = new Map<number, SavePoint>();
  /** Writes the main thread's newest place once more; there while that hasn't succeeded. */
  private unwritten: (() => Promise<void>) | undefined;
  /** Ends with the writes and resets so far, for all who ask before the next one. */
  private settling: Promise<void> | undefined;

  constructor(
    private readonly repository: ISavePointRepository &
      Pick<ThreadAwareSavePointRepository, 'clearLocalSavePointRepository'>,
  ) {}

  /** Resolves at once; a failure is only logged. */
  async pushSavePoint(thread: Thread, savePoint: SavePoint, isSavePoint?: boolean) {
    this.write(thread, savePoint, isSavePoint).catch(() => {});
  }

  /** Resolves when the place has been written, or goes on without knowing after ten seconds. */
  async pushAndWait(thread: Thread, savePoint: SavePoint) {
    let timer: ReturnType<typeof setTimeout> | undefined;
    const limit = new Promise<void>(resolve => {
      timer = setTimeout(() => {
        log.warn('[SAVE] The end of the episode is still being saved.');
        resolve();
      }, COMPLETION_LIMIT);
    });
    const written = this.write(thread, savePoint);
    await Promise.race([written, limit]).finally(() => clearTimeout(timer));
  }

  async pullCurrentSavePointForEpisode(thread: Thread, bookId: BookId, episodeId: EpisodeId) {
    if (thread.threadDefinition.isMain) await this.whenWritten();
    return this.repository.pullCurrentSavePointForEpisode(thread, bookId, episodeId);
  }

  async pullThreadForEpisode(thread: Thread, episodeId: EpisodeId) {
    if (thread.threadDefinition.isMain) await this.whenWritten();
    return this.repository.pullThreadForEpisode(thread, episodeId);
  }

  async getAvailableEpisodes(bookId: BookId, episodes: readonly EpisodeRecord[]) {
    await this.whenWritten();
    return this.repository.getAvailableEpisodes(bookId, episodes);
  }

  async getCurrentEpisodeForBook(bookId: BookId) {
    await this.whenWritten();
    return this.repository.getCurrentEpisodeForBook(bookId);
  }

  async pullThreadForBook(definition: ThreadDefinition, bookId: BookId, threadId?: number | null) {
    if (definition.isMain) await this.whenWritten();
    return this.repository.pullThreadForBook(definition, bookId, threadId);
  }

  resetThreadToEpisode(thread: Thread, bookId: BookId, episodeId: EpisodeId) {
    return this.reset(thread, () => this.repository.resetThreadToEpisode(thread, bookId, episodeId));
  }

  resetThreadTo(thread: Thread, savePoint: ReplayPoint) {
    return this.reset(thread, () => this.repository.resetThreadTo(thread, savePoint));
  }

  clearLocalSavePointRepository() {
    this.repository.clearLocalSavePointRepository();
  }

  private write(thread: Thread, savePoint: SavePoint, isSavePoint = false) {
    const push = () => this.repository.pushSavePoint(thread, savePoint, isSavePoint);
    // It stays on the device, and whoever leaves the story clears it at once: a later write would outlive that.
    if (!thread.threadDefinition.isMain) return push();
    this.newest.set(thread.id, savePoint);
    return this.inTurn(async () => {
      // On a slow line the reader is ahead of the writes. Where he has only passed needs no request of its own.
      const isPassed = this.newest.get(thread.id) !== savePoint;
      if (isPassed && !isSavePoint && !savePoint.isEpisodeComplete) return;
      this.unwritten = push;
      await push();
      this.unwritten = undefined;
    });
  }

  /** Resolves after the writes so far. The newest place is written once more if the server hasn't got it. */
  whenWritten(): Promise<void> {
    const settling =
      this.settling ??
      this.inTurn(() => this.writeAgain()).finally(() => {
        if (this.settling === settling) this.settling = undefined;
      });
    this.settling = settling;
    return settling;
  }

  /** A newest place that was lost is tried again: without an episode's end the next one has no memories. */
  private async writeAgain() {
    try {
      await this.unwritten?.();
      this.unwritten = undefined;
    } catch (error) {
      log.error('[SAVE] The latest place could not be saved.', error);
    }
  }

  private reset({ threadDefinition }: Thread, change: () => Promise<void>) {
    return this.inTurn(async () => {
      await this.writeAgain();
      await change();
      // It would undo the reset.
      if (threadDefinition.isMain) this.unwritten = undefined;
    });
  }

  private inTurn<Result>(job: () => Promise<Result>): Promise<Result> {
    this.settling = undefined;
    return new Promise((resolve, reject) => {
      this.queue.enqueue(() => {
        const running = job();
        running.then(resolve, reject);
        return running;
      });
    });
  }
}
