import type { BookId, BookRecord, EpisodeListEntry } from '../../../contracts/story-content';

export const GAMEPLAY_TYPE = { SINGLE_PLAYER: 1, MULTIPLAYER: 2 } as const;
export type GAMEPLAY_TYPE = (typeof GAMEPLAY_TYPE)[keyof typeof GAMEPLAY_TYPE];

export interface LaunchOptions {
  gameplayType: GAMEPLAY_TYPE;
  bookId: BookId;
  /** The percentage of hearts that a streamer keeps. */
  streamerShare?: number | null;
  isPrompt?: boolean;
  promptRequireLegal?: BookRecord['promptRequireLegal'];
}

/** What the episode page is pushed with. */
export interface EpisodeSelectionState extends LaunchOptions {
  bookData: BookRecord;
  episodes: EpisodeListEntry[];
}
