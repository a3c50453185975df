/*
 * Turns an answer of the story into the record that its bubble is drawn from. Cost, colour, border
 * and icon follow from the answer's type, level and modifiers.
 */
import type { StoryAnswer } from '../../../contracts/story-content';
import { CHOICE_ICONS } from '../../config/tables';
import { ANSWER_COLOURS } from '../../memory/answers/answer-look';
import { BONUS_CONTENT } from '../../memory/answers/choice-utils';
import { ANSWER_TYPES, COST_TYPE } from '../../renderer/enumerations';
import type { TextBubbleAnswer } from '../../renderer/records';

export type PreviewAnswer = TextBubbleAnswer & Pick<StoryAnswer, 'goto' | 'requirement'>;

/** An answer as a spectator sees it: nobody pays, so its cost is simply its level. */
export function preparePreviewAnswer(answer: StoryAnswer, num: number): PreviewAnswer {
  const { text, goto, type, requirement } = answer;
  // An answer without a level costs 0 and is therefore marked as free.
  const cost = answer.data?.level ?? 0;
  const bonusContent = answer.modifiers?.some(({ id }) => id === BONUS_CONTENT) ?? false;
  const isAmorous = type === ANSWER_TYPES.ROMANTIC || type === ANSWER_TYPES.EROTIC;
  // A bonus outranks the type: at level 0 it gets the gradient and at level 1 the clear colour,
  // even if the answer is erotic. Only answers without a bonus use plainColour.
  const bonusColour = cost === 0 ? ANSWER_COLOURS.gradient : ANSWER_COLOURS.clear;
  const plainColour = isAmorous ? ANSWER_COLOURS.highlight : ANSWER_COLOURS.default;
  return {
    text,
    goto,
    num,
    costType: cost > 0 ? COST_TYPE.HEART : COST_TYPE.FREE,
    cost,
    type: type === ANSWER_TYPES.PASSIVE ? ANSWER_TYPES.FREE : type,
    trait_color: bonusContent ? bonusColour : plainColour,
    gold_border: type === ANSWER_TYPES.PAID,
    bonusContent,
    special_icon: isAmorous ? CHOICE_ICONS.romantic : undefined,
    requirement,
  };
}
