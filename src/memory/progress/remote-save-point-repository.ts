/*
 * Turns the engine's threads and resume points into places from which a play can start, and sends
 * new places back. An opening first gets the book's thread, which is made on a first play, and
 * then the place in the episode. On the main thread that is the latest resume point if it fits,
 * else an older playthrough, else the beginning with default memories. Writes go to the device's
 * player and then to the engine. Lookups of the same book share the running request and, for a
 * short while, the latest list of threads.
 */
import type { EngineThread, ResumePoint, StoredSavePoint } from '../../../contracts/engine/threads';
import type { BookId, EpisodeId } from '../../../contracts/story-content';
import { sameId } from '../../core/data/same-id';
import { log } from '../../core/log';
import type { EpisodeMetadata, EpisodeRecord, MemoryPartners } from '../memory-partners';
import type { MemoryBankFactory } from '../variables/memory-bank-factory';
import { convertMemoriesToServerResponseFormat } from '../variables/memory-values';
import { EpisodeMemories, previousEpisodeId } from './episode-memories';
import { PlaythroughRepository } from './playthrough-repository';
import { COMPLETE, describeProgress } from './reader-progress';
import {
  episodeStart,
  type LoadableSavePoint,
  type ReplayPoint,
  type SavePoint,
  toEngineForm,
} from './save-point';
import {
  type CurrentEpisode,
  type ISavePointRepository,
  type ListingRules,
  ProgressUnavailable,
} from './save-point-repository';
import { AvailableThreads, type Thread, type ThreadDefinition } from './threads';
import type { UnsentPlaces } from './unsent-places';

/** The opening of a book asks for its episode and then for its thread: one answer serves both. */
const THREADS_FRESH_MS = 5000;

/**
 * The return type `never` lets a `catch` end in this call without widening the type of the awaited
 * value. The first error stays reachable as `cause`.
 */
function unavailable(message: string, cause: unknown): never {
  throw new ProgressUnavailable(message, { cause });
}

const findMain = (threads: readonly EngineThread[]) =>
  threads.find(({ mode }) => mode === AvailableThreads.Main.id);

/** Keeps progress on the story engine. */
export class RemoteSavePointRepository implements ISavePointRepository {
  private readonly playthroughs: PlaythroughRepository;
  private readonly memories: EpisodeMemories;
  /**
   * Holds a lookup only while it runs. A failed one is forgotten too, so the next opening asks
   * again.
   */
  private readonly fetches = new Map<BookId, Promise<{ threads: EngineThread[]; isNew: boolean }>>();
  /**
   * Written by `mainThread` and taken by `fetchThreadsWithMain`, which empties it at once, so a
   * list serves one opening at most.
   */
  private lookedUp: { bookId: BookId; threads: EngineThread[]; time: number; authorId?: number } | undefined;

  constructor(
    private readonly partners: MemoryPartners,
    private readonly banks: MemoryBankFactory,
    private readonly unsent: UnsentPlaces,
  ) {
    this.playthroughs = new PlaythroughRepository(partners.server);
    this.memories = new EpisodeMemories(partners.catalogue, banks, this.playthroughs);
  }

  /**
   * The main thread is looked up or made even when another kind is asked for, because it stands in
   * when `threadId` is null or matches none. The result then has the main thread's id and data but
   * carries the definition that was asked for, and later code decides by that definition.
   */
  async pullThreadForBook(
    threadDefinition: ThreadDefinition,
    bookId: BookId,
    threadId: number | null = null,
  ): Promise<Thread> {
    const { threads, isNew } = await this.threadsWithMain(bookId).catch(cause =>
      unavailable('Failed to create thread. Redirecting to main screen', cause),
    );
    const asked = threadDefinition.isMain ? undefined : threads.find(({ id }) => id === threadId);
    const thread = { ...(asked ?? findMain(threads)!), threadDefinition };
    // A thread that existed before gets no `isNew` at all, rather than false.
    return isNew ? { ...thread, isNew } : thread;
  }

