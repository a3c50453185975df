import { RecentCache } from './recent-cache';

/** One picture of a look and where it lies. */
export interface PlacedPicture {
  name: string;
  address: string;
  blend: GlobalCompositeOperation;
  rect: readonly [x: number, y: number, width: number, height: number];
}

const MEGABYTE = 2 ** 20;
const bytes = ({ width, height }: ImageBitmap) => width * height * 4;

async function fetchPicture(address: string): Promise<ImageBitmap> {
  // Asked for as data, so that what is drawn with it can be exported.
  const response = await fetch(address);
  if (!response.ok) throw new Error(`A picture of a character was answered with ${response.status}.`);
  return createImageBitmap(await response.blob());
}

/**
 * Puts looks together: one bitmap for each, shared by all who show it. Pictures that looks have in common are
 * decoded once. Bitmaps are let go, never closed: somebody may still show them.
 */
export class LookStudio {
  private readonly pictures = new RecentCache(48 * MEGABYTE, bytes);
  private readonly looks = new RecentCache(48 * MEGABYTE, bytes);

  /** Without a size the look is a single picture, in its own. */
  compose(layers: readonly PlacedPicture[], size?: readonly [number, number]): Promise<ImageBitmap> {
    const key = JSON.stringify([size, layers.map(({ address, blend, rect }) => [address, blend, rect])]);
    return this.looks.get(key, async () => {
      const pictures = await Promise.all(layers.map(({ address }) => this.picture(address)));
      return size ? paint(layers, pictures, size) : (pictures[0] ?? paint([], [], [1, 1]));
    });
  }

  private picture(address: string) {
    return this.pictures.get(address, () => fetchPicture(address));
  }
}

function paint(
  layers: readonly PlacedPicture[],
  pictures: readonly ImageBitmap[],
  [width, height]: readonly [number, number],
): ImageBitmap {
  const canvas = new OffscreenCanvas(width, height);
  const context = canvas.getContext('2d')!;
  const head = layers.findIndex(({ name }) => name === 'head');
  const draw = (from: number, to?: number) => {
    layers.slice(from, to).forEach(({ blend, rect: [x, y, w, h] }, index) => {
      context.globalCompositeOperation = blend;
      context.drawImage(pictures[from + index]!, 0, 0, w, h, x, y, w, h);
    });
  };
  if (head <= 0) draw(0);
  else {
    // The head is put together on its own, so that its blends meet nothing of the body behind it.
    draw(0, head);
    const body = canvas.transferToImageBitmap();
    draw(head);
    context.globalCompositeOperation = 'destination-over';
    context.drawImage(body, 0, 0);
    body.close();
  }
  return canvas.transferToImageBitmap();
}

export const lookStudio = new LookStudio();
