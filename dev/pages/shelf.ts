/*
 * Shows the landing shelf in one of six states, chosen by the address. Each state pairs a source
 * of stories with a reader's progress: new, begun and finished share the local catalogue, while
 * loading, empty and refused replace just the search call. The page sets up the parts of app it
 * needs, creates the showcase, attaches it and then tells it that it has opened.
 */
import { app } from '../../src/app/registry';
import type { ShelfPartners } from '../../src/browse/showcase/shelf';
import { Showcase } from '../../src/browse/showcase/showcase';
import { localCatalogue } from '../../src/catalog/local-catalogue';
import { createElement, html } from '../../src/core/markup';
import { Toast } from '../../src/core/ui/toast';
import type { DevelopmentPage } from '../development-page';

type Stories = ShelfPartners['stories'];

const { storyManager } = localCatalogue(location.origin);
/**
 * Looks up single stories and episode lists in the local catalogue in any case; what varies is the
 * call that finds the ids.
 */
const stories = (loading: Stories['getStoriesIdsBySearchAndTags']): Stories => ({
  getStoryById: id => storyManager.getStoryById(id),
  getEpisodeList: id => storyManager.getEpisodeList(id),
  getStoriesIdsBySearchAndTags: loading,
});
const library = stories(() => storyManager.getStoriesIdsBySearchAndTags());

/** A reader who stands at that episode of each book. */
function reader(stories: Stories, episode?: number, isCurrentEpisodeComplete = false): ShelfPartners {
  return {
    stories,
    // Compares with undefined, so a reader at episode 0 would count as having progress.
    player: () => ({
      hasStoryProgress: () => episode !== undefined,
      getStoryCurrentEpisodeId: () => undefined,
    }),
    progress: () => ({
      // Episode indexes start at 0: the finished reader has 2, the third episode. In a book with
      // just two episodes the id would be null, while the index stays 2.
      getAvailableEpisodes: async (_, episodes) => ({
        currentEpisodeId: episodes[episode ?? 0]?.id ?? null,
        currentEpisodeIndex: episode ?? 0,
        isCurrentEpisodeComplete,
        availableEpisodes: [],
        furthestThreadId: null,
        thread: undefined as never,
      }),
    }),
  };
}

/**
 * The promise for loading never settles, so the shelf stays waiting; refused rejects, and empty
 * succeeds with no results.
 */
const STATES: Record<string, ShelfPartners> = {
  new: reader(library),
  begun: reader(library, 1),
  finished: reader(library, 2, true),
  loading: reader(stories(() => new Promise(() => {}))),
  empty: reader(stories(async () => ({ success: true, results: [], totalCount: 0 }))),
  refused: reader(stories(() => Promise.reject(new Error('refused')))),
};

export const page: DevelopmentPage = {
  title: 'Landing shelf',
  group: 'Catalogue',
  open(host) {
    app.storyManager = storyManager;
    // Fills in getInstance if there is none yet; an existing one stays.
    app.getInstance ??= () =>
      ({
        showStoryScreen: (id: string) => Toast.show({ title: 'Opens the story', body: id }),
      }) as never;
    // "#shelf/begun" gives 'begun', and "#shelf" alone gives 'new'. The name has to be a key of
    // STATES.
    const state = location.hash.split('/')[1] ?? 'new';
    const screen = Showcase.create(STATES[state]);
    screen.el.style.cssText = 'position: absolute; inset: 48px 0 0; overflow: hidden auto';
    host.append(
      createElement(
        html`<nav style="padding: 12px">${Object.keys(STATES).map(name => html`<a style="color: var(--accent)" href="#shelf/${name}">${name}</a> `)}</nav>`,
      ),
      screen.el,
    );
    // Comes last, when the screen is already in the host.
    screen.didOpen();
  },
};
