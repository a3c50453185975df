/*
 * Has the renderer redraw the answer buttons from play.state.preparedAnswers, which must be filled
 * before showAnswers is called, together with settings taken from config flags and the branch.
 */
import type { StoryBranch } from '../../../contracts/story-content';
import { DISABLE_HEARTS, HIDE_TRAITS } from '../../config/flags';
import { type AnswerSettings, STORY_STATE, UPDATE_TYPE } from '../../renderer';
import type { GameplayRenderer } from '../../renderer/gameplay-renderer';
import type { EpisodePlay } from '../episode-play';
import { isElimination } from '../live/live-session';

/**
 * Leaving out hasComments passes undefined for isVisibleComments, as choiceSelected does when it
 * redraws the answers after a payment.
 */
export const answerSettings = (branch: StoryBranch, hasComments?: boolean): AnswerSettings => ({
  isHeartsDisabled: DISABLE_HEARTS,
  isTraitsHidden: HIDE_TRAITS,
  isEliminationChoice: isElimination(branch),
  isVisibleComments: hasComments,
});

/** Draws the buttons of the choice on screen anew. */
export const showAnswers = (play: EpisodePlay, renderer: GameplayRenderer, hasComments?: boolean) =>
  renderer.updateTextBubble({
    type: STORY_STATE.Choice,
    updateType: UPDATE_TYPE.ANSWER_DATA,
    answers: play.state.preparedAnswers,
    settings: answerSettings(play.getBranchData(), hasComments),
  });
