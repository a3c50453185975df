import type { PlayThroughAnswer } from '../../../contracts/game-server/decisions';
import type { BookId } from '../../../contracts/story-content';
import { INTRO_SAVE_POINT_DEFAULTS } from '../../config/tables';
import type { EpisodeMetadata, MemoryPartners } from '../memory-partners';
import type { LoadableMemoryRecord, MemoryValueMap } from '../variables/memory-values';

/** Progress from the time before threads. */
export interface LegacyPlaythroughResponse {
  /** Absent: there is no playthrough. */
  serverId: number | undefined;
  branch: string;
  step: number;
  memories: LoadableMemoryRecord[];
  isComplete: boolean;
  revision: number | null;
}

function toResponse({
  playthroughData,
  playthrough,
  variables,
}: PlayThroughAnswer): LegacyPlaythroughResponse {
  const record = playthroughData ?? playthrough;
  return {
    serverId: record?.id,
    branch: record?.branch ?? INTRO_SAVE_POINT_DEFAULTS.Branch,
    step: record?.step ?? INTRO_SAVE_POINT_DEFAULTS.Step,
    memories: variables ?? [],
    isComplete: record?.isCompleted === 1,
    revision: record?.revision || null,
  };
}

/** Reads the older playthroughs, so that their readers keep their memories. It never writes them. */
export class PlaythroughRepository {
  constructor(private readonly server: MemoryPartners['server']) {}

  async getExistingPlaythrough(
    threadId: number,
    episode: EpisodeMetadata,
    memoryTemplate: MemoryValueMap,
  ): Promise<LegacyPlaythroughResponse> {
    return toResponse(
      await this.server.choiceMemory_getPlaythrough({
        storyUuid: episode.bookId,
        episodeUuid: episode.id,
        chapter: episode.number,
        revision: episode.version,
        memoryTemplate,
        threadId,
      }),
    );
  }

  /** `chapter` is the episode about to start. All threads of a book get the same answer. */
  async getLastCompletedPlaythroughOfPreviousEpisode(bookId: BookId, chapter: number) {
    return toResponse(
      await this.server.choiceMemory_getLastFinishedPlaythroughOfPreviousEpisode(bookId, chapter),
    );
  }
}