  /** Throws when the engine can't be asked: a book of unknown progress must not look unread. */
  async getAvailableEpisodes(bookId: BookId, episodes: readonly EpisodeRecord[]) {
    const thread = await this.mainThread(bookId);
    return (
      thread && describeProgress(thread, await this.partners.engine.getEpisodesForBook(bookId), episodes)
    );
  }

  /**
   * A failed lookup and a book without a main thread end alike, in what the device remembers.
   * `getAvailableEpisodes` lets the same failure through.
   */
  async getCurrentEpisodeForBook(bookId: BookId): Promise<CurrentEpisode | null> {
    const thread = await this.mainThread(bookId).catch(error => {
      log.error(`[SAVE] The threads of ${bookId} are not known.`, error);
      return null;
    });
    if (!thread) return this.locallyCurrentEpisode(bookId);
    const { currentEpisodeId, status } = thread;
    return { currentEpisodeId, isCurrentEpisodeComplete: status === COMPLETE };
  }

  /**
   * Only the main thread goes on in the middle of an episode. Other threads get its beginning,
   * with memories worked out from the thread's save points. Here a listing that fails counts as
   * empty, so the play can still start.
   */
  async pullCurrentSavePointForEpisode(thread: Thread, bookId: BookId, episodeId: EpisodeId) {
    const episode = await this.metadataOf(episodeId);
    if (thread.threadDefinition.isMain) return this.resume(thread, bookId, episode);
    const memorySnapshot = await this.memories.atStartOf(thread, episode, (own, id) =>
      this.pullThreadForEpisode(own, id),
    );
    return episodeStart({ bookId, episodeId, episodeRevision: episode.version, memorySnapshot });
  }

  async pushSavePoint(thread: Thread, savePoint: SavePoint, isSavePoint = false) {
    const { bookId, episodeId, branch, step, previousBranch, episodeRevision, isEpisodeComplete } = savePoint;
    // The player hears of the place before the engine does, so a failing engine call rejects only
    // after the device has been told. A finished episode is sent without `currentPath`, and null
    // values are left out instead of being sent.
    this.partners.player().saveStoryProgress({
      storyId: bookId,
      episodeId,
      ...(isEpisodeComplete ? {} : { currentPath: { branch, index: step } }),
      ...(previousBranch === null ? {} : { previousBranch }),
      ...(episodeRevision === null ? {} : { story_revision: episodeRevision }),
    });
    await this.partners.engine.updateSavePoint(thread.id, toEngineForm(savePoint), isSavePoint);
    log.info(`[SAVE] Saved ${branch}, step ${step} of ${episodeId}.`);
  }

  async pullThreadForEpisode(
    thread: Thread,
    episodeId: EpisodeId,
    rules?: ListingRules,
  ): Promise<StoredSavePoint[]> {
    // Without `mustKnow` a caller can't tell a failure from an episode that has no save points.
    return this.listSavePoints(thread, episodeId).catch(error => {
      if (rules?.mustKnow) throw error;
      log.error(`[SAVE] The save points of ${episodeId} are not known.`, error);
      return [];
    });
  }

  /**
   * The order matters: the memories are read first, then the thread is reset, then the beginning
   * is pushed as its new place. The listing used here throws, so a failure stops everything before
   * the engine has changed anything.
   */
  async resetThreadToEpisode(thread: Thread, bookId: BookId, episodeId: EpisodeId, wanted?: AbortSignal) {
    const episode = await this.metadataOf(episodeId);
    // The thread still holds the places that the memories come from. Not knowing them would erase the reader's.
    const memorySnapshot = await this.memories.atStartOf(thread, episode, (own, id) =>
      this.listSavePoints(own, id),
    );
    // This is the last moment to give up. Once the reset has been requested, an abort no longer
    // stops it or the push that follows.
    wanted?.throwIfAborted();
    await this.partners.engine.resetThreadToEpisode(thread.id, episodeId);
    const start = episodeStart({ bookId, episodeId, episodeRevision: episode.version, memorySnapshot });
    await this.pushSavePoint(thread, start);
  }

