import type { BookId } from './story-content';

/** One book of a feed or of the master list. */
export interface RecommenderFeedEntry {
  book_uuid: BookId;
  tags?: string[];
}

export interface RecommenderIdentity {
  playerId: string;
  /** Absent until the app has asked for the main account, null when that failed. */
  mainPlayerId?: string | null;
}

export interface FeedOptions {
  preferredHashtags?: string[];
  /** Values of feature flags, which only the service understands. */
  sortingStrategy?: unknown;
  sortBy?: unknown;
  promoListEnabled: unknown;
  filterNsfw: boolean;
}

export interface FeedAnswer {
  feed?: RecommenderFeedEntry[];
  trackingData?: Record<string, unknown>;
  apiVersion?: string;
}

type Recording<Fields = unknown> = {
  request: RecommenderIdentity & { bookUuid: BookId } & Fields;
  answer: unknown;
};

export interface RecommenderApi {
  '/getFeed': { request: RecommenderIdentity & FeedOptions; answer: FeedAnswer };
  '/setBookStarted': Recording;
  '/setBookSeen': Recording;
  '/setBookCompleted': Recording<{ chapter: number }>;
  '/contentFlagging/reportBook': Recording;
  '/contentFlagging/reportBookWithReason': Recording<{ reason: string }>;
  '/associateMainPlayerId': { request: RecommenderIdentity; answer: unknown };
  '/getBooksFilters': {
    request: RecommenderIdentity & { preferredHashtags?: string[] };
    answer: { started: BookId[]; seen: BookId[]; completed: BookId[] };
  };
}

/** The static host whose list stands in while the recommender is away. */
export interface MasterListApi {
  'GET /v1/single/all': { request: undefined; answer: RecommenderFeedEntry[] };
}
