/*
 * Loads the step at the reader's place and brings it to an end state: a hidden step is run and
 * leads on by itself, a visible one is staged and waits for the reader, and the results end the
 * episode. `loadState` starts a run, and a newer run makes the older one stale, which it checks
 * after waiting. The flags in the play's state connect this with `StoryAdvance`: `isAssetsLoading`
 * and `isRunningHiddenStep` hold back taps, and `currentState` decides how the next place is
 * found.
 */
import { STORY_STATE, STORY_STATE_STRING } from '../../config/enumerations';
import { INTRO_SAVE_POINT_DEFAULTS } from '../../config/tables';
import { Latest, type Run } from '../../core/latest';
import { log } from '../../core/log';
import { afterwards } from '../../core/timing/afterwards';
import { sleep } from '../../core/timing/waits';
import { AvailableThreads } from '../../memory/progress/threads';
import type { GameplayRenderer } from '../../renderer/gameplay-renderer';
import { PICTURE_PATIENCE } from '../../renderer/patience';
import { type EpisodePlay, isHidden, type PlayedStep } from '../episode-play';
import {
  addBreadcrumb,
  logAnalyticWithCommonReadingDetails,
  logReading,
  setBugTrackingContexts,
} from '../reading-reports';
import type { Lookahead } from '../stage/lookahead';
import type { StageCharacters } from '../stage/stage-characters';
import { namesThePlayer } from '../text/player-names';
import type { PlayerNaming } from '../text/player-naming';
import type { StoryTexts } from '../text/story-texts';
import type { TopPanel } from '../top-panel/top-panel';
import type { HiddenSteps } from './hidden-steps';
import type { LoadingHint } from './loading-hint';
import type { VisibleSteps } from './visible-steps';

/** Nothing can stop hidden steps that lead in a circle, not even the reader's way out. */
const MOST_HIDDEN_STEPS = 1000;

/**
 * What a step needs from the rest of the story. The callbacks at the end lead out of the machine:
 * on to the next step, to the end of the episode, or to the handling of an error.
 */
export interface StepPartners {
  renderer: GameplayRenderer;
  characters: StageCharacters;
  naming: PlayerNaming;
  texts: StoryTexts;
  hidden: HiddenSteps;
  visible: VisibleSteps;
  lookahead: Lookahead;
  hint: LoadingHint;
  topPanel: TopPanel;
  autoAdvance(): void;
  /** The reader has passed the last step. */
  endEpisode(): void;
  fail(error: unknown): void;
}

/** Plays the step at the reader's place. Of several that load at a time, only the newest gets on stage. */
export class StepMachine {
  /**
   * Work that resumes after an `await` has to ask its run whether it is stale before it touches
   * the stage.
   */
  private readonly latest = new Latest();
  /** Since the last visible one. */
  private hiddenSteps = 0;

  constructor(
    private readonly play: EpisodePlay,
    private readonly partners: StepPartners,
  ) {
    // With the play over, a load that is still waiting finds itself stale and stops.
    play.scope.add(() => this.latest.cancel());
  }

  loadState() {
    if (this.play.isOver) return;
    const run = this.latest.start();
    this.load(run).catch(error => {
      // An error of an outdated run concerns a step that nobody waits for any more.
      if (!run.isStale) this.partners.fail(error);
    });
  }

  private async load(run: Run) {
    const { play, partners } = this;
    const { state, live } = play;
    // The flag is still set when the step before never got on stage.
    if (state.isAssetsLoading) partners.renderer.stopAvatarLoading();
    // Stays set until the step is ready. A stale run returns without clearing it, since by then it
    // belongs to the newer run.
    state.isAssetsLoading = true;
    state.isRunningHiddenStep = false;
    live.screen.beginStep();
    await partners.lookahead.showText();
    if (run.isStale) return;
    const step = play.getStepData();
    addBreadcrumb('Loading Step...');
    // The play may end before the postponed work gets its turn, hence the second look at `isOver`.
    afterwards(() => !play.isOver && setBugTrackingContexts(play));
    partners.hint.show();
    state.hideTimer();
    state.multiplayerContinueButtonVisible = false;
    // `getNextPath` leaves the number at 0. It must be filled in before `recordPlace` passes it
    // on.
    play.path.branchId = play.getBranchData().id;
    partners.renderer.hideTournamentInfo();
    // `currentState` still describes the step just left, so `Choice` means that an answer has
    // brought the reader here.
    if (!live.room.playing && state.currentState === STORY_STATE.Choice) {
      // By then the answer just taken has been counted.
      afterwards(() => !play.isOver && partners.topPanel.createReplayToolTip(state.decisionCount));
    }

    if (isHidden(step)) await this.runHidden(step, run);
    else await this.showVisible(step, run);
  }

