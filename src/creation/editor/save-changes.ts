import { runInAction, when } from 'mobx';
import type {
  BranchDetails,
  BranchSummary,
  EngineLocation,
  EngineStep,
} from '../../../contracts/engine/creation';
import { ServerError } from '../../net/server-error';
import type { CreationToolsEngineService as Engine } from '../../package/engine/creation-tools-engine-service';
import type { ShowConnectionError } from './load-branch';
import type { EditorStore } from './store/editor-store';
import { BranchDetailTypes, deepCopy } from './store/model';

export const getStepsDataToCreateNewSteps = (steps: EngineStep[]) =>
  steps.map(
    ({ stepTypeId, text, characterId, characterExpressionId, characterPlacementSide, data, answers }) => ({
      stepTypeId,
      text,
      characterId,
      characterExpressionId,
      characterPlacementSide,
      data,
      ...(answers?.length > 0 && { answers }),
    }),
  );

export const withoutEmptyAnswers = (steps: EngineStep[]) =>
  steps.map(({ answers, ...step }) => (answers?.length ? { ...step, answers } : step));

/** Changes one summary in the episode's list, by which the end of the story is found. */
export function updateSummary(store: EditorStore, id: number, changes: Partial<BranchSummary>) {
  const branches = store.episodeData?.branches ?? [];
  store.setBranches(branches.map(branch => (branch.id === id ? { ...branch, ...changes } : branch)));
  if (store.branchData?.id === id) store.updateCurrentBranchData(id);
}

async function findLocation(store: EditorStore, engine: Engine, bookId: number): Promise<EngineLocation> {
  const { backgroundId } = store.toRenderData;
  const known = store.getLocationByBackgroundId(backgroundId);
  if (known) return known;
  const title = store.getBackgroundById(backgroundId)?.label ?? `Location ${backgroundId}`;
  const { success, location } = await engine.createBookLocation(bookId, title, backgroundId, false);
  if (!success || !location) throw new Error('The engine made no location.');
  return store.addNewLocation(location);
}

/** Moves on to a place with the same text. What has been typed over it meanwhile stays, as a pending edit. */
export async function moveWithText(store: EditorStore, text: string | null, move: () => void) {
  const typed = store.toRenderData.bubbleText;
  move();
  await when(() => !store.isLoading);
  if (store.toRenderData.bubbleText !== (text ?? '')) return;
  store.updateTextBubbleText(typed);
}

/**
 * The branch that a split has made for its first step, and the step's id there, for as long as the editor shows the
 * step in the old one.
 */
const madeFor = new WeakMap<EngineStep, { branch: BranchSummary; stepId?: number | undefined }>();

/** The branch as the engine has it, with the steps that a split has taken away when its last answer was lost. */
async function loadWhole({ episodeId, currentStep: step }: EditorStore, engine: Engine, id: number) {
  const branch = await engine.loadBranchData(episodeId, id);
  // Without a line the cache stays as it is: "Next" and "Previous" lead through it.
  engine.updatePreviewCachedData(id, branch);
  const made = step && madeFor.get(step);
  if (!made || branch.gotoBranchId !== made.branch.id) return { ...branch, movedId: undefined };
  const { gotoBranchId, steps } = await engine.loadBranchData(episodeId, made.branch.id);
  const moved = steps.map(one => (one.id === made.stepId ? { ...one, id: step.id } : one));
  return { ...branch, gotoBranchId, steps: [...branch.steps, ...moved], movedId: made.stepId };
}

/** Texts that another window has changed take the place of those here, unless somebody has typed over these. */
async function takeNewerTexts(store: EditorStore, engine: Engine, live: BranchDetails) {
  const { currentStep, currentStepDefault: saved } = store;
  const { steps } = await loadWhole(store, engine, live.id);
  const newer = steps.find(({ id }) => id === currentStep?.id);
  if (!newer || !saved) return;
  const shown = store.toRenderData;
  runInAction(() => {
    if (shown.bubbleText === (saved.text ?? '')) {
      saved.text = newer.text;
      store.updateTextBubbleText(newer.text ?? '');
    }
    for (const [index, answer] of (saved.answers ?? []).entries()) {
      const text = newer.answers?.find(({ id }) => id === answer.id)?.text;
      if (text === undefined || shown.answers[index]?.text !== answer.text) continue;
      answer.text = text;
      store.updateChoiceText(text, index);
    }
  });
}

/** The branch as the engine has it, with the step on screen as it is here: another window may have changed the rest. */
async function mergeBranch(store: EditorStore, engine: Engine, live: BranchDetails) {
  const step = live.steps[store.toRenderData.stepNum - 1]!;
  const { steps, gotoBranchId, movedId } = await loadWhole(store, engine, live.id);
  const index = steps.findIndex(({ id }) => id === step.id);
  if (index < 0) throw new ServerError(404);
  return { steps: steps.with(index, step), gotoBranchId, index, movedId };
}

/**
 * Moves the step on screen and those after it into a new branch at the location. Nothing leads to the new branch
 * before the last write, so a split that failed can be repeated. False: the step is its branch's first by now.
 */
