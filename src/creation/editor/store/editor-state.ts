/*
 * Keeps the editor's fields as MobX observables and changes them through small setters. Most
 * setters hand a partial record to set, which assigns it within one action; setCurrentStepNum and
 * setToRenderDataBackgroundId write into toRenderData in place instead. Branch details are held
 * twice, live and as a baseline, and the copies made here keep edits to the one from reaching the
 * other.
 */
import { action, makeObservable, observable, observableRef } from 'mobx';
import type {
  BranchDetails,
  BranchSummary,
  EngineCharacter,
  EngineLocation,
  EngineType,
} from '../../../../contracts/engine/creation';
import { KEYBOARD_HIDDEN, type KeyboardVisibility } from '../../../package/kit/hooks/keyboard-service';
import type { Box, TextBubbleBounds } from '../../../renderer/records';
import type { LetterboxViewportSettings } from '../../../renderer/renderer-options';
import { deepCopy, type EpisodeData, type HistoryEntry, type InputType, type RenderData } from './model';

/**
 * Unlike false, this record is truthy, so readers go on with edges at 0 instead of treating the
 * bubble as absent.
 */
const NO_BOUNDS: TextBubbleBounds = {
  textBubbleBounds: { x: 0, y: 0, width: 0, height: 0 },
  choiceButtonsBounds: false,
};

/** These are edited in place; every other field is only ever replaced. */
const EDITED = ['branchDetailsData', 'toRenderData'];

/** The fields of the editor's store, with their setters. */
export class EditorState {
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
  /**
   * A stepNum of 0 lies before the first step, since steps count from 1.
   */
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
  isTextErased = false;
  /**
   * Starts as true, so publishing stays off until setIsLoading(false) is called.
   */
  isLoading = true;
  answerModifiersTypes: EngineType[] | null = null;
  answerTypes: EngineType[] | null = null;
  /** Grows when the stage is to get the answers' texts again. */
  updatesCount = 0;
  shouldUpdateCount = 0;
  updateDelay = 30;
  /** "count", "percentage" or "hide". */
  displayAnalytics = 'hide';
  textBubblesBoundsData: TextBubbleBounds | false = NO_BOUNDS;
  /** What an open picker leaves of the screen; null without one. */
  roomForBubble: Box | null = null;
  keyboardIsVisible = KEYBOARD_HIDDEN;
  canvasHeight = 0;
  clickedInputData: { id: number; type: InputType } = { id: -1, type: 'none' };
  lastSelectedCharacter: EngineCharacter | null = null;
  isLetterboxForMirevaleActive = false;
  isLetterboxForAllStoriesActive = false;
  letterboxViewportSettings: LetterboxViewportSettings | undefined = undefined;

  constructor() {
    // The initializers have run by now, so each field is an own entry, even one set to undefined.
    // The arrow-function setters are own entries too and are filtered out. Fields of a subclass
    // don't exist yet, so the subclass has to make them observable itself.
    const fields = Object.entries(this)
      .filter(([, value]) => typeof value !== 'function')
      .map(([name]) => [name, EDITED.includes(name) ? observable : observableRef]);
    // The type argument 'set' is needed because set is protected and the typings would otherwise
    // reject its name.
    makeObservable<this, 'set'>(this, { ...Object.fromEntries(fields), set: action });
  }

  protected set(changes: Partial<EditorState>) {
    // Observers run after the whole assignment, so none sees new live details beside an old
    // baseline when saveBranchDetails replaces both.
    Object.assign(this, changes);
  }

