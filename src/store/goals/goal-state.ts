/*
 * Derives what the player may do now from two fields, the goal and the progress on it. Everything
 * else is a getter computed at each read, so time-based answers change with the clock without any
 * event. The fields are set from outside: the manager extends this class and fills them, and the
 * expiry countdown clears the goal.
 */
import type { DailyGoalProgress } from '../../../contracts/game-server/player-data';
import type { DailyGoalData } from '../../../contracts/game-server/rewards';

export type Moment = string | number;

const COMPLETE = 2;
const HOUR_MS = 3_600_000;
const REWARD_NAMES = new Map([['hearts', 'heart']]);

/**
 * Strictly later, so the exact moment hasn't passed yet. A text that is no date gives NaN and
 * never counts as passed.
 */
export const hasDatePassed = (moment: Moment) => Date.now() > new Date(moment).getTime();

/** From the start of this local hour to the next local midnight. */
export function getHoursUntilNextDay(now = new Date()) {
  // Hour 24 rolls over to the next day. Both steps work on copies, as the setters would change the
  // caller's date. At 23:10 the span is 23:00 to 24:00, so 1.
  const midnight = new Date(now).setHours(24, 0, 0, 0);
  return Math.floor((midnight - new Date(now).setMinutes(0, 0, 0)) / HOUR_MS);
}

/** The goal that the player holds, and what follows from it. */
export class GoalState extends EventTarget {
  /**
   * Undefined means that no goal is held. Setting it raises no event, so whoever does so must see
   * to the redraw.
   */
  goalData: DailyGoalData | undefined;
  userProgress: DailyGoalProgress | undefined;

  get uiConfig() {
    return this.goalData?.ui_data ?? {};
  }

  get progress() {
    return this.userProgress?.progress ?? 0;
  }

  get isActive() {
    return this.goalData !== undefined;
  }

  get hasNextGoal() {
    return Boolean(this.goalData?.next_goal_id);
  }

  get isComplete() {
    return this.userProgress?.state === COMPLETE;
  }

  /**
   * Needs an explicit 0; a missing flag doesn't count as unclaimed.
   */
  get isWaitingToClaimReward() {
    return this.isComplete && this.userProgress?.claimed === 0;
  }

  get isGoalLimitedTime() {
    return Boolean(this.goalData?.end_time);
  }

  get isWaitingForNextTask() {
    const time = this.userProgress?.nextTaskAvailableTime;
    return Boolean(time && !hasDatePassed(time));
  }

  /** When the next goal starts, for a goal that is over and has one; the time may have passed. */
  get nextGoalTime() {
    // A limited goal has no successor by time, and an unclaimed reward comes first.
    const leadsOn = this.hasNextGoal && !this.isGoalLimitedTime && !this.isWaitingToClaimReward;
    return (leadsOn && this.userProgress?.nextGoalTime) || undefined;
  }

  /**
   * False both when no next goal is due and when its time has come; nextGoalTime tells the two
   * apart.
   */
  get isWaitingForNextGoal() {
    return this.nextGoalTime !== undefined && !hasDatePassed(this.nextGoalTime);
  }

  /**
   * Without a goal the type is undefined, so the episode is skipped here. The manager overrides
   * this while a goal is still expected.
   */
  get shouldSkipSavingEpisodeProgress() {
    return (
      this.goalData?.type !== 'complete_episodes' ||
      this.isWaitingForNextTask ||
      this.isWaitingForNextGoal ||
      this.isWaitingToClaimReward
    );
  }

  get progressInPercent() {
    // Falls back to 1 to avoid dividing by zero. Rounds down: 2 of 3 gives 66%.
    return `${Math.floor((this.progress * 100) / (this.goalData?.required_amount || 1))}%`;
  }

  /** How long the task after the one being reported is held back. */
  get hoursToHoldBack() {
    const { skip_next_goal_timer, has_daily_limit, required_amount = 0 } = this.goalData ?? {};
    // The episode being reported isn't in the progress yet, hence the 1. A missing daily limit
    // counts as a limit.
    const goesOn =
      skip_next_goal_timer === 1 || (has_daily_limit === 0 && this.progress + 1 < required_amount);
    return goesOn ? 0 : getHoursUntilNextDay();
  }

  getRewardName() {
    const { reward_amount: amount = 0, reward_type: type = '' } = this.goalData ?? {};
    const noun = REWARD_NAMES.get(type);
    // Types without a known noun are shown as they are, with no plural added.
    return `${amount} ${noun ? noun + (amount === 1 ? '' : 's') : type}`;
  }

  updateNounIfSingular(text = '') {
    const amount = this.goalData?.required_amount;
    const filled = text.replaceAll('_required_amount_', String(amount));
    return amount === 1 ? filled.replaceAll('episodes', 'episode') : filled;
  }
}
