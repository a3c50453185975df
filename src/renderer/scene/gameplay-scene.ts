/*
 * Builds the tree of drawn things under the stage's root and takes the requests that change it.
 * Without a letterbox the parts lie straight on the canvas; with one, background and characters go
 * into a clipped, scaled viewport and take their measures from its size instead of the stage's. A
 * character is composed first, then checked against newer requests and only then handed to its
 * side, whereas the background orders its own loading. Background and preloading share one picture
 * cache, which `destroy` empties last.
 */
import type { CharacterProperties } from '../../../contracts/story-content';
import { Latest } from '../../core/latest';
import { log } from '../../core/log';
import { withPatience } from '../../core/timing/waits';
import type { CanvasStage } from '../canvas/canvas-stage';
import { Container } from '../canvas/container';
import { CSS_EASING } from '../canvas/easing';
import type { Bitmap } from '../canvas/picture';
import { PictureCache } from '../canvas/picture-cache';
import { Rectangle } from '../canvas/rectangle';
import { AvatarState, SIDE } from '../enumerations';
import { PICTURE_PATIENCE } from '../patience';
import type { AvatarResolver, LetterboxViewportSettings, RendererDebugOptions } from '../renderer-options';
import { DebugLayer } from './debug-layer';
import { AVATAR_BUILD_PARAMS, type AvatarPlace, GameplayAvatar } from './gameplay-avatar';
import { type Area, GameplayBackground } from './gameplay-background';
import { SceneAudio } from './scene-audio';

export interface GameplaySceneOptions {
  avatarResolver?: AvatarResolver;
  letterbox?: LetterboxViewportSettings;
  getDevicePixelRatio: () => number;
  debug?: RendererDebugOptions;
}

/**
 * The centre has no character; `avatarOn` takes whatever isn't left for right.
 */
type AvatarSide = Exclude<SIDE, typeof SIDE.CENTER>;

const AVATAR_SHARE_OF_HEIGHT = 0.9;
const AVATAR_SHIFT = 0.15;
const CURTAIN_MS = 1000;
const DARK_GREY = 0x333333;

/**
 * The padding keeps leading zeros: 255 is "ff" in hexadecimal and becomes "#0000ff".
 */
const toColour = (number: number) => `#${number.toString(16).padStart(6, '0')}`;

/** What the canvas shows: a background, a curtain over it, a character on either side. */
export class GameplayScene {
  readonly sound = new SceneAudio();
  readonly bg: GameplayBackground;
  readonly leftAvatar: GameplayAvatar;
  readonly rightAvatar: GameplayAvatar;
  private readonly pictures = new PictureCache();
  private readonly bgCurtain: Rectangle;
  /** One for both sides: of all characters on their way, only the newest is drawn. */
  private readonly latestAvatar = new Latest();

  constructor(
    private readonly stage: CanvasStage,
    private readonly options: GameplaySceneOptions,
  ) {
    const { root } = stage;
    const { letterbox, debug, getDevicePixelRatio } = options;
    const area: Area = letterbox ? letterbox.viewportSize : { width: stage.width, height: stage.height };
    this.bg = new GameplayBackground(this.pictures, area);
    this.leftAvatar = new GameplayAvatar(stage, this.placeOf(1, area));
    this.rightAvatar = new GameplayAvatar(stage, this.placeOf(-1, area));
    this.bgCurtain = new Rectangle(stage.width, stage.height, 'rgb(0 0 0 / 66%)');
    this.bgCurtain.place({ alpha: 0 });
    // In a letterbox the curtain comes after the whole viewport, so it covers the characters too;
    // otherwise they are added after it and stay bright.
    if (letterbox) root.add(this.createViewport(letterbox), this.bgCurtain);
    else root.add(this.bg, this.bgCurtain, this.leftAvatar, this.rightAvatar);
    // An object with every option off must not get this far: the debug layer needs at least one
    // line to measure.
    if (debug && Object.values(debug).some(Boolean))
      root.add(new DebugLayer(stage, this.pictures, getDevicePixelRatio, debug));
  }

  avatarOn(side: AvatarSide) {
    return side === SIDE.LEFT ? this.leftAvatar : this.rightAvatar;
  }

