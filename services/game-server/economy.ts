/*
 * Tells a player's balance and the price lists, and takes hearts for story answers. A payment
 * leaves a mark under the key from answerKey, the same one the decision history looks up to fill
 * in has_paid, so both sides must build it alike.
 */
import { z } from 'zod';
import type { EconomyApi } from '../../contracts/game-server/economy';
import { checked, count, id, text } from '../plumbing/checks';
import { type Handlers, Refusal } from '../plumbing/framework';
import { CHOICE_COSTS, priceOf } from './answer-prices';
import { CHEER_COSTS } from './cheers';
import { answerKey, paidAnswersOf } from './decisions';
import { playerOf } from './players';

export const currency = z.enum(['hearts', 'coins']);

const payment = {
  type: currency,
  episodeUid: id,
  nodeId: text(),
  answerId: count,
  revision: z.number().nullish(),
};

export const economy = {
  '/getBalanceV2': checked({ type: currency }, call => {
    const { hearts, coins } = playerOf(call);
    return { balance: call.body.type === 'coins' ? coins : hearts };
  }),

  '/getChoiceCosts': call => {
    playerOf(call);
    return CHOICE_COSTS;
  },

  '/getCheerCosts': call => {
    playerOf(call);
    return CHEER_COSTS;
  },

  '/payChoiceCost': checked(payment, call => {
    const player = playerOf(call);
    const { type, episodeUid, nodeId, answerId } = call.body;
    if (type !== 'hearts') throw new Refusal(400, { message: 'Answers are paid in hearts' });
    const paid = paidAnswersOf(call.state);
    const answer = `${player.playerId} ${answerKey(episodeUid, nodeId, answerId)}`;
    // Whoever asks twice, after a lost reply for one, pays once.
    if (!paid.has(answer)) {
      // The request carries no price; it is worked out here from the state and the answer named.
      const price = priceOf(call.state, call.body);
      // With 5 hearts and a price of 7 nothing is taken and the refusal tells the 5; with exactly
      // 7 the balance ends at 0.
      if (player.hearts < price) {
        throw new Refusal(402, {
          errorCode: 'insufficient_balance',
          message: 'You need more hearts for this answer.',
          balance: player.hearts,
        });
      }
      player.hearts -= price;
      // A free answer leaves no mark, so the history does not show it as paid.
      if (price > 0) paid.set(answer, true);
    }
    return { balance: player.hearts };
  }),
} satisfies Handlers<EconomyApi>;
