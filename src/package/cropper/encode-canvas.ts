/*
 * Turns a canvas into an image blob. The JPEG path first paints the picture on white, tries the
 * full quality, and halves the quality range only when that result is too large.
 */
import { createCanvas } from '../../core/pictures/canvas';

const SEARCH_STEPS = 7;

export function encodeCanvas(canvas: HTMLCanvasElement, type: string, quality?: number): Promise<Blob> {
  return new Promise((resolve, reject) =>
    canvas.toBlob(blob => (blob ? resolve(blob) : reject(new Error('Error: Blob is null'))), type, quality),
  );
}

/** A JPEG knows no transparency: what was transparent would turn black. */
function onWhite(picture: HTMLCanvasElement) {
  const canvas = createCanvas(picture.width, picture.height);
  const context = canvas.getContext('2d')!;
  context.fillStyle = '#ffffff';
  context.fillRect(0, 0, canvas.width, canvas.height);
  context.drawImage(picture, 0, 0);
  return canvas;
}

/** The best JPEG, up to `quality`, that is about `fileSize` kilobytes or smaller; else the smallest one tried. */
export async function compressJpeg(
  picture: HTMLCanvasElement,
  { quality, fileSize, accuracy }: Record<'quality' | 'fileSize' | 'accuracy', number>,
): Promise<Blob> {
  const canvas = onWhite(picture);
  const target = fileSize * 1024;
  // With 60 kilobytes and an accuracy of 0.9 the target is 61440 bytes and the tolerance 6144, so
  // a first try of up to 67584 bytes is kept.
  const tolerance = target * (1 - accuracy);
  let latest = await encodeCanvas(canvas, 'image/jpeg', quality);
  if (latest.size <= target + tolerance) return latest;
  let fitting: Blob | undefined;
  let [low, high] = [0, quality];
  for (let step = 0; step < SEARCH_STEPS; step++) {
    const middle = (low + high) / 2;
    latest = await encodeCanvas(canvas, 'image/jpeg', middle);
    if (Math.abs(latest.size - target) <= tolerance) return latest;
    if (latest.size > target) high = middle;
    else [low, fitting] = [middle, latest];
  }
  // When every try was too large, `latest` has the lowest quality: 0.92 halved seven times, about
  // 0.007.
  return fitting ?? latest;
}
