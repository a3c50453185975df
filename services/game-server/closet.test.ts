/*
 * Checks that the shop goes by its own prices and takes the money for an item once, with one
 * player's balance followed from 50 coins down to 15.
 */
import { expect, it, onTestFinished } from 'vitest';
import { regulars } from '../community/people';
import { startServices } from '../plumbing/start';
import { playersOf } from './players';
import { eventScreensOf } from './promotions';

const KAFTAN = 'outfitstyle:kaftan_amber';
/**
 * The category is written with capitals here but in lower case in the purchase id, so the sale
 * only works if the two are matched regardless of case.
 */
const SALE = { categories: [{ category: 'OutfitStyle', items: { kaftan_amber: { price: 15 } } }] };

it('sells items at its own prices, each once', async () => {
  const services = await startServices({ state: 'memory', community: true });
  onTestFinished(() => services.stop());
  const { state, community } = services;
  const { amara } = regulars;
  state.transaction(() => {
    playersOf(state).get(amara.playerId)!.coins = 50;
  });
  // A refusal is thrown when the handler is called directly. Its body is returned instead, so that
  // sales and refusals can be compared alike.
  const buy = (purchaseId: string, cost: number) => {
    try {
      return community!
        .as(amara)
        .game('/purchaseAvatarItem', { type: 'coins', item: { purchaseId, price: cost }, cost });
    } catch (refusal) {
      return (refusal as { body: unknown }).body;
    }
  };
  // The order matters, as the balance carries over. The four refusals leave 50, the glasses bring
  // it to 30, and buying them again still gives 30.
  const cases = [
    ['outfitstyle:nothing', 1, { errorCode: 'unknown_item' }],
    ['headwearstyle:flower_white', 20, { errorCode: 'unknown_item' }],
    [KAFTAN, 1, { errorCode: 'wrong_price' }],
    [KAFTAN, 80, { errorCode: 'insufficient_balance', balance: 50 }],
    ['glassesstyle:shades_black', 20, { balance: 30 }],
    ['glassesstyle:shades_black', 20, { balance: 30 }],
  ] as const;
  for (const [purchaseId, cost, answer] of cases)
    expect(buy(purchaseId, cost), purchaseId).toMatchObject(answer);

  state.transaction(() =>
    eventScreensOf(state).set('sale', {
      identifier: 'sale',
      type: 'avatar',
      sort_order: 99,
      template: '',
      data: SALE,
    }),
  );
  // The sale lowers the price to 15, which the remaining 30 coins cover: 30 - 15 = 15.
  expect(buy(KAFTAN, 15)).toEqual({ balance: 15 });

  // A phone that missed the answer doesn't know what it owns.
  const { game } = community!.as(amara);
  // Uploads an empty list, as such a phone would. The paid item must still be there when the game
  // data is read.
  game('/updateUserPurchases', { purchases: {} });
  expect(game('/getUserGameData', undefined).gameData?.purchases).toHaveProperty([KAFTAN]);
});
