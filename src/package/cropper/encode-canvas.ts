const SEARCH_STEPS = 7;

export function encodeCanvas(canvas: HTMLCanvasElement, type: string, quality?: number): Promise<Blob> {
  return new Promise((resolve, reject) =>
    canvas.toBlob(blob => (blob ? resolve(blob) : reject(new Error('Error: Blob is null'))), type, quality),
  );
}

/** The best JPEG, up to `quality`, that is about `fileSize` kilobytes or smaller; else the smallest one tried. */
export async function compressJpeg(
  canvas: HTMLCanvasElement,
  { quality, fileSize, accuracy }: Record<'quality' | 'fileSize' | 'accuracy', number>,
): Promise<Blob> {
  const target = fileSize * 1024;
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
  return fitting ?? latest;
}
