import type { EpisodeContent, EpisodeId, StoryBranch, StoryStep } from '../../contracts/story-content';
import type { EpisodeMetadata } from '../catalog/episode-metadata';
import { log } from '../core/log';
import { Scope } from '../core/scope';
import type { AnswerPurchasingViewService } from '../memory/answers/answer-purchasing-view-service';
import type { Thread, ThreadDefinition } from '../memory/progress/threads';
import type { LiveSession } from './live/live-session';
import type { ScreenState, StoryPath } from './state/screen-state';
import type { StoryPartners } from './story-partners';

/** What the caller knows of the thread; it comes back when the story opens the next episode. */
export interface ThreadOptions {
  furthestThreadId?: number | null;
  /** The episode opens again after a replay from inside the story. */
  isInEpisodeReset?: boolean;
  /** Its progress was reset before it opened. */
  isEpisodeMenuReset?: boolean;
  /** Other threads than the main one: what may be read on. */
  availableEpisodes?: EpisodeId[];
}

/** The end of an episode is no step of its file: it follows the last step of a branch that ends there. */
export type PlayedStep = Omit<StoryStep, 'type'> & { type: StoryStep['type'] | 'Results' };

/** Runs without the reader and leads on by itself. */
export const isHidden = ({ type }: Pick<PlayedStep, 'type'>) => type === 'Remember' || type === 'Check';

/**
 * One opened episode. The next one, also a replay, is another object: whatever is left of this one finds out
 * by its scope that it is over.
 */
export class EpisodePlay {
  /** Ends when the reader leaves the episode. */
  readonly scope = new Scope();
  /** Shared with the catalogue: steps are copied before they are changed. */
  content!: EpisodeContent;
  thread: Thread | undefined;
  purchasing!: AnswerPurchasingViewService;
  /** Of the episode's A/B test. */
  abTestAnalyticsProps: { test_name?: string; cohort_name?: string } = {};
  /** The screen's options that hold for a replay and for the next episode too. */
  openedWith: { promptRequireLegal?: unknown; backToScreenType?: string | null } = {};
  playHistory: ReturnType<StoryPartners['user']['loadPlayHistory']>;
  /** A room plays it, and wrong answers take players out. */
  isTournament = false;
  /** The picture of the present scene is there, or can't be had. */
  sceneShown: Promise<void> = Promise.resolve();

  constructor(
    readonly state: ScreenState,
    readonly metadata: EpisodeMetadata,
    readonly threadDefinition: ThreadDefinition,
    readonly threadOptions: ThreadOptions,
    readonly live: LiveSession,
    readonly partners: StoryPartners,
  ) {
    this.playHistory = partners.user.loadPlayHistory();
  }

  get isOver() {
    return this.scope.isEnded;
  }

  get path(): StoryPath {
    return this.state.currentPath!;
  }

  /** The branch itself, by default the current one. */
  getBranchData(name = this.path.branch): StoryBranch {
    const branch = this.content.branches[name];
    if (!branch?.steps.length) throw new Error(`The episode has no steps in a branch "${name}".`);
    return branch;
  }

  /** A copy of the step, by default of the current one, which the caller may change. */
  getStepData(branch?: string, index?: number): PlayedStep {
    return structuredClone(this.findStep(branch, index));
  }

  /** The step itself, by default the current one. Past the last one comes the end, or that step again. */
  findStep(name = this.path.branch, index = this.path.index): Readonly<PlayedStep> {
    const { steps } = this.getBranchData(name);
    const step = steps[index];
    if (step) return step;
    // Some tools put a last memory or word behind the ending.
    if (steps.some(({ type }) => type === 'Ending')) return { type: 'Results', text: '' };
    const last = steps.at(-1)!;
    log.error(
      `ERROR getStepData currentPath.index[${this.path.index}] out of bounds. steps.length: ${steps.length}`,
    );
    // A hidden step would run again and again, and nobody could stop it.
    if (isHidden(last)) throw new Error(`The branch "${name}" just stops.`);
    if (this.path.branch === name && this.path.index === index) this.path.index = steps.length - 1;
    return last;
  }
}
