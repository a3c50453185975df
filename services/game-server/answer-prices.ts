import type { ChoiceCosts, ChoicePayment } from '../../contracts/game-server/economy';
import type { StoryAnswer } from '../../contracts/story-content';
import { allEpisodes } from '../catalogue';
import { Refusal } from '../plumbing/framework';
import type { State } from '../plumbing/state';

type PaidAnswer = Pick<ChoicePayment, 'episodeUid' | 'nodeId' | 'answerId'> & { revision?: number | null };

export const CHOICE_COSTS: ChoiceCosts = {
  default: 12,
  bonus: 18,
  overrideCosts: {
    1: { normal: 8, bonus: 12 },
    2: { normal: 15, bonus: 22 },
    3: { normal: 25, bonus: 35 },
  },
};

/** The question's answers as the played revision has them, else as any has them. */
function findAnswers(state: State, { episodeUid, nodeId, answerId, revision }: PaidAnswer): StoryAnswer[] {
  const revisions = allEpisodes(state)
    .filter(({ entry }) => entry.id === episodeUid)
    .sort((one, other) => Number(other.entry.version === revision) - Number(one.entry.version === revision));
  for (const { content } of revisions) {
    const steps = Object.hasOwn(content.branches, nodeId) ? content.branches[nodeId]?.steps : undefined;
    const answers = steps?.find(({ type }) => type === 'Choice')?.answers;
    if (answers?.[answerId]) return answers;
  }
  throw new Refusal(404, { message: 'There is no such answer' });
}

const hasBonus = ({ modifiers = [] }: StoryAnswer) => modifiers.some(({ id }) => id === 'bonus_content');

/** A passive answer is free unless it has bonus content; the last one is free even then if no other would be. */
function isFree(answer: StoryAnswer, answers: StoryAnswer[]) {
  const passive = answers.filter(({ type }) => type === 'passive' || type === 'free');
  return (
    passive.includes(answer) && (!hasBonus(answer) || (passive.every(hasBonus) && answer === passive.at(-1)))
  );
}

/** What the book asks for an answer, whatever a device says about its level. */
export function priceOf(state: State, payment: PaidAnswer): number {
  const answers = findAnswers(state, payment);
  const answer = answers[payment.answerId] as StoryAnswer;
  if (isFree(answer, answers)) return 0;
  const { data } = answer;
  const isBonus = hasBonus(answer);
  if (data?.level === undefined) return isBonus ? CHOICE_COSTS.bonus : CHOICE_COSTS.default;
  const tier = CHOICE_COSTS.overrideCosts[data.level];
  if (!tier) return CHOICE_COSTS.default;
  return isBonus ? tier.bonus : tier.normal;
}
