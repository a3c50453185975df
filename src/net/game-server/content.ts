/*
 * Builds the content calls of the game server on top of one connection. Most of them only name a
 * path and its fields; `server.post` adds the player's identity, sends the request and throws
 * ServerError on failure. A few turn a failure into null or send nothing when data is lacking. The
 * story lookup is made once per call of `content` and shared through the returned object.
 */
import type { EpisodeIntegrity, RecommenderFetch } from '../../../contracts/game-server/content';
import type { BookId, EpisodeId } from '../../../contracts/story-content';
import { StoryLookup } from '../story-lookup';
import type { GameServerConnection } from './connection';

/** Counters, feeds and promotions around the books, and what the player prefers to see. */
export function content(server: GameServerConnection) {
  const { player } = server.options;
  // Nothing is sent yet: the lookup gets a function to ask with. With `isForm` the identity fields
  // alone make up the form.
  const storyLookup = new StoryLookup(() => server.post('/getStoryMap', undefined, { isForm: true }));

  return {
    storyLookup,
    refreshLookupTable: () => storyLookup.refresh(),
    getDataForStory: (storyUid: BookId, episodeUid: EpisodeId) =>
      server.post('/getDataForStory', { storyUid, episodeUid }),
    getStoryAttributionData: (storyUid: BookId, episodeUid: EpisodeId) =>
      server.post('/getStoryAttributionData', { storyUid, episodeUid }),
    /** Lets the server check that it holds the episode's data; an incomplete record is not sent. */
    async checkEpisodeIntegrity(episode: EpisodeIntegrity) {
      const { storyUid, episodeUid, chapter, revision, authorId } = episode;
      // Truthiness decides, so an empty string or the number 0 counts as missing too, and the
      // promise then resolves without a request.
      if (storyUid && episodeUid && chapter && revision && authorId) {
        await server.post('/checkEpisodeIntegrity', episode);
      }
    },
    // Unlike the two below, this one rejects when the request fails.
    getStoryCounts: () => server.post('/getStoryCounts'),
    /** Null when the counts can't be had. */
    getShowcaseCounts: () => server.post('/getShowcaseCounts').catch(() => null),
    /** Null when the counts can't be had. */
    getFavoriteCounts: (asObject = false) =>
      server.post('/getFavoriteCounts', { asObject }).catch(() => null),
    // With the chat server switched off this throws "no_server" before anything is sent.
    getFeedData: (storyList: BookId[]) => server.post('/getFeedData', { storyList }, { comments: true }),
    getCategoryShelves: () => server.post('/getCategoryShelvesV2'),
    getFollowingFeed: (offset = 0, count = 0) => server.post('/getFollowingFeed', { offset, count }),
    getEventScreens: () => server.post('/getEventScreens', { platform: server.platformName }),
    getRewardScreens: () => server.post('/getRewardScreens', { platform: server.platformName }),
    // Extra fields override `shareType` and `source` if they carry those names, but not
    // `playerId`, `serverId` or `build`, which the connection adds last.
    getBranchIOData: (shareType: string, source: string, fields: Record<string, unknown> = {}) =>
      server.post('/getBranchIOData', { shareType, source, ...fields }),
    getClientConfigData: () => server.post('/getClientConfigData', { platform: server.platformName }),
    getHashtags: () => server.post('/getHashtags', { platform: server.platformName }),
    getUserHashtags: () => server.post('/getUserHashtags'),
    updateUserHashtags: (hashtags: string[]) => server.post('/updateUserHashtags', { hashtags }),
    updateUserNsfwSettings: (showNsfwContent: boolean) =>
      server.post('/updateUserNsfwSettings', { showNsfwContent }),
    // `playerId` still names the one who asks, so the profile's owner travels under a name of its
    // own.
    getFavoriteStories: (profilePlayerId: string) => server.post('/getFavoriteStories', { profilePlayerId }),
    // Strict, so a 201 throws although it is among the 200s.
    addFavoriteStory: (bookId: BookId) => server.post('/addFavoriteStory', { bookId }, { strict: true }),
    removeFavoriteStory: (bookId: BookId) =>
      server.post('/removeFavoriteStory', { bookId }, { strict: true }),
    getSuggestedContent: () => server.post('/getSuggestedContent'),
    // The id is read at the time of the call; a player without one sends an empty string.
    logRecommenderFetch: (fetched: Omit<RecommenderFetch, 'norvanId'>) =>
      server.post('/logRecommenderFetch', { norvanId: player().norvanId ?? '', ...fetched }),
    getNotificationSettings: () => server.post('/getNotificationSettings'),
    // Nested under `changes`, so a setting's name can't collide with the identity fields.
    updateNotificationSettings: (changes: Record<string, 0 | 1>) =>
      server.post('/updateNotificationSettings', { changes }),
  };
}
