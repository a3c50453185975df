import type { NativeTransaction, PhoneReceipt } from '../../platform/ports/purchases-port';

/** The transaction of the app's own receipt on iOS, which buys nothing. */
export const APP_RECEIPT = 'appstore.application';

/** What the game server needs to check a transaction; nothing for one that it could not check. */
export function purchaseDataOf(transaction: NativeTransaction): unknown {
  switch (transaction.type) {
    case 'android-playstore':
      try {
        return JSON.parse(transaction.receipt ?? '');
      } catch {
        return undefined;
      }
    case 'ios-appstore':
      return { transactionReceipt: transaction.appStoreReceipt ?? transaction.transactionReceipt };
    case 'browser-store':
      return transaction;
    default:
      return undefined;
  }
}

const randomNumber = () => 1 + Math.floor(Math.random() * (Number.MAX_SAFE_INTEGER - 1));

/** A receipt of the test store; the game server takes it from developers only. */
export const testReceipt = (productId: string, playerId: string): PhoneReceipt => ({
  nativeTransactions: [
    {
      id: `id-${playerId}-${randomNumber()}`,
      type: 'browser-store',
      productId,
      transactionId: `transaction-${playerId}-${randomNumber()}`,
      purchaseToken: `purchaseToken-${playerId}-${randomNumber()}-${randomNumber()}`,
      purchaseTime: Date.now(),
    },
  ],
  sourceReceipt: { transactions: [{ products: [{ id: productId }], state: 'approved' }] },
});
