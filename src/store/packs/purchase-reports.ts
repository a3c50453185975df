/*
 * Turns the outcome of a purchase into log lines and analytics events. logFailure reports why a
 * purchase ended without hearts, and logPurchase reports what a receipt check led to. A refused
 * receipt can cause both: IAP_FAILED if a purchase was waiting for it, and IAP_Purchase with
 * purchaseAccepted false.
 */
import { log } from '../../core/log';
import type { StoreProduct } from './products';
import type { StorePartners } from './store-partners';

const FAILURES = {
  6001: 'missing product key',
  6003: 'missing offer',
  6005: 'already verified',
  6006: 'not approved',
  6007: 'not granted',
} as const;
export type FailureCode = keyof typeof FAILURES;

export function logFailure(
  { analytics }: StorePartners,
  errorcode: FailureCode,
  productId: string | undefined,
  details: object = {},
) {
  // Code 6003 gives "purchase failure: missing offer". The details go only into the second object.
  const parameters = { errorcode, errormessage: `purchase failure: ${FAILURES[errorcode]}`, productId };
  const data = { productId, ...details };
  log.error(`StoreManager failure params = ${JSON.stringify(parameters)}`);
  log.error(`StoreManager failure paramsData = ${JSON.stringify(data)}`);
  analytics.logEvent('IAP_FAILED', parameters, data);
}

/**
 * Outside a room, or in the lobby, the screen's own name is reported. In a room it becomes
 * "leaderboard" or "story": playing with the leaderboard closed gives "story".
 */
function placeOfPurchase({ room, rootView }: StorePartners) {
  const multiplayer = Boolean(room?.playing || room?.waiting);
  const screen = rootView.screenClassName;
  if (!multiplayer || screen === 'lobby') return { multiplayer, screen };
  return { multiplayer, screen: room?.leaderboardOpen ? 'leaderboard' : 'story' };
}

interface Grant {
  product: StoreProduct;
  heartsGained: number;
  /** No store of a phone took the payment. */
  fake: boolean;
}

/** Reports a finished check of a receipt, granted or not. */
export function logPurchase(
  partners: StorePartners,
  productId: string,
  transactionId: string,
  grant: Grant | undefined,
) {
  const { analytics, user } = partners;
  // Stays undefined without a grant and is then sent as an empty object. Missing phone store data
  // leaves price and currency blank.
  const productData = grant && {
    price: grant.product.data?.price ?? '',
    currency: grant.product.data?.currency ?? '',
    sale: grant.product.discountLabel ?? '',
    fake: grant.fake,
  };
  if (grant) analytics.logBranchCommerceEvent('PURCHASE', grant.product, transactionId);
  analytics.logEvent(
    'IAP_Purchase',
    {
      productId,
      purchaseAccepted: Boolean(grant),
      player_id: user.id,
      amounts: JSON.stringify(grant?.heartsGained ? { hearts: grant.heartsGained } : {}),
      productData: JSON.stringify(productData ?? {}),
      ...placeOfPurchase(partners),
    },
    { productId, transactionId },
  );
}
