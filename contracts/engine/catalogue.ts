import type {
  BookId,
  BookRecord,
  EpisodeContent,
  EpisodeId,
  EpisodeInfoRecord,
  EpisodeListEntry,
  IPerformanceRankDTO,
  MemoryBankBlueprint,
  StoryCharacters,
  StoryInfoRecord,
} from '../story-content';

type Answer<Value> = { request: undefined; answer: Value };

/** Static data of the story engine. `:episode` is an episode's id, or the id, "-" and a revision. */
export interface StaticCatalogueApi {
  'GET /v1/single/:book': Answer<BookRecord>;
  'GET /v1/getStoryInfo/:book': Answer<StoryInfoRecord>;
  'GET /v1/getEpisodeList/:book': Answer<EpisodeListEntry[]>;
  'GET /v1/getCharacters/:book': Answer<StoryCharacters>;
  'GET /v1/getStoryVariables/:book': Answer<MemoryBankBlueprint>;
  'GET /v1/getEpisodeInfo/:episode': Answer<EpisodeInfoRecord>;
  'GET /v1/getEpisodeContent/:episode': Answer<EpisodeContent>;
  /** Authors whose revenue split stays hidden. */
  'GET /v1/hiderevenuesplit.json': Answer<number[]>;
}

/**
 * Files of the episode host: "uuid-{episode}.json" is the current revision, "uuid-{episode}-{revision}.json"
 * another one; the same names end with "-characters.json" and "-performance-ranks.json".
 */
export interface EpisodeFilesApi {
  'GET /:file': Answer<EpisodeContent | EpisodeContent['characters'] | IPerformanceRankDTO>;
}

export interface EpisodeMatch {
  storyUuid: BookId;
  episodeUuid: EpisodeId;
}

export interface BookTag {
  id?: number;
  /** What books and preferences store. */
  title: string;
  /** What readers see. */
  label: string;
  image?: string;
  /** Lower ones come first. */
  priority?: number;
  nsfw?: boolean;
}

export interface BookTagGroup {
  tags: BookTag[];
}

/** A template as the lists show it: its book, and what spin-offs owe it. */
export interface BookTemplate extends BookRecord {
  /** Spin-offs pay a royalty. */
  spinOffRevenue?: boolean;
  /** The royalty, a fraction of 1. */
  spinOffRevenueShare?: number;
  exclusiveAccess?: boolean;
  users?: { id: number; story_role: string }[];
  /** Legal terms that its writers must accept. */
  permissionModifiers?: { prompt?: { requireLegal?: string[] } };
}

export interface TemplateOfBook {
  promptBook?: { uuid: BookId; nsfw: boolean } | null;
  hasPrompt: boolean;
  /** Of the asked book itself. */
  nsfw: boolean;
}

/** Searches. All take "filterNsfw", most "limit" and "offset"; lists come in the order in which to show them. */
export interface CatalogueQueriesApi {
  'GET /v1/searchByStoryTitle': Answer<{ uuids: BookId[] }>;
  'GET /v1/searchByEpisodeTitle': Answer<{ uuids: EpisodeMatch[] }>;
  'GET /v1/getStoryIdsByTags': Answer<BookId[]>;
  'GET /v1/getGroupedBookTags': Answer<{ tagGroups: Record<string, BookTagGroup> }>;
  'GET /v1/getStoryIdsByAuthorId': Answer<BookId[]>;
  'GET /v1/getAuthorStoryIds': Answer<BookId[]>;
  'GET /v1/getContestEntryIds': Answer<{
    results: BookId[];
    promptBook?: { uuid: BookId; templateId?: BookId; disabledPrompt?: boolean };
  }>;
  'GET /v1/books/:book/prompt': Answer<TemplateOfBook>;
  'GET /v2/getStoriesByTags': Answer<{ success: boolean; results: BookId[]; totalCount: number }>;
  'GET /v2/getPromptsForUser': Answer<{ results: BookTemplate[]; totalCount: number }>;
}
