/*
 * Shows the picture in a cropper and passes the cropped part on as a data URL. The hook gets hold
 * of the cropper through handleCropperInitialized, and getDataURL later reads the crop from it.
 * Preview stays disabled until the cropper reports that it's ready.
 */
import { ImageCropper } from '../cropper/image-cropper';
import { SMOOTH, useImageCropper } from '../cropper/use-image-cropper';
import { useToggle } from '../kit/hooks/use-toggle';
import styles from './avatar-cropper.module.css';
import { ButtonsWrapper, CancelButton, SaveButton, Title } from './view-parts';

interface ImageCropperViewProps {
  picture: string;
  onPreview(crop: string): void;
  onCancel(): void;
}

/**
 * Sets both the size of the result and the shape of the crop box, 843 / 1200 or about 0.7, so the
 * crop fills the result undistorted.
 */
const AVATAR_SIZE = { width: 843, height: 1200 };

export function ImageCropperView({ picture, onPreview, onCancel }: ImageCropperViewProps) {
  const { handleCropperInitialized, getDataURL } = useImageCropper();
  const [isReady, setReady] = useToggle();
  const preview = () => {
    const crop = getDataURL({ ...AVATAR_SIZE, ...SMOOTH });
    // Without a crop the view simply stays.
    if (crop) onPreview(crop);
  };
  return (
    <>
      <Title>Custom Avatar Image</Title>
      <div className={styles.cropArea}>
        <ImageCropper
          src={picture}
          aspectRatio={AVATAR_SIZE.width / AVATAR_SIZE.height}
          viewMode={0}
          dragMode="move"
          minCanvasHeight={100}
          minCropBoxWidth={280}
          minCropBoxHeight={260}
          onInitialized={handleCropperInitialized}
          onCropReady={setReady}
        />
      </div>
      <ButtonsWrapper>
        <SaveButton disabled={!isReady} onClick={preview}>
          Preview
        </SaveButton>
        <CancelButton onClick={onCancel}>Cancel</CancelButton>
      </ButtonsWrapper>
    </>
  );
}