  /**
   * These setters are arrow functions and keep their this when passed as callbacks. The methods
   * setBranches and updateBranches don't.
   */
  setIsLoading = (isLoading: boolean) => this.set({ isLoading });
  setEpisodeUuid = (episodeUuid: string) => this.set({ episodeUuid });
  setEpisodeId = (episodeId: number) => this.set({ episodeId });
  setEpisodeData = (episodeData: EpisodeData) => this.set({ episodeData });
  setLoadedCharacters = (loadedCharacters: EngineCharacter[]) => this.set({ loadedCharacters });
  setNavHistoryStack = (navHistoryStack: HistoryEntry[]) => this.set({ navHistoryStack });
  setBranchData = (branchData: BranchSummary | null) => this.set({ branchData });
  setBranchDetailsData = (branchDetailsData: BranchDetails | null) => this.set({ branchDetailsData });
  setBranchLocations = (branchLocations: EngineLocation[]) => this.set({ branchLocations });
  setAnswerModifiersTypes = (answerModifiersTypes: EngineType[]) => this.set({ answerModifiersTypes });
  setAnswerTypes = (answerTypes: EngineType[]) => this.set({ answerTypes });
  setToRenderData = (toRenderData: RenderData) => this.set({ toRenderData });
  setTextBubblesBoundsData = (textBubblesBoundsData: TextBubbleBounds | false) =>
    this.set({ textBubblesBoundsData });
  setRoomForBubble = (roomForBubble: Box | null) => this.set({ roomForBubble });
  setKeyboardVisibility = (keyboardIsVisible: KeyboardVisibility) => this.set({ keyboardIsVisible });
  setCanvasHeight = (canvasHeight: number) => this.set({ canvasHeight });
  setIsTextErased = (isTextErased: boolean) => this.set({ isTextErased });
  setLetterboxViewportSettings = (letterboxViewportSettings: LetterboxViewportSettings | undefined) =>
    this.set({ letterboxViewportSettings });
  setDisplayAnalytics = (displayAnalytics: string) => this.set({ displayAnalytics });
  /**
   * A call without an argument switches the letterbox off.
   */
  setIsLetterboxForMirevaleActive = (isActive = false) =>
    this.set({ isLetterboxForMirevaleActive: isActive });
  setIsLetterboxForAllStoriesActive = (isActive = false) =>
    this.set({ isLetterboxForAllStoriesActive: isActive });
  /**
   * Each tap stores a new record, so observers of the field are told even when the same input is
   * tapped again.
   */
  setClickedInputData = (id: number, type: InputType) => this.set({ clickedInputData: { id, type } });
  clearTextBubblesBoundsData = () => this.set({ textBubblesBoundsData: NO_BOUNDS });
  clearLastSelectedCharacter = () => this.set({ lastSelectedCharacter: null });
  setDefaultBranchDetailsData = (details: BranchDetails) =>
    this.set({ defaultBranchDetailsData: deepCopy(details) });
  /**
   * Two separate copies are needed: with a shared one, an edit would change the baseline too and
   * no difference would be found. The copies go through JSON, which drops properties that are
   * undefined.
   */
  saveBranchDetails = (details: BranchDetails) =>
    this.set({ branchDetailsData: deepCopy(details), defaultBranchDetailsData: deepCopy(details) });

  /**
   * This write bypasses set, so it needs an action of its own. It reaches observers that read
   * stepNum, not those that only hold the toRenderData record.
   */
  setCurrentStepNum = action((stepNum: number) => {
    this.toRenderData.stepNum = stepNum;
  });

  setToRenderDataBackgroundId = action((backgroundId: number) => {
    this.toRenderData.backgroundId = backgroundId;
  });

  setBranches(branches: BranchSummary[]) {
    // Spreads into a new record because episodeData is tracked by reference, and a change inside
    // the old one would go unnoticed. Without an episode the list is dropped and only a console
    // message remains.
    if (this.episodeData) this.setEpisodeData({ ...this.episodeData, branches });
    else console.error('setBranch called when no episodeData exists, please fix');
  }

  updateBranches(branches: BranchSummary[]) {
    if (this.episodeData) this.setBranches(branches);
    else console.warn('No episode data in removeBranch call. Please fix.');
  }
}
