import { sleep } from '../../core/timing/waits';
import { GameUIStyle } from '../enumerations';
import answerStates from './sheets/answer-states.css?inline';
import base from './sheets/base.css?inline';
import clickArea from './sheets/click-area.css?inline';
import bubble from './sheets/default/bubble.css?inline';
import card from './sheets/default/card.css?inline';
import choiceAnswer from './sheets/default/choice-answer.css?inline';
import commentsButton from './sheets/default/comments-button.css?inline';
import dialogue from './sheets/default/dialogue.css?inline';
import message from './sheets/default/message.css?inline';
import question from './sheets/default/question.css?inline';
import dropoffAnalytics from './sheets/dropoff-analytics.css?inline';
import longText from './sheets/long-text.css?inline';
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

const common = parse(base);
const scrolling = parse(longText);
const text = [common, scrolling, parse(dialogue)];
const answer = [common, parse(answerStates)];
const clicks = [common, parse(clickArea)];
const statistics = [common, parse(dropoffAnalytics)];
const results = [common, parse(tournament)];

const DefaultOverlaySheets = {
  dialogue: text,
  bubble: [...text, parse(bubble)],
  card: [...text, parse(card)],
  message: [...text, parse(message)],
  question: [...text, parse(question)],
  choiceAnswer: [...answer, parse(choiceAnswer)],
  commentsButton: [common, parse(commentsButton)],
  clickArea: clicks,
  dropoffAnalytics: statistics,
  tournament: results,
};
export type SheetName = keyof typeof DefaultOverlaySheets;

const panel = [common, scrolling, parse(mirevaleDialogue)];

/** The partner brand's books have a look of their own: a dark panel, a name banner, bands for answers. */
const MirevaleOverlaySheets: Record<SheetName, CSSStyleSheet[]> = {
  dialogue: panel,
  bubble: panel,
  card: panel,
  message: panel,
  question: panel,
  choiceAnswer: [...answer, parse(mirevaleChoiceAnswer)],
  commentsButton: [common, parse(mirevaleCommentsButton)],
  clickArea: clicks,
  dropoffAnalytics: statistics,
  tournament: [...results, parse(mirevaleTournament)],
};

/** The sheets of an overlay part in the style that the alias names; any unknown alias means the default style. */
export const overlaySheets = (name: SheetName, stylesAlias: string) =>
  (stylesAlias.toLowerCase() === GameUIStyle.Mirevale ? MirevaleOverlaySheets : DefaultOverlaySheets)[name];

const drawings = new Map<string, HTMLImageElement>();

/**
 * The browser builds a document for each drawing when a style first uses it, which would hold up that step.
 * This builds them beforehand, one a task, and keeps them.
 */
async function prepareDrawings() {
  const styles = [bubble, question, commentsButton, answerStates, choiceAnswer, message].join();
  for (const [, address = ''] of styles.matchAll(/url\("(data:[^"]+)"\)/g)) {
    if (drawings.has(address)) continue;
    const image = new Image();
    drawings.set(address, image);
    image.src = address;
    await sleep(0);
  }
}

void prepareDrawings();
