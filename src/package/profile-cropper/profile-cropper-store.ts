/*
 * Holds the state of cropping one profile picture and uploads the result. A pick replaces the
 * picture and its file name, and the cropper then confirms it through `markLoaded` or withdraws it
 * through `dropPicture`. Saving takes the cropped blob, sends it under the current file name and
 * waits for the app's success callback before the screen is free again.
 */
import { makeAutoObservable } from 'mobx';
import type { ProfileImageUpload } from '../../../contracts/engine/creation';
import { ServerError } from '../../net/server-error';
import { IMAGE_NOT_LOADED, loadPickedImage } from '../cropper/image-file-to-data-url';
import { type CompressionOptions, SMOOTH, type useImageCropper } from '../cropper/use-image-cropper';
import type { CreationToolsEngineService } from '../engine/creation-tools-engine-service';

export interface ProfileCropperOptions {
  initialProfileImageURL: string;
  engineService: Pick<CreationToolsEngineService, 'updateUserProfileImage'>;
  compression?: CompressionOptions;
  width: number;
  height: number;
  /** The screen stays busy until its promise has settled. */
  onCropSuccess(result: ProfileImageUpload): unknown;
}

const REFUSED = 'Something went wrong. Please try again';

/**
 * The text of a `ServerError` is replaced by a general one. Other errors show their own message,
 * as those thrown in `save` do, and one without a message gets the network text.
 */
function messageOf(error: unknown) {
  if (error instanceof ServerError) return REFUSED;
  return (
    (error as Error | undefined)?.message || 'Something went wrong. Please check your network connection'
  );
}

/** The picture that is being cropped for the profile, and its upload. */
export class ProfileCropperStore {
  picture: string;
  /** The picture that the cropper has loaded. */
  loaded = '';
  isBusy = false;
  error: string | undefined = undefined;
  private fileName: string;

  constructor(
    private readonly options: ProfileCropperOptions,
    private readonly getBlob: ReturnType<typeof useImageCropper>['getBlob'],
  ) {
    this.picture = options.initialProfileImageURL;
    this.fileName = this.picture.slice(this.picture.lastIndexOf('/') + 1);
    // `autoBind` lets the screen pass methods such as `store.pick` as bare callbacks.
    makeAutoObservable(this, {}, { autoBind: true, deep: false });
  }

  /**
   * Runs as an action, so fields changed together reach observers together, even after an `await`,
   * where the calling method's own action has ended.
   */
  set(changes: Partial<ProfileCropperStore>) {
    Object.assign(this, changes);
  }

  /** A file that is no picture leaves the former one in place. */
  async pick(file: File) {
    this.set({ isBusy: true });
    const { picture, error } = await loadPickedImage(file);
    if (picture) {
      // With mode 1, or no mode given, `me.png` is uploaded as `me.jpg`; other modes keep the
      // picked name.
      const isJpeg = (this.options.compression?.mode ?? 1) === 1;
      this.fileName = isJpeg
        ? `${file.name.slice(0, Math.max(0, file.name.lastIndexOf('.')))}.jpg`
        : file.name;
      this.set({ picture });
    }
    this.set({ isBusy: false, error });
  }

  async save() {
    // A second call during an upload or a pick is dropped.
    if (this.isBusy) return;
    this.set({ isBusy: true });
    const { width, height, compression, engineService, onCropSuccess } = this.options;
    try {
      const file = await this.getBlob({ width, height, ...SMOOTH }, compression);
      if (!file) throw new Error('Blob is not ready. Please fix');
      const result = await engineService.updateUserProfileImage(file, this.fileName);
      if (!result.success) throw new Error(REFUSED);
      await onCropSuccess(result);
      this.set({ isBusy: false, error: undefined });
    } catch (error) {
      console.error('Error while saving image', error);
      this.set({ isBusy: false, error: messageOf(error) });
    }
  }

  /**
   * Stores which picture is ready rather than a plain flag, so the next pick makes it out of date
   * without a reset.
   */
  markLoaded() {
    this.set({ loaded: this.picture });
  }

  /** The cropper could not load the picture. */
  dropPicture() {
    this.set({ picture: '', loaded: '', error: IMAGE_NOT_LOADED });
  }

  clearError() {
    this.set({ error: undefined });
  }
}
