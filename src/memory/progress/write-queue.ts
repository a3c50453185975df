import { REQUEST_PATIENCE } from '../../config/timers';
import { log } from '../../core/log';
import { AsyncFunctionQueue } from '../../core/timing/async-function-queue';
import { retryPause } from '../../core/timing/retry-pause';
import { addTimeout, withPatience } from '../../core/timing/waits';
import { ServerError } from '../../net/server-error';
import type { UnsentPlace, UnsentPlaces } from './unsent-places';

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

/**
 * Writes the places of main threads one at a time and in order, so that the story needn't wait for them. What fails
 * stays on the device and is tried again, whatever screen shows. Resets and questions about main threads come after
 * the writes before them.
 */
export class WriteQueue {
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
    private readonly unsent: UnsentPlaces,
    /** Hears of a thread that has turned out to be overtaken. */
    private readonly onOvertaken: (threadId: number) => void,
  ) {}

  /** Resolves when the place has been written, or goes on without knowing after ten seconds. */
  push(threadId: number, place: UnsentPlace): Promise<void> {
    if (this.overtaken.has(threadId)) return Promise.resolve();
    const now = Date.now();
    if (now - (this.usedAt.get(threadId) ?? now) > QUIET_MS) this.doubtful.add(threadId);
    this.usedAt.set(threadId, now);
    this.unsent.add(threadId, place);
    this.justRead.add(threadId);
    return withPatience(this.writeInTurn(threadId), WRITING_LIMIT);
  }

  /** The reader plays the thread from its place, which may have been asked for a while ago. */
  open(threadId: number, isNew = false) {
    this.usedAt.set(threadId, Date.now());
    // Nobody has moved a thread that is new.
    if (isNew) this.doubtful.delete(threadId);
    else this.doubtful.add(threadId);
    this.overtaken.delete(threadId);
  }

  /** Looks whether the thread that has just been opened was moved elsewhere meanwhile. */
  confirmPlace(threadId: number) {
    return this.inTurn(async () => {
      if (!this.doubtful.has(threadId)) return;
      const hasMoved = await this.unsent.hasMoved(threadId);
      this.doubtful.delete(threadId);
      if (!hasMoved) return;
      this.unsent.drop(threadId);
      this.giveWay(threadId);
    });
  }

  /** Sends what the engine hasn't got yet, and resolves when that has been tried. */
  async sendUnsent() {
    await Promise.allSettled(this.unsent.threadIds.map(id => this.writeInTurn(id)));
  }

  async beforeReading() {
    if (this.isStalled) return;
    await addTimeout(this.sendUnsent(), READING_LIMIT).catch(() => {
      this.isStalled = true;
    });
  }

  /** One time limit covers the writes before a reset and the reset. One that was reported as failed doesn't go out later. */
  async reset(threadId: number, change: (wanted: AbortSignal) => Promise<unknown>) {
    const waiting = new AbortController();
    const { signal } = waiting;
    const resetting = addTimeout(this.sendUnsent(), WRITING_LIMIT).then(() =>
      this.inTurn(async () => {
        signal.throwIfAborted();
        await change(signal);
        // Unsent places would undo the reset, unless the reader has read on from the old place since.
        if (!signal.aborted) this.unsent.drop(threadId);
      }),
    );
    await addTimeout(resetting, REQUEST_PATIENCE).finally(() => waiting.abort());
  }

  private writeInTurn(threadId: number): Promise<void> {
    const writing =
      this.waiting.get(threadId) ??
      this.inTurn(async () => {
        this.waiting.delete(threadId);
        try {
          await this.write(threadId);
          this.failures = 0;
        } catch (error) {
          this.planRetry();
          throw error;
        } finally {
          this.isStalled = false;
        }
      });
    this.waiting.set(threadId, writing);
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

  private async write(threadId: number) {
    const { unsent } = this;
    const isLate = !this.justRead.delete(threadId);
    if ((isLate || this.doubtful.has(threadId)) && unsent.of(threadId).length > 0) {
      await unsent.readResumePoint(threadId).catch(error => {
        if (!isFinalRefusal(error)) throw error;
        unsent.drop(threadId);
      });
      this.doubtful.delete(threadId);
      if (unsent.of(threadId).length === 0) this.giveWay(threadId);
    }
    for (let place = unsent.of(threadId)[0]; place; place = unsent.of(threadId)[0]) {
      try {
        await unsent.send(threadId, place);
      } catch (error) {
        if (!isFinalRefusal(error)) throw error;
        log.error('[SAVE] The engine has refused a place for good.', error);
        unsent.drop(threadId, place);
        if (place.savePoint.isEpisodeComplete) throw error;
      }
    }
  }

  private giveWay(threadId: number) {
    this.overtaken.add(threadId);
    this.onOvertaken(threadId);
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
