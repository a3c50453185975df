import type { BranchSummary } from '../../../../contracts/engine/creation';
import { EditorStore } from './editor-store';

/** What the app may do with an editor from outside. */
export class EpisodeStorePublicInterface {
  /** For the `externalStore` of the editor's mount. */
  readonly internalStore = new EditorStore();

  setStackStartBranch(branchId: number) {
    this.internalStore.initHistoryStackWithBranch(branchId);
  }

  updateEpisodeBranches(branches: BranchSummary[]) {
    this.internalStore.setBranches(branches);
  }
}
