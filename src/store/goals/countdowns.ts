import { updateText } from '../../core/elements';
import type { Scope } from '../../core/scope';
import { formatCountdown } from '../../core/timing/time-left';
import { type GoalState, hasDatePassed, type Moment } from './goal-state';

const TICK_MS = 150;

/** Counts down in the element for as long as its owner's scope lasts; `onEnd` runs once. */
export function getCountdownTimer(owner: Scope, element: Element, end: Moment, onEnd: () => void) {
  const show = () => updateText(element, formatCountdown(end));
  show();
  const stop = owner.every(TICK_MS, () => {
    show();
    if (!hasDatePassed(end)) return;
    stop();
    onEnd();
  });
}

/** Counts down to the end of a limited goal and drops it then, unless it was replaced or its reward waits. */
export function getExpirationTimer(owner: Scope, element: Element, goals: GoalState, onEnd: () => void) {
  const end = goals.goalData?.end_time;
  const assignment = goals.userProgress?.id;
  if (!end) return;
  getCountdownTimer(owner, element, end, () => {
    if (goals.userProgress?.id === assignment && !goals.isWaitingToClaimReward) goals.goalData = undefined;
    onEnd();
  });
}
