import type { BookId, EpisodeId } from '../story-content';

export interface Decision {
  episode_uuid: EpisodeId;
  /** The branch that holds the answer. */
  node_name: string;
  answer_index: number;
  /** Absent when the answer was free. */
  hearts_paid?: number;
}

export interface RememberedDecision {
  node_name: string;
  answer_index: number;
  has_paid: boolean | 0 | 1;
}

export interface PlayThroughAnswer {
  /** Absent: there is none. */
  playthroughData?: {
    id: number;
    branch?: string;
    step?: number;
    isCompleted?: 0 | 1;
    revision?: number;
  };
  /** The older form of `playthroughData`. */
  playthrough?: PlayThroughAnswer['playthroughData'];
  variables?: { id: number; variable: string; value: unknown }[];
}

export interface PlayThroughRequest {
  storyUuid: BookId;
  episodeUuid: EpisodeId;
  chapter: number;
  revision: number;
  isMultiplayer: boolean;
  forceReuseExisting: boolean;
  /** Story variables' default values by name. */
  variablesTemplate: Record<string, unknown>;
  threadId: number | string;
}

export interface DecisionsApi {
  /** The player's identity is called `user_id` and `server_id` here. */
  '/getDecisionHistoryForPlaythrough': { request: { episode_id: EpisodeId }; answer: RememberedDecision[] };
  '/rememberDecisions': { request: { decisions: Decision[] }; answer: unknown };
  '/choiceMemory/getPlaythroughV2': { request: PlayThroughRequest; answer: PlayThroughAnswer };
  '/choiceMemory/getLastFinishedPlaythrough': {
    request: { storyUuid: BookId; chapter: number };
    answer: PlayThroughAnswer;
  };
}
