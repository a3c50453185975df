import { viewUserHashtagsIfNecessary } from '../../../account/hashtags/view-user-hashtags';
import { redirect } from '../../../app/opening-link';
import { app } from '../../../app/registry';
import { SHOW_EVENTS_PROMO } from '../../../config/flags';
import { runtime } from '../../../config/runtime';
import { log } from '../../../core/log';
import type { Scope } from '../../../core/scope';
import { askUntilAnswered, askUntilKnown } from '../../../core/timing/ask-until-answered';
import { waitAtMost } from '../../../core/timing/waits';
import type { CategoryShelf, DiscoveryCallbacks, WordResults } from '../../discovery/discovery-types';
import type { StoryBoxData } from '../../search/search-types';
import { DelayedSearch } from './delayed-search';
import type { StoryBoxes } from './story-boxes';

const TITLE_RESULTS = 500;
/** The shelves wait no longer for what is shown beside them; it is added when it comes. */
const DETAILS_PATIENCE = 2000;

async function loadShelves(): Promise<CategoryShelf[]> {
  const { shelfStories = [] } = await app.Managers.serverGateway.getCategoryShelves();
  return shelfStories.map(shelf => ({
    shelfHashtag: shelf.hashtag,
    shelfOrder: shelf.sort_order,
    books: shelf.book_ids,
  }));
}

/** What a visit begins with: the tag picker, else a pending link, else the promotions. */
async function welcome(visit: Scope) {
  if ((await viewUserHashtagsIfNecessary()) || visit.isEnded) return;
  if ((await redirect()) || visit.isEnded) return;
  if (SHOW_EVENTS_PROMO)
    void app.promotions.openEventPromosModal(false, true, { scope: visit, loadsList: true });
}

async function searchWords(query: string): Promise<WordResults> {
  const [stories, episodes, creators] = await Promise.all([
    app.storyManager.searchByStoryTitle(query, 0, TITLE_RESULTS),
    app.storyManager.searchByEpisodeTitle(query, 0, TITLE_RESULTS),
    app.friends.searchCreatorName(query),
  ]);
  const seen = new Set<string>();
  return [
    stories.uuids.map(bookId => ({ bookId })),
    episodes.uuids.filter(({ episodeUuid }) => !seen.has(episodeUuid) && seen.add(episodeUuid)),
    creators.results ?? [],
  ];
}

async function loadCreator(creatorId: number): Promise<StoryBoxData | null> {
  const creator = await app.Managers.serverGateway.getCreatorInfo(creatorId);
  if (!creator) return null;
  return {
    id: String(creatorId),
    image: creator.authorAvatarUrl || creator.avatarUrl || '',
    title: creator.authorFullName,
    author: creator.authorFullName,
    episodeTitle: '',
    isCommentsVisible: true,
    isLikesVisible: true,
    commentsCount: creator.publishedCount ?? 0,
    subscriptionsCount: creator.subscriptionCount ?? 0,
  };
}

async function loadPlayer(playerId: string): Promise<StoryBoxData | null> {
  const player = await app.Managers.serverGateway.getPlayerInfo(playerId);
  if (!player) return null;
  return {
    id: player.player_id,
    image: player.avatar_url,
    title: player.username,
    author: player.username,
    episodeTitle: '',
    isCommentsVisible: false,
    isLikesVisible: false,
    commentsCount: 0,
    subscriptionsCount: 0,
  };
}

/** The loaders of the books and tags, which every search screen needs. */
export const bookLoaders = (boxes: StoryBoxes) =>
  ({
    loadProgressStory: bookId => boxes.loadProgressStory(bookId),
    loadStoriesIdsBySearchAndTags: (...search) => app.storyManager.getStoriesIdsBySearchAndTags(...search),
    getTagsToSearchBy: () => ({ groups: runtime.HASHTAG_GROUPS, hashtags: runtime.HASHTAG_GROUP_DATA }),
  }) satisfies Partial<DiscoveryCallbacks>;

/** The data of one visit of the discovery page. Searches that still wait end with the visit. */
export function discoveryLoaders(boxes: StoryBoxes, visit: Scope, skipModalCheck: boolean) {
  const [words, players] = [new DelayedSearch(), new DelayedSearch()];
  visit.add(() => words.cancel());
  visit.add(() => players.cancel());
  // Without the network a card or a row waits for it in its place.
  const details = (load: () => Promise<StoryBoxData | null>) => askUntilAnswered(visit, load);
  return {
    ...bookLoaders(boxes),
    loadProgressStory: bookId => details(() => boxes.loadProgressStory(bookId)),
    loadEpisode: (bookId, episodeId) => details(() => boxes.loadEpisode(bookId, episodeId)),
    loadCreator: creatorId => details(() => loadCreator(creatorId)),
    loadPlayer: playerId => details(() => loadPlayer(playerId)),
    async loadStories() {
      // An address may name this screen before the player has signed in.
      await app.getInstance().whenStarted();
      const recent = askUntilKnown(visit, () => app.friends.getUserStoriesReadV2(app.user.id));
      const [shelves] = await Promise.all([
        loadShelves(),
        waitAtMost(recent, DETAILS_PATIENCE),
        waitAtMost(boxes.loadCounts(visit), DETAILS_PATIENCE),
        // The page reads this choice from the local store, where a new phone doesn't have it yet.
        waitAtMost(app.user.showUserNsfwContent(), DETAILS_PATIENCE),
      ]);
      if (!skipModalCheck && !visit.isEnded)
        welcome(visit).catch(error => log.warn('[DISCOVERY] The welcome broke off.', error));
      return [recent, shelves, app.user.getStoryProgressEpisodeCount() > 0];
    },
    loadSearchData: text => words.run(text, searchWords),
    loadPlayerSearchData: (text, limit, offset, count) =>
      players.run(text, query => app.friends.searchUsername(query, limit, offset, count)),
  } satisfies Partial<DiscoveryCallbacks>;
}
