import { app, registered } from '../app/registry';
import type { AnyEpisodeId } from '../catalog/episodes';
import type { StoryScreenOptions } from './opening/create-play';
import { revisionToPlay } from './opening/revision-to-play';

/** The player's code isn't needed for the first screen. */
const loadStoryPlayer = () => import('./story');

/** For a quiet moment after the start: the first story then opens sooner. */
export const prepareStoryPlayer = () => loadStoryPlayer().catch(() => undefined);

async function loadEpisode(id: AnyEpisodeId) {
  const episode = await app.episodes.getStoryInfo(id);
  if (episode) await app.episodeFiles.getStoryData(episode.id, revisionToPlay(app, episode));
}

/** Makes the story screen. The episode travels together with the code that plays it. */
export async function createStoryScreen(options: StoryScreenOptions) {
  const code = loadStoryPlayer();
  // Start the download now; the screen asks for the same file and handles a failure.
  loadEpisode(options.index ?? 0).catch(() => undefined);
  const { Story } = await code;
  return Story.create(options, registered);
}
