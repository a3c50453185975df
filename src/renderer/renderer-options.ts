import type { CharacterProperties } from '../../contracts/story-content';
import type { Bitmap } from './canvas/picture';
import type { LetterboxRenderingType } from './enumerations';

/** What the stage needs of the avatar system. */
export interface AvatarResolver {
  /**
   * The whole character as one bitmap (843 × 1200, a custom picture at its own size). The bitmap stays the
   * avatar system's: asked twice for one look it may give the same one, so that asking ahead prepares it.
   */
  composeAvatar(properties: CharacterProperties): Promise<Bitmap>;
}

/** The fixed picture area of letterbox rendering. */
export interface LetterboxViewportSettings {
  viewportSize: { width: number; height: number };
  /** A colour as a number, drawn behind the pictures; dark grey when left out. */
  viewportBgColor?: number;
}

/** Labels in the canvas's corner. */
export interface RendererDebugOptions {
  showFps?: boolean;
  showResolution?: boolean;
  showDPR?: boolean;
  showTextureCacheSize?: boolean;
}

export interface GameplayRendererInitOptions {
  /** Holds the canvas and, over it, the overlay; it must be positioned. */
  parentElement: HTMLElement;
  /** The logical size; the canvas keeps its shape. */
  width: number;
  height: number;
  /** Without it no characters can be shown. */
  avatarResolver?: AvatarResolver;
  /** CSS text; by default the canvas fills its parent's width. */
  canvasStyle?: string;
  domLayerStyle?: string;
  /** CSS filter of the bubbles, until a bubble brings another. */
  dialogueStyleFilter?: string | null;
  backgroundColor?: string;
  /** The most frames a second. */
  targetFpsRate?: number;
  /** With a target rate: frames come from timers instead of the display. */
  forceSetTimeOut?: boolean;
  getDevicePixelRatio?: () => number;
  /** The most canvas pixels in height, however dense the screen. */
  maxHeightOfCanvas?: number;
  /** Takes the place of the screen's own density when the height has a limit. */
  alwaysRealDevicePixelRatio?: number;
  /** The size from which bubbles and answers take their measures; by default the parent's. */
  viewPortSize?: { width: number; height: number };
  styles?: { alias?: string };
  isMultiplayer?: boolean;
  isTournament?: boolean;
  /** Taken only together with `letterboxViewportSettings`. */
  letterboxRenderingType?: LetterboxRenderingType;
  letterboxViewportSettings?: LetterboxViewportSettings;
  debug?: RendererDebugOptions;
}
