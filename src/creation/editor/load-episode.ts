/*
 * Gathers what the editor needs for an episode and puts it into the store in one action, ending
 * with the first history entry. loadAll sends the requests, and those that need the episode's ids
 * wait for its answer alone. The given run tells whether the attempt still counts once the answers
 * are there. Failures go to the bug tracker and to analytics, and then on to the caller.
 */
import { runInAction } from 'mobx';
import type { Run } from '../../core/latest';
import type { BugTracker } from '../../package/contexts';
import type { EditorProps } from '../../package/creation-tools';
import type { CreationToolsEngineService as Engine } from '../../package/engine/creation-tools-engine-service';
import { getCustomBackgroundUrl } from '../../package/kit/utilities/texts';
import type { EditorStore } from './store/editor-store';

export type LoadOptions = Pick<
  EditorProps,
  | 'episodeUuid'
  | 'assetsUrl'
  | 'assetsEnvironment'
  | 'loadChoiceCosts'
  | 'logAnalyticsEvent'
  | 'isLetterboxForMirevaleActive'
  | 'isLetterboxForAllStoriesActive'
  | 'letterboxViewportSettings'
>;

/**
 * JavaScript can throw anything: 'offline' comes back as it is, while an object such as { code: 5
 * } gives the fixed text.
 */
const messageOf = (error: unknown) =>
  error instanceof Error
    ? error.message
    : typeof error === 'string'
      ? error
      : 'unknown type of exception object';

/**
 * The custom backgrounds are asked for by location, so the two requests can't go together. Without
 * these pictures the episode still opens, with an empty list; without the locations the whole load
 * fails.
 */
async function loadPlaces(engine: Engine, bookId: number, { assetsUrl, assetsEnvironment }: LoadOptions) {
  const locations = await engine.loadBookLocations(bookId);
  const backgrounds = await engine.loadCustomBackgrounds(locations).catch(error => {
    console.error('Error loading custom backgrounds', error);
    return [];
  });
  const custom = backgrounds.map(background => ({
    ...background,
    isCustom: true,
    imageUrl: getCustomBackgroundUrl(`${background.alias}.jpg`, assetsUrl, assetsEnvironment),
  }));
  return { locations, custom };
}

/** Requests that don't need each other's answers go together. */
function loadAll(engine: Engine, options: LoadOptions) {
  // One request, whose promise the three followers below share. If it fails, they fail with it,
  // and so does the whole load.
  const episode = engine.loadEpisodeData(options.episodeUuid);
  return Promise.all([
    episode,
    engine.getAnswerModifiersTypes(),
    engine.getAnswerTypes(),
    engine.loadBackgroundsData(),
    episode.then(({ id }) => engine.loadBranchesDataById(id)),
    episode.then(({ bookId }) => engine.loadBookCharacters(bookId)),
    episode.then(({ bookId }) => loadPlaces(engine, bookId, options)),
  ]);
}

/** Fills the store and starts its history at "intro". A failure is reported, then thrown. */
export async function loadEpisode(
  store: EditorStore,
  engine: Engine,
  options: LoadOptions,
  run: Run,
  bugTracker?: BugTracker,
) {
  const { episodeUuid, logAnalyticsEvent } = options;
  const transaction = bugTracker?.startTransaction({ name: 'CT loading' });
  store.set({
    isLetterboxForMirevaleActive: options.isLetterboxForMirevaleActive ?? false,
    isLetterboxForAllStoriesActive: options.isLetterboxForAllStoriesActive ?? false,
    letterboxViewportSettings: options.letterboxViewportSettings,
    isLoading: true,
  });
  // Writing doesn't wait for the prices.
  void options.loadChoiceCosts().then(choiceCosts => store.set({ choiceCosts }));
  try {
    const [episode, answerModifiersTypes, answerTypes, backgrounds, branches, loadedCharacters, places] =
      await loadAll(engine, options);
    // The attempt was cancelled while it waited, so the store is left to the one that follows.
    if (run.isStale) return;
    // As one action, this lets nobody see the history before the episode it belongs to:
    // followHistory reacts to the new entry by looking its branch up in the store.
    runInAction(() => {
      store.set({
        answerModifiersTypes,
        answerTypes,
        loadedCharacters,
        episodeUuid,
        episodeId: episode.id,
        branchLocations: places.locations,
        episodeData: { episode, branches, backgrounds: [...backgrounds, ...places.custom] },
        isLoading: false,
      });
      const intro = store.getIntroBranchId();
      store.updateCurrentBranchData(intro);
      store.addToHistoryStack(episodeUuid, episode.id, intro);
    });
    logAnalyticsEvent('mobile_tools_editor_open', {
      template_episode_id: episodeUuid,
      new_episode_id: episode.uuid,
      new_story_id: episode.book.uuid,
    });
    transaction?.finish();
  } catch (error) {
    const report = (message: string) => bugTracker?.reportError({ name: 'CT Error loading', message });
    report(`Error occurred during loading episode (${episodeUuid}) data (${messageOf(error)})`);
    // Guarded on its own, so that an error in analytics doesn't take the place of the one that
    // stopped the load.
    try {
      logAnalyticsEvent('mobile_tools_editor_open_fail', { template_episode_id: episodeUuid });
    } catch (failure) {
      report(messageOf(failure));
    }
    // The caller needs the error itself: it chooses between 'unavailable' and 'failed' by it.
    throw error;
  }
}
