/*
 * Lets the reader pick an image file or go on with the current picture. A picked file is loaded
 * behind a curtain; then either the picture goes to onCrop or the view stays, with a popup for the
 * error.
 */
import { useState } from 'react';
import { FigurePicture } from '../avatar-cards/figure-picture';
import { FilePicker } from '../cropper/file-picker';
import { loadPickedImage } from '../cropper/image-file-to-data-url';
import { LoadingCurtain, LoadingSpinner } from '../kit/loading';
import { ErrorPopup } from '../kit/popups';
import styles from './avatar-cropper.module.css';
import { ButtonsWrapper, CancelButton, SaveButton, Title } from './view-parts';

interface FileInputViewProps {
  /**
   * Without a current picture, "Adjust existing image" is disabled.
   */
  hasPicture: boolean;
  /** With a picked picture, or without one for the current. */
  onCrop(picture?: string): void;
  onBack(): void;
}

export function FileInputView({ hasPicture, onCrop, onBack }: FileInputViewProps) {
  // Each update replaces the whole object: starting a load drops the earlier error, and storing a
  // result ends the loading.
  const [{ isLoading, error }, setState] = useState<{ isLoading?: boolean; error?: string }>({});
  const pick = async (file: File) => {
    setState({ isLoading: true });
    const { picture, error } = await loadPickedImage(file);
    setState({ error });
    // With no picture the view stays open, so the reader can pick another file.
    if (picture) onCrop(picture);
  };
  return (
    <>
      <Title>Custom Avatar View</Title>
      <FilePicker className={styles.dropArea} accept=".png" disabled={isLoading} onPick={pick}>
        <FigurePicture kind="upload" />
        <b>Tap to browse and add your image</b>
        <small>You can upload only PNG with transparent background</small>
      </FilePicker>
      <ButtonsWrapper>
        <SaveButton disabled={!hasPicture} onClick={() => onCrop()}>
          Adjust existing image
        </SaveButton>
        <CancelButton onClick={onBack}>Pick Another Avatar Style</CancelButton>
      </ButtonsWrapper>
      {isLoading && (
        <LoadingCurtain>
          <LoadingSpinner />
        </LoadingCurtain>
      )}
      <ErrorPopup message={error} onClose={() => setState({})} />
    </>
  );
}
