import { DISABLE_HEARTS, HIDE_TRAITS } from '../../config/flags';
import { STORY_STATE, UPDATE_TYPE } from '../../renderer';
import type { GameplayRenderer } from '../../renderer/gameplay-renderer';
import type { EpisodePlay } from '../episode-play';
import { isElimination } from '../live/live-session';

/** Draws the buttons of the choice on screen anew. */
export const showAnswers = (play: EpisodePlay, renderer: GameplayRenderer, hasComments?: boolean) =>
  renderer.updateTextBubble({
    type: STORY_STATE.Choice,
    updateType: UPDATE_TYPE.ANSWER_DATA,
    answers: play.state.preparedAnswers,
    settings: {
      isHeartsDisabled: DISABLE_HEARTS,
      isTraitsHidden: HIDE_TRAITS,
      isEliminationChoice: isElimination(play.getBranchData()),
      isVisibleComments: hasComments,
    },
  });
