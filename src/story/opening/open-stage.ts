import type { EpisodeInfoRecord } from '../../../contracts/story-content';
import { app } from '../../app/registry';
import { getAvatarSystem } from '../../avatar/system/load-avatar-system';
import { IS_LETTERBOX_FOR_MIREVALE_ACTIVE, RENDERER_DEVELOPER_MODE } from '../../config/flags';
import { runtime } from '../../config/runtime';
import { sleep } from '../../core/timing/waits';
import { LetterboxRenderingType } from '../../renderer/enumerations';
import type { GameplayRenderer } from '../../renderer/gameplay-renderer';
import type { EpisodePlay } from '../episode-play';

const MIREVALE = 'mirevale';
const LETTERBOX = { viewportSize: { width: 1080, height: 1920 }, viewportBgColor: 0 };
const FRAMES_PER_SECOND = 16;
const MOST_CANVAS_PIXELS = 1500;
const LOOK_PATIENCE = 500;
/** Also after the window has changed its shape; the faces then keep their height on the screen. */
const FILL_THE_SCREEN = 'width: 100%; height: 100%; object-fit: cover; object-position: 50% 30%;';
const TYPEFACES = ['400 1em Lato', '700 1em Lato', '900 1em Lato'];

/** The first words shall not change their shape under the reader's eyes. */
export function loadTypefaces() {
  for (const face of TYPEFACES) document.fonts.load(face).catch(() => undefined);
}

/** How the episode wants to look. A plain look when that isn't known a moment after the episode has loaded. */
export async function loadLook(
  { state }: EpisodePlay,
  episode: Promise<unknown>,
): Promise<Partial<EpisodeInfoRecord>> {
  const look = app.storyManager.getEpisodeInfo(state.episodeId!).catch(() => undefined);
  const latest = episode.then(() => sleep(LOOK_PATIENCE));
  return (await Promise.race([look, latest])) ?? {};
}

/** Sets up the stage in the look of the episode. Throws when it can't start. */
export async function openStage(
  { state }: EpisodePlay,
  renderer: GameplayRenderer,
  parentElement: HTMLElement,
  { bookStyle, displaySettings }: Partial<EpisodeInfoRecord>,
) {
  state.storyStyle = bookStyle?.alias === `${MIREVALE}_style` ? MIREVALE : undefined;
  state.dialogueStyleFilter = displaySettings?.filter;
  const isLetterboxed =
    runtime.IS_LETTERBOX_FOR_ALL_STORIES_ACTIVE ||
    (IS_LETTERBOX_FOR_MIREVALE_ACTIVE && state.storyStyle === MIREVALE);
  const debug = RENDERER_DEVELOPER_MODE;
  renderer.init({
    parentElement,
    width: parentElement.clientWidth,
    height: parentElement.clientHeight,
    canvasStyle: FILL_THE_SCREEN,
    avatarResolver: getAvatarSystem(),
    dialogueStyleFilter: state.dialogueStyleFilter,
    styles: { alias: state.storyStyle },
    targetFpsRate: FRAMES_PER_SECOND,
    forceSetTimeOut: true,
    maxHeightOfCanvas: MOST_CANVAS_PIXELS,
    isMultiplayer: state.isMultiplayer,
    letterboxRenderingType: isLetterboxed
      ? LetterboxRenderingType.Letterbox
      : LetterboxRenderingType.Standard,
    letterboxViewportSettings: isLetterboxed ? LETTERBOX : undefined,
    debug: { showFps: debug, showResolution: debug, showDPR: debug, showTextureCacheSize: debug },
  });
  await renderer.waitUntilReady();
}
