import type { ChoiceCosts, EconomyApi } from '../../contracts/game-server/economy';
import { type Handlers, Refusal } from '../framework';
import { answerKey, paidAnswersOf } from './decisions';
import { playerOf } from './players';

const CHOICE_COSTS: ChoiceCosts = {
  default: 12,
  bonus: 18,
  overrideCosts: {
    1: { normal: 8, bonus: 12 },
    2: { normal: 15, bonus: 22 },
    3: { normal: 25, bonus: 35 },
  },
};

function priceOf(level: number, isBonus: boolean) {
  const tier = CHOICE_COSTS.overrideCosts[level];
  if (tier) return isBonus ? tier.bonus : tier.normal;
  return isBonus ? CHOICE_COSTS.bonus : CHOICE_COSTS.default;
}

export const economy: Handlers<EconomyApi> = {
  '/getBalanceV2': call => {
    const { hearts, coins } = playerOf(call);
    return { balance: call.body.type === 'coins' ? coins : hearts };
  },

  '/getChoiceCosts': call => {
    playerOf(call);
    return CHOICE_COSTS;
  },

  '/payChoiceCost': call => {
    const player = playerOf(call);
    const { type, level, bonus, episodeUid, nodeId, answerId } = call.body;
    if (type !== 'hearts') throw new Refusal(400, { message: 'Answers are paid in hearts' });
    const paid = paidAnswersOf(call.state, player.playerId);
    const answer = answerKey(episodeUid, nodeId, answerId);
    // Whoever asks twice, after a lost reply for one, pays once.
    if (!paid.includes(answer)) {
      const price = priceOf(level, bonus);
      if (player.hearts < price) {
        throw new Refusal(402, {
          errorCode: 'insufficient_balance',
          message: 'You need more hearts for this answer.',
          balance: player.hearts,
        });
      }
      player.hearts -= price;
      paid.push(answer);
    }
    return { balance: player.hearts };
  },
};
