/*
 * Narrows the app's managers and gateway to the members that the main feed may call, so a small
 * object with just these can take their place. It holds types only and adds nothing at run time.
 */
import type { AnalyticsManager } from '../../device/analytics/analytics-manager';
import type { ClientConfig } from '../../device/configuration/client-config';
import type { StatsigManager } from '../../device/flags/statsig-manager';
import type { RecommenderManager } from '../../net/recommender-manager';
import type { ServerGateway } from '../../net/server-gateway';
import type { QueriesPartners } from '../requests/catalogue-queries';

/** What the main feed needs of the rest of the app. */
export interface FeedPartners extends QueriesPartners {
  server: Pick<
    ServerGateway,
    'getFavoriteCounts' | 'getFeedData' | 'getFollowingFeed' | 'getShowcaseCounts' | 'logRecommenderFetch'
  >;
  recommender: Pick<
    RecommenderManager,
    'apiVersion' | 'getFeed' | 'getMainAccountPlayerId' | 'getMasterList' | 'setBookSeen'
  >;
  analytics: Pick<AnalyticsManager, 'logEvent'>;
  flags: Pick<StatsigManager, 'get' | 'logEvent'>;
  configuration: Pick<ClientConfig, 'logRecommenderForUser'>;
  /**
   * The intersection keeps what the catalogue queries ask of the player, so the feed and the
   * queries can share one player object.
   */
  player(): ReturnType<QueriesPartners['player']> & {
    /**
     * Both this and the list inside it may be missing; fetchFeedList then sends no preferred
     * hashtags.
     */
    userHashtags: { hashtags?: string[] } | null;
    didLoadHashtags(): boolean;
    loadUserHastags(): Promise<void>;
  };
}
