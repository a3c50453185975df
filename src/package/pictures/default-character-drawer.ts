import type { CharacterLayer, CharacterView } from '../../../contracts/engine/creation';
import { Latest } from '../../core/latest';
import { composite, createCanvas } from '../../core/pictures/canvas';

export interface DrawOptions {
  isFaceOnly?: boolean;
  spaceAroundFace?: number;
}

/** Where the face area begins in a face-only picture. */
const FACE_LEFT = 42;
const FACE_TOP = 47;

/** Composites the layers that the engine has prepared for a look. Of overlapping drawings only the newest ends. */
export class DefaultCharacterDrawer {
  private readonly IMAGE_CACHE = new Map<string, HTMLImageElement>();
  private readonly drawing = new Latest();

  async draw(
    canvas: HTMLCanvasElement,
    view: CharacterView,
    { isFaceOnly = false, spaceAroundFace = 150 }: DrawOptions = {},
    onDrawn?: () => void,
    onFailed?: () => void,
  ) {
    const run = this.drawing.start();
    const { avatarWidth, avatarHeight, faceX, faceY, faceWidth, faceHeight } = view.params;
    // Setting the size also clears the canvas.
    canvas.width = isFaceOnly ? faceWidth + spaceAroundFace : avatarWidth;
    canvas.height = isFaceOnly ? faceHeight + spaceAroundFace : avatarHeight;
    const output = canvas.getContext('2d');
    const figure = createCanvas(avatarWidth, avatarHeight).getContext('2d');
    if (!output || !figure) return;
    try {
      await Promise.all([...view.bodyLayers, ...view.faceLayers].map(([address]) => this.loadImage(address)));
    } catch {
      if (!run.isStale) onFailed?.();
      return;
    }
    if (run.isStale) return;
    figure.save();
    this.drawBodyLayers(figure, view);
    this.drawFaceLayers(figure, view);
    figure.restore();
    this.IMAGE_CACHE.clear();
    output.drawImage(figure.canvas, isFaceOnly ? FACE_LEFT - faceX : 0, isFaceOnly ? FACE_TOP - faceY : 0);
    onDrawn?.();
  }

  private async loadImage(address: string) {
    const image = new Image();
    // Else the canvas can't be exported.
    image.crossOrigin = 'anonymous';
    // Not `decode()`: it fails when a page of cards asks for many whole figures at once.
    await new Promise((resolve, reject) =>
      Object.assign(image, { onload: resolve, onerror: reject, src: address }),
    );
    this.IMAGE_CACHE.set(address, image);
  }

  private drawBodyLayers(context: CanvasRenderingContext2D, { bodyLayers }: CharacterView) {
    composite(
      context,
      bodyLayers.map(layer => this.itemOf(layer)),
    );
  }

  /** A picture wider than the face area is a whole figure and lies at the figure's corner. */
  private drawFaceLayers(
    context: CanvasRenderingContext2D,
    { faceLayers, params, properties }: CharacterView,
  ) {
    const face = { x: params.faceX, y: properties.type === 'girl' ? params.girlFaceY : params.faceY };
    const items = faceLayers.map(layer => this.itemOf(layer));
    composite(
      context,
      items.map(item => ((item.img?.width ?? 0) > params.faceWidth ? item : { ...item, ...face })),
    );
  }

  private itemOf([address, blend]: CharacterLayer) {
    return {
      img: this.IMAGE_CACHE.get(address),
      blend: (blend || 'source-over') as GlobalCompositeOperation,
    };
  }
}
