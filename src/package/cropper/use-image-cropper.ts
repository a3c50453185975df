import { useState } from 'react';
import { compressJpeg, encodeCanvas } from './encode-canvas';

/** Without a size the crop has the picture's own resolution. */
export interface CanvasOptions {
  width?: number;
  height?: number;
  imageSmoothingEnabled?: boolean;
  imageSmoothingQuality?: ImageSmoothingQuality;
}

export interface CompressionOptions {
  /** 1: a compressed JPEG. Any other: a PNG. */
  mode?: number;
  /** From 0 to 1. */
  quality?: number;
  /** The size to aim at, in kilobytes. */
  fileSize?: number;
  /** How closely the size is to be met, from 0.8 to 0.99. */
  accuracy?: number;
}

export interface CropperInstance {
  /** Null while no picture is loaded. */
  getCroppedCanvas(options?: CanvasOptions): HTMLCanvasElement | null;
}

export const SMOOTH = { imageSmoothingEnabled: true, imageSmoothingQuality: 'high' } as const;

function createExporter() {
  let cropper: CropperInstance | undefined;
  return {
    /** The `onInitialized` of the `ImageCropper`. */
    handleCropperInitialized(instance: CropperInstance) {
      cropper = instance;
    },

    async getBlob(options?: CanvasOptions, compression: CompressionOptions = {}): Promise<Blob | undefined> {
      if (!cropper) return undefined;
      const { mode = 1, quality = 0.92, fileSize = 60, accuracy = 0.9 } = compression;
      const canvas = cropper.getCroppedCanvas(options);
      if (!canvas) throw new Error('The image failed to load. Please try an image with a smaller file size.');
      return mode === 1
        ? compressJpeg(canvas, { quality, fileSize, accuracy })
        : encodeCanvas(canvas, 'image/png');
    },

    getDataURL: (options?: CanvasOptions) => cropper?.getCroppedCanvas(options)?.toDataURL('image/png'),
  };
}

/** Exports the crop of one `ImageCropper`; both exports give nothing before that cropper exists. */
export const useImageCropper = () => useState(createExporter)[0];
