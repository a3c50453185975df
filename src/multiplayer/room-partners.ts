import type { App, Managers } from '../app/registry';

/**
 * What the player's rooms and their stories need of the rest of the app, under the registry's names. Read each field
 * when it is needed: the leaderboard and the screens are made later than the rooms.
 */
export interface RoomPartners extends Pick<App, 'enterRoom' | 'getInstance' | 'leaderboard'> {
  Managers: Pick<
    Managers,
    'competitiveModeManager' | 'liveChatManager' | 'serverMultiplayer' | 'videoBroadcaster'
  > & {
    analytics: Pick<Managers['analytics'], 'logEvent'>;
    choiceMemoryManager: Pick<
      Managers['choiceMemoryManager'],
      'clearLocalSavePointRepository' | 'playthroughData'
    >;
    statsigManager: Pick<Managers['statsigManager'], 'get'>;
  };
  Views: Pick<App['Views'], 'lobby' | 'story'>;
  clientConfig: Pick<App['clientConfig'], 'getValue'>;
  episodes: Pick<
    App['episodes'],
    'findEpisodeNumber' | 'getEpisodeId' | 'getFromStoriesById' | 'getStoryInfo'
  >;
  playerLevel: Pick<App['playerLevel'], 'getData' | 'grantExperienceAmount'>;
  user: Pick<App['user'], 'id' | 'pushPlayerUpdate'>;
}
