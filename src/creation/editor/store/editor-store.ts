/*
 * Holds what the editor shows as MobX state and carries out edits and moves through the story.
 * saveBranchDetails stores a branch twice, live and as a baseline, and showStep supplies the
 * record of the step on screen. Text edits go into both that record and the live step, and the
 * change and publish getters compare the result with the baseline, which edits leave alone. Moves
 * only replace navHistoryStack, whose newest entry names the current place; nothing is loaded
 * here.
 */
import { makeAutoObservable, observable } from 'mobx';
import {
  type BranchDetails,
  type BranchSummary,
  type EngineCharacter,
  type EngineExpression,
  type EngineLocation,
  type EngineType,
  StepTypes,
} from '../../../../contracts/engine/creation';
import type { ChoiceCosts } from '../../../../contracts/game-server/economy';
import { checkIfTextErased } from '../../../package/kit/utilities/texts';
import { debounce } from '../../../package/kit/utilities/timing';
import type { LetterboxViewportSettings } from '../../../renderer/renderer-options';
import {
  BranchDetailTypes,
  deepCopy,
  type EpisodeData,
  type HistoryEntry,
  isStepTypeHasCharacter,
  isStepTypeHasCharacterExpression,
  isStepTypeHasVisibleCharacter,
  type RenderData,
} from './model';
import { StageLayout } from './stage-layout';

/** So many requests to redraw the answers may wait for a pause in typing. */
const MOST_DELAYED_UPDATES = 5;
const UPDATE_DELAY_MS = 30;

/** Everything that the editor's views show and share, with its edits and its history. It makes no requests. */
export class EditorStore {
  /**
   * The layout is a MobX store of its own, so its measurements change without touching the fields
   * here.
   */
  readonly layout = new StageLayout();
  episodeId = -1;
  episodeUuid = '';
  episodeData: EpisodeData | null = null;
  loadedCharacters: EngineCharacter[] = [];
  branchData: BranchSummary | null = null;
  /** The live details: the shown branch with its pending edits. */
  branchDetailsData: BranchDetails | null = null;
  /** The baseline: a copy of the branch as it was last loaded or saved. */
  defaultBranchDetailsData: BranchDetails | null = null;
  branchLocations: EngineLocation[] = [];
  toRenderData: RenderData = {
    branchId: 0,
    branchType: '',
    branchTitle: '',
    stepNum: 0,
    bubbleText: '',
    answers: [],
    locationId: 0,
    backgroundId: 0,
  };
  /** Newest last. Each new list, even an equal one, loads its newest place. */
  navHistoryStack: HistoryEntry[] = [];
  /**
   * Publishing stays off until showStep clears this.
   */
  isLoading = true;
  answerModifiersTypes: EngineType[] | null = null;
  answerTypes: EngineType[] | null = null;
  /** What readers pay for answers. */
  choiceCosts: ChoiceCosts | undefined = undefined;
  /** Grows when the stage is to get the answers' texts again. */
  updatesCount = 0;
  /** "count", "percentage" or "hide". */
  displayAnalytics = 'hide';
  isLetterboxForMirevaleActive = false;
  isLetterboxForAllStoriesActive = false;
  letterboxViewportSettings: LetterboxViewportSettings | undefined = undefined;
  /**
   * Lets updateStepType bring back a character that was picked before the step became a
   * narrator's.
   */
  private lastSelectedCharacter: EngineCharacter | null = null;
  private delayedUpdates = 0;

  constructor() {
    // These two are edited in place; every other field is only ever replaced.
    const edited = { branchDetailsData: observable, toRenderData: observable };
    // Getters become computed and methods become bound actions, so a method can be passed as a
    // callback. MobX allows makeAutoObservable only in a class without a superclass or subclasses.
    makeAutoObservable(this, edited, { autoBind: true, deep: false });
  }

  set(changes: Partial<EditorStore>) {
    // Runs as one action, so observers see all the changes together. Getters must stay out of the
    // record, as they have no setter.
    Object.assign(this, changes);
  }

  getBranchDataById(id: number | null) {
    return this.episodeData?.branches.find(branch => branch.id === id);
  }

  getIntroBranchId() {
    return this.episodeData?.branches.find(({ title }) => title === 'intro')?.id ?? 0;
  }

  getEndBranchId() {
    return this.episodeData?.branches.find(({ type }) => type === BranchDetailTypes.ENDING)?.id ?? 0;
  }

  getCurrentHistoryObject() {
    return this.navHistoryStack.at(-1);
  }

  getBackgroundById(id: number | undefined) {
    return this.episodeData?.backgrounds.find(background => background.id === id);
  }

  getLocationByBackgroundId(backgroundId: number) {
    return this.branchLocations.find(location => location.backgroundId === backgroundId);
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
    // The place after an ending can have a null branchId, which gives 0 like an empty history.
    return this.getCurrentHistoryObject()?.branchId ?? 0;
  }

