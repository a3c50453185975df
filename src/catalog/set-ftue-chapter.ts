import type { EpisodeId } from '../../contracts/story-content';
import { app } from '../app/registry';
import { norvanStorage } from '../storage/norvan-storage';

/** The first run starts with this episode. There are no tutorial chapters any more, which the server hears so. */
export function setFTUEChapter(episodeId: EpisodeId) {
  if (app.episodes.getFromStoriesById(episodeId.toLowerCase())?.key)
    norvanStorage.setJSON('ftueChapters', null);
}
