/*
 * Ties book browsing to the app: install puts the cover page's calls on the registry, screens
 * offers factories by name, and start passes news of follows, favorites and comments to the cover
 * class. Showcase is imported with this module, while the other two screens and the episode page
 * wait for a dynamic import.
 */
import type { BookRecord } from '../../contracts/story-content';
import { feature } from '../app/feature';
import { pageScope } from '../app/page-scope';
import { app } from '../app/registry';
import { viewManager } from '../core/ui/pages/view-manager';
import { ShowcaseStoryItem } from './cover/showcase-story-item';
import { loadEpisodePage } from './episodes/open-episodes';
import { Showcase } from './feed/showcase';

declare module '../app/registry' {
  interface App {
    /** The one cover page of a book. */
    storyCover: {
      /** Pushes the page; resolves when it is popped. */
      show(book: BookRecord): Promise<void>;
      /** As a tap on Play of the book that the page shows. */
      onPlayClick(): Promise<void>;
    };
  }
}

export const browse = feature({
  install() {
    app.storyCover = {
      // The shared instance is read inside the call, so install itself doesn't touch it.
      show: book => viewManager.push(ShowcaseStoryItem.sharedInstance, book),
      onPlayClick: () => ShowcaseStoryItem.sharedInstance.onPlayClick(),
    };
  },
  screens: {
    Showcase: () => Showcase.create(),
    // The import runs at each creation, but a module that has loaded once comes from the module
    // cache.
    FilteredStories: async () => (await import('./filtered/filtered-stories')).FilteredStories.create(),
    PromptSearch: async () => (await import('./templates/prompt-search')).PromptSearch.create(),
  },
  start() {
    app.follows.watch(ShowcaseStoryItem.showFollow);
    pageScope.listen(window, 'favorites_loaded', () => ShowcaseStoryItem.showFavorites());
    pageScope.listen(window, 'comment_posted', ({ detail }) => ShowcaseStoryItem.recount(detail.bookId));
  },
  whenQuiet: loadEpisodePage,
});
