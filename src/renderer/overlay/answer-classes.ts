/*
 * Works out, from one answer and its settings, which extra classes the parts of an answer button
 * carry. It touches no element: it hands back one string of class names per part, and
 * `ChoiceElement` adds them to its own parts while it is being built.
 */
import { ANSWER_TYPES, COST_TYPE } from '../enumerations';
import type { AnswerSettings, TextBubbleAnswer } from '../records';

/**
 * Keeps the names whose value is truthy, so unset flags can be passed as they are: `{ a: true, b:
 * undefined }` gives `a`.
 */
const only = (classes: Record<string, unknown>) =>
  Object.keys(classes)
    .filter(name => classes[name])
    .join(' ');

/** The classes by which the sheets give an answer's parts their look. */
export function answerClasses(
  answer: TextBubbleAnswer,
  { isHeartsDisabled, isTraitsHidden }: AnswerSettings,
  isMultiplayer: boolean,
) {
  const isRomantic = answer.type === ANSWER_TYPES.ROMANTIC || answer.type === ANSWER_TYPES.EROTIC;
  const isBonus = answer.bonusContent;
  // Bonus content alone earns no gold: it has to be romantic too, unless `gold_border` is set.
  const isGolden = (isRomantic && isBonus) || answer.gold_border;

  // The first match wins, so a bonus answer that also has `trait_fill` gets `black-color
  // bonus-background` and no `extra-bg-color`.
  let text = '';
  if (isBonus)
    text = only({ 'black-color': true, 'bonus-background': true, 'hearts-disabled': isHeartsDisabled });
  else if (answer.trait_fill) text = 'black-color extra-bg-color';
  else if (isTraitsHidden) text = 'white-color extra-bg-color';
  else if (isMultiplayer) text = 'white-color multiplayer-background';

  // The keys are class names in the template of `ChoiceElement`, which finds the parts by them;
  // rename both together.
  return {
    'choice-border': only({ 'golden-border': isGolden }),
    'choice-btn': only({
      'extra-bg-color': answer.special_icon && isRomantic && !isBonus,
      'extra-border-color': answer.special_icon && !isRomantic && isTraitsHidden,
      'golden-border': isGolden,
    }),
    'choice-text': text,
    'choice-icon': only({
      [isHeartsDisabled && !isRomantic ? 'default-size' : 'extra-size']: true,
      'extra-bg-color': true,
      [isTraitsHidden ? 'traits-hidden' : 'traits-shown']: true,
      'bonus-background': isTraitsHidden && isBonus,
    }),
    'choice-cost': only({
      'visibility-hidden': isHeartsDisabled && (isBonus || isRomantic),
      // The sheets know the class by this name, although it says that hearts are in use.
      'hearts-disabled': !isHeartsDisabled,
      'extra-bg-color': isTraitsHidden && isMultiplayer,
      'extra-border-radius': isTraitsHidden && isMultiplayer,
    }),
    'choice-cost-inside': only({ 'extra-bg-color': isTraitsHidden && answer.costType !== COST_TYPE.FREE }),
  };
}
