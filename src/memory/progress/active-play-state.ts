import type { BookId, EpisodeId } from '../../../contracts/story-content';
import { INTRO_SAVE_POINT_DEFAULTS } from '../../config/tables';
import type { MemoryBank } from '../variables/memory-bank';
import type { LoadableSavePoint, SavePoint } from './save-point';
import type { Thread } from './threads';

/** The play in progress: where it stands on its thread, with its own memories. */
export class ActivePlayState {
  branch: string = INTRO_SAVE_POINT_DEFAULTS.Branch;
  /** The branch's number in the episode file; known once the play has moved. */
  branchId: number | undefined;
  stepIndex: number = INTRO_SAVE_POINT_DEFAULTS.Step;
  previousBranch: string | null = INTRO_SAVE_POINT_DEFAULTS.PreviousBranch;
  isComplete: SavePoint['isEpisodeComplete'] = INTRO_SAVE_POINT_DEFAULTS.IsEpisodeComplete;

  constructor(
    readonly thread: Thread,
    private readonly bookId: BookId,
    public episodeId: EpisodeId,
    public revision: number | null,
    readonly memoryBank: MemoryBank,
  ) {}

  loadSnapshot(savePoint: LoadableSavePoint) {
    this.memoryBank.loadFromSaveState(savePoint.memorySnapshot);
    this.episodeId = savePoint.episodeId;
    this.revision = savePoint.episodeRevision;
    this.previousBranch = savePoint.previousBranch;
    this.branch = savePoint.branch;
    this.stepIndex = savePoint.step || 0;
    this.isComplete = savePoint.isEpisodeComplete;
  }

  /** Shares nothing with the play, which goes on while the save point waits to be written. */
  createSavePoint(): SavePoint {
    return structuredClone<SavePoint>({
      bookId: this.bookId,
      episodeId: this.episodeId,
      episodeRevision: this.revision,
      previousBranch: this.previousBranch,
      branch: this.branch,
      step: this.stepIndex,
      memorySnapshot: this.memoryBank.getValueRecords(),
      isEpisodeComplete: this.isComplete,
    });
  }
}
