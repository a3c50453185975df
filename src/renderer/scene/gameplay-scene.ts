import type { CharacterProperties } from '../../../contracts/story-content';
import { Latest } from '../../core/latest';
import type { CanvasStage } from '../canvas/canvas-stage';
import { Container } from '../canvas/container';
import { CSS_EASING } from '../canvas/easing';
import { PictureCache } from '../canvas/picture-cache';
import { Rectangle } from '../canvas/rectangle';
import { AvatarState } from '../enumerations';
import { withPatience } from '../patience';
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

const AVATAR_SHARE_OF_HEIGHT = 0.9;
const AVATAR_SHIFT = 0.15;
const CURTAIN_MS = 1000;
const DARK_GREY = 0x333333;

const toColour = (number: number) => `#${number.toString(16).padStart(6, '0')}`;

/** What the canvas shows: a background, a curtain over it, a character on either side. */
export class GameplayScene {
  readonly sound = new SceneAudio();
  readonly background: GameplayBackground;
  readonly left: GameplayAvatar;
  readonly right: GameplayAvatar;
  private readonly pictures = new PictureCache();
  private readonly curtain: Rectangle;
  /** One for both sides: of all characters on their way, only the newest is drawn. */
  private readonly latestAvatar = new Latest();

  constructor(
    private readonly stage: CanvasStage,
    private readonly options: GameplaySceneOptions,
  ) {
    const { root } = stage;
    const { letterbox, debug, getDevicePixelRatio } = options;
    const area: Area = letterbox ? letterbox.viewportSize : { width: stage.width, height: stage.height };
    this.background = new GameplayBackground(this.pictures, area, letterbox !== undefined);
    this.left = new GameplayAvatar(stage, this.placeOf(1, area));
    this.right = new GameplayAvatar(stage, this.placeOf(-1, area));
    this.curtain = new Rectangle(stage.width, stage.height, 'rgb(0 0 0 / 66%)');
    this.curtain.place({ alpha: 0 });
    if (letterbox) root.add(this.createViewport(letterbox), this.curtain);
    else root.add(this.background, this.curtain, this.left, this.right);
    if (debug && Object.values(debug).some(Boolean))
      root.add(new DebugLayer(stage, this.pictures, getDevicePixelRatio, debug));
  }

  /**
   * Shows a character on a side. False: a newer request took over, or loading was stopped; nothing was drawn.
   * A character whose picture can't be had leaves the side empty, and the story goes on.
   */
  async updateAvatar(
    avatar: GameplayAvatar,
    properties: CharacterProperties,
    immediate: boolean,
  ): Promise<boolean> {
    const isOnStage = avatar.state === AvatarState.Shown || avatar.state === AvatarState.Showing;
    const run = this.latestAvatar.start();
    const composing = this.compose(properties);
    const bitmap = await withPatience(composing);
    if (run.isStale) return false;
    avatar.setBitmap(bitmap);
    if (!bitmap) void composing.then(late => !run.isStale && avatar.setBitmap(late));
    avatar.show(immediate || isOnStage);
    return true;
  }

  stopAvatarLoading() {
    this.latestAvatar.cancel();
  }

  /** Prepares a character that is needed soon. */
  preloadAvatar(properties: CharacterProperties) {
    void this.compose(properties);
  }

  /** Darkens the place; the curtain stays. */
  async showCurtainOverBackground() {
    this.curtain.place({ alpha: 0 });
    await this.stage.animate(this.curtain, { alpha: 1 }, CURTAIN_MS, CSS_EASING['ease-out']).finished;
  }

  destroy() {
    this.stopAvatarLoading();
    this.sound.destroy();
    this.pictures.clear();
  }

  private compose(properties: CharacterProperties) {
    const { avatarResolver } = this.options;
    if (!avatarResolver) throw new Error('The stage was given no avatar resolver.');
    // Composing completes its argument in place, and hosts pass records of the cached episode.
    return avatarResolver.composeAvatar({ ...properties }).catch(error => {
      console.warn('[Stage] A character can’t be drawn:', error);
      return undefined;
    });
  }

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
    const shownX = width / 2 - direction * AVATAR_SHIFT * width;
    return {
      shownX: Math.round(shownX),
      hiddenX: Math.round(shownX - direction * width),
      footY: height,
      direction,
      scaleFor: () => (AVATAR_SHARE_OF_HEIGHT * height) / AVATAR_BUILD_PARAMS.AVATAR_H,
    };
  }

  /** The fixed picture area, fitted into the canvas and centred. */
  private createViewport({ viewportSize, viewportBgColor = DARK_GREY }: LetterboxViewportSettings) {
    const { width, height } = viewportSize;
    const scale = Math.min(this.stage.width / width, this.stage.height / height);
    const viewport = new Container();
    viewport.clip = viewportSize;
    viewport.add(
      new Rectangle(width, height, toColour(viewportBgColor)),
      this.background,
      this.left,
      this.right,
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
