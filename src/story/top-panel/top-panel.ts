import type { EpisodeId } from '../../../contracts/story-content';
import type { ReplayPoint } from '../../memory/progress/save-point';
import type { Thread, ThreadDefinition } from '../../memory/progress/threads';
import type { LiveSession } from '../live/live-session';

/** The screen that holds a top panel. A lobby or a leaderboard needs to name only its session. */
export interface TopPanelHost {
  readonly live: LiveSession;
  readonly state?: { episodeId: EpisodeId | undefined; bookTitle: string };
  /** Once it is checked out; without it there is no My Progress. */
  readonly thread?: Thread | undefined;
  readonly threadDefinition?: ThreadDefinition;
  resetStoryToSavePoint?(savePoint: ReplayPoint): Promise<unknown>;
}

/** The bar over the story, as far as the steps drive it. */
export interface TopPanel {
  /** The balance of hearts: shown while an answer has a price. */
  toggleSinglePlayerHudItemBalancesVisibility(isVisible: boolean): void;
  /** A step is on screen. */
  startFadeOutTimer(): void;
  /** The reader has tapped on the story. */
  startFadeInTimer(): void;
  /** After an answer; takes the number of choices met in the episode. */
  createReplayToolTip(decisionCount: number): void;
  /** Some memories now show in other places. */
  setMyProgressVisibility(): void;
  setHudMemoriesVisibility(): void;
  updateHudMemory(name: string, value: unknown): void;
}
