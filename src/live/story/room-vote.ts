import type { VoteEnd } from '../../../contracts/live/records';
import { ChoiceType, STORY_STATE } from '../../config/enumerations';
import { runtime } from '../../config/runtime';
import { CHOICE_POINT_DELAY, FAST_MULTIPLAYER_CHOICE_POINT_DELAY } from '../../config/timers';
import type { Scope } from '../../core/scope';
import { partsOf, setShown } from '../../core/ui/parts';
import type { DecoratedAnswer } from '../../memory/answers/answer-look';
import { multiplayerManager as room } from '../../multiplayer/multiplayer-manager';
import { UPDATE_TYPE } from '../../renderer/enumerations';
import { isElimination, type StoryOnScreen } from '../../story/live/live-session';
import { decisionKey, toVotesData } from './to-votes-data';
import type { TournamentPlay } from './tournament-play';

const START_BUTTON_DELAY = 350;
const START_PATIENCE = 3000;
const COUNTDOWN_TICK = 250;
/** No answer has this number, so none gets the winner's mark. */
const NO_WINNER = 100;
const type = STORY_STATE.Choice;

/** The vote on one choice, from the moment its answers show until the story leaves it. */
export class RoomVote {
  /** Known with the result. The story follows it after a pause, or with the host's advance. */
  winner: DecoratedAnswer | undefined;
  private stopCountdown = () => {};
  /** The room's tournament, when this choice is one of its elimination rounds. */
  private readonly round: TournamentPlay | undefined;

  constructor(
    private readonly scope: Scope,
    private readonly story: StoryOnScreen,
    tournament?: TournamentPlay,
  ) {
    const { state } = story.play;
    state.playerChoice = undefined;
    scope.add(() => {
      state.choiceTimer = 0;
      this.toggleStartTimerButtonVisibility(false);
    });
    this.round = tournament?.isEliminationChoice ? tournament : undefined;
    // A room that hasn't heard of the start would wait for ever.
    const start = partsOf(story.el)('start-timer-button');
    if (start) scope.listen(start, 'click', () => scope.after(START_PATIENCE, () => this.offerTimer()));
    tournament?.showChoice();
    this.checkChoiceTimer();
    if (this.round) this.offerTimer();
  }

  get choiceType() {
    return isElimination(this.story.play.getBranchData()) ? ChoiceType.Elimination : ChoiceType.Regular;
  }

  /** A later tap on another answer replaces the vote. */
  choiceSelectedMultiplayer(answer: DecoratedAnswer) {
    const { play, renderer } = this.story;
    if (this.winner || room.video.isShowingLargeVideo() || this.round?.canSelectChoice === false) return;
    const { branch, branchId } = play.path;
    const { decisionCount } = play.state;
    play.state.playerChoice = answer;
    void renderer.updateTextBubble({ type, updateType: UPDATE_TYPE.ANSWER_SELECT, answerNum: answer.num });
    room.vote({
      branch,
      branchId,
      answer: answer.num,
      decisionCount,
      isGood: this.round?.isCorrect(answer.num),
      choiceType: this.choiceType,
    });
    this.offerTimer();
  }

  /** Shows the room's running countdown. It only tells the time: the vote ends with the room's result. */
  checkChoiceTimer() {
    const { state } = this.story.play;
    this.stopCountdown();
    if (!room.voteTimer || this.winner) return;
    this.toggleStartTimerButtonVisibility(false);
    state.choiceTimer = room.voteTimer;
    const tick = () => {
      state.timeRemaining = state.choiceTimer - Date.now();
      if (state.timeRemaining <= 1) this.stopCountdown();
    };
    this.stopCountdown = this.scope.every(COUNTDOWN_TICK, tick);
    tick();
  }

  /** Applies the result if it is this choice's, once. */
  multiplayerResults(result: VoteEnd) {
    const { play, renderer } = this.story;
    const { state } = play;
    const count = result.decisionCount || state.decisionCount;
    const key = decisionKey(play.path.branch, count);
    // The room's count takes the place of this phone's when its entries belong to this choice.
    const isOwn = count === state.decisionCount || result.votingResults.some(({ choice }) => choice === key);
    const winner = state.preparedAnswers[result.winningAnswer];
    if (!isOwn || !winner || this.winner || room.choicesResolved.includes(key)) return;
    room.choicesResolved.push(key);
    this.winner = winner;
    state.decisionCount = count;
    state.currentChoice = result.winningAnswer;
    state.choiceTimer = 0;
    this.stopCountdown();
    state.hideTimer();
    this.toggleStartTimerButtonVisibility(false);

    const { votesData, ownAnswer } = toVotesData(result, key, play.partners.user.id);
    if (this.round) votesData.winningAnswer = NO_WINNER;
    void renderer.updateTextBubble({ type, updateType: UPDATE_TYPE.DISABLE_BUTTONS });
    void renderer.updateTextBubble({ type, updateType: UPDATE_TYPE.ANSWER_SELECT, answerNum: ownAnswer });
    void renderer.updateTextBubble({ type, updateType: UPDATE_TYPE.VOTES_EXTRAS, votesData });
    this.round?.showResult(result, ownAnswer);
    this.scope.after(
      runtime.FAST_MULTIPLAYER ? FAST_MULTIPLAYER_CHOICE_POINT_DELAY : CHOICE_POINT_DELAY,
      () => {
        if (room.timed) return void this.story.player.choices.choiceSelected(winner, true);
        state.mostRecentWinningAnswer = winner;
        state.multiplayerContinueButtonVisible = room.host;
      },
    );
  }

  /** "Start Vote Timer" is for a host who has voted or may not vote, until the countdown runs. */
  offerTimer() {
    const { state } = this.story.play;
    if (!room.host) this.toggleStartTimerButtonVisibility(false);
    this.scope.after(START_BUTTON_DELAY, () => {
      const isOpen = !this.winner && state.choiceTimer <= 0;
      this.toggleStartTimerButtonVisibility(
        room.host && !room.timed && isOpen && (state.playerChoice !== undefined || this.round !== undefined),
      );
    });
  }

  private toggleStartTimerButtonVisibility(isVisible: boolean) {
    const button = partsOf(this.story.el)('start-timer-button');
    if (button) setShown(button, isVisible);
  }
}
