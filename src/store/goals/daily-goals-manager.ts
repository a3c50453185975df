import type { DailyGoalProgress } from '../../../contracts/game-server/player-data';
import type { DailyGoalAnswer } from '../../../contracts/game-server/rewards';
import { GENERIC_FAILURE } from '../../config/texts';
import { log } from '../../core/log';
import { Scope } from '../../core/scope';
import { replaceTimer } from '../../core/timing/replace-timer';
import { retryPause } from '../../core/timing/retry-pause';
import { AlertModal } from '../../core/ui/dialogs/alert-modal';
import { maySucceedLater } from '../may-succeed-later';
import type { DailyGoalsModal } from './daily-goals-modal';
import { GoalState } from './goal-state';
import type { GoalsPartners } from './goals-partners';

declare module '../../app/registry' {
  interface App {
    dailyGoalsManager: DailyGoalsManager;
  }
}

const UNSENT_KEY = 'unsentGoalProgress';

/** Where a goal will stand when all finished episodes are reported. */
interface UnsentProgress {
  /** Absent while the goal isn't known: the episodes finished since are the total then. */
  id?: number;
  total: number;
}

/** The reward dialog has faded by then. */
const NEW_GOAL_DELAY_MS = 750;

/** The player's daily goal. Raises "update_goal_progress" after each load, report and claim. */
export class DailyGoalsManager extends GoalState {
  isClaiming = false;
  /** The answer to a claim was lost: the balance may hold the reward already. */
  private isClaimUncertain = false;
  private sending = Promise.resolve();
  private failures = 0;
  /** The goal card, once a page has shown it. */
  dailyGoalsTracker: { redraw(): void } | undefined;
  /** The goal dialog, whose code loads with its first use. */
  readonly dailyGoalsModal = {
    isOpen: () => this.modal?.isOpen() ?? false,
    /** Resolves when it has closed, or did not open. It closes with its owner's scope, and doesn't open after that. */
    open: async (force = false, owner = new Scope()) => {
      if (!this.isActive) return;
      const { DailyGoalsModal } = await import('./daily-goals-modal');
      if (owner.isEnded) return;
      this.modal ??= new DailyGoalsModal(this, this.partners);
      await this.modal.open(force, owner);
    },
  };
  private modal: DailyGoalsModal | undefined;

  constructor(private readonly partners: GoalsPartners) {
    super();
  }

  /** An episode counts also for a goal that isn't known yet. */
  override get shouldSkipSavingEpisodeProgress() {
    const isUnknown = !this.isActive && this.partners.user.awaitsDailyGoals;
    return !isUnknown && super.shouldSkipSavingEpisodeProgress;
  }

  load({ goalData, userProgress, isNewGoal }: DailyGoalAnswer) {
    if (!goalData) return this.refresh();
    this.adopt(userProgress);
    const { unsent } = this;
    if (unsent && unsent.id === undefined)
      this.keepUnsent(this.userProgress?.id, this.progress + unsent.total);
    this.goalData = goalData;
    if (isNewGoal) this.logEvent('task_assigned');
    this.announceProgress();
    this.sendUnsent().catch(error => log.warn('[Goals] The progress was not reported.', error));
  }

  /** Forgets the goal. */
  refresh() {
    this.goalData = undefined;
    this.userProgress = undefined;
    this.dailyGoalsTracker?.redraw();
    void this.checkForWiggle();
    this.partners.user.setDailyGoals({});
  }

  /** Reports one more finished episode. A report that fails is kept and sent again by itself. */
  async updateProgress() {
    const kept = this.unsent;
    if (this.nextGoalTime && !this.isWaitingForNextGoal) {
      // The next goal has begun while the app was open. It takes the episode as soon as it is known.
      this.keepUnsent(undefined, (kept && kept.id === undefined ? kept.total : 0) + 1);
      return this.getNextDailyGoal();
    }
    const { id } = this.userProgress ?? kept ?? {};
    const known = kept && kept.id === id ? Math.max(kept.total, this.progress) : this.progress;
    this.keepUnsent(id, known + 1);
    await this.sendUnsent();
  }

  /** Reports the episodes that the server hasn't counted yet. */
  sendUnsent(): Promise<void> {
    this.sending = this.sending.catch(() => undefined).then(() => this.report());
    return this.sending;
  }

  async getNextDailyGoal() {
    this.load(await this.partners.server.getNextDailyGoal(this.goalData?.next_goal_id));
  }

