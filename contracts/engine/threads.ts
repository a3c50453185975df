import type { BookId, EpisodeId } from '../story-content';

/** A reader's way through one book. */
export interface EngineThread {
  id: number;
  /** The kind of thread; 0 is the main one. */
  mode: number;
  bookId: BookId;
  currentEpisodeId: EpisodeId | null;
  /** 1: the current episode is complete. */
  status: number;
}

/** A place in an episode with the story variables' values. */
export interface EngineSavePoint {
  episodeId: EpisodeId;
  /** Story variables by name. */
  state: Record<string, unknown>;
  /** The episode's end. */
  isFinal: boolean | 0 | 1;
  branchName: string;
  stepIndex: number;
  prevBranchName: string | null;
  revision: number | null;
}

export interface StoredSavePoint extends EngineSavePoint {
  id: number;
  isFinal: 0 | 1;
  /** 1: made up by the engine, the client has to build its own. */
  isFake: 0 | 1;
}

export interface ResumePoint {
  currentEpisodeId: EpisodeId | null;
  latestResumePoint: StoredSavePoint | null;
}

/** How far a reader has come in a book, over all threads. */
export interface BookProgress {
  bookId: BookId;
  /** Episodes that may be played. */
  episodes: EpisodeId[];
  completedEpisodes: EpisodeId[];
  /** Numbers of save points by thread and episode. */
  threadsWithCounts: Record<string, Record<EpisodeId, number>>;
}

export interface ThreadReset {
  threadId: number;
  /** Holds the save points that lay after the place; null when there were none. */
  backupThreadId: number | null;
  newSavePoint: StoredSavePoint | null;
}

type Result<Data> = { data: Data };

export interface ThreadsApi {
  'PUT /v2/threads': { request: { bookId: BookId; mode: number }; answer: Result<{ thread: EngineThread }> };
  'GET /v2/threads/book/:book': { request: undefined; answer: Result<{ threads: EngineThread[] }> };
  'GET /v2/threads/book/:book/episodes': { request: undefined; answer: Result<BookProgress> };
  'GET /v2/threads/:thread/resume': { request: undefined; answer: Result<ResumePoint> };
  'GET /v2/threads/:thread/episodes/:episode': {
    request: undefined;
    answer: Result<{ savePoints: StoredSavePoint[] }>;
  };
  /** Moves the resume point; with `isSavePoint` it lists the place too. */
  'PUT /v2/threads/:thread/save': {
    request: EngineSavePoint & { isSavePoint: boolean };
    answer: Result<{ threadId: number; resumeId?: number; savePointId?: number }>;
  };
  'POST /v2/threads/:thread/reset': {
    request: { savePointId: number } | { episodeUuid: EpisodeId };
    answer: Result<ThreadReset>;
  };
}
