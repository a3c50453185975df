import type { StoryAnswer } from '../../../contracts/story-content';
import { HIDE_TRAITS } from '../../config/flags';
import { BONUS_CONTENT } from '../../memory/answers/choice-utils';

const isPassive = ({ type }: StoryAnswer) => type === 'passive' || type === 'free';

/**
 * Gives each answer its place, traits and final type: a passive one with bonus content becomes a paid one, as long as
 * another passive one stays. Changes the records themselves: pass the step's own copy.
 */
export function completeAnswers<Answer extends StoryAnswer>(
  answers: Answer[],
): (Answer & { realIndex: number })[] {
  let passive = answers.filter(isPassive).length;
  return answers.map((answer, realIndex) => {
    const traits = (answer.traits ?? []).filter(({ id }) => id !== 'romance');
    if (!isPassive(answer)) return Object.assign(answer, { realIndex, traits });
    const hasBonus = answer.modifiers?.some(({ id }) => id === BONUS_CONTENT);
    if (!hasBonus || passive <= 1) return Object.assign(answer, { realIndex, traits: [] });
    passive--;
    const type = HIDE_TRAITS || traits.length === 0 ? ('paid' as const) : ('active' as const);
    return Object.assign(answer, { realIndex, traits, type });
  });
}
