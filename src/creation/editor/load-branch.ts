import { reaction, runInAction } from 'mobx';
import { useContext, useEffect } from 'react';
import type { BranchDetails, BranchSummary } from '../../../contracts/engine/creation';
import { Latest } from '../../core/latest';
import { ServerError } from '../../net/server-error';
import { type ExternalCallbacks, ExternalCallbacksContext } from '../../package/contexts';
import type { CreationToolsEngineService as Engine } from '../../package/engine/creation-tools-engine-service';
import { canMove } from './navigation';
import type { EditorStore } from './store/editor-store';
import { deepCopy, type HistoryEntry } from './store/model';

/** Called with true, opens the network-error popup. A failed save says what went wrong. */
export type ShowConnectionError = (show: boolean, error?: unknown) => void;

export function updateBranchDetailsInState(
  store: EditorStore,
  engine: Engine,
  branchId: number,
  details: BranchDetails,
) {
  engine.updatePreviewCachedData(branchId, deepCopy(details));
  store.saveBranchDetails(details);
}

export async function forceLoadBranchDetailsData(
  episodeUuid: string,
  branchId: number,
  engine: Engine,
  store: EditorStore,
) {
  engine.removePreviewCachedData(branchId);
  updateBranchDetailsInState(
    store,
    engine,
    branchId,
    await engine.loadPreviewBranchData(episodeUuid, branchId),
  );
}

/** Another device may have written on while this one was away. What has been done here meanwhile comes first. */
export async function catchUp(store: EditorStore, engine: Engine) {
  const { episodeUuid, episodeId, currentBranchId: id, currentStep } = store;
  const { navHistoryStack, defaultBranchDetailsData } = store;
  if (!currentStep || !canMove(store)) return;
  const branches = await engine.loadBranchesData(episodeUuid);
  const details = await engine.loadBranchData(episodeId, id);
  const index = details.steps.findIndex(step => step.id === currentStep.id);
  const isUntouched =
    store.navHistoryStack === navHistoryStack && store.defaultBranchDetailsData === defaultBranchDetailsData;
  // A step that is gone stays on screen until it is changed: "Delete it?" would mean another one all at once.
  if (index < 0 || !isUntouched || !canMove(store)) return;
  engine.clearPreviewCache();
  engine.updatePreviewCachedData(id, details);
  store.setBranches(branches);
  // "Previous" leads through the steps as they are now. Each visit to a branch starts with its first one.
  const start = navHistoryStack.findLastIndex(({ stepNum }) => stepNum === 1);
  const before = navHistoryStack
    .slice(0, start)
    .filter(({ branchId, stepNum }) => stepNum <= (store.getBranchDataById(branchId)?.steps_count ?? 0));
  const here = details.steps
    .slice(0, index + 1)
    .map((_, place) => ({ episodeUuid, episodeId, branchId: id, stepNum: place + 1 }));
  store.set({ navHistoryStack: [...before, ...here] });
}

function show(store: EditorStore, summary: BranchSummary, details: BranchDetails, stepNum: number) {
  const step = store.branchDetailsData?.steps[stepNum - 1];
  store.set({ branchData: summary });
  store.showStep({
    branchId: summary.id,
    branchType: summary.type,
    branchTitle: details.title,
    stepNum,
    bubbleText: step?.text ?? '',
    answers: step?.answers ?? [],
    locationId: summary.locationId ?? -1,
    backgroundId: details.location?.backgroundId ?? -1,
  });
}

function askHost(store: EditorStore, callbacks?: ExternalCallbacks) {
  const wish = callbacks?.onNavHistoryStackChanged?.({
    navHistoryStacks: deepCopy(store.navHistoryStack),
    step: deepCopy(store.currentStep),
  });
  if (wish === 'goBack') store.goBackWithStory();
  else if (wish === 'goAhead') store.goAheadWithStory();
  else if (typeof wish === 'number') store.goAheadWithStory(wish);
}

/** Loads and shows the newest place whenever the history changes. Returns the function that stops it. */
export function followHistory(
  store: EditorStore,
  showConnectionError: ShowConnectionError,
  engine: Engine,
  callbacks?: ExternalCallbacks,
) {
  const latest = new Latest();
  let shown: BranchDetails | undefined;
  /** With the place on screen as its newest. */
  let shownHistory: HistoryEntry[] | undefined;
  async function load() {
    const place = store.getCurrentHistoryObject();
    if (!place || store.navHistoryStack === shownHistory) return;
    const run = latest.start();
    const wasChanged = store.isCurrentBranchChanged;
    /** Another window has deleted the branch, as far as the engine could be asked. */
    let isGone = false;
    if (place.branchId !== null && !store.getBranchDataById(place.branchId)) {
      // Another window has made the branch.
      store.set({ isLoading: true });
      const branches = await engine.loadBranchesData(store.episodeUuid).catch(() => undefined);
      if (run.isStale) return;
      if (branches) store.setBranches(branches);
      isGone = Boolean(branches) && !store.getBranchDataById(place.branchId);
    }
    const summary = store.getBranchDataById(place.branchId);
    // A cached branch shows at once, without a round in which every button is disabled.
    const cached = summary && engine.getPreviewCachedData(summary.id);
    store.set({ isLoading: Boolean(summary && !cached) });
    if (place.branchId === null) return;
    const details =
      summary &&
      (cached ??
        (await engine.loadPreviewBranchData(store.episodeUuid, summary.id).catch(error => {
          isGone = error instanceof ServerError && error.status === 404;
          return undefined;
        })));
    if (run.isStale) return;
    if (!wasChanged && shownHistory && (store.isCurrentBranchChanged || !(details || isGone))) {
      // It stays here: what was typed meanwhile is confirmed or cancelled first, and a way back may fail as well.
      store.set({ isLoading: false, navHistoryStack: shownHistory });
    } else if (details && place.stepNum > Math.max(details.steps.length, 1)) {
      // Another window has made the branch shorter since the place was visited.
      store.goBackWithStory();
    } else if (summary && details) {
      runInAction(() => {
        // From step to step the store's two copies of the branch stay good.
        if (details !== shown || store.isCurrentBranchChanged) store.saveBranchDetails(details);
        shown = details;
        shownHistory = store.navHistoryStack;
        show(store, summary, details, place.stepNum);
      });
    } else {
      store.set({ isLoading: false });
      store.goBackWithStory();
    }
    if (!details) {
      showConnectionError(true);
      // Another window may have deleted the branch: "Next" leads past it then.
      void catchUp(store, engine).catch(() => undefined);
    }
    // Not within this reaction: the app may walk through any number of steps.
    queueMicrotask(() => run.isStale || askHost(store, callbacks));
  }
  const stop = reaction(() => store.navHistoryStack, load);
  return () => {
    stop();
    latest.cancel();
  };
}

export function useLoadBranchData(
  store: EditorStore,
  showConnectionError: ShowConnectionError,
  engine: Engine,
) {
  const callbacks = useContext(ExternalCallbacksContext);
  useEffect(
    () => followHistory(store, showConnectionError, engine, callbacks),
    [store, showConnectionError, engine, callbacks],
  );
}
