/*
 * Mounts the profile picture cropper with size and compression settings, then stores the result
 * and returns to the profile. The options are held by the screen: update replaces them without
 * touching a mount that is already shown, so it has to come before the opening that should use
 * them.
 */
import type { ProfileImageUpload } from '../../../contracts/engine/creation';
import { app } from '../../app/registry';
import { CLIENT_CONFIG } from '../../config/client-config';
import { PFP_ACCURACY, PFP_FILESIZE, PFP_HEIGHT, PFP_MODE, PFP_QUALTY, PFP_WIDTH } from '../../config/limits';
import { renderProfileCropperScreen } from '../profile-cropper/render-profile-cropper-screen';
import { MountingScreen } from './mounting-screen';

declare module '../../app/registry' {
  interface Views {
    profileImageCropper: ProfileImageCropper;
  }
}

interface ProfileImageCropperOptions {
  /** The current picture; empty when there is none. */
  profileImageURL: string;
}

const UPLOAD_DEFAULTS = {
  width: PFP_WIDTH,
  height: PFP_HEIGHT,
  mode: PFP_MODE,
  quality: PFP_QUALTY,
  fileSize: PFP_FILESIZE,
  accuracy: PFP_ACCURACY,
};

/** Shows the cropper of the profile picture. */
export class ProfileImageCropper extends MountingScreen {
  constructor(private options: ProfileImageCropperOptions) {
    super();
  }

  override get className() {
    return 'creation-tools-screen fullscreen';
  }

  update(options: ProfileImageCropperOptions) {
    this.options = options;
  }

  override didOpen() {
    // Configured values win key by key over the defaults: a config with only a width replaces the
    // width and leaves the rest. Width and height are passed on separately; what remains becomes
    // `compression`.
    const { width, height, ...compression } = {
      ...UPLOAD_DEFAULTS,
      ...app.clientConfig.getObjectForKey(CLIENT_CONFIG.PfpUpload),
    };
    this.mount(renderProfileCropperScreen, {
      engine: app.Managers.engineService,
      primaryAuthorId: app.user.userData.authorId ?? undefined,
      initialProfileImageURL: this.options.profileImageURL,
      compression,
      width,
      height,
      onCancel: () => this.leave(),
      onCropSuccess: result => this.takeOver(result),
    });
  }

  /** The picture is the player's also when they have left meanwhile. Until then the cropper shows that it is busy. */
  private async takeOver({ image }: ProfileImageUpload) {
    // Kept before the await, since a new mount replaces this.opening. If this one has ended by
    // then, the picture is stored but nobody is moved to the profile.
    const { opening } = this;
    await app.user.updateProfilePic(image ?? null);
    if (!opening.isEnded) this.leave();
  }

  private leave() {
    this.dispose();
    void app.getInstance().showProfileScreen();
  }
}
