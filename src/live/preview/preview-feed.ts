import type { RoomId } from '../../../contracts/live/records';
import type { EpisodeNumber } from '../../../contracts/story-content';

/** What a preview shows. */
export const SCREEN_TYPE = {
  NONE: 'none',
  LOBBY: 'lobby',
  LOADING: 'loading',
  CHOOSING_EPISODE: 'choosing_episode',
  PLAYING_GAME: 'playing_game',
} as const;
export type SCREEN_TYPE = (typeof SCREEN_TYPE)[keyof typeof SCREEN_TYPE];

export interface StreamUpdate {
  totalAppCount?: number;
  totalWebCount?: number;
  episodeNumber?: EpisodeNumber;
}

/** What a preview asks of the feed that it plays in. */
export interface PreviewFeed {
  readonly streamPreviewWrapper: HTMLElement;
  isScreenWithBg(): boolean;
  toggleCoverBackground(isVisible: boolean): void;
  updateCurrentStreamData(sessionId: RoomId, update: StreamUpdate): void;
}
