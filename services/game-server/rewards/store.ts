/*
 * Lists the heart packs with the texts and pictures around them, and turns a purchase into hearts.
 * A purchase is judged by the order that the phone store holds under its token, not by the product
 * that the device names; test purchases are the exception and need the override. The grants table
 * remembers who received each token, which makes a repeated request harmless and stops a second
 * player from using it.
 */
import { z } from 'zod';
import type { EconomyApi, StoreCatalogue } from '../../../contracts/game-server/economy';
import { PACKS, packOf } from '../../phone-store/packs';
import { ordersOf } from '../../phone-store/phone-store';
import { checked, text } from '../../plumbing/checks';
import { type Handlers, Refusal } from '../../plumbing/framework';
import { table } from '../../plumbing/state';
import { checkOverride } from '../developer';
import { playerOf } from '../players';

/** Who was granted each purchase token. */
const grantsOf = table<string>('granted-receipts');

const READER = {
  title: '“I said the brave thing, and it changed the ending.”',
  description: 'Priya, reader',
};
const CREATOR = { title: '“Your hearts paid for my second season.”', description: 'Juniper, creator' };

/**
 * Any testimonial value other than 'creator', including none, shows the reader's quotation.
 */
function sections(pictures: string, testimonial: unknown): StoreCatalogue['moduleConfigs'] {
  const isCreator = testimonial === 'creator';
  return {
    intro: {
      type: 'intro',
      templateName: 'introTemplate',
      title: 'Follow your heart',
      description: 'Hearts unlock the boldest answers, and support the people who write them.',
      image: `${pictures}/store_banner.jpg`,
    },
    heartsHeader: {
      type: 'iapHeader',
      templateName: 'heartsHeaderTemplate',
      title: 'Heart packs',
      description: 'The bigger the pack, the more you save.',
      image: `${pictures}/icon_large_heart.png`,
    },
    invite: {
      type: 'module',
      name: 'invite',
      title: 'Invite a friend',
      description: 'You both get a gift when they join.',
      label: `Earn 1 <img src="${pictures}/icon_large_heart.png" alt="heart">`,
      button: 'Invite',
      image: `${pictures}/module_invite.jpg`,
    },
    testimonial: {
      type: 'testimonial',
      templateName: 'testimonialTemplate',
      ...(isCreator ? CREATOR : READER),
      image: `${pictures}/${isCreator ? 'creator' : 'reader'}.jpg`,
    },
    merch: {
      type: 'module',
      name: 'merch',
      title: 'Wear the story',
      description: 'Shirts, mugs and prints from the books you love.',
      button: 'Shop',
      image: `${pictures}/module_merch.jpg`,
    },
  };
}

/**
 * The purchase data is left unchecked here, so that data of the wrong shape reaches the handler
 * and is refused there with the store's own error code.
 */
const receipt = {
  purchaseData: z.unknown(),
  adminoverride: text().optional(),
};
const purchase = z.object({ purchaseToken: text(), productId: text(), type: text().optional() });

export const store = {
  '/getIAPItemsV4': checked({ productNames: z.array(text()), testimonial: z.unknown().optional() }, call => {
    playerOf(call);
    const { productNames, testimonial } = call.body;
    const pictures = `${call.address}/assets/prod/icons/iap`;
    // The multiplier is taken out of the pack and sent under another name. Places are numbered
    // before the filter, so a pack asked for alone keeps its place: the third pack still has
    // sortOrder 3.
    const products = PACKS.map(({ multiplier, ...pack }, index) => ({
      ...pack,
      sortOrder: index + 1,
      storeType: 'consumable' as const,
      description: 'For bold answers and loud cheers.',
      icon: `${pictures}/${pack.name}.svg`,
      activeView: 'hearts',
      strikeoutPriceMultiplier: multiplier,
      isPremium: 0 as const,
      productType: 'hearts',
    }));
    // An empty list of names asks for all packs.
    return {
      moduleConfigs: sections(pictures, testimonial),
      productItems: products.filter(({ name }) => !productNames.length || productNames.includes(name)),
    };
  }),

  '/checkPurchaseState': call => {
    playerOf(call);
    return {};
  },

  '/verifyIAPV2': checked(receipt, call => {
    const { state, body } = call;
    const player = playerOf(call);
    // Data of the wrong shape does not throw here; it leaves productId and type undefined, so it
    // cannot pass as a test purchase.
    const { purchaseToken = '', productId, type } = purchase.safeParse(body.purchaseData).data ?? {};
    const isTest = type === 'browser-store';
    // Must come before the pack is looked up, because from here on a test purchase is believed
    // about its productId.
    if (isTest) checkOverride(body.adminoverride ?? '');
    const pack = packOf(isTest ? productId : ordersOf(state).get(purchaseToken)?.productId);
    const owner = grantsOf(state).get(purchaseToken);
    if (!pack || (owner && owner !== player.playerId)) {
      throw new Refusal(400, { errorCode: 'invalid_receipt', message: 'The store knows no such purchase' });
    }
    // The same player sending the token again gets 0 hearts and the current balance, not an error,
    // so a device can retry after a lost answer.
    const heartsGained = owner ? 0 : pack.amount;
    player.hearts += heartsGained;
    // Bought hearts are also counted apart from the balance, which mixes them with gifts and
    // rewards.
    player.boughtHearts = (player.boughtHearts ?? 0) + heartsGained;
    grantsOf(state).set(purchaseToken, player.playerId);
    return { hearts: player.hearts, heartsGained };
  }),
} satisfies Handlers<EconomyApi>;
