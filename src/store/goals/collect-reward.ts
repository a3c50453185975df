import { universalRewardModal } from '../../story/reward-dialog/universal-reward-modal';
import type { DailyGoalsManager } from './daily-goals-manager';

/** Celebrates the finished goal; the celebration's button claims the reward. */
export async function collectReward(goals: DailyGoalsManager) {
  if (goals.isClaiming || universalRewardModal.isOpen) return;
  void goals.checkForWiggle();
  await universalRewardModal.open(goals.getDailyGoalsDataForRewardModal(), () => goals.claimReward());
}
