import type { DailyGoalProgress } from '../../../contracts/game-server/player-data';
import type { DailyGoalAnswer } from '../../../contracts/game-server/rewards';
import { app } from '../../app/registry';
import { GENERIC_FAILURE } from '../../config/texts';
import { log } from '../../core/log';
import { AlertModal } from '../../core/ui/dialogs/alert-modal';
import { GoalState } from './goal-state';

declare module '../../app/registry' {
  interface App {
    dailyGoalsManager: DailyGoalsManager;
  }
}

/** The reward dialog has faded by then. */
const NEW_GOAL_DELAY_MS = 750;

export function checkForWiggle() {
  return app.footer.checkForWiggle().catch(error => log.warn('[Rewards] The badge was not updated.', error));
}

/** The player's daily goal. Raises "update_goal_progress" after each report and each claim. */
export class DailyGoalsManager extends GoalState {
  isClaiming = false;
  /** The goal card, once a page has shown it. */
  dailyGoalsTracker: { redraw(): void } | undefined;
  /** The goal dialog, whose code loads with its first use. Resolves when it has closed, or did not open. */
  readonly dailyGoalsModal = {
    open: async (force = false) => {
      if (!this.isActive) return;
      await (await import('./daily-goals-modal')).dailyGoalsModalInstance().open(force);
    },
  };

  load({ goalData, userProgress, isNewGoal }: DailyGoalAnswer) {
    if (!goalData) return this.refresh();
    this.adopt(userProgress);
    this.goalData = goalData;
    if (isNewGoal) this.logEvent('task_assigned');
    this.dailyGoalsTracker?.redraw();
  }

  /** Forgets the goal. */
  refresh() {
    this.goalData = undefined;
    this.userProgress = undefined;
    this.dailyGoalsTracker?.redraw();
    void checkForWiggle();
    app.user.setDailyGoals({});
  }

  /** Reports one more finished episode. */
  async updateProgress() {
    const { id, lastTaskCompleteTime, nextTaskAvailableTime } = app.user.getDailyGoalsProgress() ?? {};
    this.adopt(
      await app.Managers.serverGateway.updateDailyGoalsProgress({
        userDailyGoalsId: id,
        userProgress: this.progress + 1,
        totalProgress: this.goalData?.required_amount,
        lastTaskCompleteTime,
        nextTaskAvailableTime,
        isSequential: this.goalData?.is_sequential,
        hoursUntilNextDay: this.hoursToHoldBack,
      }),
    );
    void checkForWiggle();
    this.announceProgress();
    this.logEvent(this.isComplete ? 'task_completed' : 'task_progress_step');
  }

  async getNextDailyGoal() {
    this.load(await app.Managers.serverGateway.getNextDailyGoal(this.goalData?.next_goal_id));
  }

  /** Never rejects: a failure is told to the player, who can collect again. */
  async claimReward() {
    const goal = this.goalData;
    // The server answers a repeated claim like the first, so a second one would be added again.
    if (!goal || this.isClaiming || !this.isWaitingToClaimReward) return;
    this.isClaiming = true;
    try {
      const { id } = app.user.getDailyGoalsProgress() ?? {};
      const answer = await app.Managers.serverGateway.claimDailyGoalsReward(id, goal);
      if (goal.reward_type === 'hearts') app.hearts.credit(goal.reward_amount);
      this.adopt(answer.userProgress);
      if (answer.isNewGoal) this.presentNewGoal(answer);
      this.announceProgress();
      const { reward_type, reward_amount } = this.goalData ?? goal;
      this.logEvent('modal_reward_claim', { reward_type, reward_value: reward_amount });
      void this.reportStats();
    } catch (error) {
      log.error('[Goals] The reward was not claimed.', error);
      void new AlertModal().open(GENERIC_FAILURE);
    } finally {
      this.isClaiming = false;
      void checkForWiggle();
    }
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
    app.Managers.analytics.logEvent(name, {
      task_name: this.goalData?.type,
      task_level: this.goalData?.level,
      task_progress: this.progress,
      ...parameters,
    });
  }

  private adopt(progress: DailyGoalProgress = {}) {
    app.user.setDailyGoals(progress);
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
      const { request } = await app.Managers.serverGateway.updateUserStats(stats, 'rateAppDailyGoals');
      if (request) await app.nativeUtils.requestAppReview('reward');
    } catch (error) {
      log.warn('[Goals] The stats were not reported.', error);
    }
  }
}
