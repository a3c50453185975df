import { SCREEN_TYPE } from '../config/enumerations';
import { isUUID } from '../core/data/is-uuid';
import type { EpisodePlay } from './episode-play';

/** Offers a link to the episode, or to the room that plays it. The catalogue tells the reader of a failure. */
export async function shareStory({ state, live: { room }, partners }: EpisodePlay) {
  const { bookId, episodeId, version } = state;
  const multiplayerId = room.playing ? String(room.multiplayerId) : '';
  await partners.storyManager
    .shareEpisode(bookId, episodeId!, version, SCREEN_TYPE.Story, !isUUID(episodeId), multiplayerId)
    .catch(() => undefined);
}
