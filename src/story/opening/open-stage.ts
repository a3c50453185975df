import type { EpisodeInfoRecord } from '../../../contracts/story-content';
import { sleep } from '../../core/timing/waits';
import type { GameplayRenderer } from '../../renderer/gameplay-renderer';
import { infoOf } from '../episode-info';
import type { EpisodePlay } from '../episode-play';
import { stageOptions } from '../stage/stage-options';

const LOOK_PATIENCE = 500;
const TYPEFACES = ['400 1em Lato', '700 1em Lato', '900 1em Lato'];

/** The first words shall not change their shape under the reader's eyes. */
export function loadTypefaces() {
  for (const face of TYPEFACES) document.fonts.load(face).catch(() => undefined);
}

/** How the episode wants to look. A plain look when that isn't known a moment after the episode has loaded. */
export async function loadLook(
  play: EpisodePlay,
  renderer: GameplayRenderer,
  episode: Promise<unknown>,
): Promise<Partial<EpisodeInfoRecord>> {
  const look = infoOf(play.state.episodeId!).catch(() => undefined);
  const latest = episode.then(() => sleep(LOOK_PATIENCE));
  const known = await Promise.race([look, latest]);
  if (known) return known;
  // The speech bubbles take their colour as soon as it comes.
  void look.then(late => {
    if (!play.isOver) renderer.dialogueStyleFilter ??= late?.displaySettings?.filter ?? null;
  });
  return {};
}

/** Sets up the stage in the look of the episode, with the screen as its owner. Throws when it can't start. */
export async function openStage(
  { state }: EpisodePlay,
  screen: { renderer: GameplayRenderer },
  parentElement: HTMLElement,
  look: Partial<EpisodeInfoRecord>,
) {
  const options = stageOptions(parentElement, look, state.isMultiplayer);
  state.storyStyle = options.styles.alias;
  state.dialogueStyleFilter = options.dialogueStyleFilter;
  screen.renderer.init(options, screen);
  await screen.renderer.waitUntilReady();
}
