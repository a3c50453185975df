/*
 * Runs the picture helpers on real canvases and blobs in a browser, since decoding, EXIF turning
 * and JPEG encoding are the browser's work. The tests build their own input and share no state.
 */
import { expect, it } from 'vitest';
import { createCanvas } from '../../core/pictures/canvas';
import { loadImage } from '../../core/pictures/images';
import { compressJpeg, encodeCanvas } from './encode-canvas';
import { IMAGE_NOT_LOADED, imageFileToDataURL, loadPickedImage } from './image-file-to-data-url';

/** An EXIF segment that says: turn the picture a quarter to the right. */
const TURNED = 'ffe10022457869660000' + '4d4d002a00000008' + '0001011200030000000100060000' + '00000000';

it('stands a large photo upright and scales it to 4096 pixels', async () => {
  const canvas = createCanvas(8192, 512);
  canvas.getContext('2d')!.fillRect(0, 0, 10, 10);
  const jpeg = await encodeCanvas(canvas, 'image/jpeg');
  const exif = Uint8Array.from(TURNED.match(/../g)!, byte => Number.parseInt(byte, 16));
  // The segment has to follow the JPEG's two-byte start marker. Turned upright, 8192 by 512
  // becomes 512 by 8192, and the scale of 4096 / 8192 halves both sides.
  const { width, height } = await loadImage(
    await imageFileToDataURL(new Blob([jpeg.slice(0, 2), exif, jpeg.slice(2)])),
  );
  expect([width, height]).toEqual([256, 4096]);
});

it.each(['', 'no picture'])('refuses a file that holds "%s"', async content => {
  expect(await loadPickedImage(new File([content], 'me.png'))).toEqual({ error: IMAGE_NOT_LOADED });
});

it('gives a transparent picture a white ground', async () => {
  // A new canvas is fully transparent, so any white in the result comes from `compressJpeg`.
  const jpeg = await compressJpeg(createCanvas(8, 8), { quality: 0.92, fileSize: 60, accuracy: 0.9 });
  const context = createCanvas(8, 8).getContext('2d')!;
  context.drawImage(await createImageBitmap(jpeg), 0, 0);
  expect([...context.getImageData(4, 4, 1, 1).data]).toEqual([255, 255, 255, 255]);
});

it('compresses a busy picture to about the wanted size', async () => {
  const canvas = createCanvas(512, 512);
  // Noise compresses badly, which pushes the first try over the limit and makes the quality search
  // run.
  const noise = Uint8ClampedArray.from({ length: 512 * 512 * 4 }, () => Math.random() * 256);
  canvas.getContext('2d')!.putImageData(new ImageData(noise, 512), 0, 0);
  const { size } = await compressJpeg(canvas, { quality: 0.92, fileSize: 60, accuracy: 0.9 });
  expect(Math.abs(size / 1024 - 60)).toBeLessThanOrEqual(6);
});