  get currentStep() {
    // With the initial stepNum of 0 this looks for index -1 and yields undefined, which the edit
    // methods below take as a reason to do nothing.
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

  get isFirstInHistoryStack() {
    return this.navHistoryStack.length === 1;
  }

  get isBackgroundChanged() {
    const saved = this.defaultBranchDetailsData;
    // The fallback -1 is also what restoreDefaultBranchData writes for a missing location, so a
    // restored branch doesn't count as changed.
    return saved !== null && this.toRenderData.backgroundId !== (saved.location?.backgroundId ?? -1);
  }

  private get isTextChanged() {
    const saved = this.currentStepDefault;
    const { bubbleText, answers } = this.toRenderData;
    // Without a baseline step, an empty bubble and an empty answer list count as unchanged. The
    // length check comes first, so the texts are compared only between lists of equal size.
    return (
      bubbleText !== (saved?.text ?? '') ||
      answers.length !== (saved?.answers?.length ?? 0) ||
      answers.some(({ text }, index) => text !== saved?.answers[index]?.text)
    );
  }

  /** An emptied text is neither saved nor published. */
  get isTextErased() {
    // Texts that match the baseline don't count as erased, so a step loaded with an empty answer
    // isn't held back from publishing by it.
    return this.isTextChanged && this.checkIfAnyTextErased();
  }

  get isCurrentBranchChanged() {
    const { currentStep: step, currentStepDefault: saved } = this;
    // Without both steps there is nothing to compare, for example while no branch is loaded.
    if (!step || !saved) return false;
    return (
      this.isTextChanged ||
      this.isBackgroundChanged ||
      step.stepTypeId !== saved.stepTypeId ||
      step.characterId !== saved.characterId ||
      step.characterExpressionId !== saved.characterExpressionId ||
      step.expression?.value !== saved.expression?.value
    );
  }

  get isPublishButtonActive() {
    const step = this.currentStep;
    // The record and its id must both be there; step types without a visible character don't need
    // either.
    const isCharacterMissing =
      isStepTypeHasVisibleCharacter(step?.stepTypeId) && !(step?.character && step.characterId);
    return !this.isLoading && !this.isTextErased && !isCharacterMissing;
  }

  get isCurrentStepDeletable() {
    const type = this.currentStepTypeId;
    if (type === null || type === StepTypes.Choice) return false;
    const isIntro = this.branchData?.id === this.getIntroBranchId();
    // The last step of an ending or of the intro has to stay. An intro with one step gives false,
    // with two steps true.
    return this.branchDetailsData?.steps.length !== 1 || !(type === StepTypes.Ending || isIntro);
  }

  get isEndingOfStory() {
    const branch = this.branchData;
    // The count comes from the branch summary, not from the loaded steps.
    return branch?.type === BranchDetailTypes.ENDING && this.toRenderData.stepNum === branch.steps_count;
  }

  updateTextBubbleText(text: string) {
    if (!this.branchDetailsData || text === this.toRenderData.bubbleText) return;
    this.toRenderData.bubbleText = text;
    // The shown text and the live step are written together: isTextChanged reads the first, while
    // the second holds the pending edit.
    if (this.currentStep) this.currentStep.text = text;
  }

  updateChoiceText(text: string, index: number) {
    const shown = this.toRenderData.answers[index];
    // An index without a shown answer is ignored, and an unchanged text doesn't ask the stage for
    // a redraw.
    if (!this.branchDetailsData || !shown || shown.text === text) return;
    // The shown answer and the live one may be the same record, in which case the second write
    // changes nothing.
    for (const answer of [shown, this.currentStep?.answers?.[index]]) if (answer) answer.text = text;
    this.forceRendererUpdate();
  }

  updateBackground(id: number) {
    // Only the shown record changes; the location in the live details stays as it was, and
    // isBackgroundChanged finds the edit from here.
    this.toRenderData.backgroundId = id;
  }

  updateCharacter(character: EngineCharacter | null) {
    if (!this.currentStep) return;
    this.cast(character);
    // Taking the character away doesn't clear the memory, so updateStepType can still bring back
    // the last pick.
    if (character) this.lastSelectedCharacter = character;
  }

  updateExpression(expression: EngineExpression | null) {
    // The expression and its id change together, since isCurrentBranchChanged looks at both.
    if (this.currentStep)
      Object.assign(this.currentStep, { expression, characterExpressionId: expression?.id ?? null });
  }

  /** A choice stays a choice. */
  updateStepType(stepTypeId: number) {
    const step = this.currentStep;
    if (!step || step.stepTypeId === StepTypes.Choice) return;
    step.stepTypeId = stepTypeId;
    // A narrator has no character. Going back to another type fills the gap with the last pick,
    // else the baseline's character if it has an id, else the first loaded one, else null. A
    // character already on the step stays.
    if (stepTypeId === StepTypes.Narrator) this.cast(null);
    else if (!step.character) {
      const saved = this.currentStepDefault?.character;
      this.cast(this.lastSelectedCharacter ?? (saved?.id ? saved : (this.loadedCharacters[0] ?? null)));
    }
  }

  /** Takes a branch as the engine has it. */
  saveBranchDetails(details: BranchDetails) {
    // Each copy is separate, so edits to the live details can't reach the baseline. The record on
    // screen stays as it is until showStep replaces it.
    this.branchDetailsData = deepCopy(details);
    this.defaultBranchDetailsData = deepCopy(details);
  }

  showStep(shown: RenderData) {
    this.toRenderData = shown;
    this.isLoading = false;
    // A character picked on one step must not turn up as the default on the next.
    this.lastSelectedCharacter = null;
  }

  /** Drops the pending edits. */
  restoreDefaultBranchData() {
    if (!this.defaultBranchDetailsData) return;
    // This has to come before the assignment below, where currentStep reads from the new live
    // details. The shown answers are then the list of the restored step, not of the dropped one.
    // stepNum stays, so the same step remains on screen.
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
    // An unknown background leaves the location's own fields as they are, because spreading
    // undefined adds nothing.
    const copy = { ...location, ...(image && { image }) };
    this.branchLocations = [...this.branchLocations, copy];
    return copy;
  }

  setBranches(branches: BranchSummary[]) {
    // A new record is needed, since episodeData is tracked by reference. Without an episode the
    // branches are dropped.
    if (this.episodeData) this.episodeData = { ...this.episodeData, branches };
    else console.error('setBranch called when no episodeData exists, please fix');
  }

  updateCurrentBranchData(id: number) {
    // An id that isn't found keeps the branch shown so far.
    this.branchData = this.getBranchDataById(id) ?? this.branchData;
  }

  addToHistoryStack(episodeUuid: string, episodeId: number, branchId: number | null, stepNum = 1) {
    this.navHistoryStack = [...this.navHistoryStack, { episodeUuid, episodeId, branchId, stepNum }];
  }

  initHistoryStackWithBranch(branchId: number) {
    this.navHistoryStack = [this.startOf(branchId)];
  }

  /** The start of that branch takes the place of the newest entry. */
  replaceCurrentPlace(branchId: number) {
    // On an empty history this simply adds the first entry.
    this.navHistoryStack = [...this.navHistoryStack.slice(0, -1), this.startOf(branchId)];
  }

  reloadCurrentPlace() {
    // The copy has the same entries but a new reference, which is enough for MobX to tell
    // observers.
    this.navHistoryStack = [...this.navHistoryStack];
  }

  goAheadWithStory(target: number | null = null) {
    const { branchData: branch, branchDetailsData: details } = this;
    const now = this.getCurrentHistoryObject();
    if (!branch || !details || !now) return;
    // In a branch of three steps, step 2 leads to step 3, and step 3 to step 1 of gotoBranchId. A
    // given target always leads to step 1 of that branch.
    const staysInBranch = target === null && now.stepNum < (details.steps.length || 1);
    const branchId = staysInBranch ? branch.id : (target ?? details.gotoBranchId);
    const stepNum = staysInBranch ? now.stepNum + 1 : 1;
    // Without a next branch only an ending goes on, and its new entry carries a null branchId.
    if (branchId === null && branch.type !== BranchDetailTypes.ENDING) return;
    // Keeps a branch of one step that leads to itself from piling up equal entries.
    if (branchId === now.branchId && stepNum === now.stepNum && this.episodeId === now.episodeId) return;
    this.addToHistoryStack(this.episodeUuid, this.episodeId, branchId, stepNum);
  }

  /** The first entry stays. */
  goBackWithStory() {
    if (this.navHistoryStack.length > 1) this.navHistoryStack = this.navHistoryStack.slice(0, -1);
  }

  /** Has the stage get the answers' texts again: after a pause, and at every sixth call at once. */
  forceRendererUpdate() {
    // Calls one to five bring the counter to 5 at most and wait; the sixth makes it 6, resets it
    // and asks for no delay. Nothing else resets the counter, so calls add up across pauses too.
    const isDue = ++this.delayedUpdates > MOST_DELAYED_UPDATES;
    if (isDue) this.delayedUpdates = 0;
    // May run after this action has ended, so it goes through set to be an action again, and it
    // reads updatesCount only then.
    const update = () => this.set({ updatesCount: this.updatesCount + 1 });
    debounce(this, update, isDue ? 0 : UPDATE_DELAY_MS);
  }

  private startOf(branchId: number) {
    return { episodeUuid: this.episodeUuid, episodeId: this.episodeId, branchId, stepNum: 1 };
  }

  private cast(character: EngineCharacter | null) {
    // The character and its id are kept as a pair, because isPublishButtonActive asks for both.
    if (this.currentStep) Object.assign(this.currentStep, { character, characterId: character?.id ?? null });
  }
}
