import type { EngineThread } from '../../../contracts/engine/threads';
import type { BookId, EpisodeId } from '../../../contracts/story-content';
import { REQUEST_PATIENCE } from '../../config/timers';
import { sameId } from '../../core/data/same-id';
import { log } from '../../core/log';
import { AsyncFunctionQueue } from '../../core/timing/async-function-queue';
import { retryPause } from '../../core/timing/retry-pause';
import { addTimeout } from '../../core/timing/waits';
import { ServerError } from '../../net/server-error';
import type { EpisodeRecord } from '../memory-partners';
import type { ReplayPoint, SavePoint } from './save-point';
import type { ISavePointRepository, ListingRules } from './save-point-repository';
import type { ThreadAwareSavePointRepository } from './thread-aware-save-point-repository';
import { AvailableThreads, type Thread, type ThreadDefinition } from './threads';
import type { UnsentPlaces } from './unsent-places';

/** An episode's end and a reset wait this long for the writes before them. */
const WRITING_LIMIT = 10_000;
/** A question waits this long for the writes before it; its answer takes unsent places into account anyway. */
const READING_LIMIT = 3000;
/** Whoever pauses for so long may have read on with another phone. */
const QUIET_MS = 15_000;
/** The engine will never take this place, or doesn't know the thread. */
const FINAL_REFUSALS = [400, 404, 413, 422];

const isFinalRefusal = (error: unknown) =>
  error instanceof ServerError && FINAL_REFUSALS.includes(error.status);

/** Settles as the promise does, or resolves when the time is over. */
function atMost(ms: number, promise: Promise<void>) {
  let timer: ReturnType<typeof setTimeout>;
  const limit = new Promise<void>(resolve => {
    timer = setTimeout(resolve, ms);
  });
  return Promise.race([promise, limit]).finally(() => clearTimeout(timer));
}

/**
 * Lets the story push a place at every step without waiting, while the places are written one at a time and in
 * order. What fails stays on the device and is tried again, whatever screen shows. Resets and questions about the
 * main thread come after the writes before them.
 */
export class SingleWriteQueueSaveRepository implements ISavePointRepository {
  private readonly queue = new AsyncFunctionQueue();
  /** The write of each thread that waits for its turn; it will take along all places pushed until then. */
  private readonly waiting = new Map<number, Promise<void>>();
  /** The threads that the reader has moved since their last write began: they needn't give way to another phone. */
  private readonly justRead = new Set<number>();
  /** When each thread was last asked for or moved on this device. */
  private readonly usedAt = new Map<number, number>();
  /** These may have been moved elsewhere since: the engine is asked before their next write. */
  private readonly doubtful = new Set<number>();
  /** These were moved elsewhere: the play on this device is old, until the thread is opened anew. */
  private readonly overtaken = new Set<number>();
  private failures = 0;
  private isRetryPlanned = false;
  /** A question has given up on the running write; those that follow it don't wait again. */
  private isStalled = false;

  constructor(
    private readonly repository: ISavePointRepository &
      Pick<ThreadAwareSavePointRepository, 'clearLocalSavePointRepository'>,
    private readonly unsent: UnsentPlaces,
    /** Hears of a main thread that has turned out to be overtaken. */
    private readonly onOvertaken: (threadId: number) => void,
  ) {}

  /** Resolves at once; a failure is only logged. */
  async pushSavePoint(thread: Thread, savePoint: SavePoint, isSavePoint?: boolean) {
    this.push(thread, savePoint, isSavePoint).catch(() => {});
  }

  /** Resolves when the place has been written, or goes on without knowing after ten seconds. */
  pushAndWait(thread: Thread, savePoint: SavePoint) {
    return atMost(WRITING_LIMIT, this.push(thread, savePoint));
  }

  async pullCurrentSavePointForEpisode(thread: Thread, bookId: BookId, episodeId: EpisodeId) {
    if (!thread.threadDefinition.isMain)
      return this.repository.pullCurrentSavePointForEpisode(thread, bookId, episodeId);
    await this.beforeReading();
    const savePoint = await this.repository.pullCurrentSavePointForEpisode(thread, bookId, episodeId);
    this.usedAt.set(thread.id, Date.now());
    // The place may have been asked for a while ago. Nobody has moved a thread that is new.
    if (thread.isNew) this.doubtful.delete(thread.id);
    else this.doubtful.add(thread.id);
    this.overtaken.delete(thread.id);
    return savePoint;
  }

  /** Looks whether the thread that has just been opened was moved elsewhere meanwhile. */
  confirmPlace({ id, threadDefinition }: Thread) {
    if (!threadDefinition.isMain) return Promise.resolve();
    return this.inTurn(async () => {
      if (!this.doubtful.has(id)) return;
      const hasMoved = await this.unsent.hasMoved(id);
      this.doubtful.delete(id);
      if (!hasMoved) return;
      this.unsent.drop(id);
      this.giveWay(id);
    });
  }

  async pullThreadForEpisode(thread: Thread, episodeId: EpisodeId, rules?: ListingRules) {
    if (thread.threadDefinition.isMain) await this.beforeReading();
    return this.repository.pullThreadForEpisode(thread, episodeId, rules);
  }

  getAvailableEpisodes(bookId: BookId, episodes: readonly EpisodeRecord[]) {
    const progress = this.beforeReading().then(() => this.repository.getAvailableEpisodes(bookId, episodes));
    return addTimeout(progress, REQUEST_PATIENCE);
  }

