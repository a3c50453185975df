import type { CanvasStage } from '../canvas/canvas-stage';
import { Container } from '../canvas/container';
import { CSS_EASING } from '../canvas/easing';
import { type Bitmap, Picture } from '../canvas/picture';
import type { Tween } from '../canvas/tween';
import { AvatarState } from '../enumerations';

/** Measures of a full character picture, with the square that holds its face. */
export const AVATAR_BUILD_PARAMS = {
  AVATAR_W: 843,
  AVATAR_H: 1200,
  FACE_X: 285,
  FACE_Y: 158,
  FACE_W: 240,
  FACE_H: 240,
  GIRL_FACE_Y: 340,
} as const;

export interface AvatarPlace {
  shownX: number;
  hiddenX: number;
  /** The line on which characters stand. */
  footY: number;
  /** The right character is drawn mirrored, so that two of them face each other. */
  direction: 1 | -1;
  scaleFor(bitmap: Bitmap): number;
}

const SLIDE_MS = 750;
const VISIBLE_FROM = 0.1;

/** One side's character. */
export class GameplayAvatar extends Container {
  state: AvatarState = AvatarState.Hidden;
  private readonly picture = new Picture({ x: 0.5, y: 1 });
  private slide: Tween | undefined;

  constructor(
    private readonly stage: CanvasStage,
    private readonly side: AvatarPlace,
  ) {
    super();
    this.add(this.picture);
    this.place({ x: side.hiddenX, y: side.footY });
  }

  /** Away from its hidden place, towards the screen. */
  get isOnScreen() {
    const { shownX, hiddenX } = this.side;
    return (this.placement.x - hiddenX) * Math.sign(shownX - hiddenX) > VISIBLE_FROM;
  }

  /** Without a bitmap the side stands empty. */
  setBitmap(bitmap: Bitmap | undefined) {
    this.picture.source = bitmap;
    if (!bitmap) return;
    const scale = this.side.scaleFor(bitmap);
    this.place({ scaleX: scale * this.side.direction, scaleY: scale });
  }

  show(immediate: boolean) {
    const { shownX, hiddenX } = this.side;
    this.move(
      immediate,
      { x: hiddenX, alpha: 0 },
      { x: shownX, alpha: 1 },
      AvatarState.Showing,
      AvatarState.Shown,
    );
  }

  hide(immediate: boolean) {
    // Sliding out starts from the shown place: who isn't there would appear first.
    const isGone = this.state === AvatarState.Hidden || this.state === AvatarState.Hiding;
    if (isGone && !immediate) return;
    const { shownX, hiddenX } = this.side;
    this.move(
      immediate,
      { x: shownX, alpha: 1 },
      { x: hiddenX, alpha: 0 },
      AvatarState.Hiding,
      AvatarState.Hidden,
    );
  }

  private move(
    immediate: boolean,
    from: { x: number; alpha: number },
    to: { x: number; alpha: number },
    during: AvatarState,
    after: AvatarState,
  ) {
    this.slide?.stop();
    this.slide = undefined;
    if (immediate) {
      this.place(to);
      this.state = after;
      return;
    }
    this.place(from);
    this.state = during;
    const slide = this.stage.animate(this, to, SLIDE_MS, CSS_EASING['ease-out']);
    this.slide = slide;
    void slide.finished.then(arrived => {
      if (arrived && this.slide === slide) this.state = after;
    });
  }
}
