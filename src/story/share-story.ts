import { app } from '../app/registry';
import { SCREEN_TYPE } from '../config/enumerations';
import { isUUID } from '../core/data/is-uuid';
import type { EpisodePlay } from './episode-play';

/** Offers a link to the episode, or to the room that plays it. The catalogue tells the reader of a failure. */
export async function shareStory({ state: { bookId, episodeId, version }, live: { room } }: EpisodePlay) {
  const multiplayerId = room.playing ? String(room.multiplayerId) : '';
  await app.storyManager
    .shareEpisode(bookId, episodeId!, version, SCREEN_TYPE.Story, !isUUID(episodeId), multiplayerId)
    .catch(() => undefined);
}
