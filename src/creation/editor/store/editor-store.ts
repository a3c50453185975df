import { action, makeObservable } from 'mobx';
import {
  type EngineCharacter,
  type EngineExpression,
  type EngineLocation,
  StepTypes,
} from '../../../../contracts/engine/creation';
import { debounce } from '../../../package/kit/utilities/timing';
import { EditorFacts } from './editor-facts';
import { BranchDetailTypes, deepCopy } from './model';

/** So many requests to redraw the answers may wait for a pause in typing. */
const MOST_DELAYED_UPDATES = 5;

/** Everything that the editor's views show and share, with its edits and its history. It makes no requests. */
export class EditorStore extends EditorFacts {
  private cancelUpdate = () => {};

  constructor() {
    super();
    makeObservable(this, {
      updateTextBubbleText: action,
      updateChoiceText: action,
      updateCharacter: action,
      updateExpression: action,
      updateStepType: action,
      restoreDefaultCharacter: action,
      restoreDefaultBranchData: action,
      forceRendererUpdate: action,
    });
  }

  updateTextBubbleText(text: string) {
    if (!this.branchDetailsData || text === this.toRenderData.bubbleText) return;
    this.toRenderData.bubbleText = text;
    if (this.currentStep) this.currentStep.text = text;
  }

  updateChoiceText(text: string, index: number) {
    const shown = this.toRenderData.answers[index];
    if (!this.branchDetailsData || !shown || shown.text === text) return;
    for (const answer of [shown, this.currentStep?.answers?.[index]]) if (answer) answer.text = text;
    this.forceRendererUpdate();
  }

  updateCharacter(character: EngineCharacter | null) {
    if (!this.currentStep) return;
    this.cast(character);
    if (character) this.lastSelectedCharacter = character;
  }

  updateExpression(expression: EngineExpression | null) {
    if (this.currentStep)
      Object.assign(this.currentStep, { expression, characterExpressionId: expression?.id ?? null });
  }

  /** A choice stays a choice. */
  updateStepType(stepTypeId: number) {
    const step = this.currentStep;
    if (!step || step.stepTypeId === StepTypes.Choice) return;
    step.stepTypeId = stepTypeId;
    if (stepTypeId === StepTypes.Narrator) this.cast(null);
    else this.restoreDefaultCharacter();
  }

  restoreDefaultCharacter() {
    if (!this.currentStep || this.currentStep.character) return;
    const saved = this.currentStepDefault?.character;
    this.cast(this.lastSelectedCharacter ?? (saved?.id ? saved : this.getFirstCharacterFromAllCharacters()));
  }

  /** Drops the pending edits. */
  restoreDefaultBranchData() {
    if (!this.defaultBranchDetailsData) return;
    this.branchDetailsData = deepCopy(this.defaultBranchDetailsData);
    const { location } = this.branchDetailsData;
    Object.assign(this.toRenderData, {
      bubbleText: this.currentStep?.text ?? '',
      answers: this.currentStep?.answers ?? [],
      backgroundId: location?.backgroundId ?? -1,
      locationId: location?.id ?? -1,
    });
  }

  addNewLocation(location: EngineLocation): EngineLocation {
    const image = this.getBackgroundById(location.backgroundId);
    const copy = { ...location, ...(image && { image }) };
    this.setBranchLocations([...this.branchLocations, copy]);
    return copy;
  }

  updateCurrentBranchData(id: number) {
    const branch = this.getBranchDataById(id) ?? null;
    if (branch) this.setBranchData(branch);
    return branch;
  }

  addToHistoryStack(episodeUuid: string, episodeId: number, branchId: number | null, stepNum = 1) {
    this.setNavHistoryStack([...this.navHistoryStack, { episodeUuid, episodeId, branchId, stepNum }]);
  }

  initHistoryStackWithBranch(branchId: number) {
    this.setNavHistoryStack([this.startOf(branchId)]);
  }

  /** The start of that branch takes the place of the newest entry. */
  replaceCurrentPlace(branchId: number) {
    this.setNavHistoryStack([...this.navHistoryStack.slice(0, -1), this.startOf(branchId)]);
  }

  reloadCurrentPlace() {
    this.setNavHistoryStack([...this.navHistoryStack]);
  }

  /** The first entry stays. */
  removeFromHistoryStack() {
    const stack = this.navHistoryStack;
    if (stack.length <= 1) return null;
    this.setNavHistoryStack(stack.slice(0, -1));
    return stack.at(-1) ?? null;
  }

  goAheadWithStory(target: number | null = null) {
    const { branchData: branch, branchDetailsData: details } = this;
    const now = this.getCurrentHistoryObject();
    if (!branch || !details || !now) return;
    const staysInBranch = target === null && now.stepNum < (details.steps.length || 1);
    const branchId = staysInBranch ? branch.id : (target ?? details.gotoBranchId);
    const stepNum = staysInBranch ? now.stepNum + 1 : 1;
    if (branchId === null && branch.type !== BranchDetailTypes.ENDING) return;
    if (branchId === now.branchId && stepNum === now.stepNum && this.episodeId === now.episodeId) return;
    this.addToHistoryStack(this.episodeUuid, this.episodeId, branchId, stepNum);
  }

  goBackWithStory() {
    this.removeFromHistoryStack();
  }

  /** Has the stage get the answers' texts again: after a pause, and at every sixth call at once. */
  forceRendererUpdate() {
    const update = () => this.set({ updatesCount: this.updatesCount + 1 });
    this.cancelUpdate();
    if (++this.shouldUpdateCount > MOST_DELAYED_UPDATES) {
      this.shouldUpdateCount = 0;
      update();
    } else this.cancelUpdate = debounce(this, update, this.updateDelay);
  }

  private startOf(branchId: number) {
    return { episodeUuid: this.episodeUuid, episodeId: this.episodeId, branchId, stepNum: 1 };
  }

  private cast(character: EngineCharacter | null) {
    if (this.currentStep) Object.assign(this.currentStep, { character, characterId: character?.id ?? null });
  }
}