async function split(store: EditorStore, engine: Engine, live: BranchDetails, location: EngineLocation) {
  const { episodeId, episodeUuid } = store;
  const { steps: all, gotoBranchId, index: kept, movedId } = await mergeBranch(store, engine, live);
  if (kept === 0) return false;
  const first = all[kept]!;
  // A second try goes on with the branch of the first: another window may be in it already.
  const made = madeFor.get(first) ?? {
    branch: await engine.createBranch(episodeId, { gotoBranchId, locationId: location.id }),
  };
  madeFor.set(first, made);
  const { id, title } = made.branch;
  const moved = deepCopy(all.slice(kept));
  const sent = getStepsDataToCreateNewSteps(moved);
  const written = await engine.updateBranchFully(episodeId, id, {
    title,
    gotoBranchId,
    locationId: location.id,
    // With their ids, the steps that the other window has open can still be saved.
    steps: movedId ? sent.map((step, place) => ({ ...step, id: place ? moved[place]?.id : movedId })) : sent,
  });
  made.stepId = written.steps[0]?.id;
  const steps = deepCopy(all.slice(0, kept));
  engine.removePreviewCachedData(live.id);
  await engine.updateBranch(episodeId, live.id, { gotoBranchId: id, steps: withoutEmptyAnswers(steps) });
  engine.updatePreviewCachedData(live.id, { ...deepCopy(live), gotoBranchId: id, steps });

  try {
    store.setBranches(await engine.loadBranchesData(episodeUuid));
  } catch (error) {
    // All is written. To stay on the old branch now would show steps that it no longer has.
    console.warn('[CT] The branch list could not be loaded again.', error);
    store.setBranches([
      ...(store.episodeData?.branches ?? []),
      { ...made.branch, steps_count: moved.length },
    ]);
    const type =
      store.branchData?.type === BranchDetailTypes.ENDING ? BranchDetailTypes.STORY : store.branchData?.type;
    updateSummary(store, live.id, { gotoBranchId: id, steps_count: kept, type });
  }

  // Loaded ahead, the new branch shows at once, so that no typing falls in between.
  await engine.loadPreviewBranchData(episodeUuid, id).catch(() => undefined);
  await moveWithText(store, moved[0]?.text ?? null, () => store.replaceCurrentPlace(id));
  return true;
}

/** The baseline takes only the location: the step's own edits are not written yet. */
async function relocate(store: EditorStore, engine: Engine, live: BranchDetails, location: EngineLocation) {
  const locationId = location.id;
  await engine.updateBranch(store.episodeId, live.id, { locationId });
  const saved = deepCopy({ ...(store.defaultBranchDetailsData ?? live), locationId, location });
  engine.updatePreviewCachedData(live.id, saved);
  runInAction(() => {
    Object.assign(live, { locationId, location });
    store.set({ defaultBranchDetailsData: deepCopy(saved) });
    updateSummary(store, live.id, { locationId });
  });
}

async function saveStep(store: EditorStore, engine: Engine) {
  const { branchId, stepNum, bubbleText, branchType } = store.toRenderData;
  // Typing goes on meanwhile; only what was sent becomes the baseline.
  const sent = deepCopy(store.branchDetailsData);
  const step = sent?.steps[stepNum - 1];
  if (!sent || !step) return;
  const before = store.currentStepDefault;
  await engine.saveStep(store.episodeId, branchId, step.id, {
    text: bubbleText,
    stepTypeId: step.stepTypeId,
    characterId: step.characterId,
    characterExpressionId: step.expression?.id ?? null,
    answers: (step.answers ?? [])
      .filter(({ text }, index) => text !== before?.answers?.[index]?.text)
      .map(({ id, text }) => ({ id, text })),
  });
  engine.updatePreviewCachedData(branchId, sent);
  store.set({ defaultBranchDetailsData: deepCopy(sent) });
  // A Check that became a line must be drawn from now on.
  if (branchType === BranchDetailTypes.CHECK && step.stepTypeId !== before?.stepTypeId) {
    updateSummary(store, branchId, { type: BranchDetailTypes.STORY });
    store.set({ toRenderData: { ...store.toRenderData, branchType: BranchDetailTypes.STORY } });
  }
}

/** Writes the pending change of the step on screen. True when all of it was written; reports a failure itself. */
export async function saveChanges(
  store: EditorStore,
  engine: Engine,
  showConnectionError: ShowConnectionError,
) {
  const { episodeData, branchDetailsData: live } = store;
  if (!episodeData || !live || store.isTextErased) return false;
  store.set({ isLoading: true });
  try {
    const isTyped = store.toRenderData.bubbleText !== (store.currentStepDefault?.text ?? '');
    if (store.isBackgroundChanged || !isTyped) await takeNewerTexts(store, engine, live);
    if (store.isBackgroundChanged) {
      const location = await findLocation(store, engine, episodeData.episode.bookId);
      // The step's edits move along with it.
      if (store.toRenderData.stepNum > 1 && (await split(store, engine, live, location))) return true;
      await relocate(store, engine, live, location);
    }
    if (store.isTextErased) return false;
    await saveStep(store, engine);
    return true;
  } catch (error) {
    console.error('Data error', error);
    showConnectionError(true, error);
    return false;
  } finally {
    store.set({ isLoading: false });
  }
}
