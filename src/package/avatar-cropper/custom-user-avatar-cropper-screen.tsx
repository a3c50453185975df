/*
 * Leads from picking a picture through cropping to a preview, with one view on screen at a time.
 * Each step forward stores its result as `picture`, which the next view receives, and confirming
 * the preview hands that picture to the caller.
 */
import { useState } from 'react';
import styles from './avatar-cropper.module.css';
import { FileInputView } from './file-input-view';
import { ImageCropperView } from './image-cropper-view';
import { type PreviewOptions, PreviewView } from './preview-view';

export interface CustomUserAvatarCropperProps {
  initialAvatarURL?: string;
  previewOptions: PreviewOptions;
  onBack(): void;
  onAvatarConfirm(picture: string): void;
}

const AvatarViews = { FileInput: 0, ImageCropper: 1, Preview: 2 } as const;

/** Pick a picture, crop it to an avatar's frame, see it on the stage. */
export function CustomUserAvatarCropperScreen({
  initialAvatarURL = '',
  previewOptions,
  onBack,
  onAvatarConfirm,
}: CustomUserAvatarCropperProps) {
  // View and picture change in one update. The cast widens the type from 0 to number, so that the
  // other views fit.
  const [{ view, picture }, setState] = useState({
    view: AvatarViews.FileInput as number,
    picture: initialAvatarURL,
  });
  // Without `shown`, or with undefined as from "Adjust existing image", the current picture stays.
  // Cancelling the preview therefore reopens the cropper on the last crop, not on the picture
  // first picked.
  const open = (view: number, shown = picture) => setState({ view, picture: shown });
  return (
    <div className={styles.screen}>
      <div className={styles.panel}>
        {view === AvatarViews.FileInput && (
          <FileInputView
            hasPicture={picture !== ''}
            onCrop={picked => open(AvatarViews.ImageCropper, picked)}
            onBack={onBack}
          />
        )}
        {view === AvatarViews.ImageCropper && (
          <ImageCropperView
            picture={picture}
            onPreview={crop => open(AvatarViews.Preview, crop)}
            onCancel={() => open(AvatarViews.FileInput)}
          />
        )}
        {view === AvatarViews.Preview && (
          <PreviewView
            {...previewOptions}
            picture={picture}
            onConfirm={() => onAvatarConfirm(picture)}
            onCancel={() => open(AvatarViews.ImageCropper)}
          />
        )}
      </div>
    </div>
  );
}
