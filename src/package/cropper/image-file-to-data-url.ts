import { createCanvas } from '../../core/pictures/canvas';
import { readAsDataURL } from '../../core/pictures/images';
import { encodeCanvas } from './encode-canvas';

export const IMAGE_NOT_LOADED = 'Your image could not be loaded. Please try another image.';
export const IMAGE_TOO_LARGE = 'Your image could not be loaded. The file size might be too large.';

/** Phones refuse to encode much larger canvases. */
const LONGEST_SIDE = 4096;

/** A picked file, upright and scaled down to the longest side. Fails when the file is no picture. */
export async function drawImageFile(file: Blob, longestSide = LONGEST_SIDE) {
  const picture = await createImageBitmap(file, { imageOrientation: 'from-image' });
  const scale = Math.min(1, longestSide / Math.max(picture.width, picture.height));
  const canvas = createCanvas(Math.ceil(picture.width * scale), Math.ceil(picture.height * scale));
  canvas.getContext('2d')?.drawImage(picture, 0, 0, canvas.width, canvas.height);
  picture.close();
  return canvas;
}

/** The same as a PNG data URL, which has no data when the phone can't encode the picture. */
export async function imageFileToDataURL(file: Blob): Promise<string> {
  const canvas = await drawImageFile(file);
  const png = await encodeCanvas(canvas, 'image/png').catch(() => undefined);
  return png ? readAsDataURL(png) : 'data:,';
}

/** A picked file as a picture for the cropper, or the message that tells the reader why it isn't one. */
export async function loadPickedImage(file: Blob): Promise<{ picture?: string; error?: string }> {
  const picture = await imageFileToDataURL(file).catch(() => undefined);
  if (!picture) return { error: IMAGE_NOT_LOADED };
  return picture.endsWith(',') ? { error: IMAGE_TOO_LARGE } : { picture };
}
