/*
 * Lays the rules of a tournament over the steps and votes of a live story. The player's role in
 * the shared `competition` manager decides what each method does: it gates the answers of an
 * elimination choice, picks the result that is shown, and turns from competitor to spectator on a
 * loss. The spectator badge is steered by a one-time flag in that manager and by a timer kept
 * here. `showChoice` locks the buttons for those who may not answer, and `showResult` makes them
 * opaque again.
 */
import type { VoteEnd } from '../../../contracts/live/records';
import { STORY_STATE } from '../../config/enumerations';
import type { Scope } from '../../core/scope';
import {
  competitiveModeManager as competition,
  USER_TYPES,
} from '../../multiplayer/competition/competitive-mode-manager';
import {
  getBranchesWithEndingSteps,
  isCorrectEliminationAnswer,
} from '../../multiplayer/competition/tournament-stories';
import { multiplayerManager as room } from '../../multiplayer/multiplayer-manager';
import { CompetitiveModeBadge } from '../../multiplayer/widgets/competition/competitive-mode-badge';
import {
  CompetitiveModeEliminatedModal,
  fullscreenContainer,
} from '../../multiplayer/widgets/competition/competitive-mode-modals';
import { TournamentInfoType, UPDATE_TYPE } from '../../renderer/enumerations';
import { isElimination, type StoryOnScreen } from '../../story/live/live-session';

const SPECTATOR_BADGE_MS = 7000;
const type = STORY_STATE.Choice;
/** These steps stand on a card in the middle of the stage. */
const CARDS: STORY_STATE[] = [STORY_STATE.Text, STORY_STATE.Ending];

/** What a tournament adds to a room's episode: who may answer, who is out, and the early end. */
export class TournamentPlay {
  private eliminatedModal: CompetitiveModeEliminatedModal | undefined;
  private clearSpectatorBadgeTimeout = () => {};

  constructor(
    private readonly scope: Scope,
    private readonly story: StoryOnScreen,
  ) {
    // The lobby calls everybody a competitor, also one who came during its countdown.
    competition.takeOwnRole();
    // Runs after `takeOwnRole`, so only a player who still has no role, or is a spectator already,
    // ends up here. The flag asks for one badge, which `showStep` or `showChoice` uses up.
    if (competition.isSpectatorOrMissingUserType) {
      competition.userType = USER_TYPES.SPECTATOR;
      competition.shouldDisplayInitialSpectatorBadge = true;
    }
    new CompetitiveModeBadge(scope, story.el);
    competition.updateUserRoleText();
    competition.onUsersListChange();
    // The modal and the badge live outside this object, so the end of the scope has to take both
    // away.
    scope.add(() => {
      this.eliminatedModal?.destroy();
      this.hideSpectatorBadge();
    });
  }

  get isEliminationChoice() {
    return isElimination(this.story.play.getBranchData());
  }

  get canSelectChoice() {
    // Outside an elimination everybody may answer; within one only competitors may, which shuts
    // out the host as well as spectators.
    return !this.isEliminationChoice || competition.userType === USER_TYPES.COMPETITOR;
  }

  isCorrect(answerNum: number) {
    return isCorrectEliminationAnswer(this.answers[answerNum]);
  }

  isBranchWithEndingStep(branch: string) {
    return getBranchesWithEndingSteps(this.story.play.content).some(({ branchKey }) => branchKey === branch);
  }

  /** A latecomer learns with their first step that they only watch. A card would lie over the words. */
  showStep() {
    if (CARDS.includes(this.story.play.state.currentState)) return this.hideSpectatorBadge();
    if (!competition.shouldDisplayInitialSpectatorBadge) return;
    // Cleared before the role is checked, so the flag is used up by the first step that is no
    // card, whoever the player is.
    competition.shouldDisplayInitialSpectatorBadge = false;
    if (competition.userType !== USER_TYPES.SPECTATOR) return;
    this.story.renderer.updateTournamentSpectatorBadge(true);
    // The cancel function is kept, since a badge shown later would otherwise be hidden by this
    // older timer.
    this.clearSpectatorBadgeTimeout = this.scope.after(SPECTATOR_BADGE_MS, () => this.hideSpectatorBadge());
  }

