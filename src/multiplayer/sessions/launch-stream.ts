import { app } from '../../app/registry';
import { closeAllModals } from '../../core/ui/dialogs/close-all-modals';
import { viewManager } from '../../core/ui/pages/view-manager';
import { findStoryNumber } from '../entry/find-story-number';
import { StoryLobbyList } from './story-lobby-list';

/** Lists the episode's running sessions, or opens a room when it has none. Fails when they can't be had. */
export async function launchStream(episodeId: string) {
  const [episode, storyId] = await Promise.all([app.episodes.getStoryInfo(episodeId), findStoryNumber(episodeId)]);
  if (!episode || !storyId) throw new Error(`The episode ${episodeId} is not known.`);
  const { lobbies } = await app.Managers.serverMultiplayer.getStoryMultiplayerLobbies(storyId);
  closeAllModals();
  if (lobbies.length > 0) {
    void viewManager.push(StoryLobbyList.sharedInstance, { ...episode, storyId, lobbies });
  } else {
    viewManager._popAll();
    await app.enterRoom('episodeSelection', { storyId, episodeId });
  }
}
