/*
 * Defines the fixed chain of goals and turns a goal's number into the full record that the app
 * shows. The texts and rules come from the chain, while the level, the required amount and the
 * next goal are worked out from the number. The _required_amount_ marks in the texts are passed on
 * unfilled.
 */
import type { DailyGoalData } from '../../../contracts/game-server/rewards';

/** One episode, followed at once by two, followed the next day by three at one a day. */
const CHAIN = [
  {
    title: 'Turn the first page',
    description: 'Finish _required_amount_ episodes of any story.',
    message: 'Your next goal starts <b>right after</b> this one.',
    rules: { reward_amount: 20, has_daily_limit: 0, skip_next_goal_timer: 1, is_sequential: 0 },
  },
  {
    title: 'Just two more',
    description: 'Finish _required_amount_ more episodes.',
    message: 'Collect this reward, and a new streak starts <b>tomorrow</b>.',
    rules: { reward_amount: 40, has_daily_limit: 0, skip_next_goal_timer: 0, is_sequential: 0 },
  },
  {
    title: 'Three-day streak',
    description: 'Finish an episode on _required_amount_ different days.',
    message: 'Only <b>one episode a day</b> counts.',
    rules: { reward_amount: 100, has_daily_limit: 1, skip_next_goal_timer: 0, is_sequential: 1 },
  },
] as const;

/** Goals are numbered from 1. */
export function goalOf(id: number, address: string): DailyGoalData {
  // The number must be from 1 to 3; for any other there is no entry, and the destructuring throws.
  const { title, description, message, rules } = CHAIN[id - 1]!;
  // Goal 2 requires 2 episodes and names 3 as next; goal 3 requires 3 and has null as next, which
  // ends the chain.
  return {
    id,
    type: 'complete_episodes',
    level: id,
    required_amount: id,
    reward_type: 'hearts',
    next_goal_id: id < CHAIN.length ? id + 1 : null,
    ...rules,
    ui_data: {
      title,
      modal_description: description,
      modal_message: message,
      modal_button: 'Let’s read',
      modal_tag: 'Daily goal',
      modal_tag_complete: 'Complete',
      modal_tag_expiration: 'Ends in',
      reward_image: `${address}/assets/prod/icons/ui/goal_reward.svg`,
      reward_modal_title: 'Goal complete!',
      reward_modal_goal_name: 'You finished _required_amount_ episodes',
      reward_modal_button: 'Claim reward',
    },
  };
}
