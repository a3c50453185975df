/*
 * Shows the page for cropping a profile picture, with buttons to cancel, pick a file and save. The
 * store holds the picture, the busy flag and the error, while the cropper hook supplies the
 * `getBlob` that the store calls on saving. The cropper reports back through `markLoaded` and
 * `dropPicture`, and Save depends on these reports.
 */
import { observer } from 'mobx-react-lite';
import { useState } from 'react';
import { FilePicker } from '../cropper/file-picker';
import { ImageCropper } from '../cropper/image-cropper';
import { useImageCropper } from '../cropper/use-image-cropper';
import { useBackButton } from '../kit/hooks/use-back-button';
import { ImageOutlineIcon } from '../kit/icons';
import { LoadingCurtain, LoadingSpinner } from '../kit/loading';
import { ErrorPopup } from '../kit/popups';
import styles from './profile-cropper-screen.module.css';
import { type ProfileCropperOptions, ProfileCropperStore } from './profile-cropper-store';

export interface ProfileCropperProps extends ProfileCropperOptions {
  onCancel(): void;
}

export const ProfileCropperScreen = observer(function ProfileCropperScreen({
  onCancel,
  ...options
}: ProfileCropperProps) {
  const { handleCropperInitialized, getBlob } = useImageCropper();
  // Made once, from the first render's options and `getBlob`. A later change of `options`, such as
  // another `onCropSuccess`, doesn't reach the store.
  const [store] = useState(() => new ProfileCropperStore(options, getBlob));
  const { isBusy } = store;
  useBackButton(onCancel);
  // Save needs `loaded` to equal `picture`: after a pick they differ until the cropper is ready,
  // so the former crop can't go out under the new file's name. The test for an empty picture is
  // needed too, since both fields are then empty and equal.
  return (
    <div className={styles.screen}>
      <h1 className={styles.title}>Crop</h1>
      <div className={styles.frame}>
        <ImageCropper
          variant="circle"
          src={store.picture}
          aspectRatio={1}
          minContainerWidth={50}
          minContainerHeight={50}
          minCropBoxHeight={50}
          disabled={isBusy}
          onInitialized={handleCropperInitialized}
          onCropReady={store.markLoaded}
          onError={store.dropPicture}
        />
        {!store.picture && (
          <div className={styles.empty}>
            <ImageOutlineIcon width={64} height={64} />
          </div>
        )}
      </div>
      <fieldset className={styles.controls} disabled={isBusy}>
        <button type="button" className="button button--quiet" onClick={onCancel}>
          Cancel
        </button>
        <FilePicker className="button button--secondary" accept=".png,.jpg,.jpeg,.gif" onPick={store.pick}>
          Select
        </FilePicker>
        <button
          type="button"
          className="button button--primary"
          disabled={!store.picture || store.loaded !== store.picture}
          onClick={store.save}
        >
          Save
        </button>
      </fieldset>
      {isBusy && (
        <LoadingCurtain>
          <LoadingSpinner />
        </LoadingCurtain>
      )}
      <ErrorPopup message={store.error} onClose={store.clearError} />
    </div>
  );
});
