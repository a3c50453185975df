import { app } from '../../app/registry';
import { log } from '../../core/log';

/** Now and then the server wants a finished episode to be followed by the question for a review. */
export async function reportStats() {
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
