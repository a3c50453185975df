export type StorePlatform = 'android-playstore' | 'ios-appstore' | 'test';
export type TransactionState = 'initiated' | 'pending' | 'approved' | 'cancelled' | 'finished';

/** The port's own error codes; the phone's store passes its codes through beside them. */
export const PURCHASE_ERROR = {
  PURCHASE: 6777003,
  PAYMENT_CANCELLED: 6777006,
  /** Android: the store is still busy consuming an earlier purchase, and the order goes on. */
  STILL_CONSUMING: 6777010,
} as const;

export interface PurchaseError {
  code?: number;
  message?: string;
}

export interface PhoneOffer {
  productId: string;
  pricingPhases: { price: string; currency: string }[];
}

export interface PhoneProduct {
  id: string;
  offers: PhoneOffer[];
}

export interface PhoneTransaction {
  transactionId: string;
  products: { id: string }[];
  state: TransactionState;
  /** Hands the receipt to the validator; "verified" follows when it accepts. */
  verify(): void;
  /** Consumes the purchase: the store forgets it and sells the product again. */
  finish(): void;
}

export interface NativeTransaction {
  id: string;
  type: 'android-playstore' | 'ios-appstore' | 'browser-store' | (string & {});
  /** Android: the purchase as JSON text. */
  receipt?: string;
  appStoreReceipt?: string;
  transactionReceipt?: string;
  [field: string]: unknown;
}

export interface PhoneReceipt {
  nativeTransactions?: NativeTransaction[];
  sourceReceipt?: { transactions?: Pick<PhoneTransaction, 'products' | 'state'>[] };
  /** Only on receipts that come from the phone's store. */
  finish?(): void;
}

export interface PurchaseEvents {
  updated: PhoneProduct;
  /** May repeat for one transaction. */
  approved: PhoneTransaction;
  verified: PhoneReceipt;
  error: PurchaseError;
}

export type PurchaseHandler<Name extends keyof PurchaseEvents> = (detail: PurchaseEvents[Name]) => void;

/** The phone's store of in-app purchases. */
export interface PurchasesPort {
  register(products: { id: string; type: string; platform: StorePlatform }[]): void;
  on<Name extends keyof PurchaseEvents>(event: Name, handler: PurchaseHandler<Name>): void;
  off<Name extends keyof PurchaseEvents>(event: Name, handler: PurchaseHandler<Name>): void;
  validator?: (receipt: PhoneReceipt, answer: (result: { ok: boolean; data: PhoneReceipt }) => void) => void;
  /** Prices the registered products, and reports every unfinished transaction as approved again. */
  initialize(platform: StorePlatform): Promise<void>;
  /** In milliseconds; a refresh that comes sooner is skipped. */
  minTimeBetweenUpdates: number;
  /** Prices the registered products again. */
  update(): Promise<void>;
  get(id: string, platform: StorePlatform): PhoneProduct | undefined;
  /** Shows the payment sheet. Every error but a cancelled payment is also raised as "error". */
  order(offer: PhoneOffer): Promise<PurchaseError | undefined>;
  /** Accepted by the validator and not finished. */
  readonly verifiedReceipts: readonly PhoneReceipt[];
}
