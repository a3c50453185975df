/*
 * Derives lookups, change flags and screen offsets from the fields of EditorState without writing
 * any of them. The newest entry of navHistoryStack gives the current branch id, while
 * toRenderData.stepNum picks the current step out of both the live and the baseline details. Edits
 * show up as differences from the baseline, so isCurrentBranchChanged stays false until one is
 * stored. The geometry getters turn measured bounds, keyboard height and the room beside a picker
 * into an offset and a CSS transform.
 */
import { computed, makeObservable } from 'mobx';
import { StepTypes } from '../../../../contracts/engine/creation';
import { checkIfTextErased } from '../../../package/kit/utilities/texts';
import type { Box } from '../../../renderer/records';
import { EditorState } from './editor-state';
import {
  BranchDetailTypes,
  isStepTypeHasCharacter,
  isStepTypeHasCharacterExpression,
  isStepTypeHasVisibleCharacter,
} from './model';

/**
 * A missing box counts as an edge at 0, so callers can pass it on unchecked.
 */
const bottomOf = (box?: Box | false | null) => (box ? box.y + box.height : 0);

/** All that is looked up in the editor's fields or follows from them. */
export class EditorFacts extends EditorState {
  constructor() {
    // The base constructor makes the inherited fields observable, and the getters below are
    // computed from them. Getters left out of the list still track those fields, but run again at
    // each read.
    super();
    // Views that read these draw again only when the result changes, not with every typed letter.
    makeObservable(this, {
      keyboardOffset: computed,
      bubbleTransform: computed,
      currentStep: computed,
      isCurrentBranchChanged: computed,
      isPublishButtonActive: computed,
    });
  }

  getBranchDataById(id: number | null) {
    // Null means that no episode is loaded, undefined that no branch has this id.
    return this.episodeData ? this.episodeData.branches.find(branch => branch.id === id) : null;
  }

  getIntroBranchId() {
    return this.episodeData?.branches.find(({ title }) => title === 'intro')?.id ?? 0;
  }

  isCurrentBranchIntro() {
    // Before a branch is set the left side is undefined, which doesn't equal the fallback 0, so
    // the answer is false.
    return this.branchData?.id === this.getIntroBranchId();
  }

  getEndBranchId() {
    return this.episodeData?.branches.find(({ type }) => type === BranchDetailTypes.ENDING)?.id ?? 0;
  }

  getCurrentHistoryObject() {
    return this.navHistoryStack.at(-1);
  }

  getAnswerDataById(stepIndex: number, answerIndex: number) {
    // Both arguments are positions counted from 0, not ids.
    return this.branchDetailsData ? this.branchDetailsData.steps[stepIndex]?.answers?.[answerIndex] : null;
  }

  getFirstCharacterFromAllCharacters() {
    return this.loadedCharacters[0] ?? null;
  }

  getBackgroundById(id: number | undefined) {
    return this.episodeData?.backgrounds.find(background => background.id === id);
  }

  getLocationById(id: number) {
    return this.branchLocations.find(location => location.id === id);
  }

  getLocationByBackgroundId(backgroundId: number) {
    return this.branchLocations.find(location => location.backgroundId === backgroundId);
  }

  getBackgroundByLocationId(id: number) {
    return this.getBackgroundById(this.getLocationById(id)?.backgroundId);
  }

  isEditButtonActive() {
    return this.currentStep !== undefined;
  }

  /** The lowest edge of the bubble and its buttons. */
  getFallbackKeyboardCalc() {
    // The bubble's term is there even without bounds, as 0, so Math.max is never called without
    // arguments, which would give -Infinity.
    const bubble = this.textBubbleBounds || undefined;
    return Math.max(
      bottomOf(bubble?.fullElementBounds) + (bubble?.paddingBottom ?? 0),
      ...(this.choiceButtonsBounds || []).map(button => bottomOf(button) + (button.paddingBottom ?? 0)),
    );
  }

  /** A text that was empty when it was loaded doesn't count. */
  checkIfAnyTextErased() {
    const { answers, bubbleText } = this.toRenderData;
    return (
      answers.some(({ text }) => checkIfTextErased(text)) ||
      (checkIfTextErased(bubbleText) && Boolean(this.currentStepDefault?.text))
    );
  }

  get currentBranchId() {
    // An entry's branchId can itself be null, which gives 0 just as an empty history does.
    return this.getCurrentHistoryObject()?.branchId ?? 0;
  }

  get currentStep() {
    // stepNum counts from 1, so step 3 is at index 2. The initial stepNum 0 looks for index -1 and
    // finds nothing.
    return this.branchDetailsData?.steps.find((_, index) => index === this.toRenderData.stepNum - 1);
  }

  get currentStepDefault() {
    return this.defaultBranchDetailsData?.steps[this.toRenderData.stepNum - 1];
  }

  get currentStepTypeId() {
    return this.currentStep?.stepTypeId ?? null;
  }

  get currentCharacter() {
    return this.currentStep?.character ?? null;
  }

  get isCurrentStepHasCharacter() {
    return isStepTypeHasCharacter(this.currentStepTypeId);
  }

  get isCurrentStepHasCharacterExpression() {
    return isStepTypeHasCharacterExpression(this.currentStepTypeId);
  }

