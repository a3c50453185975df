import type { DraftId, EpisodeId } from '../../contracts/story-content';
import { feature } from '../app/feature';
import { app } from '../app/registry';
import type { renderPerformanceRanksModal } from './episode-summary/render-performance-ranks-modal';

declare module '../app/registry' {
  interface App {
    /** The mount of the summary at an episode's end. */
    loadEpisodeSummary(): Promise<typeof renderPerformanceRanksModal>;
    /** The draft of a published episode; null when the engine doesn't tell it. */
    findInternalEpisodeUuid(episodeId: EpisodeId): Promise<DraftId | null>;
  }
}

/** The app's screens around the declarative ones; React is loaded with the first of them. */
export const packageScreens = feature({
  install() {
    app.loadLiveSessions = () => import('./screens/mount-live-sessions');
    app.loadEpisodeSummary = async () =>
      (await import('./episode-summary/render-performance-ranks-modal')).renderPerformanceRanksModal;
    app.findInternalEpisodeUuid = async episodePublicUuid => {
      const lookup = await import('./engine/find-internal-episode-uuid-by-public-uuid');
      return lookup.findInternalEpisodeUuidByPublicUuid({
        engine: app.Managers.engineService,
        episodePublicUuid,
      });
    };
  },
  screens: {
    Discovery: async () => (await import('./screens/discovery/discovery')).Discovery.create(),
    SelectStoryAvatarScreen: async () =>
      (await import('./screens/select-story-avatar-screen')).SelectStoryAvatarScreen.create(),
    CustomUserAvatarCropper: async () =>
      (await import('./screens/custom-user-avatar-cropper')).CustomUserAvatarCropper.create(),
    ProfileImageCropper: async options =>
      (await import('./screens/profile-image-cropper')).ProfileImageCropper.create(options),
  },
});
