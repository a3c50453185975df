/*
 * Checks the rules derived from a goal and its progress, along with the expiry countdown and the
 * wording of the time left. The clock is frozen at 23:10 local time, and states are built from a
 * usual goal of three episodes that each case overrides. No server or page is involved.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import type { DailyGoalProgress } from '../../../contracts/game-server/player-data';
import type { DailyGoalData } from '../../../contracts/game-server/rewards';
import { Scope } from '../../core/scope';
import { getTimeRemaining } from '../screen/get-time-remaining';
import { getExpirationTimer } from './countdowns';
import { GoalState, getHoursUntilNextDay } from './goal-state';

const HOUR = 3_600_000;
/**
 * Late in the evening, so that the hours until the next day come to 1 and are easy to tell from 0.
 */
const NOW = new Date(2026, 5, 10, 23, 10).getTime();
const soon = new Date(NOW + HOUR).toISOString();
const claimed = { state: 2, claimed: 1, nextGoalTime: soon };

function goal(data: Partial<DailyGoalData>, progress: DailyGoalProgress) {
  const usual = {
    type: 'complete_episodes',
    required_amount: 3,
    has_daily_limit: 0,
    next_goal_id: 2,
    reward_type: 'hearts',
  };
  // Assigns only the two plain fields; the values under test are getters that follow from them.
  return Object.assign(new GoalState(), {
    goalData: { ...usual, ...data },
    userProgress: { id: 1, state: 1, claimed: 0, ...progress },
  });
}

beforeEach(() => void vi.useFakeTimers({ now: NOW }));
afterEach(() => vi.useRealTimers());

// Each row lists just the values it is about. With three episodes required, progress 1 makes the
// one being reported the second, so nothing is held back; progress 2 makes it the last, so the
// wait is 1 hour. The later rows take the same claimed goal and show that an open reward, an end
// time or a missing successor each rule out waiting for a next goal.
test.each<[Partial<DailyGoalData>, DailyGoalProgress, Partial<GoalState>]>([
  [{}, { progress: 1 }, { hoursToHoldBack: 0, shouldSkipSavingEpisodeProgress: false }],
  [{}, { progress: 2 }, { hoursToHoldBack: 1, progressInPercent: '66%' }],
  [{ has_daily_limit: 1 }, {}, { hoursToHoldBack: 1 }],
  [{ skip_next_goal_timer: 1 }, { progress: 2 }, { hoursToHoldBack: 0 }],
  [{ type: 'comment' }, {}, { shouldSkipSavingEpisodeProgress: true }],
  [
    {},
    { nextTaskAvailableTime: soon },
    { isWaitingForNextTask: true, shouldSkipSavingEpisodeProgress: true },
  ],
  [{}, { nextTaskAvailableTime: NOW - 1 }, { isWaitingForNextTask: false }],
  [{}, { ...claimed, claimed: 0 }, { isWaitingToClaimReward: true, isWaitingForNextGoal: false }],
  [{}, claimed, { isWaitingForNextGoal: true, shouldSkipSavingEpisodeProgress: true }],
  [{ end_time: soon }, claimed, { isWaitingForNextGoal: false }],
  [{ next_goal_id: null }, claimed, { isWaitingForNextGoal: false }],
])('the goal %j at %j', (data, progress, expected) => {
  const state = goal(data, progress);
  for (const [name, value] of Object.entries(expected))
    expect(state[name as keyof GoalState], name).toBe(value);
});

test('hours, and nouns that follow their amounts', () => {
  // Counted from the start of the hour, so 0:30 gives the full 24.
  expect(getHoursUntilNextDay(new Date(2026, 5, 10, 0, 30))).toBe(24);
  const words = (amount: number) => {
    const state = goal({ required_amount: amount, reward_amount: amount }, {});
    return [state.getRewardName(), state.updateNounIfSingular('_required_amount_ episodes')];
  };
  expect([...words(1), ...words(5)]).toEqual(['1 heart', '1 episode', '5 hearts', '5 episodes']);
});

// The timer remembers assignment 1 when it starts. Only if that one is still held at the end, with
// no reward waiting, is the goal dropped.
test.each<[string, DailyGoalProgress, boolean]>([
  ['its goal', { id: 1 }, false],
  ['no goal whose reward waits', { id: 1, state: 2, claimed: 0 }, true],
  ['no later goal', { id: 2 }, true],
])('an expiry drops %s', (_, atTheEnd, staysActive) => {
  const state = goal({ end_time: new Date(NOW + 61_000).toISOString() }, {});
  // A plain object will do, as only its text is looked at.
  const element = {} as Element;
  const onEnd = vi.fn();
  getExpirationTimer(new Scope(), element, state, onEnd);
  expect(element.textContent).toBe('00:01:01');
  state.userProgress = atTheEnd as never;
  // The first tick after the end comes at 61,050 ms. The remaining time would allow many more, so
  // a single call of onEnd shows that the countdown stopped.
  vi.advanceTimersByTime(70_000);
  expect([element.textContent, onEnd.mock.calls.length, state.isActive]).toEqual([
    '00:00:00',
    1,
    staysActive,
  ]);
});

// The 30-second case ends within the minute 23:10. Its pattern fixes the minutes but leaves the
// hour and the separator open, as they depend on the locale.
test.each([
  [49 * HOUR, /^2 days left$/],
  [25 * HOUR, /^1 day left$/],
  [2.2 * HOUR, /^2 hours left$/],
  [HOUR - 1, /^Ending soon$/],
  [30_000, /^Ending at \d\d.10/],
  [0, /^Event ended$/],
])('an event that ends in %d ms', (left, text) => {
  expect(getTimeRemaining(NOW + left)).toMatch(text);
});
