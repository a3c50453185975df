/*
 * Loads the code of either screen only when that screen is asked for.
 */
import { feature } from '../app/feature';

export const creation = feature({
  screens: {
    CreationTools: async options => (await import('./screens')).createTools(options),
    MusicLicenseAttribution: async () => (await import('./screens')).createCredits(),
  },
});
