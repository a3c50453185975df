/*
 * Paints the studio's looks off the page, with one painter whose decoded pictures serve later
 * requests.
 */
import { LookPainter, type PlacedPicture, type Size } from './look-painter';

export interface LookRequest {
  id: number;
  layers: readonly PlacedPicture[];
  size?: Size;
}
/** Without a look when it can't be had. */
export interface LookAnswer {
  id: number;
  look?: ImageBitmap;
}

const painter = new LookPainter();

addEventListener('message', async ({ data: { id, layers, size } }: MessageEvent<LookRequest>) => {
  const look = await painter.paint(layers, size).catch(() => undefined);
  // Failures are answered too, or the studio would wait on. The bitmap is transferred, not copied.
  postMessage({ id, look } satisfies LookAnswer, { transfer: look ? [look] : [] });
});
