/*
 * Mounts the template search screen with real searches and sample reactions. After signing in it
 * loads the screen's modules, then the counts for the story boxes, and only then renders; the
 * scope keeps what the render returns for its cleanup.
 */
import './package/package.css';
import { app } from '../../src/app/registry';
import { El } from '../../src/core/elements';
import { Toast } from '../../src/core/ui/toast';
import { norvanStorage } from '../../src/storage/norvan-storage';
import type { DevelopmentPage } from '../development-page';
import { signIn } from '../sign-in';

export const page: DevelopmentPage = {
  title: 'Template search',
  group: 'Declarative screens',
  intro: 'Searches the templates of the local servers. Try "nine".',
  async open(host, scope) {
    await signIn();
    const { bookLoaders } = await import('../../src/package/screens/discovery/discovery-loaders');
    const { StoryBoxes } = await import('../../src/package/screens/discovery/story-boxes');
    const { renderPromptSearchScreen } = await import(
      '../../src/package/prompt-search/render-prompt-search-screen'
    );
    const boxes = new StoryBoxes();
    await boxes.loadCounts(scope);
    // The page may have been left during the waits above. Rendering now would mount a screen into
    // a page that is already gone.
    if (scope.isEnded) return;
    scope.add(
      renderPromptSearchScreen({
        container: host.appendChild(El('div', 'package-frame')),
        norvanStorage,
        ...bookLoaders(boxes),
        // The screen passes limit before offset, while getPromptForUser takes offset first, so the
        // two change places here. A success field in the answer would override the true above it.
        getPromptsBySearchValue: async (text, limit, offset) => ({
          success: true,
          ...(await app.storyManager.getPromptForUser(text, offset, limit)),
        }),
        onClickStory: bookId => Toast.show({ title: `Tapped ${bookId}` }),
      }),
    );
  },
};
