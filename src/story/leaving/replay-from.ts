/*
 * Resets a thread to a save point and reopens the same episode from there. The spinner covers the
 * wait, and a refused reset ends with a dialog and the episode still open.
 */
import { RESET_PROGRESS_LOCATION } from '../../config/enumerations';
import { GENERIC_FAILURE } from '../../config/texts';
import { log } from '../../core/log';
import { catchUp } from '../../core/timing/afterwards';
import { AlertModal } from '../../core/ui/dialogs/alert-modal';
import type { ReplayPoint } from '../../memory/progress/save-point';
import type { EpisodePlay } from '../episode-play';
import { logAnalyticWithCommonReadingDetails } from '../reading-reports';
import { resetThread } from '../replay/reset-thread';
import { showSpinner } from './show-spinner';

/** Takes the thread back and opens the episode there. When that is refused, the story stays as it was. */
export async function replayFrom(play: EpisodePlay, savePoint: ReplayPoint, beginLeaving: () => boolean) {
  const { state, scope, threadDefinition, threadOptions, partners } = play;
  const hideSpinner = showSpinner(scope);
  // A save that is still due must not come after the reset.
  catchUp();
  try {
    // The await sits among the arguments, so a rejected reset reports nothing and lands in the
    // catch.
    logAnalyticWithCommonReadingDetails(
      play,
      await resetThread(play.thread!, savePoint),
      {},
      {
        save_point_branch: savePoint.branchName,
        save_point_step: savePoint.stepIndex,
        location: RESET_PROGRESS_LOCATION.InEpisode,
      },
    );
  } catch (error) {
    log.warn('[SAVE] The story was not reset.', error);
    hideSpinner();
    // The play may have ended during the wait; no dialog then covers the next screen.
    if (!play.isOver) void new AlertModal().open(GENERIC_FAILURE);
    return;
  }
  hideSpinner();
  // Asked after the reset, so a refusal leaves the other ways out open. False means one was taken
  // meanwhile.
  if (!beginLeaving()) return;
  partners.user.pushPlayerUpdate();
  await partners.getInstance().showStoryScreen(state.episodeId!, {
    ...play.openedWith,
    resume: false,
    thread: threadDefinition,
    threadOptions: { ...threadOptions, isInEpisodeReset: true },
  });
}
