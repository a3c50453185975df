import type { BookId, EpisodeContent, EpisodeId, StoryCharacters } from '../../contracts/story-content';
import type { EngineService } from '../net/engine-service';
import type { ServerGateway } from '../net/server-gateway';
import type { LocalStore } from '../storage/local-store';

type Later<Value> = Value | Promise<Value>;

/** What progress and memories read of an episode's metadata. */
export interface EpisodeMetadata {
  id: EpisodeId;
  bookId: BookId;
  /** Its place in the book, from 1. */
  number: number;
  /** The author's number of the episode, from 1. */
  chapter: number;
  /** The latest revision. */
  version: number;
  book?: { chapters?: readonly { id: EpisodeId }[] };
}

export type EpisodeRecord = Pick<EpisodeMetadata, 'id' | 'chapter' | 'version'>;

/** What memories ask of the catalogue; it may answer at once or later. */
export interface StoryCatalogue {
  getStoryInfo(episodeId: EpisodeId): Later<EpisodeMetadata | null | undefined>;
  getStoryData(
    episodeId: EpisodeId,
    revision?: number | null,
  ): Later<Pick<EpisodeContent, 'defaultVariables' | 'setting'> | null | undefined>;
  getStoryCharacters(episodeId: EpisodeId): Later<StoryCharacters | null | undefined>;
  /** The book's episodes in their order. */
  getEpisodeList(bookId: BookId): Promise<{ episodes: readonly EpisodeRecord[] } | null | undefined>;
  isEpisodeComplete(episodeId: EpisodeId): boolean;
}

interface EpisodeProgress {
  storyId: BookId;
  episodeId: EpisodeId;
  /** Absent once the episode is complete. */
  currentPath?: { branch?: string; index?: number };
  previousBranch?: string;
  story_revision?: number;
}

/** The player's own record of where they have read. */
export interface ReadingPlayer {
  getUserData(): { name?: string; pronouns?: string | null };
  hasStoryProgress(bookId: BookId): boolean;
  getStoryProgress(episodeId: EpisodeId): Partial<EpisodeProgress> | null;
  saveStoryProgress(progress: EpisodeProgress): void;
}

/** What the choice memory needs of the rest of the app. */
export interface MemoryPartners {
  engine: Pick<
    EngineService,
    | 'askForPlaceAhead'
    | 'authorData'
    | 'createThread'
    | 'getEpisodesForBook'
    | 'getResumePoint'
    | 'getSavePointsForEpisode'
    | 'getThreadsForBook'
    | 'resetThreadToEpisode'
    | 'resetThreadToSavePoint'
    | 'updateSavePoint'
  >;
  server: Pick<
    ServerGateway,
    'choiceMemory_getLastFinishedPlaythroughOfPreviousEpisode' | 'choiceMemory_getPlaythrough' | 'engineImage'
  >;
  catalogue: StoryCatalogue;
  /** Keeps the places that the engine hasn't got yet. */
  store: LocalStore;
  /** Asked each time: the player's model is made after the managers. */
  player(): ReadingPlayer;
  /** Feature flags by name. */
  flags: { get(name: string): Promise<unknown> };
  /** An item of the client configuration; nothing when it is missing. */
  getConfiguration(section: string, item: string): unknown;
  analytics: {
    logEvent(name: string, parameters?: Record<string, unknown>, data?: Record<string, unknown>): void;
  };
  /** Progress can't be read: the main screen shows with a notice. */
  leaveWithNotice(text: string): void;
  /** The book was read on elsewhere: a story that shows it goes on from there. */
  followReader(bookId: BookId): void;
}
