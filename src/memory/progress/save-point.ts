import type { EngineSavePoint, StoredSavePoint } from '../../../contracts/engine/threads';
import type { BookId, EpisodeId } from '../../../contracts/story-content';
import { INTRO_SAVE_POINT_DEFAULTS } from '../../config/tables';
import { type LoadableMemoryRecord, type MemoryValueMap, toValueMap } from '../variables/memory-values';

/** A place in a story with the values of all memories there. */
export interface SavePoint {
  bookId: BookId;
  episodeId: EpisodeId;
  /** Null when an older playthrough knows none. */
  episodeRevision: number | null;
  previousBranch: string | null;
  branch: string;
  step: number;
  /** A map as the play makes it; a list as a bank loads it. */
  memorySnapshot: MemoryValueMap | LoadableMemoryRecord[];
  /** The engine's save points say 1 or 0. */
  isEpisodeComplete: boolean | 0 | 1;
}

/** A save point from which a play can start. */
export interface LoadableSavePoint extends SavePoint {
  memorySnapshot: LoadableMemoryRecord[];
}

/** A listed save point, to which the reader can go back; only the engine's have an id. */
export type ReplayPoint = EngineSavePoint & Partial<Pick<StoredSavePoint, 'id'>>;

export const isEpisodeStart = ({ branchName }: Pick<ReplayPoint, 'branchName'>) =>
  branchName === INTRO_SAVE_POINT_DEFAULTS.Branch;

type Start = Pick<SavePoint, 'bookId' | 'episodeId' | 'episodeRevision'> & {
  memorySnapshot: LoadableMemoryRecord[];
};

/** The beginning of an episode. */
export const episodeStart = (start: Start): LoadableSavePoint => ({
  ...start,
  previousBranch: INTRO_SAVE_POINT_DEFAULTS.PreviousBranch,
  branch: INTRO_SAVE_POINT_DEFAULTS.Branch,
  step: INTRO_SAVE_POINT_DEFAULTS.Step,
  isEpisodeComplete: INTRO_SAVE_POINT_DEFAULTS.IsEpisodeComplete,
});

/** The thread in the request's path says which book it is. */
export const toEngineForm = (savePoint: SavePoint): EngineSavePoint => ({
  episodeId: savePoint.episodeId,
  state: toValueMap(savePoint.memorySnapshot),
  isFinal: savePoint.isEpisodeComplete,
  branchName: savePoint.branch,
  stepIndex: savePoint.step,
  prevBranchName: savePoint.previousBranch,
  revision: savePoint.episodeRevision,
});
