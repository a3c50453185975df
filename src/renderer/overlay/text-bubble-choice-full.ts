import { SIDE, UPDATE_TYPE } from '../enumerations';
import type {
  AnswerSettings,
  StepAnalytics,
  TextBubbleAnswer,
  TextBubbleDisplay,
  TextBubbleUpdate,
  TournamentAnswerResult,
  VotesData,
} from '../records';
import { ChoiceElement } from './choice-element';
import { CommentsCountElement } from './comments-count-element';
import { DialogueElement } from './dialogue-element';
import { isLongAnswer } from './long-texts';
import { lookOfAnswers } from './looks';
import type { Overlay } from './overlay';
import { OverlayGroup } from './overlay-group';
import { overlaySheets } from './sheets';

const QUESTION_HEIGHT = '--question-height';
/** The layout has places for so many answers. */
const PLACES = 3;

const takesPlace = ({ isHidden, isChoiceMemoryDebug }: TextBubbleAnswer) => !isHidden || isChoiceMemoryDebug;

/** The area of the three places, and below it room for a part of the next answer, which shows that there are more. */
const listStyle = (isMultiplayer: boolean) => `
  inset: auto 0 calc(${isMultiplayer ? 10 : 0} * var(--nrv-vh));
  height: calc(51 * var(--nrv-vw) + 5 * var(--nrv-vh) + var(--nrv-inset, env(safe-area-inset-bottom, 0px)));
  box-sizing: border-box; padding: calc(${isMultiplayer ? 3 : 0} * var(--nrv-vw)) 0 calc(5 * var(--nrv-vh));
  overflow: hidden auto; overscroll-behavior: contain; pointer-events: auto;`;

/**
 * A choice on screen: the question and the comments button come with the display record, the answers with
 * the update that follows it. Buttons take every tap; callers guard against the second one.
 */
export class TextBubbleChoiceFull {
  buttons: ChoiceElement[] = [];
  readonly question: DialogueElement | undefined;
  private readonly comments: CommentsCountElement | undefined;
  private isShown: boolean;
  private ready: { look: string; buttons: ChoiceElement[]; group: OverlayGroup } | undefined;
  /** Holds the answers that are shown, unless they lie in the choice's own group. */
  private answerGroup: OverlayGroup | undefined;
  private readonly growth = new ResizeObserver(() => this.makeRoom());

  constructor(
    private readonly overlay: Overlay,
    private readonly group: OverlayGroup,
    private record: TextBubbleDisplay,
    /** Whether choices show their comments button: a setting that outlives the choice that brought it. */
    private readonly comment: { isVisible: boolean },
    isWaiting: boolean,
  ) {
    this.isShown = !isWaiting;
    if (record.text) {
      this.question = new DialogueElement(overlay, { ...record, side: SIDE.RIGHT, characterName: '' });
      group.element.append(this.question);
      this.growth.observe(this.question);
    }
    if (comment.isVisible && !overlay.isTournament) {
      this.comments = new CommentsCountElement(overlay, record.commentsNum ?? 0, () => {
        if (this.isShown) this.record.commentsClickCallback?.();
      });
      group.element.append(this.comments);
    }
  }

  /** Builds the answers that will follow, out of sight until they are sent. */
  prepareAnswers(answers: TextBubbleAnswer[], settings: AnswerSettings) {
    if (this.isShown || !this.group.element.isConnected) return;
    const group = new OverlayGroup(this.group.element, true);
    const buttons = this.createButtons(answers, settings);
    this.arrange(buttons, group);
    this.ready = { look: lookOfAnswers(answers, settings), buttons, group };
  }

  /** They take no taps before the caller has sent them. */
  showPreparedAnswers() {
    this.ready?.group.show();
  }

  /** The caller's own record takes the place of the one that it was prepared with. */
  show(record: TextBubbleDisplay) {
    this.record = record;
    this.isShown = true;
    if (this.overlay.isTournament) this.makeRoom();
  }

  /** Its parts react no more, and leave with their group. */
  end() {
    if (this.isShown) this.overlay.layer.style.removeProperty(QUESTION_HEIGHT);
    this.isShown = false;
    this.growth.disconnect();
  }

  /** Answers that come after the choice has gone are not wanted any more. */
  update(update: TextBubbleUpdate) {
    if (!this.isShown) return;
    switch (update.updateType) {
      case UPDATE_TYPE.ANSWER_DATA:
        this.applySettings(update.settings);
        this.setAnswers(update.answers ?? [], update.settings ?? {});
        break;
      case UPDATE_TYPE.ANSWER_SELECT:
        for (const button of this.buttons) button.setIsSelected(button.answer.num === update.answerNum);
        break;
      case UPDATE_TYPE.DISABLE_BUTTONS:
        for (const button of this.buttons) button.setIsEnabled(false);
        break;
      case UPDATE_TYPE.VOTES_EXTRAS:
        for (const button of this.buttons) this.showVotes(button, update.votesData);
        break;
      case UPDATE_TYPE.TRANSPARENT_BUTTONS:
        for (const button of this.buttons) button.toggleTransparent(update.isTransparent);
        break;
      case UPDATE_TYPE.COMMENTS_COUNT:
        this.comments?.setCount(update.commentsNum);
        break;
    }
  }

