import type { BookId, EpisodeId, EpisodeNumber } from '../story-content';

export type Currency = 'hearts' | 'coins';

export interface Balance {
  balance: number;
}

/** A refused payment. "insufficient_balance": the balance doesn't cover the cost. */
export interface PaymentRefusal extends Partial<Balance> {
  errorCode?: 'insufficient_balance' | (string & {});
  message?: string;
}

/** Hearts that answers cost. */
export interface ChoiceCosts {
  default: number;
  bonus: number;
  /** By an answer's cost level. */
  overrideCosts: Record<string, { normal: number; bonus: number }>;
}

export interface CheerCost {
  id: string | number;
  hearts: number;
}

export interface ChoicePayment {
  type: Currency;
  /** -1 for an answer without a cost level. */
  level: number;
  bonus: boolean;
  storyId: BookId;
  /** With which the story was opened. */
  storyUid: EpisodeId | EpisodeNumber;
  episodeUid: EpisodeId;
  /** The branch that holds the answer. */
  nodeId: string;
  answerId: number;
  revision: number;
  trait: string;
  traitKeyCount: number;
}

/** The kinds of product in a phone's store; the app buys and finishes all of them alike. */
export type IAP_TYPE =
  'consumable' | 'non consumable' | 'free subscription' | 'paid subscription' | 'non renewing subscription';

/** A product of the store, as the server lists it. */
export interface ProductItem {
  name: string;
  storeId: string;
  sortOrder: number;
  storeType: IAP_TYPE;
  title: string;
  description: string;
  icon: string;
  activeView: string;
  /** US dollars. */
  price: number;
  strikeoutPriceMultiplier?: number;
  isPremium: 0 | 1;
  amount: number;
  productType: string;
}

export interface StoreCatalogue {
  /** Settings of the store page's sections by their names. */
  moduleConfigs: Record<string, { templateName?: string; [setting: string]: unknown }>;
  productItems: ProductItem[];
}

export interface Receipt {
  purchaseData: unknown;
  [field: string]: unknown;
}

/** An item of the closet. */
export interface ClosetItem {
  /** The property's name, ":" and the value's id. */
  purchaseId: string;
  price: number;
  [field: string]: unknown;
}

export interface EconomyApi {
  '/getIAPItemsV4': { request: { productNames: string[]; testimonial?: unknown }; answer: StoreCatalogue };
  /** Empty, or a purchase record that takes the place of an order at the phone's store. */
  '/checkPurchaseState': {
    request: { productData: unknown; platform: string };
    answer: Record<string, unknown>;
  };
  '/verifyIAPV2': {
    request: Receipt & { platform: string; adminoverride?: string };
    answer: { hearts: number; heartsGained: number };
  };
  '/getBalanceV2': { request: { type: Currency; balance?: number }; answer: Balance };
  '/setBalance': { request: { type: Currency; balance: number; adminoverride: string }; answer: Balance };
  '/getChoiceCosts': { request: undefined; answer: ChoiceCosts };
  '/getCheerCosts': { request: undefined; answer: CheerCost[] };
  '/payChoiceCost': { request: ChoicePayment & { isDeveloper: boolean; platform: string }; answer: Balance };
  '/purchaseAvatarItem': { request: { type: Currency; item: ClosetItem; cost: number }; answer: Balance };
}
