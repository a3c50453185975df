import type { Advance, RoomProgress, VoteEnd } from '../../../contracts/live/records';
import { STORY_STATE } from '../../config/enumerations';
import { log } from '../../core/log';
import type { Scope } from '../../core/scope';
import { multiplayerManager as room } from '../../multiplayer/multiplayer-manager';
import { isHidden } from '../../story/episode-play';
import type { StoryOnScreen } from '../../story/live/live-session';
import { ChoiceMemoryMyProgress } from '../../story/my-progress/choice-memory-my-progress';
import { addBreadcrumb } from '../../story/reading-reports';
import { autoAdvanceDelay } from './auto-advance-delay';
import { RoomAlerts } from './room-alerts';
import { RoomVote } from './room-vote';
import type { TournamentPlay } from './tournament-play';

const RETURN_TIME = 5000;

type Place = Pick<Advance, 'branch' | 'index'>;

/** Keeps one episode on this phone in step with the room: the host's advances, the votes, a timed room's pace. */
export class RoomStory {
  readonly alerts: RoomAlerts;
  /** Of the choice on screen. A host keeps it through the hidden steps that follow, until the echo. */
  vote: RoomVote | undefined;
  /** Timers end with the step that they were set for. */
  private step: Scope;
  /** The room's last advance that this screen has taken, and the decisions before it. */
  private taken: { place: Place; decisionCount: number };
  /** Results wait here for their choice, which may still be loading. */
  private readonly results = new Map<number | undefined, VoteEnd>();

  constructor(
    private readonly scope: Scope,
    private readonly story: StoryOnScreen,
    private readonly tournament?: TournamentPlay,
  ) {
    const { play } = story;
    this.step = scope.inner();
    this.alerts = new RoomAlerts(scope, play);
    this.taken = { place: { ...play.path }, decisionCount: play.state.decisionCount };
    room.on('advance', scope, advance => this.onAdvance(advance));
    room.on('advanceFailed', scope, () => this.updateRole());
    room.on('multiplayerStateUpdate', scope, progress => this.multiplayerStateUpdate(progress));
    room.on('voteStart', scope, (_endTime, path) => this.onVoteStart(path));
    room.on('voteEnd', scope, result => {
      this.results.set(result.decisionCount, result);
      this.applyResults();
    });
    // The room went on while this phone counted down or loaded the episode.
    if (room.hasMissedStory) room.resyncToLivestream();
    room.hasMissedStory = false;
  }

  beginStep() {
    this.step.end();
    this.step = this.scope.inner();
    if (room.timed) this.vote = undefined;
    // A host whose advance can't leave a hidden step sends it again with a tap.
    this.story.play.state.actionCoverEnabled = room.host && !room.timed;
  }

  multiplayerAdvance(text?: string) {
    const { play, player } = this.story;
    play.state.actionCoverEnabled = room.host && !room.timed;
    if (!room.timed) return;
    this.step.after(autoAdvanceDelay(text), () =>
      player.advance.handleClickActionCover({ isAutomatic: true, isForced: true }),
    );
  }

  showChoice() {
    this.vote = new RoomVote(this.step, this.story, this.tournament);
    this.applyResults();
  }

  onClickContinueButton() {
    if (!room.host || this.tournament?.forceDisplayLeaderboard()) return;
    this.story.player.advance.handleClickActionCover({ isAfterVote: true });
  }

  newHost() {
    const { play, player } = this.story;
    addBreadcrumb(`New host: ${room.hostId} ${room.hostName}`);
    this.checkIfShouldCloseModals();
    this.tournament?.hideSpectatorBadge();
    this.updateRole();
    // A viewer waits at a hidden step without running it.
    if (room.host && !room.timed && play.state.isAssetsLoading && isHidden(play.findStep()))
      player.steps.loadState();
  }

  /** Closes what only the host can close. */
  checkIfShouldCloseModals() {
    this.alerts.close();
    ChoiceMemoryMyProgress.sharedInstance.close();
  }

  private updateRole() {
    const { state } = this.story.play;
    const leads = room.host && !room.timed;
    state.multiplayerContinueButtonVisible = leads && state.mostRecentWinningAnswer !== undefined;
    state.actionCoverEnabled = leads && state.currentState !== STORY_STATE.Choice;
    if (!this.step.isEnded && state.currentState === STORY_STATE.Choice) this.vote?.offerTimer();
  }

  private applyResults() {
    if (this.story.play.state.currentState !== STORY_STATE.Choice) return;
    for (const result of this.results.values()) this.vote?.multiplayerResults(result);
    // Without a count it can only mean the choice on screen.
    if (this.vote) this.results.delete(undefined);
  }

  private isTaken({ branch, index }: Partial<Place>) {
    return branch === this.taken.place.branch && index === this.taken.place.index;
  }

  private onAdvance(advance: Advance) {
    // The host sends an advance again when its echo was lost. After a result it is an answer that loops.
    if (!this.isTaken(advance) || this.vote?.winner) this.moveTo(advance);
  }

  private onVoteStart(path: Partial<Advance> | undefined) {
    const { branch, branchId = 0, index } = path ?? {};
    const isElsewhere = branch !== undefined && index !== undefined && !this.isTaken({ branch, index });
    // Any member can send such a place, so only a phone that has just asked for the room's place follows.
    const isReturning = !room.host && Date.now() < room.resyncedAt + RETURN_TIME;
    if (isElsewhere && isReturning && !room.timed) this.moveTo({ branch, branchId, index });
    else this.vote?.checkChoiceTimer();
  }

  private multiplayerStateUpdate({ lastAdvance, decisionCount }: RoomProgress) {
    // A dismissal may have been missed. In a led room viewers get the next advance, which closes the alert.
    if (room.host || room.timed) this.alerts.close();
    if (!lastAdvance || room.timed) return;
    if (this.isTaken(lastAdvance) && (!decisionCount || decisionCount === this.taken.decisionCount)) return;
    room.voteTimer = 0;
    room.resetWaitingForOwnAdvance();
    this.moveTo(lastAdvance, decisionCount);
  }

  private moveTo(advance: Advance, roomsCount?: number) {
    const { play, player } = this.story;
    const { state, content } = play;
    if (!Object.hasOwn(content.branches, advance.branch))
      return log.warn(
        `[Story] The room went to a branch "${advance.branch}" that this episode doesn't have.`,
      );
    this.checkIfShouldCloseModals();
    const { place, decisionCount: before } = this.taken;
    const leavesChoice = content.branches[place.branch]?.steps[place.index]?.type === 'Choice';
    const winner = this.vote?.winner;
    const decisionCount = roomsCount ?? (winner ? state.decisionCount : before + Number(leavesChoice));
    this.taken = { place: advance, decisionCount };
    room.startingDecisionCount = decisionCount;
    this.vote = undefined;
    state.decisionCount = decisionCount;
    state.mostRecentWinningAnswer = undefined;
    // A tournament may jump to its end from any round.
    const isEnding = this.tournament?.isBranchWithEndingStep(advance.branch);
    if (winner && !isEnding) void player.choices.choiceSelected(winner, true, advance);
    else player.advance.nextPath(advance);
  }
}