  private async runHidden(step: PlayedStep, run: Run) {
    const { play, partners } = this;
    const { room } = play.live;
    // In a led room the host runs them, and sends what has changed with the next advance.
    if (room.playing && !room.host && !room.timed) return;
    // The thousandth hidden step in a row still runs, the next one throws, and `loadState` hands
    // the error to `fail`. A visible step sets the count back to 0.
    if (++this.hiddenSteps > MOST_HIDDEN_STEPS)
      throw new Error(`Hidden steps lead in a circle through the branch "${play.path.branch}".`);
    // Cleared before the step runs, because `autoAdvance` is refused while something loads.
    play.state.isAssetsLoading = false;
    // `StoryAdvance` reads this to find the way on. If it still said `Choice`, it would look for
    // an answer's goto instead of the step's own.
    play.state.currentState = STORY_STATE[step.type];
    this.reportStep(play.state.currentState);
    // Among hidden steps, just one at the very start of the episode is recorded.
    if (this.isBeginning) this.recordPlace(play.state.currentState);
    // Refuses taps while an alert may be open; the automatic advance passes regardless.
    play.state.isRunningHiddenStep = true;
    const goesOn = await partners.hidden.run(step);
    if (run.isStale) return;
    play.state.isRunningHiddenStep = false;
    if (goesOn) partners.autoAdvance();
  }

  private async showVisible(step: PlayedStep, run: Run) {
    const { play, partners } = this;
    const { state, live } = play;
    // A type without a known state is played as `None`.
    const kind = STORY_STATE[step.type] ?? STORY_STATE.None;
    this.hiddenSteps = 0;
    if (kind === STORY_STATE.Results) this.reportEnd();
    else this.reportStep(kind);
    // Both the reports and `recordPlace` read `resumed`, so it is cleared after them.
    this.recordPlace(kind);
    state.resumed = false;
    partners.topPanel.startFadeOutTimer();
    partners.topPanel.toggleSinglePlayerHudItemBalancesVisibility(false);
    if (!live.room.playing) state.actionCoverEnabled = true;

    const character = partners.characters.find(step.character);
    // The name is asked for before the text is set, as the text may contain it too.
    if (character && namesThePlayer(character.name)) await partners.naming.askOnce();
    state.storyState = kind;
    await partners.texts.setStepText(step.text);
    if (run.isStale) return;
    // Sets the filter as well, which the bubble reads when the step's type changes, so this
    // precedes `visible.show`.
    this.setScene(step);
    state.previousState = state.currentState;
    // Until here the old choice may be needed to find the way. From here -1 matches no answer, so
    // a new choice can't inherit the last one's goto.
    state.currentChoice = -1;

    // The results don't go through `visible`. Once `currentState` says so, `StoryAdvance` accepts
    // no further advance.
    if (kind === STORY_STATE.Results) {
      state.currentState = kind;
      partners.endEpisode();
    } else if (!(await partners.visible.show(kind, step, character)) || run.isStale) return;
    if (live.room.shouldConfirmJoin && !live.room.joinConfirmed) live.room.confirmJoin();
    // From here a tap can move the story on.
    state.isAssetsLoading = false;
    partners.hint.hide();
    if (state.showLoadingCover) await this.uncover(run);
    // Preparing the next steps waits until this one stands, and is dropped if the reader has moved
    // on by then.
    if (kind !== STORY_STATE.Results) afterwards(() => !run.isStale && partners.lookahead.prepareNextSteps());
  }

