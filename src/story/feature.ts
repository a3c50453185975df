import { feature } from '../app/feature';
import { app } from '../app/registry';
import { log } from '../core/log';
import type { Scope } from '../core/scope';
import { createStoryScreen, prepareStoryPlayer } from './create-story-screen';
import { getStorageSavedCreatorData } from './follow-prompt/saved-prompt';

declare module '../app/registry' {
  interface App {
    /** Offers to follow the host of the last live session, if that is due and the scope hasn't ended. */
    showSavedFollowPrompt(scope: Scope): Promise<void>;
  }
}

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

export const story = feature({
  install() {
    app.showSavedFollowPrompt = showSavedFollowPrompt;
  },
  screens: { Story: createStoryScreen },
  whenQuiet: prepareStoryPlayer,
});
