/*
 * Puts a lazy service at app.socialSharing, whose loader imports the sharing code and tells the
 * reader when that import fails.
 */
import { feature } from '../../app/feature';
import { app } from '../../app/registry';
import { tellNetworkFailure } from '../../app/tell-network-failure';
import { type Lazy, lazyService } from '../../platform/lazy-service';
import type { SocialSharing } from './social-sharing';

declare module '../../app/registry' {
  interface App {
    socialSharing: Lazy<typeof SocialSharing>;
  }
}

export const sharing = feature({
  install() {
    app.socialSharing = lazyService(async () => {
      const code = await import('./social-sharing').catch(error => {
        void tellNetworkFailure();
        // Thrown again so that the loader rejects and doesn't read SocialSharing from nothing.
        throw error;
      });
      return code.SocialSharing;
    });
  },
});
