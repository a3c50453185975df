import { Latest } from '../../core/latest';
import { Container } from '../canvas/container';
import { Picture } from '../canvas/picture';
import type { PictureCache } from '../canvas/picture-cache';
import { withPatience } from '../patience';

export interface Area {
  width: number;
  height: number;
}

/** The place where a scene plays. Keeps one picture in memory: the one that shows. */
export class GameplayBackground extends Container {
  private readonly picture = new Picture();
  private readonly latest = new Latest();
  private shown: string | undefined;
  private expected: string | undefined;

  constructor(
    private readonly pictures: PictureCache,
    private readonly area: Area,
  ) {
    super();
    this.add(this.picture);
  }

  /**
   * Resolves when the picture shows, when a later one took its place, or when it can't be had: then the place
   * before it stays.
   */
  async setUrl(url: string) {
    const run = this.latest.start();
    this.expected = url;
    const showing = this.pictures.load(url).then(bitmap => {
      if (!run.isStale && bitmap) this.apply(url, bitmap);
      else if (url !== this.shown && url !== this.expected) this.pictures.remove(url);
    });
    await withPatience(showing);
  }

  private apply(url: string, bitmap: ImageBitmap) {
    const before = this.shown;
    this.shown = url;
    this.picture.source = bitmap;
    this.fit(bitmap);
    if (before !== undefined && before !== url) this.pictures.remove(before);
  }

  /** Fills the area to its edges, centred. */
  private fit(bitmap: ImageBitmap) {
    const { width, height } = this.area;
    const scale = Math.max(width / bitmap.width, height / bitmap.height);
    this.picture.place({
      scaleX: scale,
      scaleY: scale,
      x: (width - bitmap.width * scale) / 2,
      y: (height - bitmap.height * scale) / 2,
    });
  }
}
