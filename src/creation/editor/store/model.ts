import {
  type BranchSummary,
  type EngineAnswer,
  type EngineBackground,
  type EngineEpisode,
  StepTypes,
} from '../../../../contracts/engine/creation';

export const BranchDetailTypes = {
  ENDING: 'ending',
  STORY: 'story',
  CHOICE: 'choice',
  CHECK: 'check',
} as const;
export const StepTypeMode = { Regular: 'regular', Elimination: 'elimination' } as const;
export const EliminationAnswerResultType = { Correct: 'correct', Incorrect: 'incorrect' } as const;
export const AnswerTypeId = { Erotic: 2, Romantic: 3, Free: 4, Paid: 6 } as const;

const WITH_AVATAR: unknown[] = [StepTypes.Dialogue, StepTypes.Choice, StepTypes.Thinking, StepTypes.Reaction];

export const isStepTypeHasVisibleCharacter = (type?: number | null) => WITH_AVATAR.includes(type);
export const isStepTypeHasCharacterExpression = isStepTypeHasVisibleCharacter;
export const isStepTypeHasCharacter = (type?: number | null) =>
  WITH_AVATAR.includes(type) || type === StepTypes.Texting;

export interface EpisodeData {
  episode: EngineEpisode;
  branches: BranchSummary[];
  backgrounds: EngineBackground[];
}

/** One visited place. */
export interface HistoryEntry {
  episodeUuid: string;
  episodeId: number;
  branchId: number | null;
  /** From 1. */
  stepNum: number;
}

/** What the screen shows. An id of -1 means none. */
export interface RenderData {
  branchId: number;
  branchType: BranchSummary['type'] | '';
  branchTitle: string;
  stepNum: number;
  bubbleText: string;
  /** The very list of the current step in the live details. */
  answers: EngineAnswer[];
  locationId: number;
  backgroundId: number;
}

/** "tb": a bubble, "tbcb": a choice's question, "cb": an answer. */
export type InputType = 'tb' | 'tbcb' | 'cb' | 'none';

/** Also of observable records, which `structuredClone` refuses. */
export const deepCopy = <Value>(value: Value): Value =>
  value === undefined ? value : JSON.parse(JSON.stringify(value));
