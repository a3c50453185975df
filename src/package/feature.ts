import { feature } from '../app/feature';

/** The hosts of the declarative screens; React is loaded with the first of them. */
export const packageScreens = feature({
  screens: {
    SelectStoryAvatarScreen: async () =>
      (await import('./host/select-story-avatar-screen')).SelectStoryAvatarScreen.create(),
    CustomUserAvatarCropper: async () =>
      (await import('./host/custom-user-avatar-cropper')).CustomUserAvatarCropper.create(),
    ProfileImageCropper: async options =>
      (await import('./host/profile-image-cropper')).ProfileImageCropper.create(options),
  },
});
