import type { EpisodeId } from '../../contracts/story-content';
import { app } from '../app/registry';
import { askAhead } from '../core/timing/ask-ahead';

/** What the engine says of an episode, such as its look. */
export const infoOf = askAhead((id: EpisodeId) => app.storyManager.getEpisodeInfo(id));