  /** The first step appears whole: with its place and in its typeface. */
  private async uncover(run: Run) {
    const complete = Promise.all([this.play.sceneShown, document.fonts.ready]);
    // Picture and fonts are awaited together, but no longer than the patience allows: a slow
    // picture delays the story without blocking it.
    await Promise.race([complete, sleep(PICTURE_PATIENCE)]);
    if (!run.isStale) this.play.state.showLoadingCover = false;
  }

  /** A step's own place and filter; a place of its own holds for that step alone, and `data` without one keeps the scene. */
  private setScene({ data }: PlayedStep) {
    const { state } = this.play;
    // `data` without a filter removes the present one; a step without `data` keeps it.
    if (data) state.dialogueStyleFilter = data.filter || undefined;
    if (data?.contest_trigger && !state.isMultiplayer) void this.enterContest(data.contest_trigger);
    // Say the branch plays in A: a step with background B shows B, and a following step without
    // `data` returns to A.
    const scene = data ? data.background : this.play.getBranchData().scene;
    if (scene) state.currentScene = scene;
  }

  private async enterContest(trigger: string) {
    const { state, partners } = this.play;
    try {
      const answer = await partners.serverGateway.contestTrigger({ trigger, episode: state.episodeId! });
      const { type, amount, title, message } = answer?.reward ?? {};
      // Rewards other than hearts, and an amount of 0, are passed over without a message.
      if (!answer?.success || type !== 'hearts' || !amount) return;
      await partners.rewardCodes.showItems([{ type, amount, title, message }]);
    } catch (error) {
      // The contest runs beside the story, so its failure is logged and goes no further.
      log.warn('contest error:', error);
    }
  }

  private get isBeginning() {
    const { branch, index } = this.play.path;
    return branch === INTRO_SAVE_POINT_DEFAULTS.Branch && index === INTRO_SAVE_POINT_DEFAULTS.Step;
  }

  /** Keeps the place on the thread; the story doesn't wait for it. */
  private recordPlace(kind: STORY_STATE) {
    const { state, thread, threadDefinition, threadOptions, path, partners } = this.play;
    const { choiceMemoryManager } = partners;
    // The location is set for each recorded step, even when nothing is pushed below.
    choiceMemoryManager.setStoryGraphLocation(path.branch, path.branchId, path.index, state.previousBranch);
    // The end is saved with the episode's completion.
    if (kind === STORY_STATE.Results || (state.resumed && !thread?.isNew)) return;
    // These flags describe the first step after a reset; `nextPath` clears them.
    const isReset = threadOptions.isInEpisodeReset || threadOptions.isEpisodeMenuReset;
    // The beginning counts even after a reset, while a choice reached directly by a reset doesn't.
    const isSavePoint = this.isBeginning || (!isReset && kind === STORY_STATE.Choice);
    // In `FunMode` a narrator's step in mid-branch is not pushed; on other threads it is, marked
    // as no save point.
    if (threadDefinition === AvailableThreads.FunMode && !isSavePoint) return;
    const push = () => void choiceMemoryManager.pushSavePointToServer(isSavePoint);
    // A hidden step is about to change what is saved.
    if (isHidden(this.play.getStepData())) push();
    else afterwards(push);
  }

  private reportStep(kind: STORY_STATE) {
    const { resumed, previousBranch } = this.play.state;
    // Analytics get a narrator's step under the name of a text step.
    const name = STORY_STATE_STRING[kind === STORY_STATE.Narrator ? STORY_STATE.Text : kind];
    // `resumed` is sent along when false; otherwise the event's name says it.
    logAnalyticWithCommonReadingDetails(
      this.play,
      resumed ? 'Story_Step_Presented_Resume' : 'Story_Step_Presented',
      { previous_branch: previousBranch, step_type: name.toLowerCase(), ...(!resumed && { resumed }) },
    );
  }

  /**
   * Takes the place of `reportStep` for the results and must also run before `resumed` is cleared.
   */
  private reportEnd() {
    const { resumed } = this.play.state;
    if (resumed) logReading(this.play, 'story_ended_resume');
    else logReading(this.play, 'story_ended', { resumed });
  }
}
