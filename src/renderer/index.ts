export { STORY_STATE } from '../config/enumerations';
export {
  ANSWER_TYPES,
  AvatarState,
  COST_TYPE,
  LetterboxRenderingType,
  SIDE,
  TournamentInfoType,
  UPDATE_TYPE,
} from './enumerations';
export { GameplayRenderer } from './gameplay-renderer';
export type * from './records';
export type * from './renderer-options';
