import { ABTestEpisodes } from '../device/flags/ab-test-episodes';
import { StoryLookup } from '../net/story-lookup';
import { EpisodeFiles } from './episode-files';
import { Episodes } from './episodes';
import type { QueriesPartners } from './requests/catalogue-queries';
import { CatalogueRequests } from './requests/catalogue-requests';
import { StoryManager, type StoryManagerPartners } from './story-manager';

interface Situation extends Partial<Pick<QueriesPartners, 'engine' | 'player'>> {
  /** Old numbers and the episodes that they mean. */
  lookup?: StoryLookup;
  /** The player's tests. */
  tests?: Parameters<typeof ABTestEpisodes.filterEpisodesBasedOnABTest>[0];
  isPlayingLive?: () => boolean;
}

/**
 * A function, so that the rejection arises only when something calls it, and as a rejected promise
 * instead of a throw.
 */
const refuse = () => Promise.reject(new Error('Nobody is signed in.'));

/** A catalogue on the local servers that needs no sign-in: for tests and the development index. */
export function localCatalogue(origin: string, situation: Situation = {}) {
  // Published records are asked below the images address, searches below the engine's. Episode
  // file names are appended to the last address without a separator, hence its closing slash.
  const addresses = {
    engineApiUrl: `${origin}/engine`,
    engineImagesUrl: `${origin}/images`,
    enginePort: '',
    episodeDataUrl: `${origin}/episodes/`,
  };
  const requests = new CatalogueRequests(addresses);
  const episodes = new Episodes({
    requests,
    lookup: situation.lookup ?? new StoryLookup(async () => []),
    server: { getDataForStory: refuse },
    // The tests are read from the situation at each call, so a later change to them counts; the
    // lookup and isPlayingLive are taken once, here.
    chooseEpisodes: async list => ABTestEpisodes.filterEpisodesBasedOnABTest(situation.tests, list),
    isPlayingLive: situation.isPlayingLive ?? (() => false),
    completionTime: () => 0,
  });
  // The situation is spread last, so its engine or player replaces the default as a whole. A key
  // given as undefined would also overwrite the default.
  const partners = {
    addresses,
    episodes,
    engine: { loadBookPrompt: refuse },
    server: { getFeedData: async () => [], getMainAccountPlayerId: refuse },
    recommender: {},
    // Showing such content makes isNsfwContentHidden false, so by default nothing is filtered.
    player: () => ({ userData: { id: 'reader' }, showUserNsfwContent: async () => true }),
    associateMainPlayerId: async () => undefined,
    ...situation,
  };
  // The feed's own requests need a sign-in.
  const storyManager = new StoryManager(partners as object as StoryManagerPartners);
  return { episodes, storyManager, episodeFiles: new EpisodeFiles({ requests, episodes }) };
}
