import type { RewardScreen } from '../../../contracts/game-server/content';

declare module '../../app/registry' {
  interface App {
    rewardsCarousel: RewardsCarousel;
  }
}

/** Keeps the reward screens that the server offers, in their order. */
export class RewardsCarousel {
  rewardScreens: RewardScreen[] = [];

  setRewardScreens(screens?: readonly RewardScreen[] | null) {
    this.rewardScreens = (screens ?? []).toSorted(
      (one, other) => one.sort_new - other.sort_new || one.sort_order - other.sort_order,
    );
  }
}
