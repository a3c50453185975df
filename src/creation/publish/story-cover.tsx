/*
 * Shows a story's cover and lets the user replace or crop it. The mode switches between the plain
 * picture and the cropper: a picked file goes out through onCoverChange and comes back as
 * coverSrc, which the cropper then opens, so the parent has to hand the new picture down.
 * Confirming exports the crop, reports it through both callbacks and returns to the view. The busy
 * flag locks the buttons while a file loads, the cropper starts or an export runs.
 */
import { useState } from 'react';
import { FilePicker } from '../../package/cropper/file-picker';
import { ImageCropper } from '../../package/cropper/image-cropper';
import { IMAGE_NOT_LOADED, loadPickedImage } from '../../package/cropper/image-file-to-data-url';
import { SMOOTH, useImageCropper } from '../../package/cropper/use-image-cropper';
import { ImageOutlineIcon } from '../../package/kit/icons';
import { LoadingCurtain, LoadingSpinner } from '../../package/kit/loading';
import styles from './form.module.css';

/**
 * Matches the export size, as 562 / 800 = 0.7025; change one and the other has to follow, or the
 * crop no longer fits the exported picture.
 */
const ASPECT_RATIO = 0.7025;
/** A photo's full resolution would not survive the compression. */
const EXPORT = { width: 562, height: 800, ...SMOOTH };

interface StoryCoverProps {
  /**
   * Empty means there is no cover yet: an icon takes its place and Edit is disabled.
   */
  coverSrc: string;
  fileName: string;
  /**
   * An upload calls this twice, first with the picked file and then, once confirmed, with the
   * cropped one.
   */
  onCoverChange(file: Blob, picture: string, fileName: string): void;
  onCropConfirmed(file: Blob, fileName: string): void;
}

export function StoryCover({ coverSrc, fileName, onCoverChange, onCropConfirmed }: StoryCoverProps) {
  const { handleCropperInitialized, getBlob, getDataURL } = useImageCropper();
  /** A picture that was just uploaded must be cropped before the cropper closes. */
  const [mode, setMode] = useState<'view' | 'crop' | 'uploaded'>('view');
  const [isBusy, setBusy] = useState(false);
  const [error, setError] = useState<string>();

  // Every change of mode also replaces the error, so a call without a problem clears the last
  // message.
  function enter(next: typeof mode, problem?: string) {
    setMode(next);
    setError(problem);
    // The cropper says when it is ready.
    setBusy(next !== 'view');
  }

  // A file that can't be loaded leaves the parent's cover untouched and returns to the view with
  // the error.
  async function pick(file: File) {
    setBusy(true);
    const { picture, error } = await loadPickedImage(file);
    if (picture) onCoverChange(file, picture, file.name);
    enter(picture ? 'uploaded' : 'view', error);
  }

  async function confirm() {
    setBusy(true);
    // A rejected export is treated like a missing one: the cropper stays open and its buttons work
    // again.
    const file = await getBlob(EXPORT).catch(() => undefined);
    if (!file) return setBusy(false);
    const name = fileName || 'cropped.png';
    onCoverChange(file, getDataURL(EXPORT) ?? '', name);
    onCropConfirmed(file, name);
    enter('view');
  }

  const button = (text: string, onClick: () => void, isPossible = true) => (
    <button type="button" className={styles.coverButton} disabled={isBusy || !isPossible} onClick={onClick}>
      {text}
    </button>
  );
  return (
    <>
      <div className={mode === 'view' ? styles.cover : styles.cropArea}>
        {mode !== 'view' ? (
          <ImageCropper
            src={coverSrc}
            aspectRatio={ASPECT_RATIO}
            disabled={isBusy}
            onInitialized={handleCropperInitialized}
            onCropReady={() => setBusy(false)}
            onError={() => enter('view', IMAGE_NOT_LOADED)}
          />
        ) : coverSrc ? (
          <img src={coverSrc} alt="story cover" />
        ) : (
          <ImageOutlineIcon width={64} height={64} />
        )}
        {isBusy && (
          <LoadingCurtain>
            <LoadingSpinner />
          </LoadingCurtain>
        )}
      </div>
      <div className={styles.coverButtons}>
        {mode === 'view' && button('Edit', () => enter('crop'), coverSrc !== '')}
        {mode === 'view' && (
          <FilePicker accept="" className={styles.coverButton} disabled={isBusy} onPick={pick}>
            Upload story cover
          </FilePicker>
        )}
        {mode === 'crop' && button('Close', () => enter('view'))}
        {mode !== 'view' && button('Confirm', confirm)}
      </div>
      {error && (
        <p role="alert" className={styles.error}>
          {error}
        </p>
      )}
    </>
  );
}
