/** A canvas of so many pixels; the element may be shown in another size. */
export function createCanvas(width: number, height: number, shownWidth?: number, shownHeight?: number) {
  const canvas = document.createElement('canvas');
  canvas.width = width;
  canvas.height = height;
  if (shownWidth !== undefined) canvas.style.width = `${shownWidth}px`;
  if (shownHeight !== undefined) canvas.style.height = `${shownHeight}px`;
  return canvas;
}

export const clearCanvas = (context: CanvasRenderingContext2D) =>
  context.clearRect(0, 0, context.canvas.width, context.canvas.height);

/** Fills the whole canvas with the current fill style. */
export const fillCanvas = (context: CanvasRenderingContext2D) =>
  context.fillRect(0, 0, context.canvas.width, context.canvas.height);

/** A path of one full circle, to be filled or to mask with. */
export function circle(context: CanvasRenderingContext2D, x: number, y: number, radius: number) {
  context.beginPath();
  context.arc(x, y, radius, 0, 2 * Math.PI);
  context.closePath();
}

/** Draws the picture centred in the rectangle: wholly visible, or covering it when `isFilling`. */
export function imageInRect(
  context: CanvasRenderingContext2D,
  image: HTMLImageElement,
  x: number,
  y: number,
  width: number,
  height: number,
  isFilling = false,
) {
  const scales = [width / image.naturalWidth, height / image.naturalHeight];
  const scale = isFilling ? Math.max(...scales) : Math.min(...scales);
  const drawnWidth = image.naturalWidth * scale;
  const drawnHeight = image.naturalHeight * scale;
  context.drawImage(
    image,
    x + (width - drawnWidth) / 2,
    y + (height - drawnHeight) / 2,
    drawnWidth,
    drawnHeight,
  );
}

export interface BlendItem {
  /** Without one the item is skipped. */
  img?: HTMLImageElement | null;
  blend?: GlobalCompositeOperation;
  x?: number;
  y?: number;
}

/** Draws the items over each other in their natural size. The last blend mode stays set. */
export function composite(context: CanvasRenderingContext2D, items: Iterable<BlendItem>) {
  for (const { img, blend = 'source-over', x = 0, y = 0 } of items) {
    if (!img) continue;
    context.globalCompositeOperation = blend;
    context.drawImage(img, x, y);
  }
}
