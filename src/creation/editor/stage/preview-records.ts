/*
 * Translates the engine's steps and answers into what the renderer draws: avatars, sides, answer
 * buttons and analytics. `feedStage` calls these functions while drawing; they read the store and
 * never write to it. An answer passes through `toPreviewAnswers`, which combines its type, bonus,
 * price and target into one record.
 */
import { type EngineAnswer, type EngineStep, StepTypes } from '../../../../contracts/engine/creation';
import type { CharacterProperties, StoryAnswer } from '../../../../contracts/story-content';
import { STORY_STATE } from '../../../config/enumerations';
import { BONUS_CONTENT, prepareAnswers } from '../../../memory/answers/choice-utils';
import { ANSWER_TYPES, AnalyticsViewType, COST_TYPE, SIDE } from '../../../renderer/enumerations';
import type { StepAnalytics, TextBubbleAnswer } from '../../../renderer/records';
import { completeAnswers } from '../../../story/choices/story-answers';
import type { EditorStore } from '../store/editor-store';
import {
  deepCopy,
  EliminationAnswerResultType,
  isStepTypeHasVisibleCharacter,
  StepTypeMode,
} from '../store/model';

export interface PreviewAnswer extends TextBubbleAnswer {
  goto: { branch: string };
}

const ROMANTIC_BADGE = 'assets/img/badges/icon-romantic-choice.png';

/** The other step types have no bubble. */
export const RENDERER_STATES: Record<number, STORY_STATE | undefined> = {
  [StepTypes.Dialogue]: STORY_STATE.Dialogue,
  [StepTypes.Narrator]: STORY_STATE.Text,
  [StepTypes.Ending]: STORY_STATE.Text,
  [StepTypes.Texting]: STORY_STATE.Texting,
  [StepTypes.Thinking]: STORY_STATE.Thinking,
};

/**
 * A setting other than `count` or `percentage` hides the analytics.
 */
export const viewTypeOf = ({ displayAnalytics }: EditorStore) =>
  ({ count: AnalyticsViewType.COUNTS, percentage: AnalyticsViewType.PERCENTAGE })[displayAnalytics] ??
  AnalyticsViewType.HIDE;

export function sideOf({ character, characterPlacementSide }: EngineStep): SIDE {
  // The step's own side goes before the character's, and `default` counts as no wish. With
  // `default` on the step and `left` on the character, even the player stands left; with no wish
  // at all, the player stands right and others left.
  const wish = [characterPlacementSide, character?.side].find(side => side && side !== 'default');
  return (wish ? wish === 'right' : character?.isPlayer) ? SIDE.RIGHT : SIDE.LEFT;
}

export function avatarOf(step: EngineStep, own: CharacterProperties): CharacterProperties | undefined {
  const { character } = step;
  if (!isStepTypeHasVisibleCharacter(step.stepTypeId) || !character?.properties) return undefined;
  // Copied, so that the avatar shares no objects with the step in the store.
  const properties = deepCopy(character.properties);
  const expression = step.expression?.value;
  // A custom avatar takes the step's expression even when there is none, which overrides its own.
  // Other avatars keep theirs in that case.
  if (properties.type === 'custom') return { ...properties, expression };
  const isWoman = character.type === 'woman' || (character.isPlayer && properties.type === 'female');
  // Empty and `removed` values are left out, so that the current user's own property shows
  // through: `removed` laid over an own value `a` gives `a`.
  const set = Object.entries(properties).filter(([, value]) => value && value !== 'removed');
  return {
    ...(isWoman ? { ...own, ...Object.fromEntries(set) } : properties),
    ...(expression && { expression }),
  };
}

function targetOf(store: EditorStore, answer: EngineAnswer) {
  const details = store.branchDetailsData;
  // In an elimination the answers carry no target of their own that counts: a correct one follows
  // the branch's `gotoBranchId`, and the others go to the end branch.
  if (details?.stepTypeMode !== StepTypeMode.Elimination) return answer.gotoBranchId;
  const isCorrect = answer.eliminationResultType === EliminationAnswerResultType.Correct;
  return isCorrect ? details.gotoBranchId : store.getEndBranchId();
}

/**
 * An unknown type, or a list that isn't loaded yet, counts as free.
 */
const typeOf = ({ answerTypes }: EditorStore, { answerTypeId }: EngineAnswer) =>
  (answerTypes?.find(({ id }) => id === Number(answerTypeId))?.value ?? ANSWER_TYPES.FREE) as ANSWER_TYPES;

const bonusOf = ({ answerModifiersTypes }: EditorStore, { modifiers }: EngineAnswer) =>
  modifiers?.find(
    ({ answerModifierTypeId: id }) =>
      !id || answerModifiersTypes?.find(type => type.id === Number(id))?.value === BONUS_CONTENT,
  );

/** The hearts that readers pay for each answer of a step; none are shown before the server's list is known. */
function pricesOf(store: EditorStore, answers: EngineAnswer[]): number[] {
  const { choiceCosts: costs } = store;
  if (!costs) return answers.map(() => 0);
  // Brought into the form of a published story, so that the shared pricing functions can be used
  // on answers still being edited.
  const published = answers.map((answer): StoryAnswer => {
    const level = answer.data?.find(({ key }) => key === 'level');
    return {
      text: answer.text,
      type: typeOf(store, answer),
      modifiers: bonusOf(store, answer) && [{ id: BONUS_CONTENT }],
      data: level && { level: Number(level.value) },
    };
  });
  // An answer that comes back without a cost counts as 0.
  return prepareAnswers(completeAnswers(published), { costs, countKeys: () => 0 }).map(
    ({ cost = 0 }) => cost,
  );
}

export function toPreviewAnswers(store: EditorStore, answers: EngineAnswer[]): PreviewAnswer[] {
  const prices = pricesOf(store, answers);
  return answers.map((answer, num) => {
    // Prices are matched by position, so `pricesOf` must return one for each answer in the same
    // order.
    const cost = prices[num]!;
    const bonusContent = bonusOf(store, answer)?.answerModifierTypeId === 1;
    const type = typeOf(store, answer);
    const isRomantic = type === ANSWER_TYPES.EROTIC || type === ANSWER_TYPES.ROMANTIC;
    // A missing target becomes the string `0`. A cost of 0 also makes the cost type free, whatever
    // the answer's own type is.
    return {
      num,
      text: answer.text,
      type,
      cost,
      costType: cost ? COST_TYPE.HEART : COST_TYPE.FREE,
      bonusContent,
      special_icon: isRomantic && ROMANTIC_BADGE,
      gold_border: bonusContent || type === ANSWER_TYPES.PAID,
      trait_color: isRomantic ? (bonusContent ? 'transparent' : '#F56969') : '#2C2C2C',
      is_author: false,
      goto: { branch: String(targetOf(store, answer) ?? 0) },
    };
  });
}

export function analyticsOf({
  branchData,
  branchDetailsData,
  currentStep,
}: EditorStore): StepAnalytics | undefined {
  // Analytics are matched to steps by position: the third step reads entry 2. With no branch or no
  // matching step the index is -1, the entry is undefined, and so is the result.
  const step = branchDetailsData?.steps.findIndex(({ id }) => id === currentStep?.id) ?? -1;
  const entry = branchData?.analytics?.steps[step];
  return entry && { ...entry, answers: deepCopy(entry.answers ?? []), step };
}
