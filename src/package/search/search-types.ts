import type { BookTagGroup, EpisodeMatch } from '../../../contracts/engine/catalogue';
import type { HashtagGroup } from '../../../contracts/game-server/configuration';
import type { BookId } from '../../../contracts/story-content';

export const RECENT_SEARCH_LIMIT = 50;
export const LOADED_STORIES_LIMIT = 20;
export const LOADED_PLAYERS_LIMIT = 10;
export const DEBOUNCE_TIME = 300;

export const SEARCH_TYPE = { WORDS: 0, HASHTAGS: 1 } as const;
export type SEARCH_TYPE = (typeof SEARCH_TYPE)[keyof typeof SEARCH_TYPE];

export const SEARCH_CATEGORY = { STORIES: 0, EPISODES: 1, CREATORS: 2, HASHTAGS: 3, PLAYERS: 4 } as const;
export type SEARCH_CATEGORY = (typeof SEARCH_CATEGORY)[keyof typeof SEARCH_CATEGORY];

export const DATA_LOAD_FAILED = 'Data load failed. Please try again.';

/** The app's answer to a search that a newer one, or the screen's closing, has cut short. */
export const SUPERSEDED = 'preventracecondition';

export type StoryEntry = { bookId: BookId };
export type CreatorEntry = { creatorId: number };
/** One result; a text is the id of a book or of a player. */
export type ResultEntry = string | StoryEntry | EpisodeMatch | CreatorEntry;

/** What a card or a result row shows of a book, a creator or a player. */
export interface StoryBoxData {
  id: string;
  image: string;
  imageWidth?: string;
  imageHeight?: string;
  title: string;
  episodeTitle?: string;
  author: string;
  isVerified?: boolean;
  isResumeButtonVisible?: boolean;
  isCommentsVisible?: boolean;
  isLikesVisible?: boolean;
  isFavoritesVisible?: boolean;
  /** For a creator, the number of their published stories. */
  commentsCount?: number | string;
  likesCount?: number | string;
  favoritesCount?: number | string;
  subscriptionsCount?: number | string;
  tags?: string[];
  tournament?: { isTournament?: boolean };
  isShellGame?: boolean;
  /** What isn't known yet. */
  later?: Promise<Partial<StoryBoxData>>;
}

export type Details = Promise<StoryBoxData | null | undefined>;

export interface ResultPage<Result> {
  success: boolean;
  results: Result[];
  totalCount: number;
}

export interface TagData {
  groups: readonly Pick<HashtagGroup, 'group' | 'barLabel'>[];
  hashtags: Record<string, BookTagGroup> | null;
}

/** What every search screen gets from the app. */
export interface SearchCallbacks {
  norvanStorage: {
    get(key: string): string | null;
    set(key: string, text: string): unknown;
    delete(key: string): unknown;
  };
  getTagsToSearchBy?(): TagData | undefined;
  loadStoriesIdsBySearchAndTags?(
    text: string,
    tags: readonly string[],
    limit: number,
    offset?: number,
  ): Promise<ResultPage<BookId>>;
  loadProgressStory?(bookId: BookId): Details;
}
