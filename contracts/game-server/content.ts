import type { BookId, EpisodeId, EpisodeNumber } from '../story-content';

/** Ties the number by which older records know an episode to the episode and its book. */
export interface StoryLookupEntry {
  id: EpisodeNumber;
  /** Absent for older episodes. */
  uid?: EpisodeId;
  bookUid: BookId;
  fullName: string;
  chapter: number;
}

export interface BookCounts {
  bookId: BookId;
  comments: number;
  likes: number;
}

export interface BookFeedData {
  storyUuid: BookId;
  comments: number;
  likes: number;
  shares: number;
  favorites: number;
  authorPlayerId?: string;
  authorAvatarUrl?: string;
  avatarUrlOverride?: string;
  /** Fractions of a stream's hearts for the author and for the template's author. */
  revenueShare?: number;
  revenueSpinOffShare?: number;
}

export interface EpisodeIntegrity {
  storyUid: BookId;
  episodeUid: EpisodeId;
  chapter: number;
  revision: number;
  storyTitle: string;
  episodeTitle: string;
  authorId: number;
  authorFullName: string;
  authorUsername: string;
}

/** A promotion in the carousel. */
export interface EventScreen {
  id?: number;
  identifier: string;
  type: string;
  sort_order: number;
  active?: 0 | 1;
  /** For the first session. */
  ftue?: boolean | 0 | 1;
  data: Record<string, unknown>;
  template: string;
}

/** A dialog's look, as markup. */
export interface Creative {
  name: string;
  template: string;
}

/** A promoted event, and who wants to hear of its start. Times are ISO-8601. */
export interface EventNotification {
  event_identifier: string;
  host_user_id: number;
  host_creator_id: number;
  host_email: string;
  story_uid: BookId;
  episode_uid: EpisodeId;
  time_before: string;
  start_time: string;
  time_after: string;
  /** 0 until it has started. */
  status: number;
  notification_list: string[];
}

export interface RewardScreen {
  identifier: string;
  sort_new: number;
  sort_order: number;
  [field: string]: unknown;
}

export interface ShareTemplate {
  name: string;
  category: string;
  title: string;
  canonicalUrl: string;
  imageUrl: string;
  description: string;
}

export interface NotificationSetting {
  type: string;
  label: string;
  active: 0 | 1;
}

/** Something that a new reader can begin with. */
export interface SuggestedItem {
  id: number | string;
  title: string;
  description: string;
  image: string;
  owner?: { name?: string; image?: string };
  content: {
    type: 'story' | 'creator' | 'stream';
    /** Of the book, the creator's player or the event. */
    id: string | number;
    show_count: boolean;
    count_value: number;
    count_type: 'bookmark' | 'followers' | 'attendees';
  };
  /** Further fields of the link that a pick follows. */
  extra?: Record<string, unknown>;
}

export interface PreferredHashtags {
  hashtags: string[];
}

export interface RecommenderFetch {
  norvanId: string;
  /** 1: the master list stood in for the feed. */
  masterList: 0 | 1;
  mainPlayerId?: string | null;
  preferredHashtags?: string[];
  apiVersion?: string;
  firstStory: BookId | null;
}

type EpisodeOfBook = { storyUid: BookId; episodeUid: EpisodeId };

export interface ContentApi {
  '/getStoryMap': { request: undefined; answer: StoryLookupEntry[] };
  /** Empty: the server knows no such episode. */
  '/getDataForStory': { request: EpisodeOfBook; answer: { storyId: EpisodeNumber }[] };
  '/getStoryAttributionData': {
    request: EpisodeOfBook;
    answer: { storyId: EpisodeNumber; revenueShare: number; revenueSpinOffShare: number }[];
  };
  '/checkEpisodeIntegrity': { request: EpisodeIntegrity; answer: unknown };
  '/getStoryCounts': { request: undefined; answer: { stories: unknown } };
  '/getShowcaseCounts': { request: undefined; answer: BookCounts[] };
  /** A list, or counts by book id when asked for as an object. */
  '/getFavoriteCounts': {
    request: { asObject: boolean };
    answer: { bookId: BookId; favorites: number }[] | Record<BookId, number>;
  };
  '/getFeedData': { request: { storyList: BookId[] }; answer: BookFeedData[] };
  '/getCategoryShelvesV2': {
    request: undefined;
    answer: { shelfStories?: { hashtag: string; sort_order: number; book_ids: BookId[] }[] };
  };
  '/getFollowingFeed': {
    request: { offset: number; count: number };
    answer: { total: number; data: { book_uuid: BookId }[] };
  };
  '/getEventScreens': { request: { platform: string }; answer: EventScreen[] };
  '/registerForEventNotification': {
    request: { identifier: string; eventId?: number };
    answer: { status: 'success' | 'registered' | 'started' };
  };
  '/getEventNotification': { request: { event: string; adminoverride?: string }; answer: EventNotification };
  '/getCreativeTemplate': { request: { location: string }; answer: Partial<Creative> };
  '/getRewardScreens': { request: { platform: string }; answer: RewardScreen[] };
  '/getBranchIOData': {
    request: { shareType: string; source: string; [field: string]: unknown };
    answer: { branchIOData: ShareTemplate[] };
  };
  /** The preferred tags come as a bare list or inside a record. */
  '/getUserHashtags': {
    request: undefined;
    answer: { hashtags: { hashtags: string[] | PreferredHashtags; showNsfwContent?: boolean } };
  };
  '/updateUserHashtags': { request: PreferredHashtags; answer: unknown };
  '/updateUserNsfwSettings': { request: { showNsfwContent: boolean }; answer: unknown };
  '/getFavoriteStories': { request: { profilePlayerId: string }; answer: { stories: BookId[] } };
  '/addFavoriteStory': { request: { bookId: BookId }; answer: unknown };
  '/removeFavoriteStory': { request: { bookId: BookId }; answer: unknown };
  '/getSuggestedContent': { request: undefined; answer: SuggestedItem[] };
  '/logRecommenderFetch': { request: RecommenderFetch; answer: unknown };
  '/getNotificationSettings': { request: undefined; answer: NotificationSetting[] };
  /** New `active` values by setting type. */
  '/updateNotificationSettings': { request: { changes: Record<string, 0 | 1> }; answer: unknown };
}
