import type { EngineAnswer, EngineStep } from '../../../contracts/engine/creation';
import type {
  BookRecord,
  CheckCondition,
  EpisodeContent,
  MemoryValue,
  RememberAction,
  SceneAudio,
  StepData,
  StoryAnswer,
  StoryBranch,
  StoryCharacter,
} from '../../../contracts/story-content';
import { type State, table } from '../../plumbing/state';

/** What the editor doesn't know of a step, and hands back unchanged. */
export interface HiddenData {
  /** A Narrator step that is written or heard in the story. */
  isText?: true;
  aside?: StepData;
  action?: RememberAction;
  check?: CheckCondition;
  /** The default case is the branch's goto. */
  cases?: { value: MemoryValue; gotoBranchId: number | null }[];
}

export interface DraftAnswer extends EngineAnswer {
  kept: Pick<StoryAnswer, 'traits' | 'tags' | 'requirement' | 'tournamentElimination'>;
}

export interface DraftStep extends Omit<EngineStep, 'character' | 'expression'> {
  answers: DraftAnswer[];
  data?: HiddenData;
}

export interface DraftBranch {
  id: number;
  /** Its name in the episode file. */
  title: string;
  locationId: number | null;
  gotoBranchId: number | null;
  stepTypeMode?: StoryBranch['stepTypeMode'];
  steps: DraftStep[];
}

export interface DraftLocation {
  id: number;
  title: string;
  /** Its name among the episode file's scenes. */
  scene: string;
  /** The background. */
  alias: string;
  audio?: SceneAudio;
}

/** An episode in the form in which it is edited. */
export interface Script extends Pick<EpisodeContent, 'defaultVariables'> {
  /** All parts of a script take their ids from this one counter. */
  lastId: number;
  branches: DraftBranch[];
  locations: DraftLocation[];
  characters: { id: number; alias: string; record: StoryCharacter }[];
}

/** Where an author's own cover lies. */
export const UPLOADS = '/uploads/';

export type Cover = Pick<BookRecord, 'image' | 'imageAlt' | 'portraitAlt' | 'homeIcon'>;

/** A book of one episode as its author works on it. Readers see nothing of it but what going live has frozen. */
export interface Draft {
  id: number;
  uuid: string;
  /** An account. */
  ownerId: string;
  templateId: string;
  title: string;
  tags: string[];
  cover: Cover;
  episodeId: number;
  episodeUuid: string;
  internalUuid: string;
  episodeTitle: string;
  summary: string;
  script: Script;
}

export const draftsOf = table<Draft>('drafts', {
  indexes: [['ownerId', 'id'], ['episodeId'], ['episodeUuid'], ['internalUuid']],
});

export const takeId = (script: Script) => ++script.lastId;

export function moveDrafts(state: State, fromAccountId: string, toAccountId: string) {
  for (const draft of draftsOf(state).find({ ownerId: fromAccountId })) draft.ownerId = toAccountId;
}