  async getCurrentEpisodeForBook(bookId: BookId) {
    await this.beforeReading();
    return this.repository.getCurrentEpisodeForBook(bookId);
  }

  async pullThreadForBook(definition: ThreadDefinition, bookId: BookId, threadId?: number | null) {
    if (definition.isMain) await this.beforeReading();
    return this.repository.pullThreadForBook(definition, bookId, threadId);
  }

  resetThreadToEpisode(thread: Thread, bookId: BookId, episodeId: EpisodeId) {
    return this.reset(thread, async wanted => {
      // The episode starts with the memories of the ending before it, which the engine must have.
      const lacksEnding = this.unsent
        .of(thread.id)
        .some(({ savePoint }) => savePoint.isEpisodeComplete && !sameId(savePoint.episodeId, episodeId));
      if (lacksEnding && thread.threadDefinition.isMain) throw new Error('[SAVE] An ending is still unsent.');
      await this.repository.resetThreadToEpisode(thread, bookId, episodeId, wanted);
    });
  }

  resetThreadTo(thread: Thread, savePoint: ReplayPoint) {
    return this.reset(thread, () => this.repository.resetThreadTo(thread, savePoint));
  }

  clearLocalSavePointRepository() {
    this.repository.clearLocalSavePointRepository();
  }

  /** Sends what the engine hasn't got yet, and resolves when that has been tried. */
  async sendUnsent() {
    await Promise.allSettled(this.unsent.threads.map(thread => this.writeInTurn(thread)));
  }

  private async beforeReading() {
    if (this.isStalled) return;
    await addTimeout(this.sendUnsent(), READING_LIMIT).catch(() => {
      this.isStalled = true;
    });
  }

  private push(thread: Thread, savePoint: SavePoint, isSavePoint = false) {
    // It stays on the device, and whoever leaves the story clears it at once: a later write would outlive that.
    if (!thread.threadDefinition.isMain) return this.repository.pushSavePoint(thread, savePoint, isSavePoint);
    const { id } = thread;
    if (this.overtaken.has(id)) return Promise.resolve();
    const now = Date.now();
    if (now - (this.usedAt.get(id) ?? now) > QUIET_MS) this.doubtful.add(id);
    this.usedAt.set(id, now);
    this.unsent.add(thread, { savePoint, isSavePoint });
    this.justRead.add(id);
    return this.writeInTurn(thread);
  }

  private writeInTurn(thread: EngineThread): Promise<void> {
    const writing =
      this.waiting.get(thread.id) ??
      this.inTurn(async () => {
        this.waiting.delete(thread.id);
        try {
          await this.write({ ...thread, threadDefinition: AvailableThreads.Main });
          this.failures = 0;
        } catch (error) {
          this.planRetry();
          throw error;
        } finally {
          this.isStalled = false;
        }
      });
    this.waiting.set(thread.id, writing);
    return writing;
  }

  /** The reader's own taps try too; only a planned try that fails makes the next pause longer. */
  private planRetry() {
    if (this.isRetryPlanned) return;
    this.isRetryPlanned = true;
    setTimeout(
      () => {
        this.isRetryPlanned = false;
        void this.sendUnsent();
      },
      retryPause(++this.failures),
    );
  }

  private async write(thread: Thread) {
    const { unsent, repository } = this;
    const { id } = thread;
    const isLate = !this.justRead.delete(id);
    if ((isLate || this.doubtful.has(id)) && unsent.of(id).length > 0) {
      await unsent.readResumePoint(id).catch(error => {
        if (!isFinalRefusal(error)) throw error;
        unsent.drop(id);
      });
      this.doubtful.delete(id);
      if (unsent.of(id).length === 0) this.giveWay(id);
    }
    for (let place = unsent.of(id)[0]; place; place = unsent.of(id)[0]) {
      const { savePoint, isSavePoint } = place;
      try {
        await unsent.send(id, place, () => repository.pushSavePoint(thread, savePoint, isSavePoint));
      } catch (error) {
        if (!isFinalRefusal(error)) throw error;
        log.error('[SAVE] The engine has refused a place for good.', error);
        unsent.drop(id, place);
        if (savePoint.isEpisodeComplete) throw error;
      }
    }
  }

  private giveWay(threadId: number) {
    this.overtaken.add(threadId);
    this.onOvertaken(threadId);
  }

  /** One time limit covers the writes before a reset and the reset. One that was reported as failed doesn't go out later. */
  private async reset(thread: Thread, change: (wanted?: AbortSignal) => Promise<void>) {
    if (!thread.threadDefinition.isMain) return change();
    const waiting = new AbortController();
    const { signal } = waiting;
    const resetting = addTimeout(this.sendUnsent(), WRITING_LIMIT).then(() =>
      this.inTurn(async () => {
        signal.throwIfAborted();
        await change(signal);
        // Unsent places would undo the reset, unless the reader has read on from the old place since.
        if (!signal.aborted) this.unsent.drop(thread.id);
      }),
    );
    await addTimeout(resetting, REQUEST_PATIENCE).finally(() => waiting.abort());
  }

  private inTurn<Result>(job: () => Promise<Result>): Promise<Result> {
    return new Promise((resolve, reject) => {
      this.queue.enqueue(() => {
        const running = job();
        running.then(resolve, reject);
        return running;
      });
    });
  }
}
