import { El } from '../../core/elements';
import { log } from '../../core/log';
import { setMarkup } from '../../core/markup';
import { Scope } from '../../core/scope';
import { collectReward } from './collect-reward';
import { getCountdownTimer, getExpirationTimer } from './countdowns';
import type { DailyGoalsManager } from './daily-goals-manager';
import { goalCard } from './goal.template';
import { hasDatePassed } from './goal-state';

/** Before the next look for a goal that the server doesn't have yet. */
const LOOK_AGAIN_MS = 5000;

/** The card of the daily goal. There is one, for the Rewards screen and for the page inside a story. */
export class DailyGoalsTracker {
  readonly el = El('div', 'goal-card');
  /** Given by the page that shows the card now. */
  removeDailyGoalsTracker: (() => void) | undefined;
  private countdowns = new Scope();
  private isFetching = false;

  constructor(private readonly goals: DailyGoalsManager) {
    goals.dailyGoalsTracker = this;
    this.el.addEventListener('click', ({ target }) => {
      if ((target as Element).closest('.goal__collect')) void collectReward(this.goals);
    });
  }

  /** Fills the card and starts its countdowns. False when there is nothing to show. */
  update(remove: () => void): boolean {
    this.clear();
    this.removeDailyGoalsTracker = remove;
    const { goals } = this;
    const end = goals.goalData?.end_time;
    const isOver = (goals.isComplete && !goals.hasNextGoal) || (end && hasDatePassed(end));
    if (!goals.isActive || (isOver && !goals.isWaitingToClaimReward)) {
      remove();
      return false;
    }
    setMarkup(this.el, goalCard(goals));
    this.startCountdowns(remove);
    return true;
  }

  /** Follows a change of the goal; a card that no page shows stays still. */
  redraw() {
    if (this.removeDailyGoalsTracker) this.update(this.removeDailyGoalsTracker);
  }

  clear() {
    this.removeDailyGoalsTracker = undefined;
    this.countdowns.end();
    this.countdowns = new Scope();
  }

  private startCountdowns(remove: () => void) {
    const { goals, countdowns } = this;
    const expiration = this.el.querySelector('.goal__expiration');
    if (expiration) getExpirationTimer(countdowns, expiration, goals, remove);
    const timer = this.el.querySelector('.goal__timer');
    const nextTask = goals.isWaitingForNextTask && goals.userProgress?.nextTaskAvailableTime;
    if (timer && nextTask) getCountdownTimer(countdowns, timer, nextTask, () => this.redraw());
    else if (timer)
      getCountdownTimer(countdowns, timer, goals.nextGoalTime ?? 0, () => this.updateForNextGoal());
    // The wait ended while no page showed the card.
    else if (goals.isComplete && goals.nextGoalTime && !this.isFetching) void this.updateForNextGoal();
  }

  private async updateForNextGoal() {
    if (!this.goals.hasNextGoal) {
      log.info('updateForNextGoal - no next goal after countdown');
      this.removeDailyGoalsTracker?.();
      return;
    }
    this.isFetching = true;
    await this.goals
      .getNextDailyGoal()
      .catch(error => log.warn('[Goals] The next goal did not arrive.', error));
    this.isFetching = false;
    // By the server's clock the wait may have a moment left.
    if (this.removeDailyGoalsTracker && this.goals.nextGoalTime && !this.goals.isWaitingForNextGoal)
      this.countdowns.after(LOOK_AGAIN_MS, () => void this.updateForNextGoal());
  }
}

let shared: DailyGoalsTracker | undefined;

export const dailyGoalsTrackerInstance = (goals: DailyGoalsManager) =>
  (shared ??= new DailyGoalsTracker(goals));
