import { app } from '../../../app/registry';
import { GAMEPLAY_TYPE } from '../../../browse/episodes/episode-selection-state';
import { openEpisodes } from '../../../browse/episodes/open-episodes';
import type { EpisodeMetadata } from '../../../catalog/episode-metadata';
import { viewManager } from '../../../core/ui/pages/view-manager';

/** Leads from the board to the episodes of its book, as the Play button of its cover does. */
export async function seeMore({ bookId }: EpisodeMetadata) {
  if (viewManager.querySelector('[active] .showcase-story-item')) return app.storyCover.onPlayClick();
  const view = app.getInstance();
  const screen = view.screenClassName;
  const { isPrompt, promptRequireLegal } = (await app.storyManager.getStoryById(bookId)) ?? {};
  const options = { gameplayType: GAMEPLAY_TYPE.SINGLE_PLAYER, bookId, isPrompt, promptRequireLegal };
  if (screen === 'showcase') return app.Views.showcase.launchStory(options);
  // A story has no cover page beneath it.
  await openEpisodes(options, { isWanted: () => view.screenClassName === screen });
}
