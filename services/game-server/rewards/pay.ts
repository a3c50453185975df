import type { RewardItem } from '../../../contracts/game-server/rewards';
import type { Player } from '../players';

/** Credits hearts and coins. Clothing becomes the player's through the data that their device uploads. */
export function pay(player: Player, rewards: readonly RewardItem[]) {
  for (const { type, amount } of rewards) if (type === 'hearts' || type === 'coins') player[type] += amount;
}
