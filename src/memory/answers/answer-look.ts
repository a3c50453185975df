import { CHOICE_ICONS } from '../../config/tables';
import { log } from '../../core/log';
import { ANSWER_TYPES, COST_TYPE } from '../../renderer/enumerations';
import type { PreparedAnswer } from './choice-utils';

export const ANSWER_COLOURS = {
  default: '#2C2C2C',
  highlight: '#F56969',
  clear: 'transparent',
  gradient: 'var(--gradient-primary)',
} as const;

/** How an answer's button looks. */
export interface AnswerDisplaySettings {
  special_icon: string | undefined;
  trait_color: string;
  gold_border: boolean;
  cost_icon: string | undefined;
}

/** An answer as the stage shows it. */
export interface DecoratedAnswer extends PreparedAnswer, AnswerDisplaySettings {
  is_author: boolean;
}

export interface ReaderOfAnswer {
  /** The answer needs no payment. */
  isOwned: boolean;
  isAuthor: boolean;
}

const iconOf = (name: string | undefined) =>
  name !== undefined && Object.hasOwn(CHOICE_ICONS, name)
    ? CHOICE_ICONS[name as keyof typeof CHOICE_ICONS]
    : undefined;

export function getAnswerDisplaySettings(answer: PreparedAnswer): AnswerDisplaySettings {
  const { cost, costType, erotic, romantic, traits, type } = answer;
  const isBonus = answer.bonusContent ?? false;
  const cost_icon = iconOf(costType);
  if (erotic || romantic) {
    const bonusColour = cost === 0 ? ANSWER_COLOURS.gradient : ANSWER_COLOURS.clear;
    return {
      special_icon: iconOf(erotic ? 'erotic' : 'romantic'),
      trait_color: isBonus ? bonusColour : ANSWER_COLOURS.highlight,
      gold_border: isBonus,
      cost_icon,
    };
  }
  if (!traits) log.error('Error Computing AnswerDisplaySettings. Using Defaults. Error: no traits');
  const isPaid = type === ANSWER_TYPES.PAID || type === ANSWER_TYPES.ACTIVE;
  const isPlain = !traits || (traits.length > 0 && !isPaid);
  return {
    special_icon: undefined,
    trait_color: !isPlain && isBonus && cost === 0 ? ANSWER_COLOURS.gradient : ANSWER_COLOURS.default,
    gold_border: !isPlain && (isBonus || isPaid),
    cost_icon,
  };
}

/** Completes the prepared answer itself with its look and the price that this reader sees. */
export function decorateWithViewSettings(
  answer: PreparedAnswer,
  { isOwned, isAuthor }: ReaderOfAnswer,
): DecoratedAnswer {
  const decorated = Object.assign(answer, getAnswerDisplaySettings(answer), { is_author: isAuthor });
  if (decorated.costType === COST_TYPE.HEART && decorated.cost === 0) decorated.costType = COST_TYPE.FREE;
  // Bought before, it is a price of nothing; an author sees the full price, greyed.
  if (isOwned && !isAuthor) decorated.cost = 0;
  return decorated;
}