  showChoice() {
    const { renderer } = this.story;
    this.hideSpectatorBadge();
    if (this.isEliminationChoice && competition.userType === USER_TYPES.SPECTATOR) {
      // With the flag down, `showStep` below returns early and starts no timer, so this badge
      // outlasts the seven seconds and stays until something hides it.
      competition.shouldDisplayInitialSpectatorBadge = false;
      renderer.updateTournamentSpectatorBadge(true);
    }
    this.showStep();
    if (!this.canSelectChoice)
      void renderer.updateTextBubble({ type, updateType: UPDATE_TYPE.DISABLE_BUTTONS });
    this.setTransparent(!this.canSelectChoice);
  }

  /** `ownAnswer` is the one that the server has counted: -1 for a vote that came late, as for none. */
  showResult({ survivingPlayers }: VoteEnd, ownAnswer: number) {
    const { renderer } = this.story;
    const { userType, ownUser } = competition;
    // The server's list of survivors decides when there is one, and an empty list means that
    // nobody survived. Only when the list is missing does the player's own answer count.
    const hasSurvived =
      survivingPlayers?.some(({ norvanId }) => norvanId === ownUser?.norvanId) ?? this.isCorrect(ownAnswer);
    if (userType !== USER_TYPES.HOST) this.hideSpectatorBadge();
    if (userType === USER_TYPES.SPECTATOR) {
      renderer.updateTournamentInfo({ type: TournamentInfoType.timesUp, title: "Time's Up!" });
    } else if (userType === USER_TYPES.COMPETITOR && hasSurvived) {
      renderer.updateTournamentInfo({ type: TournamentInfoType.survivied, title: 'You Survived!' });
    } else if (userType === USER_TYPES.COMPETITOR) {
      // For an `ownAnswer` of -1 the lookup finds nothing, and the modal opens with an empty text.
      const record = this.answers[ownAnswer]?.tournamentElimination;
      this.eliminatedModal = new CompetitiveModeEliminatedModal(
        fullscreenContainer(),
        record ? record.text : '',
      );
      renderer.updateTournamentInfo({ type: TournamentInfoType.eliminated, title: 'Eliminated!' });
      // From here on `canSelectChoice` is false at elimination choices, and the next one shows
      // this player the spectator badge.
      competition.userType = USER_TYPES.SPECTATOR;
    }
    renderer.updateTournamentChoiceButtons(
      this.answers.map((_, num) => ({ num, isGood: this.isCorrect(num) })),
    );
    this.setTransparent(false);
  }

  hideSpectatorBadge() {
    // The timer goes first, so that it can't fire later and hide a badge shown in the meantime.
    this.clearSpectatorBadgeTimeout();
    this.story.renderer.hideTournamentSpectatorBadge();
  }

  /** With nobody left in the game the host sends the room past the episode's end. True when that went out. */
  forceDisplayLeaderboard() {
    const [last] = getBranchesWithEndingSteps(this.story.play.content);
    if (!last || !this.isEliminationChoice || competition.getCompetitorsNum() > 0) return false;
    const variables = this.story.play.partners.choiceMemoryManager.getMemoryValueDTO();
    // An advance that is already under way isn't sent twice, yet the caller still gets true. The
    // index is one past the last step: an ending branch with 5 steps has indexes 0 to 4, and 5 is
    // sent.
    if (!room.waitingForOwnAdvance)
      room.signalAdvance({ branch: last.branchKey, branchId: last.id, index: last.steps.length, variables });
    return true;
  }

  private get answers() {
    return this.story.play.findStep().answers ?? [];
  }

  private setTransparent(isTransparent: boolean) {
    void this.story.renderer.updateTextBubble({
      type,
      updateType: UPDATE_TYPE.TRANSPARENT_BUTTONS,
      isTransparent,
    });
  }
}
