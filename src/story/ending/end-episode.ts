import { app } from '../../app/registry';
import { log } from '../../core/log';
import type { EpisodePlay } from '../episode-play';
import { logAnalyticWithCommonReadingDetails } from '../reading-reports';
import { saveEpisodeCompleted } from './episode-completion';

/** The reader has passed the last step. Saving goes on in the background. */
export function endEpisode(play: EpisodePlay, leave: () => void) {
  const memoryBank = app.Managers.choiceMemoryManager.getMemoryValueDTO();
  saveEpisodeCompleted(play).then(
    () => logAnalyticWithCommonReadingDetails(play, 'story_complete_saved', {}, { memoryBank }),
    error => log.error('[SAVE] - The end of the episode was not saved.', error),
  );
  if (play.state.multiplayerSession) {
    play.live.screen.showResults();
    return;
  }
  void reportStats();
  app.playerLevel.grantExperience(play.state.episodeId!);
  leave();
}

/** Now and then the server wants a finished episode to be followed by the question for a review. */
async function reportStats() {
  try {
    const { request } = await app.Managers.serverGateway.updateUserStats(
      { single_episode: 1 },
      'rateAppSingle',
    );
    if (request) await app.nativeUtils.requestAppReview('single_player');
  } catch (error) {
    log.warn('NativeUtilsManager.requestAppReview SINGLE error', error);
  }
}
