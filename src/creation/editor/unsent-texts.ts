import { reaction, runInAction, when } from 'mobx';
import type { EngineExpression, EngineStep } from '../../../contracts/engine/creation';
import { UnsentText } from '../../storage/unsent-text';
import type { EditorStore } from './store/editor-store';

/** The editor moves on only from a step without pending texts, so an episode has one such step at most. */
interface UnsentStep {
  branchId: number;
  stepId: number;
  texts: string[];
  /** Those that they were typed over. */
  former: string[];
  /** What was chosen along with them. Earlier versions of the app kept the texts alone. */
  chosen?: {
    stepTypeId?: number;
    characterId?: number | null;
    expression?: EngineExpression | null;
    backgroundId?: number;
  };
}

/** The engine's draft has changed since the texts were typed: their step says something else, or it is gone. */
export interface Conflict {
  mine: string;
  /** Missing when the step is gone. */
  theirs?: string;
}

const unsentOf = ({ episodeUuid }: EditorStore) => new UnsentText(`episode/${episodeUuid}`);

const textsOf = (step?: EngineStep) =>
  step ? [step.text ?? '', ...(step.answers ?? []).map(({ text }) => text)] : [];

/** An erased text has nothing to keep. */
const differing = (texts: string[], others: string[]) =>
  texts.filter((text, index) => text && text !== others[index]).join('\n');

export const typedTexts = ({ currentStep, currentStepDefault }: EditorStore) =>
  differing(textsOf(currentStep), textsOf(currentStepDefault));

function chosenFor(step: EngineStep, saved: EngineStep | undefined, store: EditorStore) {
  const chosen: UnsentStep['chosen'] = {};
  if (step.stepTypeId !== saved?.stepTypeId) chosen.stepTypeId = step.stepTypeId;
  if (step.characterId !== saved?.characterId) chosen.characterId = step.characterId;
  if (step.expression?.value !== saved?.expression?.value) chosen.expression = step.expression ?? null;
  if (store.isBackgroundChanged) chosen.backgroundId = store.toRenderData.backgroundId;
  return chosen;
}

function pendingTexts(store: EditorStore) {
  const { branchDetailsData, currentStep, currentStepDefault } = store;
  const texts = textsOf(currentStep);
  const former = textsOf(currentStepDefault);
  if (!branchDetailsData || !currentStep || !differing(texts, former)) return '';
  const step: UnsentStep = {
    branchId: branchDetailsData.id,
    stepId: currentStep.id,
    texts,
    former,
    chosen: chosenFor(currentStep, currentStepDefault, store),
  };
  return JSON.stringify(step);
}

/** Keeps what is typed on the device until it is confirmed or cancelled. Returns the function that stops it. */
export const keepUnsentTexts = (store: EditorStore) =>
  reaction(
    () => pendingTexts(store),
    // An episode that is loaded again has no step for a moment.
    texts => store.branchDetailsData && unsentOf(store).keep(texts),
  );

/** False also when no text is pending, or the device's store is full. */
export function areTextsKept(store: EditorStore) {
  const texts = pendingTexts(store);
  return texts !== '' && texts === unsentOf(store).read();
}

export const discardUnsentTexts = (store: EditorStore) => unsentOf(store).keep('');

function chooseAgain(store: EditorStore, { chosen = {} }: UnsentStep) {
  const { stepTypeId, characterId, expression, backgroundId } = chosen;
  if (stepTypeId !== undefined) store.updateStepType(stepTypeId);
  const character = store.loadedCharacters.find(({ id }) => id === characterId);
  if (character || characterId === null) store.updateCharacter(character ?? null);
  if (expression !== undefined) store.updateExpression(expression);
  if (backgroundId !== undefined && store.getBackgroundById(backgroundId))
    store.updateBackground(backgroundId);
}

/**
 * Goes to the step whose texts were left unconfirmed, and fills them in again. Throws when its branch can't be loaded:
 * whatever is typed elsewhere would take the place of the texts.
 */
export async function resumeUnsentTexts(store: EditorStore): Promise<Conflict | undefined> {
  const kept = unsentOf(store).read();
  if (!kept) return;
  const step: UnsentStep = JSON.parse(kept);
  const { branchId, stepId, texts, former } = step;
  const conflict: Conflict = { mine: differing(texts, former) };
  const isShown = () => !store.isLoading && store.branchDetailsData !== null;
  await when(isShown);
  if (!store.getBranchDataById(branchId)) return conflict;
  if (store.currentBranchId !== branchId) store.goAheadWithStory(branchId);
  await when(isShown);
  const branch = store.branchDetailsData;
  if (branch?.id !== branchId) throw new Error('The branch of the unconfirmed texts could not be loaded.');
  const index = branch.steps.findIndex(({ id }) => id === stepId);
  if (index < 0) return conflict;
  runInAction(() => {
    while (store.getCurrentHistoryObject()!.stepNum <= index) store.goAheadWithStory();
  });
  await when(isShown);

  const saved = textsOf(store.currentStepDefault);
  // They have arrived there after all.
  if (!differing(texts, saved)) return void discardUnsentTexts(store);
  runInAction(() => {
    chooseAgain(store, step);
    const [text = '', ...answers] = texts;
    store.updateTextBubbleText(text);
    for (const [place, answer] of answers.entries()) store.updateChoiceText(answer, place);
  });
  const theirs = differing(saved, former);
  if (theirs) return { ...conflict, theirs };
  // An earlier version of the app may have kept less of them.
  unsentOf(store).keep(pendingTexts(store));
}
