import type { EpisodeId } from '../../contracts/story-content';
import { feature } from '../app/feature';
import { app } from '../app/registry';
import { log } from '../core/log';
import { Scope } from '../core/scope';
import { createStoryScreen, prepareStoryPlayer } from './create-story-screen';
import { getStorageSavedCreatorData } from './follow-prompt/saved-prompt';

declare module '../app/registry' {
  interface App {
    /** Offers to follow the host of the last live session, if that is due and the scope hasn't ended. */
    showSavedFollowPrompt(scope: Scope): Promise<void>;
    /** Asks together for what the episode's first words need; it opens right after this. */
    prepareOpening(episodeId: EpisodeId): void;
  }
}

/** The story has taken by then what was asked for. */
const OPENING_MS = 10_000;

async function showSavedFollowPrompt(scope: Scope) {
  if (!getStorageSavedCreatorData()?.creatorData?.creatorId) return;
  try {
    const { FollowCreatorsModalController } = await import(
      './follow-prompt/follow-creators-modal-controller'
    );
    await new FollowCreatorsModalController(scope).displayFollowCreatorsModalFromStorage();
  } catch (error) {
    log.warn('[Story] The follow prompt could not be shown.', error);
  }
}

async function prepareOpening(episodeId: EpisodeId) {
  const code = await import('./prepare-opening');
  const scope = new Scope();
  scope.after(OPENING_MS, () => scope.end());
  await code.prepareOpening(scope, episodeId);
}

export const story = feature({
  install() {
    app.showSavedFollowPrompt = showSavedFollowPrompt;
    app.prepareOpening = id => void prepareOpening(id).catch(() => undefined);
  },
  screens: { Story: createStoryScreen },
  whenQuiet: prepareStoryPlayer,
});
