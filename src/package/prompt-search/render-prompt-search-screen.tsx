import { mountScreen } from '../mount';
import type { Mount } from '../mount-types';
import { PromptSearchScreen } from './prompt-search-screen';
import { PromptSearchCtx, type PromptSearchOptions, promptSearchStore } from './prompt-search-store';

/** Only the development index opens it. The app's template search is `browse/templates/`. */
export const renderPromptSearchScreen: Mount<PromptSearchOptions> = options => {
  promptSearchStore.set({ callbacks: options });
  return mountScreen(
    options.container,
    <PromptSearchCtx value={promptSearchStore}>
      <PromptSearchScreen />
    </PromptSearchCtx>,
  );
};
