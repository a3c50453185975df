import type { AnswerSettings, TextBubbleAnswer, TextBubbleDisplay } from '../records';
import type { Overlay } from './overlay';

/** All that a text's appearance depends on: two texts of the same look can't be told apart on screen. */
export const lookOfText = (
  {
    type,
    text,
    side,
    characterName,
    dialogueStyleFilter,
    isRawText,
    isVisibleText,
    commentsNum,
  }: TextBubbleDisplay,
  overlay: Overlay,
  hasComments: boolean,
) =>
  JSON.stringify([
    [type, text, side, characterName, isRawText, isVisibleText, commentsNum, hasComments],
    [dialogueStyleFilter || overlay.dialogueStyleFilter, overlay.stylesAlias, overlay.isTournament],
  ]);

/** The same for answers; whatever else the caller keeps in them makes no difference. */
export const lookOfAnswers = (
  answers: TextBubbleAnswer[],
  { isHeartsDisabled, isTraitsHidden }: AnswerSettings,
) =>
  JSON.stringify([
    [Boolean(isHeartsDisabled), Boolean(isTraitsHidden)],
    answers.map(answer => [
      [answer.num, answer.text, answer.type, answer.costType, answer.cost, answer.special_icon],
      [answer.trait_color, answer.trait_fill, answer.gold_border, answer.is_author, answer.bonusContent],
      [answer.isDisabled, answer.isHidden, answer.isChoiceMemoryDebug],
    ]),
  ]);
