/*
 * Finds the books of the main feed in two tries: first the recommender, then the master list.
 * Before the first try it waits a limited time for the reader's hashtags and content filter, and
 * both tries use that one filter value. Each try turns its own failure into null, so a failed
 * recommender leads on to the master list, and null comes out when that fails too.
 */
import type { FeedAnswer, FeedOptions, RecommenderFeedEntry } from '../../../contracts/recommender';
import { StatsigVariables } from '../../config/statsig-variables';
import { log } from '../../core/log';
import { waitAtMost } from '../../core/timing/waits';
import type { CatalogueQueries } from '../requests/catalogue-queries';
import type { FeedPartners } from './feed-partners';

type ContentFilter = Pick<CatalogueQueries, 'isNsfwContentHidden' | 'isStoryNsfw'>;
type AskFeed = (options: FeedOptions) => Promise<FeedAnswer>;

const FLAGS = [
  StatsigVariables.RecommenderSortingStrategy,
  StatsigVariables.RecommenderSortBy,
  StatsigVariables.RecommenderPromoListEnabled,
];

/** For the reader's preferences; until they are known, the feed follows the last ones, without steamy books. */
const PATIENCE = 1000;

/** The reader's own order of books, else the master list, else null. */
export async function fetchFeedList(
  partners: FeedPartners,
  filter: ContentFilter,
  askFeed: AskFeed,
): Promise<RecommenderFeedEntry[] | null> {
  const { configuration, recommender, server } = partners;
  const player = partners.player();
  // The hashtags are read further down, after this wait, so that a list loaded in time is used.
  // The two waits follow each other, so their limits add up.
  if (!player.didLoadHashtags()) await waitAtMost(player.loadUserHastags(), PATIENCE);
  const filterNsfw = (await waitAtMost(filter.isNsfwContentHidden(), PATIENCE)) ?? true;
  const preferredHashtags = player.userHashtags?.hashtags;
  const own = await askRecommender(partners, askFeed, preferredHashtags, filterNsfw);
  // An empty list from the recommender is still an answer and stays; only null leads to the master
  // list. An entry without tags passes the filter.
  const list = own ?? (await askMasterList(recommender, tags => !filterNsfw || !filter.isStoryNsfw(tags)));
  if (configuration.logRecommenderForUser()) {
    // Not awaited, and a rejection is dropped, so the log can neither delay nor fail the feed.
    // With no list or an empty one, firstStory is null.
    server
      .logRecommenderFetch({
        mainPlayerId: recommender.getMainAccountPlayerId(),
        preferredHashtags,
        apiVersion: recommender.apiVersion,
        masterList: own ? 0 : 1,
        firstStory: list?.[0]?.book_uuid ?? null,
      })
      .catch(() => undefined);
  }
  return list;
}

async function askRecommender(
  { analytics, flags, player }: FeedPartners,
  askFeed: AskFeed,
  preferredHashtags: string[] | undefined,
  filterNsfw: boolean,
) {
  const reader = { player_id: player().userData.id };
  try {
    // The answers come in the order of FLAGS, so the names on the left must keep that order. A
    // flag that can't be read ends in the catch below, and the feed then comes from the master
    // list.
    const [sortingStrategy, sortBy, promoList] = await Promise.all(FLAGS.map(name => flags.get(name)));
    const { feed, trackingData } = await askFeed({
      preferredHashtags,
      sortingStrategy,
      sortBy,
      promoListEnabled: promoList ?? false,
      filterNsfw,
    });
    // Reached only once the recommender has answered, so a failed request logs none of the flags.
    for (const name of FLAGS) void flags.logEvent(name);
    if (trackingData) analytics.logEvent('recommender_feed_params', reader, trackingData);
    return Array.isArray(feed) ? feed : null;
  } catch (error) {
    log.warn('[FEED] The recommender is away.', error);
    analytics.logEvent('recommender_feed_failed', reader);
    return null;
  }
}

/** The master list is the same for everybody, so the reader's content filter is applied here. */
async function askMasterList(
  recommender: FeedPartners['recommender'],
  isShown: (tags: string[] | undefined) => boolean,
) {
  try {
    // The await has to stay inside the try: without it a rejected request would pass the catch by.
    return (await recommender.getMasterList()).filter(({ tags }) => isShown(tags));
  } catch (error) {
    log.warn('[FEED] The master list is away.', error);
    return null;
  }
}
