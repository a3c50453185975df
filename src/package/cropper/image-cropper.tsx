import 'react-advanced-cropper/dist/style.css';
import { type ComponentProps, type CSSProperties, useEffect, useImperativeHandle, useRef } from 'react';
import {
  CircleStencil,
  Cropper,
  CropperBackgroundImage,
  type CropperProps,
  type CropperRef,
  type CropperState,
  getSizeRestrictions,
  ImageRestriction,
  RectangleStencil,
  resizeCoordinates,
} from 'react-advanced-cropper';
import { createCanvas } from '../../core/pictures/canvas';
import { classNames } from '../kit/utilities/class-names';
import styles from './image-cropper.module.css';
import type { CanvasOptions, CropperInstance } from './use-image-cropper';

/** The library's own picture, which has no option for a text. */
function DescribedPicture({ ref, ...props }: ComponentProps<typeof CropperBackgroundImage>) {
  const picture = useRef<HTMLImageElement>(null);
  useImperativeHandle(ref, () => picture.current!);
  useEffect(() => picture.current?.setAttribute('alt', 'The picture to crop'));
  return <CropperBackgroundImage {...props} ref={picture} />;
}

export type Variant = 'square' | 'circle';

/** Minimum sizes are pixels on the screen. */
export interface ImageCropperProps {
  src?: string;
  variant?: Variant;
  style?: CSSProperties;
  aspectRatio?: number;
  /** 1: the box stays within the picture. 0: it may reach beyond. */
  viewMode?: 0 | 1;
  /** What a drag inside the box moves: the box ("crop") or the picture under it. */
  dragMode?: 'crop' | 'move';
  disabled?: boolean;
  minContainerWidth?: number;
  minContainerHeight?: number;
  minCropBoxWidth?: number;
  minCropBoxHeight?: number;
  /** Of the picture. */
  minCanvasHeight?: number;
  onInitialized?(cropper: CropperInstance): void;
  onCropReady?(): void;
  onError?(): void;
}

/** The share of the cropper's area that the box takes at first; the rest leaves room for its handles. */
const BOX_SHARE = 0.88;
const ROUND_HANDLES = { north: true, east: true, south: true, west: true };

function largestBox({ imageSize }: CropperState, ratio = imageSize.width / imageSize.height) {
  const width = Math.min(imageSize.width, imageSize.height * ratio);
  const height = width / ratio;
  return { width, height, left: (imageSize.width - width) / 2, top: (imageSize.height - height) / 2 };
}

function areaAroundBox(state: CropperState, ratio?: number) {
  const { boundary, imageSize } = state;
  const box = largestBox(state, ratio);
  const scale = Math.max(box.width / boundary.width, box.height / boundary.height) / BOX_SHARE;
  const width = boundary.width * scale;
  const height = boundary.height * scale;
  return { width, height, left: (imageSize.width - width) / 2, top: (imageSize.height - height) / 2 };
}

function exportCrop(cropper: CropperRef | null, options: CanvasOptions = {}) {
  const crop = cropper?.isLoaded() ? cropper.getCanvas(options) : null;
  if (!crop) return null;
  // The library keeps the box's own ratio, which can miss the wanted size by a pixel.
  const canvas = createCanvas(options.width ?? crop.width, options.height ?? crop.height);
  canvas.getContext('2d')?.drawImage(crop, 0, 0, canvas.width, canvas.height);
  return canvas;
}

/** A picture with a crop box that answers drag, pinch and wheel. The only file that knows the cropping library. */
export function ImageCropper({
  src,
  variant = 'square',
  style,
  aspectRatio,
  viewMode = 1,
  dragMode = 'crop',
  disabled,
  minContainerWidth = 250,
  minContainerHeight = 250,
  minCropBoxWidth = 0,
  minCropBoxHeight = 250,
  minCanvasHeight = 50,
  onInitialized,
  onCropReady,
  onError,
}: ImageCropperProps) {
  const cropper = useRef<CropperRef>(null);
  useEffect(
    () => onInitialized?.({ getCroppedCanvas: options => exportCrop(cropper.current, options) }),
    [onInitialized],
  );

  // The library counts in pixels of the picture, so the limits follow the zoom.
  const resize: CropperProps['resizeCoordinatesAlgorithm'] = (state, settings, ...gesture) => {
    const { visibleArea, coordinates, boundary } = state;
    if (!visibleArea || !coordinates) return state;
    const scale = visibleArea.width / boundary.width;
    const sizeRestrictions = {
      ...getSizeRestrictions(state, settings),
      minWidth: Math.min(coordinates.width, minCropBoxWidth * scale),
      minHeight: Math.min(coordinates.height, minCropBoxHeight * scale),
    };
    return resizeCoordinates(state, { ...settings, sizeRestrictions }, ...gesture);
  };
  const areaLimits = (state: CropperState) => {
    const { imageSize, boundary } = state;
    const scale = Math.max(
      // A box that stays within the picture would shrink with it.
      viewMode === 1 ? 0 : imageSize.height / minCanvasHeight,
      areaAroundBox(state, aspectRatio).height / boundary.height,
    );
    return {
      minWidth: 0,
      minHeight: 0,
      maxWidth: boundary.width * scale,
      maxHeight: boundary.height * scale,
    };
  };

  const isRound = variant === 'circle';
  const stencil = { movable: dragMode === 'crop', handlerClassNames: { default: styles.handle } };
  return (
    <Cropper
      ref={cropper}
      src={src || null}
      className={classNames(styles.cropper, isRound && 'circle')}
      style={{ minWidth: minContainerWidth, minHeight: minContainerHeight, ...style }}
      disabled={disabled}
      checkOrientation={false}
      backgroundComponent={DescribedPicture}
      imageRestriction={viewMode === 1 ? ImageRestriction.stencil : ImageRestriction.none}
      defaultCoordinates={(state: CropperState) => largestBox(state, aspectRatio)}
      defaultVisibleArea={(state: CropperState) => areaAroundBox(state, aspectRatio)}
      areaSizeRestrictions={areaLimits}
      resizeCoordinatesAlgorithm={resize}
      stencilComponent={isRound ? CircleStencil : RectangleStencil}
      stencilProps={
        isRound
          ? { ...stencil, handlers: ROUND_HANDLES, lines: {}, previewClassName: styles.ring }
          : { ...stencil, aspectRatio, grid: true }
      }
      onReady={() => onCropReady?.()}
      onError={() => onError?.()}
    />
  );
}
