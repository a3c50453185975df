import type { EngineThread } from '../../../contracts/engine/threads';
import type { BookId, EpisodeId } from '../../../contracts/story-content';
import { REQUEST_PATIENCE } from '../../config/timers';
import { log } from '../../core/log';
import { shareRunning } from '../../core/timing/share-running';
import { addTimeout } from '../../core/timing/waits';
import type { EpisodeRecord, MemoryPartners } from '../memory-partners';
import type { MemoryBankFactory } from '../variables/memory-bank-factory';
import { EpisodeStarts } from './episode-starts';
import { MainThread, type MainThreadHome } from './main-thread';
import { PassingProgress, PassingThread, type PassingThreadHome } from './passing-thread';
import { COMPLETE, describeProgress, type ThreadUserProgress } from './reader-progress';
import { AvailableThreads, ProgressUnavailable, type Thread, type ThreadDefinition } from './threads';
import { UnsentPlaces } from './unsent-places';
import { WriteQueue } from './write-queue';

export interface CurrentEpisode {
  currentEpisodeId: EpisodeId | null;
  isCurrentEpisodeComplete: boolean | null;
}

/** The opening of a book asks for its episode and then for its thread: one answer serves both. */
const THREADS_FRESH_MS = 5000;

const findMain = (threads: readonly EngineThread[]) =>
  threads.find(({ mode }) => mode === AvailableThreads.Main.id);

/** Finds the threads of a book, and tells from the main one how far its reader is. */
export class ReaderThreads {
  readonly queue: WriteQueue;
  readonly passing = new PassingProgress();
  private readonly home: MainThreadHome & PassingThreadHome;
  /** Two openings of a new book at once make one main thread. */
  private readonly threadsWithMain = shareRunning((bookId: BookId) => this.fetchThreadsWithMain(bookId));
  private lookedUp: { bookId: BookId; threads: EngineThread[]; time: number; authorId?: number } | undefined;

  constructor(
    private readonly partners: MemoryPartners,
    banks: MemoryBankFactory,
    /** Hears of a main thread that was moved elsewhere while it is played here. */
    onOvertaken: (threadId: number) => void,
  ) {
    const unsent = new UnsentPlaces(partners);
    this.queue = new WriteQueue(unsent, onOvertaken);
    const { queue, passing } = this;
    this.home = { ...partners, starts: new EpisodeStarts(partners, banks), unsent, queue, passing };
  }

  /** The thread to play; an id picks one for a kind other than the main one. A new book gets its main thread. */
  async find(definition: ThreadDefinition, bookId: BookId, threadId: number | null = null): Promise<Thread> {
    if (definition.isMain) await this.queue.beforeReading();
    const { threads, isNew } = await this.threadsWithMain(bookId).catch(cause => {
      throw new ProgressUnavailable('Failed to create thread. Redirecting to main screen', { cause });
    });
    const main = findMain(threads)!;
    if (definition.isMain) return new MainThread(main, this.home, isNew);
    const record = threads.find(({ id }) => id === threadId) ?? main;
    return new PassingThread(record, definition, this.home, isNew);
  }

  /**
   * Null when nothing is known. Throws when the engine can't be asked: a book of unknown progress must not look
   * unread.
   */
  getAvailableEpisodes(
    bookId: BookId,
    episodes: readonly EpisodeRecord[],
  ): Promise<ThreadUserProgress | null> {
    const find = async () => {
      const thread = await this.mainThread(bookId);
      return (
        thread && describeProgress(thread, await this.partners.engine.getEpisodesForBook(bookId), episodes)
      );
    };
    return addTimeout(find(), REQUEST_PATIENCE);
  }

  async getCurrentEpisodeForBook(bookId: BookId): Promise<CurrentEpisode | null> {
    const thread = await this.mainThread(bookId).catch(error => {
      log.error(`[SAVE] The threads of ${bookId} are not known.`, error);
      return null;
    });
    if (!thread) return this.locallyCurrentEpisode(bookId);
    const { currentEpisodeId, status } = thread;
    return { currentEpisodeId, isCurrentEpisodeComplete: status === COMPLETE };
  }

  /** What the device remembers from the time before threads, or while the engine can't be asked. */
  private async locallyCurrentEpisode(bookId: BookId): Promise<CurrentEpisode | null> {
    const { catalogue, player } = this.partners;
    if (!player().hasStoryProgress(bookId)) return null;
    const episodes = (await catalogue.getEpisodeList(bookId))?.episodes ?? [];
    const current = [...episodes]
      .sort((one, other) => other.chapter - one.chapter)
      .find(({ id }) => player().getStoryProgress(id) || catalogue.isEpisodeComplete(id));
    if (!current) return { currentEpisodeId: null, isCurrentEpisodeComplete: null };
    return {
      currentEpisodeId: current.id,
      isCurrentEpisodeComplete: catalogue.isEpisodeComplete(current.id),
    };
  }

  private async fetchThreadsWithMain(bookId: BookId): Promise<{ threads: EngineThread[]; isNew?: true }> {
    const { lookedUp } = this;
    this.lookedUp = undefined;
    // A sign-in to another account may have come in between.
    const isOwn = lookedUp?.authorId === this.partners.engine.authorData?.id;
    const isFresh = isOwn && lookedUp?.bookId === bookId && Date.now() - lookedUp.time < THREADS_FRESH_MS;
    const threads = isFresh ? lookedUp.threads : await this.partners.engine.getThreadsForBook(bookId);
    if (findMain(threads)) return { threads };
    log.info(`[SAVE] First play of ${bookId}.`);
    const created = await this.partners.engine.createThread(bookId, AvailableThreads.Main.id);
    this.lookedUp = undefined;
    if (!created) throw new Error('The answer is empty.');
    return { threads: [...threads, created], isNew: true };
  }

  /** As it will stand when its places have arrived. */
  private async mainThread(bookId: BookId): Promise<Thread | null> {
    await this.queue.beforeReading();
    const threads = await this.partners.engine.getThreadsForBook(bookId);
    this.lookedUp = { bookId, threads, time: Date.now(), authorId: this.partners.engine.authorData?.id };
    const thread = findMain(threads);
    return thread ? new MainThread(this.home.unsent.completed(thread), this.home) : null;
  }
}
