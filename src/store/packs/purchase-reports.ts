import { app } from '../../app/registry';
import { log } from '../../core/log';
import type { StoreProduct } from './products';

const FAILURES = {
  6001: 'missing product key',
  6003: 'missing offer',
  6005: 'already verified',
  6006: 'not approved',
  6007: 'not granted',
} as const;
export type FailureCode = keyof typeof FAILURES;

export function logFailure(errorcode: FailureCode, productId: string | undefined, details: object = {}) {
  const parameters = { errorcode, errormessage: `purchase failure: ${FAILURES[errorcode]}`, productId };
  const data = { productId, ...details };
  log.error(`StoreManager failure params = ${JSON.stringify(parameters)}`);
  log.error(`StoreManager failure paramsData = ${JSON.stringify(data)}`);
  app.Managers.analytics.logEvent('IAP_FAILED', parameters, data);
}

function placeOfPurchase() {
  const room = app.multiplayerManager;
  const multiplayer = Boolean(room?.playing || room?.waiting);
  const screen = app.getInstance().screenClassName;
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
export function logPurchase(productId: string, transactionId: string, grant: Grant | undefined) {
  const productData = grant && {
    price: grant.product.data?.price ?? '',
    currency: grant.product.data?.currency ?? '',
    sale: grant.product.discountLabel ?? '',
    fake: grant.fake,
  };
  if (grant) app.Managers.analytics.logBranchCommerceEvent('PURCHASE', grant.product, transactionId);
  app.Managers.analytics.logEvent(
    'IAP_Purchase',
    {
      productId,
      purchaseAccepted: Boolean(grant),
      player_id: app.user.id,
      amounts: JSON.stringify(grant?.heartsGained ? { hearts: grant.heartsGained } : {}),
      productData: JSON.stringify(productData ?? {}),
      ...placeOfPurchase(),
    },
    { productId, transactionId },
  );
}
