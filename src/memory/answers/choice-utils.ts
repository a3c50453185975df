import type { ChoiceCosts } from '../../../contracts/game-server/economy';
import type { StoryAnswer } from '../../../contracts/story-content';
import { COSTS } from '../../config/enumerations';
import { ALLOW_FTUE_MONETIZATION, DISABLE_HEARTS, HIDE_TRAITS } from '../../config/flags';
import { TRAIT } from '../../config/tables';
import { ANSWER_TYPES, COST_TYPE } from '../../renderer/enumerations';

export const BONUS_CONTENT = 'bonus_content';

/** An answer with what it costs. The story adds `num`, its index in the step. */
export interface PreparedAnswer extends StoryAnswer {
  num: number;
  costType?: COST_TYPE;
  cost?: number;
  flattenedTraits: string[];
  flattenedModifiers: string[];
  flattenedTags: string[];
  /** Set on amorous answers only. */
  erotic?: boolean;
  romantic?: boolean;
  bonusContent?: boolean;
}

export interface PriceRules {
  costs: ChoiceCosts;
  /** How many keys of a trait the player holds. */
  countKeys(traitId: string): number;
  /** The first-run tutorial. */
  isFirstRun?: boolean;
  isPlayingLive?: boolean;
}

const idsOf = (records: readonly { id: string }[] | undefined) => (records ?? []).map(({ id }) => id);

const hasBonusContent = ({ flattenedModifiers }: PreparedAnswer) =>
  flattenedModifiers.includes(BONUS_CONTENT);

/** The hearts that an answer costs. A cost level without a price of its own costs the default. */
export function getHeartCost(answer: PreparedAnswer, costs: ChoiceCosts): number {
  const isBonus = hasBonusContent(answer);
  const level = answer.data?.level;
  if (level === undefined || level === null) return isBonus ? costs.bonus : costs.default;
  const override = costs.overrideCosts[level];
  if (!override) return costs.default;
  return isBonus ? override.bonus : override.normal;
}

/** An answer that shows a trait is paid with the trait's keys while the player has any. */
function priceTraitAnswer(answer: PreparedAnswer, { costs, countKeys }: PriceRules) {
  const trait = answer.flattenedTraits[0];
  const takesKey =
    !HIDE_TRAITS &&
    !hasBonusContent(answer) &&
    trait !== undefined &&
    Object.hasOwn(TRAIT, trait) &&
    countKeys(trait) >= COSTS.DEFAULT_TRAIT_KEY_COST;
  answer.costType = takesKey ? COST_TYPE.KEY : COST_TYPE.HEART;
  answer.cost = takesKey ? COSTS.DEFAULT_TRAIT_KEY_COST : getHeartCost(answer, costs);
  answer.type = answer.cost === 0 ? ANSWER_TYPES.FREE : ANSWER_TYPES.PAID;
}

function price(answer: PreparedAnswer, rules: PriceRules) {
  switch (answer.type) {
    case ANSWER_TYPES.EROTIC:
    case ANSWER_TYPES.ROMANTIC:
      answer.erotic = answer.type === ANSWER_TYPES.EROTIC;
      answer.romantic = !answer.erotic;
      answer.costType = COST_TYPE.HEART;
      answer.cost = getHeartCost(answer, rules.costs);
      break;
    case ANSWER_TYPES.PAID:
      answer.costType = COST_TYPE.HEART;
      answer.cost = getHeartCost(answer, rules.costs);
      break;
    case ANSWER_TYPES.ACTIVE:
      priceTraitAnswer(answer, rules);
      break;
    case ANSWER_TYPES.PASSIVE:
    case ANSWER_TYPES.FREE:
      answer.costType = COST_TYPE.FREE;
      break;
  }
}

/** Completes the record itself. */
export function processAnswer(record: StoryAnswer, rules: PriceRules): PreparedAnswer {
  const answer = Object.assign(record, {
    flattenedTraits: idsOf(record.traits),
    flattenedModifiers: idsOf(record.modifiers),
    flattenedTags: idsOf(record.tags),
  }) as PreparedAnswer;
  if (rules.isFirstRun && !ALLOW_FTUE_MONETIZATION)
    return Object.assign(answer, { costType: COST_TYPE.FREE, cost: 0, type: ANSWER_TYPES.FTUE });
  price(answer, rules);
  if (rules.isPlayingLive || DISABLE_HEARTS) Object.assign(answer, { costType: COST_TYPE.FREE, cost: 0 });
  if (hasBonusContent(answer)) answer.bonusContent = true;
  return answer;
}

/** Gives the answers of a choice their costs. The records are completed in place: pass the step's own copy. */
export const prepareAnswers = (answers: readonly StoryAnswer[], rules: PriceRules): PreparedAnswer[] =>
  answers.map(answer => processAnswer(answer, rules));