  get isTheOnlyStepInBranch() {
    return this.branchDetailsData?.steps.length === 1;
  }

  get isFirstInHistoryStack() {
    return this.navHistoryStack.length === 1;
  }

  get textBubbleBounds() {
    return this.textBubblesBoundsData ? this.textBubblesBoundsData.textBubbleBounds : null;
  }

  get choiceButtonsBounds() {
    return this.textBubblesBoundsData ? this.textBubblesBoundsData.choiceButtonsBounds : null;
  }

  /** How far the scene moves down, so that what is being edited rests on the keyboard. */
  get keyboardOffset() {
    const { height } = this.keyboardIsVisible;
    if (!height || !this.textBubblesBoundsData) return 0;
    const { type } = this.clickedInputData;
    // Every type but 'tb' measures the last choice button, without its bottom padding. With 'none'
    // the next line ignores this choice and takes the lowest edge of all, padding included.
    const edited = type === 'tb' ? this.textBubbleBounds : (this.choiceButtonsBounds || []).at(-1);
    const bottom = type === 'none' ? this.getFallbackKeyboardCalc() : bottomOf(edited);
    // A twentieth of the canvas stays free as a gap. With a canvas of 800, a lower edge at 700 and
    // a keyboard of 300 this gives 800 - 740 - 300 = -240, and the minus sign means up.
    return this.canvasHeight - (bottom + Math.round(this.canvasHeight / 20)) - height;
  }

  /**
   * Lifts the bubble and its answers over an open picker, and shrinks them where the room is too low. The picture
   * stays: moved along, a face would end up under the buttons at the top.
   */
  get bubbleTransform() {
    const room = this.roomForBubble;
    if (!room || this.keyboardOffset) return 'none';
    // Bounds without a full element box, such as NO_BOUNDS, drop out. If none are left, bottom
    // becomes -Infinity and the check below returns 'none'.
    const boxes = [this.textBubbleBounds, ...(this.choiceButtonsBounds || [])]
      .map(bounds => (bounds ? bounds.fullElementBounds : undefined))
      .filter((box): box is Box => Boolean(box?.height));
    const top = Math.min(...boxes.map(({ y }) => y));
    const bottom = Math.max(...boxes.map(bottomOf));
    if (bottom <= bottomOf(room)) return 'none';
    // The sums hold for scaling from y = 0. With a room from 100 to 400 and boxes from 200 to 700,
    // scale is 300 / 500 = 0.6 and the shift 400 - 420 = -20, so the boxes end up from 100 to 400.
    const scale = Math.min(1, room.height / (bottom - top));
    return `translateY(${Math.round(bottomOf(room) - bottom * scale)}px) scale(${scale})`;
  }

  get isBackgroundChanged() {
    const saved = this.defaultBranchDetailsData;
    // A branch without a location compares as -1, the id for none in RenderData.
    return saved !== null && this.toRenderData.backgroundId !== (saved.location?.backgroundId ?? -1);
  }

  get isStepTypeChanged() {
    return this.differsIn('stepTypeId');
  }

  get isCharacterChanged() {
    return this.differsIn('characterId') || this.differsIn('characterExpressionId');
  }

  get isAvatarOrExpressionChanged() {
    const { currentStep: step, currentStepDefault: saved } = this;
    // Null and undefined count as the same character id here, while differsIn tells them apart.
    return (
      (step?.characterId ?? null) !== (saved?.characterId ?? null) ||
      step?.expression?.value !== saved?.expression?.value
    );
  }

  get isCurrentBranchChanged() {
    const saved = this.currentStepDefault;
    if (!saved) return false;
    const { bubbleText, answers } = this.toRenderData;
    // The lengths must be compared before the texts: where saved.answers is missing, only an empty
    // shown list gets past that check, and then no index is read from it.
    return (
      bubbleText !== (saved.text ?? '') ||
      answers.length !== (saved.answers?.length ?? 0) ||
      answers.some(({ text }, index) => text !== saved.answers[index]?.text) ||
      this.isBackgroundChanged ||
      this.isStepTypeChanged ||
      this.isCharacterChanged ||
      this.isAvatarOrExpressionChanged
    );
  }

  get isCharacterMissing() {
    const step = this.currentStep;
    return isStepTypeHasVisibleCharacter(step?.stepTypeId) && !(step?.character && step.characterId);
  }

  get isPublishButtonActive() {
    return !this.isLoading && !this.isTextErased && !this.isCharacterMissing;
  }

  get isCurrentStepDeletable() {
    const type = this.currentStepTypeId;
    if (type === null || type === StepTypes.Choice) return false;
    // An ending or the intro has to keep its last step; with two steps either one may go.
    return !(this.isTheOnlyStepInBranch && (type === StepTypes.Ending || this.isCurrentBranchIntro()));
  }

  get isEndingOfStory() {
    const branch = this.branchData;
    return branch?.type === BranchDetailTypes.ENDING && this.toRenderData.stepNum === branch.steps_count;
  }

  private differsIn(field: 'stepTypeId' | 'characterId' | 'characterExpressionId') {
    const { currentStep: step, currentStepDefault: saved } = this;
    return step !== undefined && saved !== undefined && step[field] !== saved[field];
  }
}
