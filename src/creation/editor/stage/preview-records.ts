import { type EngineAnswer, type EngineStep, StepTypes } from '../../../../contracts/engine/creation';
import type { CharacterProperties } from '../../../../contracts/story-content';
import { STORY_STATE } from '../../../config/enumerations';
import { ANSWER_TYPES, AnalyticsViewType, COST_TYPE, SIDE } from '../../../renderer/enumerations';
import type { StepAnalytics, TextBubbleAnswer } from '../../../renderer/records';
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
/** What the preview shows where the engine names no price; readers pay by the game server's list. */
const PRICES = { bonus: 12, paid: 2, romantic: 6 };

/** The other step types have no bubble. */
export const RENDERER_STATES: Record<number, STORY_STATE | undefined> = {
  [StepTypes.Dialogue]: STORY_STATE.Dialogue,
  [StepTypes.Narrator]: STORY_STATE.Text,
  [StepTypes.Ending]: STORY_STATE.Text,
  [StepTypes.Texting]: STORY_STATE.Texting,
  [StepTypes.Thinking]: STORY_STATE.Thinking,
};

export const viewTypeOf = ({ displayAnalytics }: EditorStore) =>
  ({ count: AnalyticsViewType.COUNTS, percentage: AnalyticsViewType.PERCENTAGE })[displayAnalytics] ??
  AnalyticsViewType.HIDE;

export function sideOf({ character, characterPlacementSide }: EngineStep): SIDE {
  const wish = [characterPlacementSide, character?.side].find(side => side && side !== 'default');
  return (wish ? wish === 'right' : character?.isPlayer) ? SIDE.RIGHT : SIDE.LEFT;
}

export function avatarOf(step: EngineStep, own: CharacterProperties): CharacterProperties | undefined {
  const { character } = step;
  if (!isStepTypeHasVisibleCharacter(step.stepTypeId) || !character?.properties) return undefined;
  const properties = deepCopy(character.properties);
  const expression = step.expression?.value;
  if (properties.type === 'custom') return { ...properties, expression };
  const isWoman = character.type === 'woman' || (character.isPlayer && properties.type === 'female');
  const set = Object.entries(properties).filter(([, value]) => value && value !== 'removed');
  return {
    ...(isWoman ? { ...own, ...Object.fromEntries(set) } : properties),
    ...(expression && { expression }),
  };
}

function targetOf(store: EditorStore, answer: EngineAnswer) {
  const details = store.branchDetailsData;
  if (details?.stepTypeMode !== StepTypeMode.Elimination) return answer.gotoBranchId;
  const isCorrect = answer.eliminationResultType === EliminationAnswerResultType.Correct;
  return isCorrect ? details.gotoBranchId : store.getEndBranchId();
}

export function toPreviewAnswer(store: EditorStore, answer: EngineAnswer, num: number): PreviewAnswer {
  const bonus = answer.modifiers?.find(
    ({ answerModifierTypeId: id }) =>
      !id || store.answerModifiersTypes?.find(type => type.id === Number(id))?.value === 'bonus_content',
  );
  const bonusContent = bonus?.answerModifierTypeId === 1;
  const known = store.answerTypes?.find(({ id }) => id === Number(answer.answerTypeId))?.value;
  const type = (known ?? ANSWER_TYPES.FREE) as ANSWER_TYPES;
  const isRomantic = type === ANSWER_TYPES.EROTIC || type === ANSWER_TYPES.ROMANTIC;
  const isPaid = type === ANSWER_TYPES.ACTIVE || type === ANSWER_TYPES.PAID;
  const level = answer.data?.findLast(({ key, value }) => key === 'level' && Number(value) > 0);
  if (level && known && type !== ANSWER_TYPES.PASSIVE) answer.answerPrice = Number(level.value);
  return {
    num,
    text: answer.text,
    type,
    cost:
      answer.answerPrice || (bonus ? PRICES.bonus : isPaid ? PRICES.paid : isRomantic ? PRICES.romantic : 0),
    costType: isRomantic || isPaid ? COST_TYPE.HEART : COST_TYPE.FREE,
    bonusContent,
    special_icon: isRomantic && ROMANTIC_BADGE,
    gold_border: bonusContent || type === ANSWER_TYPES.PAID,
    trait_color: isRomantic ? (bonusContent ? 'transparent' : '#F56969') : '#2C2C2C',
    is_author: false,
    goto: { branch: String(targetOf(store, answer) ?? 0) },
  };
}

export function analyticsOf({
  branchData,
  branchDetailsData,
  currentStep,
}: EditorStore): StepAnalytics | undefined {
  const step = branchDetailsData?.steps.findIndex(({ id }) => id === currentStep?.id) ?? -1;
  const entry = branchData?.analytics?.steps[step];
  return entry && { ...entry, answers: deepCopy(entry.answers ?? []), step };
}
