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
import type { Overlay } from './overlay';
import { overlaySheets } from './sheets';

/**
 * A choice on screen: the question and the comments button come with the display record, the answers with
 * the update that follows it. Buttons take every tap; hosts guard against the second one.
 */
export class TextBubbleChoiceFull {
  readonly buttons: ChoiceElement[] = [];
  readonly question: DialogueElement | undefined;
  private readonly comments: CommentsCountElement | undefined;
  private isShown = true;
  /** A long question grows upwards: what stands above it makes room. */
  private readonly growth = new ResizeObserver(() => {
    this.overlay.layer.style.setProperty('--question-height', `${this.question?.offsetHeight ?? 0}px`);
  });

  constructor(
    private readonly overlay: Overlay,
    private readonly record: TextBubbleDisplay,
    /** Whether choices show their comments button: a setting that outlives the choice that brought it. */
    private readonly comment: { isVisible: boolean },
  ) {
    if (record.text) {
      this.question = new DialogueElement(overlay, { ...record, side: SIDE.RIGHT, characterName: '' });
      overlay.layer.append(this.question);
      this.growth.observe(this.question);
    }
    if (overlay.isTournament) comment.isVisible = false;
    if (comment.isVisible) {
      this.comments = new CommentsCountElement(overlay, record.commentsNum ?? 0, () =>
        record.commentsClickCallback?.(),
      );
      overlay.layer.append(this.comments);
    }
  }

  remove() {
    this.isShown = false;
    this.growth.disconnect();
    this.overlay.layer.style.removeProperty('--question-height');
    this.question?.remove();
    this.comments?.remove();
    this.removeButtons();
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

  private applySettings(settings: AnswerSettings = {}) {
    const { overlay, comment } = this;
    if (overlay.isMultiplayer) comment.isVisible = false;
    comment.isVisible = settings.isVisibleComments ?? comment.isVisible;
    if (overlay.isTournament) comment.isVisible = false;
    this.comments?.classList.toggle('is-hidden', !comment.isVisible);
    this.question?.classList.toggle('is-elimination-choice', Boolean(settings.isEliminationChoice));
  }

  /** A hidden answer keeps a button, in the place that the next visible one takes too. */
  private setAnswers(answers: TextBubbleAnswer[], settings: AnswerSettings) {
    this.removeButtons();
    let index = 0;
    for (const answer of answers) {
      const onTap = (tapped: TextBubbleAnswer) => this.record.answerCallback?.(tapped);
      this.buttons.push(
        new ChoiceElement(this.overlay, answer, { index, settings, look: this.record, onTap }),
      );
      if (!answer.isHidden || answer.isChoiceMemoryDebug) index++;
    }
    this.overlay.layer.append(...this.buttons);
  }

  private removeButtons() {
    for (const button of this.buttons.splice(0)) button.remove();
  }

  private showVotes(button: ChoiceElement, { winningAnswer, votersAvatarsArr, votesCountsArr }: VotesData) {
    const { num } = button.answer;
    if (num === winningAnswer) button.createSelectedCheckmark();
    for (const address of votersAvatarsArr?.[num] ?? []) button.createAvatar(address);
    const votes = votesCountsArr?.[num];
    if (votes) button.createVotesCounter(votes.count, votes.broadcasterPlayersCount);
  }
}
