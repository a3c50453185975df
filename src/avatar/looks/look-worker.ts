import { LookPainter, type PlacedPicture, type Size } from './look-painter';

export interface LookRequest {
  id: number;
  layers: readonly PlacedPicture[];
  size?: Size;
}
export type LookAnswer = { id: number } & ({ look: ImageBitmap } | { error: string });

const painter = new LookPainter();

addEventListener('message', async ({ data }: MessageEvent<LookRequest>) => {
  const { id, layers, size } = data;
  try {
    const look = await painter.paint(layers, size);
    postMessage({ id, look } satisfies LookAnswer, { transfer: [look] });
  } catch (error) {
    postMessage({ id, error: (error as Error).message } satisfies LookAnswer);
  }
});
