/*
 * Lets players redeem codes, either the fixed ones or the personal code of another player. A
 * personal code is made on first request and handed out again afterwards. Redeeming first finds
 * the reward, then checks that this player has not claimed the code, and only then records the
 * claim and pays.
 */
import { randomBytes } from 'node:crypto';
import type { RewardItem, RewardsApi } from '../../../contracts/game-server/rewards';
import { checked, text } from '../../plumbing/checks';
import { type Handlers, Refusal } from '../../plumbing/framework';
import { table } from '../../plumbing/state';
import { playerOf } from '../players';
import { pay } from './pay';

/**
 * Keys must be in capitals, because a typed code is capitalised before the look-up.
 */
const CODES = new Map<string, RewardItem[]>([
  ['HEARTS25', [{ type: 'hearts', amount: 25 }]],
  ['COINS200', [{ type: 'coins', amount: 200 }]],
  [
    'LANTERN',
    [
      { type: 'hearts', amount: 10 },
      { type: 'coins', amount: 50 },
      { type: 'clothing', amount: 1, category: 'headwearstyle', itemId: 'flower_white' },
    ],
  ],
]);
/** What a player's own code gives to whoever types it. */
const PERSONAL_REWARD: RewardItem[] = [{ type: 'coins', amount: 25 }];

const personalCodesOf = table<{ code: string; playerId: string }>('personal-codes', {
  indexes: [['playerId']],
});
const redeemedOf = table<true>('redeemed-codes');

export const codes = {
  '/createPromoCode': call => {
    const { playerId } = playerOf(call);
    const personal = personalCodesOf(call.state);
    // Five random bytes make ten hex digits, put in capitals to match what redeeming looks for.
    const code = personal.first({ playerId })?.code ?? randomBytes(5).toString('hex').toUpperCase();
    personal.set(code, { code, playerId });
    return { rewardCode: code };
  },

  '/redeemPromoCode': checked({ code: text() }, call => {
    const player = playerOf(call);
    const code = call.body.code.trim().toUpperCase();
    const owner = personalCodesOf(call.state).get(code)?.playerId;
    // Owners who type their own code fall through to the fixed codes, find nothing there and get
    // the 404.
    const rewards = owner && owner !== player.playerId ? PERSONAL_REWARD : CODES.get(code);
    if (!rewards) throw new Refusal(404, { errorCode: 'invalid_code', message: 'There is no such code' });
    const redeemed = redeemedOf(call.state);
    // The player is part of the key, so each player can claim the same code once.
    const key = `${player.playerId} ${code}`;
    if (redeemed.has(key)) {
      throw new Refusal(409, { errorCode: 'code_already_claimed', message: 'The code was claimed before' });
    }
    redeemed.set(key, true);
    pay(player, rewards);
    return { rewards };
  }),
} satisfies Handlers<RewardsApi>;