  /** Never rejects: a failure is told to the player, who can collect again. */
  async claimReward() {
    const goal = this.goalData;
    // The server answers a repeated claim like the first, so a second one would be added again.
    if (!goal || this.isClaiming || !this.isWaitingToClaimReward) return;
    this.isClaiming = true;
    try {
      const { id } = this.partners.user.getDailyGoalsProgress() ?? {};
      const answer = await this.partners.server.claimDailyGoalsReward(id, goal);
      if (goal.reward_type === 'hearts') {
        if (!this.isClaimUncertain) this.partners.hearts.credit(goal.reward_amount);
        // A look at the balance while the claim was on its way may have shown the reward already.
        this.partners.hearts.syncWithServer().catch(() => undefined);
      }
      this.isClaimUncertain = false;
      this.adopt(answer.userProgress);
      if (answer.isNewGoal) this.presentNewGoal(answer);
      this.announceProgress();
      const { reward_type, reward_amount } = this.goalData ?? goal;
      this.logEvent('modal_reward_claim', { reward_type, reward_value: reward_amount });
      void this.reportStats();
    } catch (error) {
      log.error('[Goals] The reward was not claimed.', error);
      this.isClaimUncertain = true;
      void new AlertModal().open(GENERIC_FAILURE);
    } finally {
      this.isClaiming = false;
      void this.checkForWiggle();
    }
  }

  async checkForWiggle() {
    await this.partners
      .checkForWiggle()
      .catch(error => log.warn('[Rewards] The badge was not updated.', error));
  }

  getDailyGoalsDataForRewardModal() {
    const texts = this.uiConfig;
    return {
      title: texts.reward_modal_title ?? '',
      subHeading: this.updateNounIfSingular(texts.reward_modal_goal_name),
      image: texts.reward_image,
      imageText: this.getRewardName(),
      buttonText: texts.reward_modal_button ?? '',
    };
  }

  logEvent(name: string, parameters?: Record<string, unknown>) {
    this.partners.analytics.logEvent(name, {
      task_name: this.goalData?.type,
      task_level: this.goalData?.level,
      task_progress: this.progress,
      ...parameters,
    });
  }

  private get unsent() {
    return this.partners.store.readJSON<UnsentProgress>(UNSENT_KEY);
  }

  private keepUnsent(id: number | undefined, total: number) {
    this.partners.store.setJSON(UNSENT_KEY, { id, total });
  }

  private async report() {
    // One episode a report, as the server counts them.
    while (this.isActive && this.unsent) {
      const { progress, unsent } = this;
      const isDue = unsent.id === this.userProgress?.id && unsent.total > progress;
      if (!isDue || this.shouldSkipSavingEpisodeProgress) return this.partners.store.delete(UNSENT_KEY);
      await this.reportNext().catch(error => {
        if (maySucceedLater(error)) this.planRetry();
        else this.partners.store.delete(UNSENT_KEY);
        throw error;
      });
      this.failures = 0;
      if (this.progress <= progress) return this.partners.store.delete(UNSENT_KEY);
    }
  }

  private async reportNext() {
    const { id, lastTaskCompleteTime, nextTaskAvailableTime } =
      this.partners.user.getDailyGoalsProgress() ?? {};
    this.adopt(
      await this.partners.server.updateDailyGoalsProgress({
        userDailyGoalsId: id,
        userProgress: this.progress + 1,
        totalProgress: this.goalData?.required_amount,
        lastTaskCompleteTime,
        nextTaskAvailableTime,
        isSequential: this.goalData?.is_sequential,
        hoursUntilNextDay: this.hoursToHoldBack,
      }),
    );
    void this.checkForWiggle();
    this.announceProgress();
    this.logEvent(this.isComplete ? 'task_completed' : 'task_progress_step');
  }

  private planRetry() {
    const again = () => void this.sendUnsent().catch(() => undefined);
    replaceTimer(this, 'retry', retryPause(++this.failures), again);
    window.addEventListener('online', again, { once: true });
  }

  private adopt(progress: DailyGoalProgress = {}) {
    this.partners.user.setDailyGoals(progress);
    this.userProgress = progress;
  }

  private presentNewGoal({ goalData }: DailyGoalAnswer) {
    this.goalData = goalData;
    this.logEvent('task_assigned');
    setTimeout(() => {
      this.dailyGoalsModal.open(true).catch(error => log.warn('[Goals] The new goal was not shown.', error));
    }, NEW_GOAL_DELAY_MS);
  }

  private announceProgress() {
    this.dailyGoalsTracker?.redraw();
    this.dispatchEvent(new Event('update_goal_progress'));
  }

  private async reportStats() {
    try {
      const stats = { daily_goal_completed: this.goalData?.level ?? 0 };
      const { request } = await this.partners.server.updateUserStats(stats, 'rateAppDailyGoals');
      if (request) await this.partners.nativeUtils.requestAppReview('reward');
    } catch (error) {
      log.warn('[Goals] The stats were not reported.', error);
    }
  }
}
