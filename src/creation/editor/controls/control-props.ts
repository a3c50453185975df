/*
 * Defines which view the editor's bottom bar can show, with 0 for none, and the props that
 * controls need for requests and connection errors.
 */
import type { CreationToolsEngineService } from '../../../package/engine/creation-tools-engine-service';
import type { ShowConnectionError } from '../load-branch';

export const BottomBarView = { none: 0, location: 1, character: 2, stepType: 3 } as const;
export type BottomBarView = (typeof BottomBarView)[keyof typeof BottomBarView];

/** For the controls that make requests. */
export interface ControlProps {
  engineService: CreationToolsEngineService;
  showErrorPopup: ShowConnectionError;
}
