import { GameUIStyle } from '../enumerations';
import answerStates from './sheets/answer-states.css?inline';
import base from './sheets/base.css?inline';
import clickArea from './sheets/click-area.css?inline';
import choiceAnswer from './sheets/default/choice-answer.css?inline';
import commentsButton from './sheets/default/comments-button.css?inline';
import dialogue from './sheets/default/dialogue.css?inline';
import dropoffAnalytics from './sheets/dropoff-analytics.css?inline';
import mirevaleChoiceAnswer from './sheets/mirevale/choice-answer.css?inline';
import mirevaleCommentsButton from './sheets/mirevale/comments-button.css?inline';
import mirevaleDialogue from './sheets/mirevale/dialogue.css?inline';
import mirevaleTournament from './sheets/mirevale/tournament.css?inline';
import tournament from './sheets/tournament.css?inline';

function parse(text: string): CSSStyleSheet {
  const sheet = new CSSStyleSheet();
  sheet.replaceSync(text);
  return sheet;
}

const [common, states] = [parse(base), parse(answerStates)];
const [click, dropoff, result] = [parse(clickArea), parse(dropoffAnalytics), parse(tournament)];

const DefaultOverlaySheets = {
  dialogue: [common, parse(dialogue)],
  choiceAnswer: [common, states, parse(choiceAnswer)],
  commentsButton: [common, parse(commentsButton)],
  clickArea: [common, click],
  dropoffAnalytics: [common, dropoff],
  tournament: [common, result],
};
export type SheetName = keyof typeof DefaultOverlaySheets;

/** The partner brand's books have a look of their own: a dark panel, a name banner, bands for answers. */
const MirevaleOverlaySheets: Record<SheetName, CSSStyleSheet[]> = {
  dialogue: [common, parse(mirevaleDialogue)],
  choiceAnswer: [common, states, parse(mirevaleChoiceAnswer)],
  commentsButton: [common, parse(mirevaleCommentsButton)],
  clickArea: [common, click],
  dropoffAnalytics: [common, dropoff],
  tournament: [common, result, parse(mirevaleTournament)],
};

/** The sheets of an overlay part in the style that the alias names; any unknown alias means the default style. */
export const overlaySheets = (name: SheetName, stylesAlias: string) =>
  (stylesAlias.toLowerCase() === GameUIStyle.Mirevale ? MirevaleOverlaySheets : DefaultOverlaySheets)[name];
