import type { ContentApi, EventScreen, RewardScreen } from '../../contracts/game-server/content';
import type { Handlers } from '../plumbing/framework';
import { table } from '../plumbing/state';
import { playerOf } from './players';

export const eventScreensOf = table<EventScreen>('event-screens');
export const rewardScreensOf = table<RewardScreen>('reward-screens');

/** The carousels' screens. */
export const promotions: Handlers<ContentApi> = {
  '/getEventScreens': call => {
    playerOf(call);
    return eventScreensOf(call.state).find({}, { orderBy: 'sort_order' });
  },
  '/getRewardScreens': call => {
    playerOf(call);
    return rewardScreensOf(call.state).find();
  },
};
