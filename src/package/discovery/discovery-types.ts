import type { EpisodeMatch } from '../../../contracts/engine/catalogue';
import type { BookId, EpisodeId } from '../../../contracts/story-content';
import type { LiveSessionStripOptions } from '../live-strip/live-strip-store';
import type { CreatorEntry, Details, SearchCallbacks, StoryEntry, SUPERSEDED } from '../search/search-types';

export const STORAGE_NSFW_NAME = 'showNsfwContent';
export const CONTINUE_PLAYING = 'continue-playing';

export interface CategoryShelf {
  /** Also its title, and its type in analytics. */
  shelfHashtag: string;
  shelfOrder: number;
  books: BookId[];
}

export type WordResults = [stories: StoryEntry[], episodes: EpisodeMatch[], creators: CreatorEntry[]];

export interface PlayerResults {
  results?: string[];
  totalCount?: number;
}

/** An empty query is answered with three nulls. */
export type SearchAnswer<Results> = Results | [null, null, null] | typeof SUPERSEDED | undefined;

export interface LiveSessionStripParams extends Omit<LiveSessionStripOptions, 'onClickStory'> {
  onClickStoryLiveSessionStrip: LiveSessionStripOptions['onClickStory'];
}

/** Everything that the discovery page knows of the app. */
export interface DiscoveryCallbacks extends SearchCallbacks {
  /** The shelves don't wait for the recently played books, but keep them a place when the reader has begun some. */
  loadStories?(): Promise<
    [recentlyPlayed: Promise<BookId[]>, shelves: CategoryShelf[], hasPlayed: boolean] | undefined
  >;
  loadEpisode?(bookId: BookId, episodeId: EpisodeId): Details;
  loadCreator?(creatorId: number): Details;
  loadPlayer?(playerId: string): Details;
  loadSearchData?(text: string): Promise<SearchAnswer<WordResults>>;
  loadPlayerSearchData?(
    text: string,
    limit: number,
    offset: number,
    count: boolean,
  ): Promise<SearchAnswer<PlayerResults>>;
  /** The source is a shelf's type, "search" or "hashtag". */
  onClickStory?(bookId: BookId, source: string, episodeId?: EpisodeId): unknown;
  onClickHashTag?(hashtag: string): unknown;
  onClickCreator?(creatorId: number, authorName: string): unknown;
  onClickPlayer?(playerId: string): unknown;
  liveSessionStripParams?: LiveSessionStripParams;
  nsfwHashtagsList?: readonly string[] | null;
  unclickableShelves?: readonly string[];
}
