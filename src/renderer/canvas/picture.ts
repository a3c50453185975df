import { CanvasNode } from './canvas-node';

/** Any drawable bitmap that knows its size. */
export type Bitmap = ImageBitmap | HTMLCanvasElement | OffscreenCanvas | HTMLImageElement;

export class Picture extends CanvasNode {
  private bitmap: Bitmap | undefined;

  /** The anchor is the point of the bitmap, in shares of its size, that stands on the node's place. */
  constructor(private readonly anchor: { x: number; y: number } = { x: 0, y: 0 }) {
    super();
  }

  get source() {
    return this.bitmap;
  }

  set source(bitmap: Bitmap | undefined) {
    this.bitmap = bitmap;
    this.changed();
  }

  protected paint(context: CanvasRenderingContext2D) {
    if (!this.bitmap?.width || !this.bitmap.height) return;
    const { width, height } = this.bitmap;
    context.drawImage(this.bitmap, -this.anchor.x * width, -this.anchor.y * height);
  }
}
