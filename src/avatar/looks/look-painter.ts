import { RecentCache } from './recent-cache';

/** One picture of a look and where it lies. */
export interface PlacedPicture {
  name: string;
  address: string;
  blend: GlobalCompositeOperation;
  rect: readonly [x: number, y: number, width: number, height: number];
}

export type Size = readonly [width: number, height: number];
type Layer = PlacedPicture & { picture: ImageBitmap };

export const BYTES_KEPT = 40 * 2 ** 20;
export const bytesOf = ({ width, height }: ImageBitmap) => width * height * 4;

/** "Forbidden" is what storage services say of files that they don't have. */
const LOST = [403, 404, 410];

/** The host says that it doesn't have the picture; asking again won't help. */
export class LostPicture extends Error {
  constructor(readonly address: string) {
    super(`A picture of a character is lost: ${address}`);
  }
}

async function fetchPicture(address: string): Promise<ImageBitmap> {
  // Asked for as data, so that what is drawn with it can be exported.
  const response = await fetch(address);
  if (LOST.includes(response.status)) throw new LostPicture(address);
  if (!response.ok) throw new Error(`A picture of a character was answered with ${response.status}.`);
  return createImageBitmap(await response.blob());
}

/** Memory of its own: looks are made often, and a surface of the graphics card takes long to get. */
const easel = (width: number, height: number) => {
  const canvas = new OffscreenCanvas(width, height);
  return { canvas, context: canvas.getContext('2d', { willReadFrequently: true })! };
};

function draw(context: OffscreenCanvasRenderingContext2D, layers: readonly Layer[]) {
  for (const { picture, blend, rect } of layers) {
    const [x, y, width, height] = rect;
    context.globalCompositeOperation = blend;
    context.drawImage(picture, 0, 0, width, height, x, y, width, height);
  }
}

/** The head is put together on its own, so that its blends meet nothing of the body behind it. */
function combine(layers: readonly Layer[], size: Size): ImageBitmap {
  const { canvas, context } = easel(...size);
  const start = layers.findIndex(({ name }) => name === 'head');
  const head = start < 0 ? [] : layers.slice(start);
  draw(context, layers.slice(0, layers.length - head.length));
  if (head.length > 0) {
    const left = Math.min(...head.map(({ rect }) => rect[0]));
    const top = Math.min(...head.map(({ rect }) => rect[1]));
    const right = Math.max(...head.map(({ rect }) => rect[0] + rect[2]));
    const bottom = Math.max(...head.map(({ rect }) => rect[1] + rect[3]));
    const apart = easel(right - left, bottom - top);
    apart.context.translate(-left, -top);
    draw(apart.context, head);
    context.globalCompositeOperation = 'source-over';
    context.drawImage(apart.canvas, left, top);
  }
  return canvas.transferToImageBitmap();
}

/** Puts looks together. Pictures that looks have in common are decoded once. */
export class LookPainter {
  private readonly pictures = new RecentCache(BYTES_KEPT, bytesOf);

  /** Without a size the look is the first picture, in its own. */
  async paint(layers: readonly PlacedPicture[], size?: Size): Promise<ImageBitmap> {
    if (!size) return fetchPicture(layers[0]!.address);
    const loading = layers.map(async layer => {
      const picture = await this.pictures.get(layer.address, () => fetchPicture(layer.address));
      return { ...layer, picture };
    });
    return combine(await Promise.all(loading), size);
  }
}