  /**
   * Shows a character on a side. False: a newer request took over, or loading was stopped; nothing was drawn.
   * A character whose picture can't be had leaves the side empty, and the story goes on.
   */
  async updateAvatar(
    side: AvatarSide,
    properties: CharacterProperties,
    immediate: boolean,
  ): Promise<boolean> {
    const avatar = this.avatarOn(side);
    // Read before the wait, during which the state may change. A side that is already occupied
    // gets its new picture in place, without sliding in again.
    const isOnStage = avatar.state === AvatarState.Shown || avatar.state === AvatarState.Showing;
    // From here on earlier requests are stale, those for the other side included.
    const run = this.latestAvatar.start();
    const composing = this.compose(properties);
    const bitmap = await withPatience(composing, PICTURE_PATIENCE);
    if (run.isStale) return false;
    avatar.setBitmap(bitmap);
    // The side was shown empty; a picture that comes late still fills it, unless a newer request
    // or a stop made this run stale.
    if (!bitmap) void composing.then(late => !run.isStale && avatar.setBitmap(late));
    avatar.show(immediate || isOnStage);
    return true;
  }

  stopAvatarLoading() {
    this.latestAvatar.cancel();
  }

  /** Prepares a character that is needed soon. */
  async preloadAvatar(properties: CharacterProperties) {
    // Starts no run in `latestAvatar`, so preparing a character never displaces the one that is on
    // its way to the screen.
    await this.compose(properties);
  }

  preloadBackground(url: string) {
    this.pictures.prefetch(url);
  }

  /** Darkens the place; the curtain stays. */
  async showCurtainOverBackground() {
    // Each call starts from a clear curtain, even when an earlier one left it dark.
    this.bgCurtain.place({ alpha: 0 });
    await this.stage.animate(this.bgCurtain, { alpha: 1 }, CURTAIN_MS, CSS_EASING['ease-out']).finished;
  }

  /**
   * Loading is stopped before the cache is emptied, so a picture that still arrives is no longer
   * drawn.
   */
  destroy() {
    this.stopAvatarLoading();
    this.bg.stopLoading();
    this.sound.destroy();
    this.pictures.clear();
  }

  private compose(properties: CharacterProperties): Promise<Bitmap | undefined> {
    const { avatarResolver } = this.options;
    // Thrown outside `draw`, so it isn't turned into an empty side: the caller's promise rejects.
    if (!avatarResolver) throw new Error('The stage was given no avatar resolver.');
    // Composing may complete its argument in place, and callers pass records of the cached episode.
    const draw = async () => avatarResolver.composeAvatar({ ...properties });
    // Failures end as undefined, so the promise doesn't reject; `updateAvatar` relies on that when
    // it waits for a late picture without a handler of its own.
    return draw().catch(error => {
      log.warn('[Stage] A character can’t be drawn.', error);
      return undefined;
    });
  }

  /**
   * Direction 1 is the left side, -1 the right. In a letterbox both places are the same centre, so
   * characters fade without sliding.
   */
  private placeOf(direction: 1 | -1, { width, height }: Area): AvatarPlace {
    const { letterbox } = this.options;
    if (letterbox)
      return {
        shownX: width / 2,
        hiddenX: width / 2,
        footY: height,
        direction,
        scaleFor: bitmap => Math.min(width / bitmap.width, height / bitmap.height),
      };
    // In an area 1000 wide the left character stands at 350 and hides at -650, the right one at
    // 650 and 1650: a full width further out.
    const shownX = width / 2 - direction * AVATAR_SHIFT * width;
    return {
      shownX: Math.round(shownX),
      hiddenX: Math.round(shownX - direction * width),
      footY: height,
      direction,
      // Measured by the standard height, not the bitmap's: in an area 1000 high the scale is 0.75
      // for every picture, so one only 600 high appears 450 high.
      scaleFor: () => (AVATAR_SHARE_OF_HEIGHT * height) / AVATAR_BUILD_PARAMS.AVATAR_H,
    };
  }

  /** The fixed picture area, fitted into the canvas and centred. */
  private createViewport({ viewportSize, viewportBgColor = DARK_GREY }: LetterboxViewportSettings) {
    const { width, height } = viewportSize;
    // The smaller ratio keeps the whole area visible: 400 × 300 on a canvas of 1080 × 1920 gets
    // 2.7, is 810 high and starts at y 555.
    const scale = Math.min(this.stage.width / width, this.stage.height / height);
    const viewport = new Container();
    viewport.clip = viewportSize;
    viewport.add(
      new Rectangle(width, height, toColour(viewportBgColor)),
      this.bg,
      this.leftAvatar,
      this.rightAvatar,
    );
    viewport.place({
      scaleX: scale,
      scaleY: scale,
      x: (this.stage.width - width * scale) / 2,
      y: (this.stage.height - height * scale) / 2,
    });
    return viewport;
  }
}
