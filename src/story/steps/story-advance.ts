import type { RelationshipCondition, StoryGoto } from '../../../contracts/story-content';
import { STORY_STATE, STORY_STATE_STRING } from '../../config/enumerations';
import { runtime } from '../../config/runtime';
import { catchUp } from '../../core/timing/afterwards';
import { tapDelay } from '../../core/touch/second-taps';
import { type EpisodePlay, isHidden, type PlayedStep } from '../episode-play';
import { isElimination } from '../live/live-session';
import { logAnalyticWithCommonReadingDetails } from '../reading-reports';
import type { StoryPath } from '../state/screen-state';
import type { TopPanel } from '../top-panel/top-panel';

export interface AdvanceRules {
  /** The story moves by itself, so the least time between two taps doesn't apply. */
  isAutomatic?: boolean;
  /** Also while a step loads. */
  isForced?: boolean;
  /** The host goes on after a vote. */
  isAfterVote?: boolean;
}

interface Relationships {
  relationships?: Record<string, Record<string, { current?: number } | undefined> | undefined>;
}

/** Moves the reader from step to step. */
export class StoryAdvance {
  constructor(
    private readonly play: EpisodePlay,
    private readonly topPanel: TopPanel,
    /** Shows the step at the new place. */
    private readonly loadStep: () => void,
    /** The story leads nowhere. */
    private readonly fail: (error: unknown) => void,
  ) {}

  /** Taps on the story and on answers count together. `pauses`: how many of the usual ones lie between. */
  isClickingSlowEnough(pauses = 1) {
    const { clickTime, clickDelay } = this.play.state;
    return clickTime === 0 || Math.abs(Date.now() - clickTime) - tapDelay() > clickDelay * pauses;
  }

  autoAdvance() {
    this.handleClickActionCover({ isAutomatic: true });
  }

  /** Answers a tap on the story. */
  handleClickActionCover({ isAutomatic = false, isForced = false, isAfterVote = false }: AdvanceRules = {}) {
    const { play } = this;
    const { state, live } = play;
    if (play.isOver || (state.isAssetsLoading && !isForced)) return;
    // The end is being saved, and comes once.
    if (state.currentState === STORY_STATE.Results) return;
    if (!isAutomatic && live.screen.closeOpenControl()) return;
    const isLed = live.room.playing && !live.room.timed;
    if (isLed && (!live.room.host || (state.currentState === STORY_STATE.Choice && !isAfterVote))) return;
    if (!isAutomatic && (state.isRunningHiddenStep || !this.isClickingSlowEnough())) return;
    try {
      const next = this.getNextPath();
      state.clickTime = Date.now();
      if (isLed) this.leadRoom(next);
      else this.nextPath(next);
      if (!live.room.playing) this.topPanel.startFadeInTimer();
    } catch (error) {
      this.fail(error);
    }
  }

  /** Where the present step leads, or the chosen answer. */
  getNextPath(): StoryPath {
    const { branch, index } = this.play.path;
    const step = this.play.findStep();
    if (step.type === 'Check') return { branch: this.decide(step), branchId: 0, index: 0 };
    const goto = this.findGoto(step);
    if (!goto) return { branch, branchId: 0, index: index + 1 };
    const chosen = goto.branch || (goto.conditional && this.branchByRelationship(goto.conditional));
    return { branch: chosen || branch, branchId: 0, index: goto.index ?? 0 };
  }

  /** Goes there and shows what the place holds. */
  nextPath({ variables, ...path }: StoryPath) {
    const { play } = this;
    const { state, live, threadOptions } = play;
    if (play.isOver) return;
    // They were for the first step alone.
    threadOptions.isInEpisodeReset = false;
    threadOptions.isEpisodeMenuReset = false;
    const { Choice, Check, Remember } = STORY_STATE;
    const { currentState } = state;
    // The answer has done so, and hidden steps follow in one go: the reader waits for the text behind them.
    if (currentState !== Choice && currentState !== Check && currentState !== Remember) catchUp();
    if (currentState !== Choice && currentState !== Check) {
      logAnalyticWithCommonReadingDetails(play, 'Story_Step', {
        previous_branch: state.previousBranch,
        step_type: STORY_STATE_STRING[currentState].toLowerCase(),
      });
    }
    if (path.branch !== play.path.branch) state.previousBranch = play.path.branch;
    if (state.isMultiplayer && !live.room.host) {
      const { decisionCount } = state;
      logAnalyticWithCommonReadingDetails(play, 'story_resync_mp_save', { decisionCount });
      play.partners.choiceMemoryManager.setBulk(variables ?? {});
    }
    state.currentPath = path;
    live.room.currentPath = path;
    state.branch = path.branch;
    this.loadStep();
  }

  private findGoto(step: PlayedStep): StoryGoto | undefined {
    const { play } = this;
    const { steps, ...branch } = play.getBranchData();
    if (play.state.currentState === STORY_STATE.Choice) {
      if (isElimination(branch)) return steps[0]?.goto;
      return step.answers?.[play.state.currentChoice]?.goto;
    }
    return runtime.DEVELOPER_SKIP_STORY_STEPS ? steps.at(-1)?.goto : step.goto;
  }

  private decide(step: PlayedStep): string {
    const goto = this.play.partners.choiceMemoryManager.computeDestinationBranch(step);
    logAnalyticWithCommonReadingDetails(
      this.play,
      'story_check',
      {},
      { cm_check: step.check, cm_switch: step.switch, cm_switch_result: goto },
    );
    return goto.branch || this.play.path.branch;
  }

  /** Relationships that never began count as none. */
  private branchByRelationship({
    type,
    id,
    threshold,
    gotoBranchLow,
    gotoBranchHigh,
  }: RelationshipCondition) {
    if (type !== 'Relationship') return undefined;
    const { state, partners } = this.play;
    const { relationships } = partners.user.userData as Relationships;
    const value = relationships?.[state.episodeId!]?.[id]?.current ?? 0;
    return value > threshold ? gotoBranchHigh : gotoBranchLow;
  }

  /** The host's screen moves when the room has heard of it; hidden steps run on the host alone. */
  private leadRoom(next: StoryPath) {
    const { state, live, partners } = this.play;
    const { room, server, video } = live;
    const { isConnected } = server;
    const { waitingForOwnAdvance } = room;
    const { isShowingLargeVideo } = video;
    if (isConnected && !state.isOffline && !waitingForOwnAdvance && !isShowingLargeVideo) {
      if (isHidden(this.play.findStep(next.branch, next.index))) return this.nextPath(next);
      return room.signalAdvance({
        ...next,
        variables: partners.choiceMemoryManager.getMemoryValueDTO(),
      });
    }
    const { isOffline, requestedId: storyId, episodeId, currentPath } = state;
    const conditions = Object.entries({ isConnected, isOffline, waitingForOwnAdvance, isShowingLargeVideo });
    // The log takes an empty text for "no".
    const record = Object.fromEntries(conditions.map(([name, holds]) => [name, holds || '']));
    server
      .streamLog(room.multiplayerId, { ...record, storyId, episodeId, currentPath: { ...currentPath } })
      .catch(() => undefined);
  }
}
