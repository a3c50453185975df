import type { ManagerFactories } from './application';
import type { ScreenFactories } from './root-view/screens';

/**
 * What a feature adds to the app, in the order in which the start comes to it. The first screen's script
 * holds every description, so heavy code is named only behind `import()`.
 */
export interface Feature {
  /** The phone's ports are filled, and nothing else exists yet. */
  install?(): void;
  /** Awaited before any manager exists; a failure ends the start on the error screen. */
  prepare?(): unknown;
  /** Created in the order of `MANAGER_ORDER`. */
  managers?: Partial<ManagerFactories>;
  /** Fills the registry with what needs the managers; runs in the order of the list in `main.ts`. */
  createModels?(): void;
  screens?: Partial<ScreenFactories>;
  /** The root view exists and is about to start. */
  start?(): void;
  /** The first screen has come to rest: a moment to fetch code that will be needed soon. */
  whenQuiet?(): unknown;
}

export const feature = (description: Feature) => description;
