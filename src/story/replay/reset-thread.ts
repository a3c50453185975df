import { app } from '../../app/registry';
import { INTRO_SAVE_POINT_DEFAULTS } from '../../config/tables';
import type { ReplayPoint } from '../../memory/progress/save-point';
import type { Thread } from '../../memory/progress/threads';

export const isEpisodeStart = ({ branchName }: Pick<ReplayPoint, 'branchName'>) =>
  branchName === INTRO_SAVE_POINT_DEFAULTS.Branch;

/** Takes the thread back to the point, and resolves with the name of the event to log. Throws when it didn't. */
export async function resetThread(thread: Thread, point: ReplayPoint) {
  const { choiceMemoryManager } = app.Managers;
  if (thread.threadDefinition.isMain && (isEpisodeStart(point) || !point.id)) {
    await choiceMemoryManager.resetThreadToEpisode(thread, point.bookId, point.episodeId);
  } else {
    await choiceMemoryManager.resetThreadToSavePoint(thread, point);
  }
  return isEpisodeStart(point) ? 'story_reset_to_beginning' : 'story_reset_to_save_point';
}