  async resetThreadTo(thread: Thread, { id }: ReplayPoint) {
    if (id === undefined) throw new Error('[SAVE] The engine knows no such save point.');
    await this.partners.engine.resetThreadToSavePoint(thread.id, id);
  }

  /** The reader's own place, or the episode's beginning with the memories that they bring along. */
  private async resume(thread: Thread, bookId: BookId, episode: EpisodeMetadata): Promise<LoadableSavePoint> {
    // Nobody has been anywhere on a thread that was made a moment ago.
    if (thread.isNew) return this.startFromOlderProgress(thread, bookId, episode);
    const resumePoint = await this.unsent
      .readResumePoint(thread.id)
      .catch(cause => unavailable('[SAVE] Failed to load resume point. Redirecting to main screen', cause));
    const latest = this.fittingPoint(resumePoint, episode);
    if (!latest) return this.startFromOlderProgress(thread, bookId, episode);
    const memorySnapshot = convertMemoriesToServerResponseFormat(latest.state);
    const start = episodeStart({
      bookId,
      episodeId: episode.id,
      episodeRevision: episode.version,
      memorySnapshot,
    });
    // A final place leaves nothing to go on with, whether it ended this episode or the one before.
    // After the end of episode 3, opening episode 4 gives its beginning with the memories from
    // that ending.
    if (latest.isFinal) return start;
    log.info(`[SAVE] Going on at ${latest.branchName}, step ${latest.stepIndex}.`);
    // The revision comes from the stored place, not from the current metadata, because branch and
    // step belong to the revision in which they were saved.
    return {
      ...start,
      episodeRevision: latest.revision,
      previousBranch: latest.prevBranchName,
      branch: latest.branchName,
      step: latest.stepIndex,
      isEpisodeComplete: latest.isFinal,
    };
  }

  /** The latest place, when it lies in the episode or ends the one before. */
  private fittingPoint(
    { currentEpisodeId, latestResumePoint: latest }: ResumePoint,
    episode: EpisodeMetadata,
  ) {
    // No place at all and one marked as fake count the same, and the caller then looks for older
    // progress.
    if (!latest || latest.isFake === 1) return undefined;
    const isHere = sameId(currentEpisodeId, episode.id);
    // An unfinished place in the previous episode doesn't count: its memories are not yet those of
    // an ending.
    const endsPrevious = latest.isFinal === 1 && sameId(currentEpisodeId, previousEpisodeId(episode));
    return isHere || endsPrevious ? latest : undefined;
  }

  private async startFromOlderProgress(
    thread: Thread,
    bookId: BookId,
    episode: EpisodeMetadata,
  ): Promise<LoadableSavePoint> {
    const defaults = await this.banks.createForEpisodeByStoryInfo(episode);
    const old = await this.playthroughs.getExistingPlaythrough(
      thread.id,
      episode.bookId,
      episode.id,
      episode.number,
      episode.version,
      defaults.getValueRecords(),
    );
    // A `serverId` tells a stored playthrough from none. Without it the memories come from the
    // bank's defaults and the episode starts at its beginning.
    const isKnown = old.serverId !== undefined;
    const start = episodeStart({
      bookId,
      episodeId: episode.id,
      episodeRevision: episode.version,
      memorySnapshot: isKnown
        ? old.memories
        : convertMemoriesToServerResponseFormat(defaults.getValueRecords()),
    });
    // A known playthrough gives its memories in either case, but its branch and step count only if
    // the player also holds progress for this episode. The previous branch is taken from the
    // player.
    const progress = isKnown ? this.partners.player().getStoryProgress(episode.id) : null;
    if (!progress) return start;
    log.info(`[SAVE] Going on from an older playthrough at ${old.branch}, step ${old.step}.`);
    return {
      ...start,
      episodeRevision: old.revision,
      previousBranch: progress.previousBranch ?? null,
      branch: old.branch,
      step: old.step,
      isEpisodeComplete: old.isComplete,
    };
  }

