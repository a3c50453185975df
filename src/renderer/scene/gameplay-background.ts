import { Scope } from '../../core/scope';
import { askUntilKnown } from '../../core/timing/ask-until-answered';
import { withPatience } from '../../core/timing/waits';
import { Container } from '../canvas/container';
import { Picture } from '../canvas/picture';
import type { PictureCache } from '../canvas/picture-cache';
import { PICTURE_PATIENCE } from '../patience';

export interface Area {
  width: number;
  height: number;
}

/** The place where a scene plays. Keeps one picture in memory: the one that shows. */
export class GameplayBackground extends Container {
  private readonly picture = new Picture();
  private asking = new Scope();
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
   * before it stays, until the picture comes after all.
   */
  async setUrl(url: string) {
    this.stopLoading();
    const asking = new Scope();
    this.asking = asking;
    this.expected = url;
    const tried = new Promise<void>(resolve => {
      void askUntilKnown(asking, async () => {
        const bitmap = await this.pictures.load(url);
        if (!asking.isEnded && bitmap) this.apply(url, bitmap);
        else if (url !== this.shown && url !== this.expected) this.pictures.remove(url);
        resolve();
        if (!bitmap) throw new Error('The place has no picture yet.');
      });
    });
    await withPatience(tried, PICTURE_PATIENCE);
  }

  stopLoading() {
    this.asking.end();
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
