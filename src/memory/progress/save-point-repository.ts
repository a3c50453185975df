import type { EngineSavePoint, StoredSavePoint } from '../../../contracts/engine/threads';
import type { BookId, EpisodeId } from '../../../contracts/story-content';
import type { EpisodeRecord } from '../memory-partners';
import type { LoadableSavePoint, ReplayPoint, SavePoint } from './save-point';
import type { Thread, ThreadDefinition } from './threads';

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

export interface CurrentEpisode {
  currentEpisodeId: EpisodeId | null;
  isCurrentEpisodeComplete: boolean | null;
}

export interface ListingRules {
  /** A failure throws; without this it gives an empty list. */
  mustKnow?: boolean;
}

/** The thread or its place can't be had, so no story can start. */
export class ProgressUnavailable extends Error {}

/** Keeps the save points of threads. Every operation throws when it fails. */
export interface SavePointStore {
  /** From where the episode is to be played now. */
  pullCurrentSavePointForEpisode(
    thread: Thread,
    bookId: BookId,
    episodeId: EpisodeId,
  ): Promise<LoadableSavePoint>;
  /** As a save point the place is listed too. */
  pushSavePoint(thread: Thread, savePoint: SavePoint, isSavePoint?: boolean): Promise<void>;
  /** The thread starts the episode from its beginning. Nothing is changed once `wanted` has been aborted. */
  resetThreadToEpisode(
    thread: Thread,
    bookId: BookId,
    episodeId: EpisodeId,
    wanted?: AbortSignal,
  ): Promise<void>;
  /** Whatever came after the save point leaves the thread. */
  resetThreadTo(thread: Thread, savePoint: ReplayPoint): Promise<void>;
  /** The listed save points of one episode. */
  pullThreadForEpisode(
    thread: Thread,
    episodeId: EpisodeId,
    rules?: ListingRules,
  ): Promise<(EngineSavePoint | StoredSavePoint)[]>;
}

/** Everything about a reader's progress. */
export interface ISavePointRepository extends SavePointStore {
  /** Null when nothing is known. */
  getAvailableEpisodes(
    bookId: BookId,
    episodes: readonly EpisodeRecord[],
  ): Promise<ThreadUserProgress | null>;
  getCurrentEpisodeForBook(bookId: BookId): Promise<CurrentEpisode | null>;
  /** The thread to play; an id picks one for a kind other than the main one. */
  pullThreadForBook(definition: ThreadDefinition, bookId: BookId, threadId?: number | null): Promise<Thread>;
}
