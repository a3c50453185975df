import { getAvatarSystem } from '../../avatar/system/load-avatar-system';
import { getBackground } from '../../catalog/episode-files';
import { renderCustomUserAvatarCropperScreen } from '../avatar-cropper/render-custom-user-avatar-cropper-screen';
import { PackageHost } from './package-host';

declare module '../../app/registry' {
  interface Views {
    customUserAvatarCropper: CustomUserAvatarCropper;
  }
}

export interface CustomAvatarCropperOptions {
  /** The current picture; empty when there is none. */
  avatarURL: string;
  /** For the preview. */
  avatarName: string;
  /** Gets a PNG data URL of 843 × 1200. An answer of false keeps the crop on screen: it could not be stored. */
  onSuccess(picture: string): unknown;
  onCancel(): void;
}

/** Hosts the screen on which readers make a picture of their own into an avatar. */
export class CustomUserAvatarCropper extends PackageHost {
  override didOpen(options?: CustomAvatarCropperOptions) {
    if (!options) return;
    this.mount(renderCustomUserAvatarCropperScreen, {
      initialAvatarURL: options.avatarURL,
      previewOptions: {
        avatarResolver: getAvatarSystem(),
        characterName: options.avatarName,
        backgroundURL: getBackground('bedroom_03'),
      },
      onBack: () => {
        options.onCancel();
        this.dispose();
      },
      onAvatarConfirm: picture => {
        if (options.onSuccess(picture) !== false) this.dispose();
      },
    });
  }
}
