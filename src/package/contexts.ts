import { createContext } from 'react';
import type { EngineStep } from '../../contracts/engine/creation';

export interface BugTracker {
  startTransaction(transaction: { name: string }): { finish(): void };
  reportError(error: { name: string; message: string }): void;
}

/** Lets the app change the editor's texts and steer its navigation. Both get deep copies. */
export interface ExternalCallbacks {
  /** Returns the text to draw instead; nothing keeps the text. */
  onBeforeTextRender?(shown: { text: string; step: EngineStep; stepNum: number }): string | null | undefined;
  /** Answers "goBack", "goAhead" or the id of a branch to go ahead to; anything else stays. */
  onNavHistoryStackChanged?(place: { navHistoryStacks: unknown[]; step?: EngineStep }): unknown;
}

export const BugTrackerContext = createContext<BugTracker | undefined>(undefined);
export const ExternalCallbacksContext = createContext<ExternalCallbacks | undefined>(undefined);
/** True: the editor only plays the episode. */
export const ReadOnlyContext = createContext(false);
