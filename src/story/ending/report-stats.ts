import { log } from '../../core/log';
import type { StoryPartners } from '../story-partners';

/** Now and then the server wants a finished episode to be followed by the question for a review. */
export async function reportStats({ nativeUtils, serverGateway }: StoryPartners) {
  try {
    const { request } = await serverGateway.updateUserStats({ single_episode: 1 }, 'rateAppSingle');
    if (request) await nativeUtils.requestAppReview('single_player');
  } catch (error) {
    log.warn('NativeUtilsManager.requestAppReview SINGLE error', error);
  }
}
