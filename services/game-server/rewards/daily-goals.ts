/*
 * Leads a player through a chain of goals, one assignment at a time. An assignment starts in state
 * 1, moves to state 2 when enough tasks are counted, and is then claimed for hearts; only after
 * that, and after any wait, does currentGoal create the next. The device reports progress, but the
 * counts, waits and rewards come from the stored assignment and the goal chain. A separate factory
 * builds the reminder route, because that one needs timers.
 */
import { z } from 'zod';
import type { AdminApi, DailyGoalAnswer, RewardsApi } from '../../../contracts/game-server/rewards';
import { checked, count } from '../../plumbing/checks';
import { HOUR } from '../../plumbing/durations';
import { type Call, type Handlers, Refusal } from '../../plumbing/framework';
import { table } from '../../plumbing/state';
import type { Timers } from '../../plumbing/timers';
import { sendPush } from '../../push/send-push';
import { playerOf } from '../players';
import { goalOf } from './goal-chain';

/** One goal of one player. */
type Assignment = {
  id: number;
  playerId: string;
  goalId: number;
  progress: number;
  /**
   * 1 while tasks remain, 2 once the required amount is reached.
   */
  state: 1 | 2;
  claimed: 0 | 1;
  lastTaskCompleteTime: string | null;
  nextTaskAvailableTime: string | null;
  nextGoalTime: string | null;
};

const REMINDER_DELAY_MS = 10_000;
/**
 * The index serves latestOf, which takes the player's assignment with the highest id as the
 * current one.
 */
export const assignmentsOf = table<Assignment>('goal-assignments', { indexes: [['playerId', 'id']] });

const isAhead = ({ state }: Call<unknown>, time: string | null) =>
  time !== null && Date.parse(time) > state.now();

const latestOf = (call: Call<unknown>) =>
  assignmentsOf(call.state).first({ playerId: playerOf(call).playerId }, { orderBy: 'id desc' });

const answerWith = (call: Call<unknown>, userProgress: Assignment, isNewGoal: boolean): DailyGoalAnswer => ({
  goalData: goalOf(userProgress.goalId, call.address),
  userProgress,
  isNewGoal,
});

/** The player's goal; the next one is assigned when the last is claimed and its wait is over. */
function currentGoal(call: Call<unknown>): DailyGoalAnswer {
  const latest = latestOf(call);
  // A player without any assignment starts at goal 1. After the last goal this is null, and the
  // check below then keeps returning that last assignment.
  const goalId = latest ? goalOf(latest.goalId, call.address).next_goal_id : 1;
  if (latest && (!goalId || !latest.claimed || isAhead(call, latest.nextGoalTime))) {
    return answerWith(call, latest, false);
  }
  const assignment: Assignment = {
    id: call.state.nextId('daily goal'),
    playerId: playerOf(call).playerId,
    goalId: goalId ?? 1,
    progress: 0,
    state: 1,
    claimed: 0,
    lastTaskCompleteTime: null,
    nextTaskAvailableTime: null,
    nextGoalTime: null,
  };
  assignmentsOf(call.state).set(assignment.id, assignment);
  return answerWith(call, assignment, true);
}

function ownAssignment(call: Call<{ userDailyGoalsId?: number }>) {
  const { playerId } = playerOf(call);
  const assignment = assignmentsOf(call.state).get(call.body.userDailyGoalsId ?? 0);
  // An unknown id and another player's id get the same answer, as a missing assignment has no
  // playerId to match.
  if (assignment?.playerId !== playerId) throw new Refusal(404, { message: 'The player has no such goal' });
  return assignment;
}

const named = { userDailyGoalsId: count.optional() };

export const dailyGoals = {
  '/getDailyGoals': currentGoal,
  '/getNextDailyGoal': currentGoal,

  '/updateDailyGoalsProgress': checked(
    { ...named, userProgress: count, hoursUntilNextDay: z.number() },
    call => {
      const { state, body } = call;
      const assignment = ownAssignment(call);
      // The reported number only shows whether there is something new; the count itself rises by
      // one. At progress 0 a report of 9 gives 1, a following report of 1 is a repeat, and a
      // report of 2 gives 2.
      const isRepeat = body.userProgress <= assignment.progress;
      if (isRepeat || assignment.state === 2 || isAhead(call, assignment.nextTaskAvailableTime))
        return assignment;

      const goal = goalOf(assignment.goalId, call.address);
      // Only the device knows when the player's day ends; it cannot skip the wait.
      const hours = body.hoursUntilNextDay >= 1 ? Math.min(body.hoursUntilNextDay, 25) : 24;
      // The wait runs from the start of the current hour: at 14:37 with 10 hours left, it ends at
      // 00:00.
      const tomorrow = new Date(new Date(state.now()).setMinutes(0, 0, 0) + hours * HOUR).toISOString();
      assignment.progress++;
      const isComplete = assignment.progress >= goal.required_amount;
      assignment.state = isComplete ? 2 : 1;
      assignment.lastTaskCompleteTime = state.timestamp();
      // At most one of the two waits is set: between the tasks of an unfinished daily goal, or
      // between a finished goal and the next.
      assignment.nextTaskAvailableTime = !isComplete && goal.has_daily_limit ? tomorrow : null;
      assignment.nextGoalTime = isComplete && !goal.skip_next_goal_timer ? tomorrow : null;
      return assignment;
    },
  ),

  '/claimDailyGoalsRewardV2': checked(named, call => {
    const assignment = ownAssignment(call);
    if (assignment.state !== 2) throw new Refusal(409, { message: 'The goal is not complete' });
    if (!assignment.claimed) playerOf(call).hearts += goalOf(assignment.goalId, call.address).reward_amount;
    // This must come before currentGoal, which assigns no new goal while the latest one is
    // unclaimed.
    assignment.claimed = 1;
    // A repeated claim learns of the new goal as the first one did.
    const answer = currentGoal(call);
    return { ...answer, isNewGoal: answer.userProgress?.id !== assignment.id };
  }),
} satisfies Handlers<RewardsApi>;

/** For the developer menu: the callers alone are reminded, and have time to put the app away first. */
export const goalReminder = (timers: Timers) =>
  ({
    '/sendDailyGoalsNotificationToUser': call => {
      const { state } = call;
      const { playerId } = playerOf(call);
      // A player who has no assignment yet, or whose latest is complete, is not reminded.
      const isDue = latestOf(call)?.state === 1;
      const message = { title: 'Your daily goal', body: 'It is still open: finish it to earn hearts.' };
      if (isDue)
        state.afterCommit(() =>
          timers.after(REMINDER_DELAY_MS, () => sendPush(state, playerId, 'daily_goals', message)),
        );
      return { utcDiff: 0, usersReceivingNotifications: isDue ? [playerId] : [] };
    },
  }) satisfies Handlers<AdminApi>;
