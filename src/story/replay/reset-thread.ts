import { isEpisodeStart, type ReplayPoint } from '../../memory/progress/save-point';
import type { Thread } from '../../memory/progress/threads';

/** Takes the thread back to the point, and resolves with the name of the event to log. Throws when it didn't. */
export async function resetThread(thread: Thread, point: ReplayPoint) {
  await thread.resetTo(point);
  return isEpisodeStart(point) ? 'story_reset_to_beginning' : 'story_reset_to_save_point';
}