  /** Takes the overlay's present style. */
  restyle() {
    const { stylesAlias } = this.overlay;
    for (const button of this.buttons) button.styles = overlaySheets('choiceAnswer', stylesAlias);
    if (this.comments) this.comments.styles = overlaySheets('commentsButton', stylesAlias);
  }

  updateChoiceTexts(texts: string[]) {
    this.buttons.forEach((button, index) => {
      const text = texts[index];
      if (text !== undefined) button.mainText = text;
    });
  }

  updateChoiceAnalytics({ answers }: StepAnalytics) {
    this.buttons.forEach((button, index) => {
      const analytics = answers?.[index];
      if (analytics) button.displayAnalytics(analytics);
    });
  }

  setTournamentAnswersResults(results: TournamentAnswerResult[]) {
    for (const button of this.buttons) {
      const result = results.find(({ num }) => num === button.answer.num);
      if (result) button.updateTournamentChoiceResult(result);
    }
  }

  /** A long question grows upwards: what stands above it moves. */
  private makeRoom() {
    const height = `${this.question?.offsetHeight ?? 0}px`;
    this.comments?.style.setProperty(QUESTION_HEIGHT, height);
    // Set on the layer, this makes the browser style every part anew, and only tournaments need it.
    const { layer, isTournament } = this.overlay;
    if (this.isShown && isTournament) layer.style.setProperty(QUESTION_HEIGHT, height);
  }

  private applySettings(settings: AnswerSettings = {}) {
    const { overlay, comment } = this;
    if (overlay.isMultiplayer) comment.isVisible = false;
    comment.isVisible = settings.isVisibleComments ?? comment.isVisible;
    if (overlay.isTournament) comment.isVisible = false;
    this.comments?.classList.toggle('is-hidden', !comment.isVisible);
    this.question?.classList.toggle('is-elimination-choice', Boolean(settings.isEliminationChoice));
  }

  private setAnswers(answers: TextBubbleAnswer[], settings: AnswerSettings) {
    for (const button of this.buttons) button.remove();
    this.answerGroup?.remove();
    this.answerGroup = undefined;
    const { ready } = this;
    this.ready = undefined;
    if (ready?.look === lookOfAnswers(answers, settings)) {
      this.buttons = ready.buttons;
      for (const [index, answer] of answers.entries())
        (ready.buttons[index] as ChoiceElement).answer = answer;
      ready.group.show();
      this.answerGroup = ready.group;
      return;
    }
    ready?.group.remove();
    this.buttons = this.createButtons(answers, settings);
    if (this.needsList(answers)) this.answerGroup = new OverlayGroup(this.group.element, false);
    this.arrange(this.buttons, this.answerGroup ?? this.group);
  }

  /** More answers than places, or one too long for its place. An editor's text fields scroll by themselves. */
  private needsList(answers: TextBubbleAnswer[]) {
    const placed = answers.filter(takesPlace);
    return placed.length > PLACES || (this.record.isVisibleText !== false && placed.some(isLongAnswer));
  }

  private arrange(buttons: ChoiceElement[], { element }: OverlayGroup) {
    if (this.needsList(buttons.map(({ answer }) => answer))) {
      element.style.cssText += listStyle(this.overlay.isMultiplayer);
      for (const button of buttons) button.classList.add('is-listed');
    }
    element.append(...buttons);
  }

  /** A hidden answer keeps a button, in the place that the next visible one takes too. */
  private createButtons(answers: TextBubbleAnswer[], settings: AnswerSettings) {
    let index = 0;
    return answers.map(answer => {
      const onTap = (tapped: TextBubbleAnswer) => {
        if (this.isShown) this.record.answerCallback?.(tapped);
      };
      const button = new ChoiceElement(this.overlay, answer, { index, settings, look: this.record, onTap });
      if (takesPlace(answer)) index++;
      return button;
    });
  }

  private showVotes(button: ChoiceElement, { winningAnswer, votersAvatarsArr, votesCountsArr }: VotesData) {
    const { num } = button.answer;
    if (num === winningAnswer) button.createSelectedCheckmark();
    for (const address of votersAvatarsArr?.[num] ?? []) button.createAvatar(address);
    const votes = votesCountsArr?.[num];
    if (votes) button.createVotesCounter(votes.count, votes.broadcasterPlayersCount);
  }
}
