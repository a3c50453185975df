import type { ContentApi, EventScreen, RewardScreen } from '../../contracts/game-server/content';
import type { DailyGoalProgress } from '../../contracts/game-server/player-data';
import type { DailyGoalData, RewardsApi } from '../../contracts/game-server/rewards';
import type { Handlers } from '../plumbing/framework';
import { table } from '../plumbing/state';
import { playerOf } from './players';

export const eventScreensOf = table<EventScreen>('event-screens');
export const rewardScreensOf = table<RewardScreen>('reward-screens');
const goalsOf = table<DailyGoalProgress>('daily-goals');

const FIRST_GOAL: DailyGoalData = {
  id: 1,
  type: 'complete_episodes',
  level: 1,
  required_amount: 1,
  reward_type: 'hearts',
  reward_amount: 20,
  next_goal_id: null,
  has_daily_limit: 1,
  skip_next_goal_timer: 0,
  is_sequential: 0,
  ui_data: {
    title: 'Finish _required_amount_ episode today',
    modal_description: 'Read one episode to its end and collect your hearts.',
    modal_message: 'A new goal waits for you every day.',
    modal_button: 'Start reading',
    modal_tag: 'Daily goal',
    modal_tag_complete: 'Complete',
    modal_tag_expiration: 'Ends in',
    reward_image: '',
    reward_modal_title: 'Goal complete!',
    reward_modal_goal_name: 'Daily goal',
    reward_modal_button: 'Collect',
  },
};

/** The carousels' screens and the goal of the day. */
export const promotions: Handlers<ContentApi & RewardsApi> = {
  '/getEventScreens': call => {
    playerOf(call);
    return eventScreensOf(call.state).find({}, { orderBy: 'sort_order' });
  },
  '/getRewardScreens': call => {
    playerOf(call);
    return rewardScreensOf(call.state).find();
  },

  '/getDailyGoals': call => {
    const { playerId } = playerOf(call);
    const goals = goalsOf(call.state);
    const current = goals.get(playerId);
    const userProgress = current ?? {
      id: call.state.nextId('daily goal'),
      progress: 0,
      state: 1,
      claimed: 0,
    };
    goals.set(playerId, userProgress);
    return { goalData: FIRST_GOAL, userProgress, isNewGoal: !current };
  },
};
