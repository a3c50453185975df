import { runInAction, when } from 'mobx';
import type { BranchDetails, EngineStep } from '../../../contracts/engine/creation';
import { ServerError } from '../../net/server-error';
import type { CreationToolsEngineService as Engine } from '../../package/engine/creation-tools-engine-service';
import {
  forceLoadBranchDetailsData,
  type ShowConnectionError,
  updateBranchDetailsInState,
} from './load-branch';
import {
  getStepsDataToCreateNewSteps,
  moveWithText,
  updateSummary,
  withoutEmptyAnswers,
} from './save-changes';
import type { EditorStore } from './store/editor-store';
import { deepCopy } from './store/model';

/** Writes to the engine, and returns the change of the history with which the editor goes on. */
type Rewrite = (details: BranchDetails, current: EngineStep) => Promise<() => unknown>;

/** Waits for a running save, which may still change the branch. */
async function rewriteBranch(
  store: EditorStore,
  engine: Engine,
  showErrorPopup: ShowConnectionError,
  rewrite: Rewrite,
) {
  while (store.isLoading) await when(() => !store.isLoading);
  if (!store.branchDetailsData || !store.currentStep || !store.branchData) return;
  const current = deepCopy(store.currentStep);
  const { id } = store.branchDetailsData;
  store.set({ isLoading: true });
  try {
    // Another window may have changed the branch since it was loaded here.
    engine.removePreviewCachedData(id);
    const details = deepCopy(await engine.loadPreviewBranchData(store.episodeUuid, id));
    engine.removePreviewCachedData(id);
    // It may lead to a branch that the other window has made.
    if (details.gotoBranchId !== null && !store.getBranchDataById(details.gotoBranchId))
      store.setBranches(await engine.loadBranchesData(store.episodeUuid));
    const goOn = await rewrite(details, current);
    runInAction(() => {
      store.set({ isLoading: false });
      goOn();
    });
  } catch (error) {
    console.error('[CT] The branch could not be changed.', error);
    store.set({ isLoading: false });
    showErrorPopup(true, error);
  }
}

/** Puts a copy of the step on screen behind it, and shows the copy. */
export const insertStep = (store: EditorStore, engine: Engine, showErrorPopup: ShowConnectionError) =>
  rewriteBranch(
    store,
    engine,
    showErrorPopup,
    async ({ id, title, gotoBranchId, locationId, steps: former }, current) => {
      // With their ids the steps can still be saved when the answer to this request is lost.
      const steps = getStepsDataToCreateNewSteps(former).map((step, place) => ({
        ...step,
        id: former[place]?.id,
      }));
      const index = former.findIndex(step => step.id === current.id) + 1;
      // Another window has deleted it, or moved it into another branch.
      if (index === 0) throw new ServerError(404);
      // The copy has no `data`: the copy of a Remember would count twice.
      const [copy] = getStepsDataToCreateNewSteps([current]);
      steps.splice(index, 0, { ...copy!, id: undefined, data: undefined });
      const { episodeUuid, episodeId } = store;
      const changes = { title, gotoBranchId, locationId, steps };
      const written = await engine.updateBranchFully(episodeId, id, changes);
      updateSummary(store, id, { steps_count: steps.length });
      // The story has the copy, also when it can't be loaded anew.
      await forceLoadBranchDetailsData(episodeUuid, id, engine, store).catch(() =>
        updateBranchDetailsInState(store, engine, id, written),
      );
      return () =>
        moveWithText(store, current.text, () =>
          store.addToHistoryStack(episodeUuid, episodeId, id, index + 1),
        );
    },
  );

async function deleteBranch(store: EditorStore, engine: Engine, { id, gotoBranchId }: BranchDetails) {
  await engine.deleteBranch(store.episodeId, id).catch(error => {
    // An earlier try has deleted it.
    if (!(error instanceof ServerError && error.status === 404)) throw error;
  });
  // Whatever led to the branch leads elsewhere now.
  engine.clearPreviewCache();
  store.setBranches(await engine.loadBranchesData(store.episodeUuid));
  return () => {
    store.restoreDefaultBranchData();
    // Its other steps, which another window has deleted, may have been visited, too.
    const rest = store.navHistoryStack.filter(({ branchId }) => branchId !== id);
    if (rest.length > 0) store.set({ navHistoryStack: rest });
    else store.initHistoryStackWithBranch(gotoBranchId ?? store.getIntroBranchId());
  };
}

/** Steps on screen whose deletion was sent. When its answer was lost, they are gone, and it is sent once more. */
const sentDeletions = new WeakSet<EngineStep>();

export const deleteStep = (store: EditorStore, engine: Engine, showErrorPopup: ShowConnectionError) =>
  rewriteBranch(store, engine, showErrorPopup, async (details, current) => {
    const steps = details.steps.filter(({ id }) => id !== current.id);
    const shown = store.currentStep!;
    if (steps.length === details.steps.length && !sentDeletions.has(shown)) throw new ServerError(404);
    if (steps.length === 0) return deleteBranch(store, engine, details);
    sentDeletions.add(shown);
    await engine.updateBranch(store.episodeId, details.id, { steps: withoutEmptyAnswers(steps) });
    return () => {
      updateBranchDetailsInState(store, engine, details.id, { ...details, steps });
      // Its text would count as typed over the next one's if the way back can't be loaded.
      store.restoreDefaultBranchData();
      updateSummary(store, details.id, { steps_count: steps.length });
      if (store.isFirstInHistoryStack) store.reloadCurrentPlace();
      else store.goBackWithStory();
      store.forceRendererUpdate();
    };
  });
