/*
 * Leads from an episode to its live sessions: the episode's number is looked up, the server is
 * asked for lobbies under it, and either their list is shown or a room is entered. A forbidden
 * stream ends before any request, and a missing number is thrown so that it ends in the same
 * notice as a failed request.
 */
import type { EpisodeId } from '../../../contracts/story-content';
import { app } from '../../app/registry';
import { NETWORK_FAILURE } from '../../config/texts';
import { log } from '../../core/log';
import { sleep } from '../../core/timing/waits';
import { AlertModal } from '../../core/ui/dialogs/alert-modal';
import { closeAllModals } from '../../core/ui/dialogs/close-all-modals';
import { showNotice } from '../../core/ui/dialogs/notification-modal';

/** Shows the episode's running live sessions, or opens a new one when there is none. */
export async function launchMultiplayer(episodeId: EpisodeId, mayStream: boolean, isOnPage: () => boolean) {
  if (!mayStream) {
    await sleep(10);
    return void new AlertModal().open('The Author has disabled streaming for this story.');
  }
  const { serverMultiplayer, storyChat } = app.Managers;
  // A function, not a value, because the answer can change during each wait; enterRoom receives it
  // too.
  const isWanted = () => isOnPage() && !storyChat.isBoardOpen();
  try {
    const episodeNumber = await app.storyManager.getIntegerId(episodeId);
    if (!episodeNumber) throw new Error('The episode has no number.');
    const { lobbies } = await serverMultiplayer.getStoryMultiplayerLobbies(episodeNumber);
    if (!isWanted()) return;
    closeAllModals();
    const episode = app.episodes.getFromStoriesById(episodeId);
    if (episode && lobbies?.length) return void app.showStoryLobbyList({ ...episode, lobbies });
    await app.enterRoom('episodeSelection', { episodeId, isWanted });
  } catch (error) {
    log.warn('[EPISODES] The stream could not be launched.', error);
    showNotice(NETWORK_FAILURE);
  }
}
