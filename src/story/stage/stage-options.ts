/*
 * Gathers the settings with which the renderer opens a story's stage. It measures the parent
 * element, takes the episode's style and filter, and chooses between a letterboxed and a standard
 * picture. Each call builds a new options object and keeps nothing, so a later change of the flags
 * or of the element's size isn't followed here.
 */
import type { EpisodeInfoRecord } from '../../../contracts/story-content';
import { getAvatarSystem } from '../../avatar/system/load-avatar-system';
import { IS_LETTERBOX_FOR_MIREVALE_ACTIVE, RENDERER_DEVELOPER_MODE } from '../../config/flags';
import { runtime } from '../../config/runtime';
import { GameUIStyle, LetterboxRenderingType } from '../../renderer/enumerations';
import type { GameplayRendererInitOptions } from '../../renderer/renderer-options';

/**
 * Portrait, 9 to 16. Letterboxed stages share this one object.
 */
const LETTERBOX = { viewportSize: { width: 1080, height: 1920 }, viewportBgColor: 0 };
const FRAMES_PER_SECOND = 16;
/**
 * Bounds the height of the canvas, not its area.
 */
const MOST_CANVAS_PIXELS = 1500;
/** Also after the window has changed its shape; the faces then keep their height on the screen. */
const FILL_THE_SCREEN = 'width: 100%; height: 100%; object-fit: cover; object-position: 50% 30%;';

/** A stage that fills the element, in the look of the episode. */
export function stageOptions(
  parentElement: HTMLElement,
  { bookStyle, displaySettings }: Partial<EpisodeInfoRecord>,
  isMultiplayer: boolean,
) {
  // An episode without a style compares `undefined` here and counts as not Mirevale.
  const isMirevale = bookStyle?.alias === `${GameUIStyle.Mirevale}_style`;
  // The runtime switch alone letterboxes any story; the Mirevale flag does nothing for other
  // styles.
  const isLetterboxed =
    runtime.IS_LETTERBOX_FOR_ALL_STORIES_ACTIVE || (IS_LETTERBOX_FOR_MIREVALE_ACTIVE && isMirevale);
  const debug = RENDERER_DEVELOPER_MODE;
  return {
    parentElement,
    width: parentElement.clientWidth,
    height: parentElement.clientHeight,
    canvasStyle: FILL_THE_SCREEN,
    avatarResolver: getAvatarSystem(),
    dialogueStyleFilter: displaySettings?.filter,
    styles: { alias: isMirevale ? GameUIStyle.Mirevale : undefined },
    targetFpsRate: FRAMES_PER_SECOND,
    forceSetTimeOut: true,
    maxHeightOfCanvas: MOST_CANVAS_PIXELS,
    isMultiplayer,
    letterboxRenderingType: isLetterboxed
      ? LetterboxRenderingType.Letterbox
      : LetterboxRenderingType.Standard,
    letterboxViewportSettings: isLetterboxed ? LETTERBOX : undefined,
    debug: { showFps: debug, showResolution: debug, showDPR: debug, showTextureCacheSize: debug },
  } satisfies GameplayRendererInitOptions;
}
