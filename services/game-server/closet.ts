/*
 * Sells avatar items for coins. The price and availability come from the avatar configuration,
 * overlaid with the running promotions, and the price that the device sends serves only to notice
 * that it is showing an outdated one. A purchase is noted in a table of paid items and in the
 * player's game data, and either of them keeps a repeated request from being charged.
 */
import { z } from 'zod';
import type { AvatarConfig, AvatarValueEntry } from '../../contracts/avatar-config';
import type { EconomyApi } from '../../contracts/game-server/economy';
import { avatarConfig } from '../../library/avatars/draw/wardrobe';
import { checked, id } from '../plumbing/checks';
import { type Handlers, Refusal } from '../plumbing/framework';
import { type State, table } from '../plumbing/state';
import { currency } from './economy';
import { gameDataOf, playerOf } from './players';
import { eventScreensOf } from './promotions';

/** By player and purchase id. */
const paidItemsOf = table<true>('paid-avatar-items');

const PAID = 1;

interface PromotedCategory {
  category: string;
  items?: Record<string, Partial<AvatarValueEntry>>;
}

/** The item as it is sold now: the configuration's, with the changes of the last promotion for its category. */
function offerOf(state: State, purchaseId: string) {
  const [category = '', valueId = ''] = purchaseId.split(':');
  const { properties }: AvatarConfig = avatarConfig;
  // Items are looked up among the female values only, so an id that is missing there is unknown to
  // the shop.
  const item = properties[category]?.values?.female?.find(value => value.id === valueId);
  // A promotion counts as running unless it is marked with 0, so one without the mark applies as
  // well.
  const promoted = eventScreensOf(state)
    .find({})
    .filter(({ type, active }) => type === 'avatar' && active !== 0)
    .sort((one, other) => one.sort_order - other.sort_order)
    .flatMap(({ data }) => (data.categories ?? []) as PromotedCategory[])
    .findLast(entry => entry.category.toLowerCase() === category);
  // The id must be exactly its two parts. With a third, as in "outfitstyle:kaftan_amber:x", the
  // item would be found all the same but get a key of its own. Fields of the promotion replace the
  // item's, so a price of 15 wins over one of 80.
  return item && purchaseId === `${category}:${valueId}`
    ? { ...item, ...promoted?.items?.[valueId] }
    : undefined;
}

const order = { type: currency, item: z.object({ purchaseId: id }), cost: z.number() };

export const closet = {
  '/purchaseAvatarItem': checked(order, call => {
    const player = playerOf(call);
    const { state, body } = call;
    const { purchaseId } = body.item;
    if (body.type !== 'coins') throw new Refusal(400, { message: 'Avatar items are paid in coins' });
    const offer = offerOf(state, purchaseId);
    // Checked after the promotion is applied, which can therefore also hide an item or put one on
    // sale.
    if (!offer || offer.hidden || offer.availability !== PAID) {
      throw new Refusal(404, { errorCode: 'unknown_item', message: 'That item is not for sale' });
    }
    const key = `${player.playerId} ${purchaseId}`;
    const gameData = gameDataOf(state).get(player.playerId);
    // Whoever asks twice, after a lost reply for one, pays once.
    if (!paidItemsOf(state).has(key) && !gameData?.purchases?.[purchaseId]) {
      const { price = 0 } = offer;
      const { coins: balance } = player;
      // A device still showing 80 during a sale at 15 is refused rather than charged another
      // amount than its reader saw. The balance goes along so that it can correct its display.
      if (body.cost !== price)
        throw new Refusal(409, { errorCode: 'wrong_price', message: 'The price has changed', balance });
      if (balance < price)
        throw new Refusal(402, {
          errorCode: 'insufficient_balance',
          message: 'You need more coins for this item.',
          balance,
        });
      // Both refusals come before this, so a failed purchase leaves coins and records untouched.
      player.coins -= price;
      paidItemsOf(state).set(key, true);
    }
    // Also done for an item paid earlier, which puts it back into game data that has lost it.
    const purchases = { ...gameData?.purchases, [purchaseId]: true as const };
    gameDataOf(state).set(player.playerId, { ...gameData, purchases });
    return { balance: player.coins };
  }),
} satisfies Handlers<EconomyApi>;
