import { app } from '../../app/registry';
import { storeCustomAvatar } from '../../avatar/player/store-custom-avatar';
import { getAvatarSystem } from '../../avatar/system/load-avatar-system';
import { getBackground } from '../../catalog/episode-files';
import { renderCustomUserAvatarCropperScreen } from '../avatar-cropper/render-custom-user-avatar-cropper-screen';
import { MountingScreen } from './mounting-screen';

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

/** An address brings no caller: the picture is kept, and both ways out lead to the landing screen. */
function byAddress(): CustomAvatarCropperOptions {
  const leave = () => app.getInstance().showMainScreen();
  return {
    avatarURL: app.playerAvatarManager.getCustomStyleAvatarProperties().image ?? '',
    avatarName: app.playerAvatarManager.getAvatarName(),
    onSuccess: picture => storeCustomAvatar(picture) && leave(),
    onCancel: leave,
  };
}

/** Shows the screen on which readers make a picture of their own into an avatar. */
export class CustomUserAvatarCropper extends MountingScreen {
  override didOpen(options = byAddress()) {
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
