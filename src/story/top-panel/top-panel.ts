import type { MemoryValue } from '../../../contracts/story-content';

/** The bar over the story, as far as the story drives it. */
export interface TopPanel {
  readonly el: HTMLElement;
  setOnClickBack(callback: () => unknown): void;
  /** The balance of hearts: shown while an answer has a price. */
  toggleSinglePlayerHudItemBalancesVisibility(isVisible: boolean): void;

  // What a fuller panel adds.
  /** A step is on screen. */
  startFadeOutTimer?(): void;
  /** The reader has tapped on the story. */
  startFadeInTimer?(): void;
  /** After an answer; takes the number of choices met in the episode. */
  createReplayToolTip?(decisionCount: number): void;
  /** Some memories now show in other places. */
  setMyProgressVisibility?(): void;
  setHudMemoriesVisibility?(): void;
  updateHudMemory?(name: string, value: MemoryValue | string[]): void;
}
