import { app } from '../app/registry';
import { noticeNetworkFailure } from '../app/tell-network-failure';
import * as addresses from '../config/environments';
import { ABTestEpisodes } from '../device/flags/ab-test-episodes';
import { EpisodeFiles } from './episode-files';
import { Episodes } from './episodes';
import { CatalogueRequests } from './requests/catalogue-requests';
import { StoryManager } from './story-manager';

export interface Catalogue {
  /** Books by their ids, searches and lists. */
  storyManager: StoryManager;
  /** Episodes by their ids. */
  episodes: Episodes;
  /** What episodes are made of. */
  episodeFiles: EpisodeFiles;
}

declare module '../app/registry' {
  interface App extends Catalogue {}
}

/** What the registry doesn't offer yet when the catalogue is made. */
export interface CataloguePartners {
  /** Whether a live room is playing its story. */
  isPlayingLive(): boolean;
  /** Tells the recommender which main account the player belongs to. */
  associateMainPlayerId(): Promise<unknown>;
}

/** Makes the catalogue and puts it into the registry. The server clients exist already. */
export function createCatalogue(partners: CataloguePartners): Catalogue {
  const { analytics, engineService, recommender, serverGateway, statsigManager } = app.Managers;
  const requests = new CatalogueRequests(addresses);
  const episodes = new Episodes({
    ...partners,
    requests,
    lookup: serverGateway.storyLookup,
    server: serverGateway,
    async chooseEpisodes(episodes) {
      await app.Managers.abTestService.whenAnswered();
      return ABTestEpisodes.getEpisodesBasedOnABTest(episodes);
    },
    completionTime: episodeId => app.Managers.date.getTime(episodeId),
  });
  const storyManager = new StoryManager({
    ...partners,
    addresses,
    episodes,
    server: serverGateway,
    engine: engineService,
    recommender,
    analytics,
    flags: statsigManager,
    configuration: app.clientConfig,
    player: () => app.user,
    noticeFailure: text => noticeNetworkFailure(undefined, text),
  });
  window.addEventListener('main_player_account_id_changed', () => {
    void storyManager.onMainAccountPlayerIdChanged();
  });
  return Object.assign(app, {
    storyManager,
    episodes,
    episodeFiles: new EpisodeFiles({ requests, episodes }),
  });
}