  /** What the device remembers from the time before threads, or while the engine can't be asked. */
  private async locallyCurrentEpisode(bookId: BookId): Promise<CurrentEpisode | null> {
    const { catalogue, player } = this.partners;
    // Null means that the device knows nothing of the book. An object with null fields, further
    // down, means that there is progress but no listed episode matches it.
    if (!player().hasStoryProgress(bookId)) return null;
    const episodes = (await catalogue.getEpisodeList(bookId))?.episodes ?? [];
    // Sorts a copy, so the catalogue's own list keeps its order. The highest chapter wins: with
    // chapters 1 and 2 complete and 3 begun, the answer is 3.
    const current = [...episodes]
      .sort((one, other) => other.chapter - one.chapter)
      .find(({ id }) => player().getStoryProgress(id) || catalogue.isEpisodeComplete(id));
    if (!current) return { currentEpisodeId: null, isCurrentEpisodeComplete: null };
    return {
      currentEpisodeId: current.id,
      isCurrentEpisodeComplete: catalogue.isEpisodeComplete(current.id),
    };
  }

  /** Two openings of a new book at once make one main thread. */
  private threadsWithMain(bookId: BookId) {
    const running = this.fetches.get(bookId) ?? this.fetchThreadsWithMain(bookId);
    this.fetches.set(bookId, running);
    const forget = () => this.fetches.delete(bookId);
    // Passing `forget` for both outcomes also keeps this side chain from rejecting unhandled. The
    // caller still gets the failure through `running`.
    running.then(forget, forget);
    return running;
  }

  private async fetchThreadsWithMain(bookId: BookId) {
    const { lookedUp } = this;
    // Emptied before the first wait, so no later lookup can take the same list again.
    this.lookedUp = undefined;
    // A sign-in to another account may have come in between.
    const isOwn = lookedUp?.authorId === this.partners.engine.authorData?.id;
    // A list that is 4999 ms old still serves; at 5000 ms the engine is asked again.
    const isFresh = isOwn && lookedUp?.bookId === bookId && Date.now() - lookedUp.time < THREADS_FRESH_MS;
    const threads = isFresh ? lookedUp.threads : await this.partners.engine.getThreadsForBook(bookId);
    if (findMain(threads)) return { threads, isNew: false };
    log.info(`[SAVE] First play of ${bookId}.`);
    const created = await this.partners.engine.createThread(bookId, AvailableThreads.Main.id);
    // Emptied a second time because `mainThread` may have stored a list without the new thread
    // while it was being made.
    this.lookedUp = undefined;
    if (!created) throw new Error('The answer is empty.');
    // `isNew` travels with the thread to `resume`, which then doesn't ask for a resume point.
    return { threads: [...threads, created], isNew: true };
  }

  /**
   * Asks the engine each time and makes no thread: null means that the book has no main thread
   * yet. The account is noted with the list so that `fetchThreadsWithMain` can refuse it after a
   * change of account.
   */
  private async mainThread(bookId: BookId): Promise<Thread | null> {
    const threads = await this.partners.engine.getThreadsForBook(bookId);
    this.lookedUp = { bookId, threads, time: Date.now(), authorId: this.partners.engine.authorData?.id };
    const thread = findMain(threads);
    return thread ? { ...this.unsent.completed(thread), threadDefinition: AvailableThreads.Main } : null;
  }

  private async listSavePoints(thread: Thread, episodeId: EpisodeId) {
    return (await this.partners.engine.getSavePointsForEpisode(thread.id, episodeId)).savePoints;
  }

  private async metadataOf(episodeId: EpisodeId) {
    const episode = await this.partners.catalogue.getStoryInfo(episodeId);
    if (!episode) throw new Error(`[SAVE] The episode ${episodeId} is not known.`);
    return episode;
  }
}
