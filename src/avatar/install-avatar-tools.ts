/*
 * Gives developers console tools that list avatar items and count the characters of an episode,
 * with one analyzer shared by counting and forgetting.
 */
import type { EpisodeId } from '../../contracts/story-content';
import { app } from '../app/registry';
import { StoryAssetsAnalyzer } from '../core/pictures/story-assets-analyzer';
import { devListItems } from './model/dev-list-items';
import { getPlayerAvatarProps } from './player/player-character';
import { getAvatarSystem } from './system/load-avatar-system';

/** Adds to what a developer can call in the console: `_DEBUG.devListItems()`, `_DEBUG.countCharacters(episodeId)`. */
export function installAvatarTools() {
  const analyzer = new StoryAssetsAnalyzer({
    getPlayerAvatarProps: (character, bookId) => getPlayerAvatarProps({ character, bookId }),
    // The system is asked for at each call, so it needn't be loaded when the tools are installed.
    getComposition: look => getAvatarSystem().getComposition(look),
  });
  // Without a `_DEBUG` object the tools land on a temporary one and can't be reached.
  Object.assign(window._DEBUG ?? {}, {
    devListItems,
    async countCharacters(episodeId: EpisodeId) {
      const { bookId = '' } = (await app.episodes.getStoryInfo(episodeId)) ?? {};
      analyzer.getCharactersRepeatedNum(bookId, await app.episodeFiles.getStoryData(episodeId));
    },
    forgetCounts: () => analyzer.init(),
  });
}
