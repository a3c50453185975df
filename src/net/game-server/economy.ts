import type { ChoicePayment, ClosetItem, Currency, Receipt } from '../../../contracts/game-server/economy';
import { DEVELOPER_MODE } from '../../config/flags';
import { runtime } from '../../config/runtime';
import { PAYMENT_PATIENCE } from '../../config/timers';
import { askAhead } from '../../core/timing/ask-ahead';
import type { GameServerConnection } from './connection';

/** Balances, prices and payments: the server owns every balance and answers with the new one. */
export function economy(server: GameServerConnection) {
  const { serverOverride } = server.options;

  /** Receipts of the simulated store pass only with a developer's credential. */
  const receiptFields = () => {
    const isSimulated = server.platformName === 'browser' || runtime.ENABLE_FAKE_STORE;
    const adminoverride = DEVELOPER_MODE && isSimulated ? serverOverride : undefined;
    const platform = adminoverride && runtime.ENABLE_FAKE_STORE ? 'browser' : server.platformName;
    return { platform, adminoverride };
  };

  return {
    getIAPItems: (productNames: string[] = [], testimonial?: unknown) =>
      server.post('/getIAPItemsV4', { productNames, testimonial }, { tries: 3 }),
    /** An answer with fields takes the place of an order at the phone's store. */
    checkPurchaseState: (productData: unknown) =>
      server.post('/checkPurchaseState', { productData, platform: server.platformName }),
    /** A refused receipt throws with its status; without an answer the status is 0 and it may be tried again. */
    verifyIAP: (receipt: Receipt) => server.post('/verifyIAPV2', { ...receipt, ...receiptFields() }),
    getBalance: (type: Currency, balance?: number) => server.post('/getBalanceV2', { type, balance }),
    /** For developer builds; nothing elsewhere. */
    async setBalance(type: Currency, balance: number) {
      if (!DEVELOPER_MODE || !serverOverride) return undefined;
      return server.post('/setBalance', { type, balance, adminoverride: serverOverride });
    },
    getChoiceCosts: askAhead(() => server.post('/getChoiceCosts', undefined, { needs: 'login' })),
    getCheerCosts: () => server.post('/getCheerCosts', undefined, { needs: 'login' }),
    /** A refusal's answer holds the balance, when the server sends one. */
    payChoiceCost: (payment: ChoicePayment) =>
      server.post(
        '/payChoiceCost',
        {
          ...payment,
          isDeveloper: DEVELOPER_MODE,
          platform: server.platformName,
        },
        { timeout: PAYMENT_PATIENCE },
      ),
    purchaseAvatarItem: (type: Currency, item: ClosetItem) =>
      server.post('/purchaseAvatarItem', { type, item, cost: item.price }),
  };
}
