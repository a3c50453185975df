import type { Scope } from '../../core/scope';
import type { GoalState, Moment } from './goal-state';

const TICK_MS = 150;

/** Hours, minutes and seconds: "26:05:09". */
export function formatCountdown(ms: number) {
  const seconds = Math.floor(Math.max(ms, 0) / 1000);
  const parts = [Math.floor(seconds / 3600), Math.floor(seconds / 60) % 60, seconds % 60];
  return parts.map(part => String(part).padStart(2, '0')).join(':');
}

/** Counts down in the element for as long as its owner's scope lasts; `onEnd` runs once. */
export function getCountdownTimer(owner: Scope, element: Element, end: Moment, onEnd: () => void) {
  const left = () => new Date(end).getTime() - Date.now();
  const show = () => {
    const text = formatCountdown(left());
    if (element.textContent !== text) element.textContent = text;
  };
  show();
  const stop = owner.every(TICK_MS, () => {
    show();
    if (left() >= 0) return;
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
