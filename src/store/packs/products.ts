import type { PackChoice } from '../../../contracts/game-server/configuration';
import type { Currency, ProductItem } from '../../../contracts/game-server/economy';
import { DISABLE_COFFEE, DISABLE_HEARTS } from '../../config/flags';
import type { PhoneProduct } from '../../platform/ports/purchases-port';

export const PRODUCT_TYPE = { Coins: 'coins', Hearts: 'hearts' } as const;
export const ACTIVE_PRODUCT_TYPES: readonly Currency[] = [PRODUCT_TYPE.Hearts, PRODUCT_TYPE.Coins];

/** A pack of the catalogue. */
export interface StoreProduct {
  /** In the phone's store. */
  id: string;
  /** Its name in the catalogue. */
  key: string;
  order: number;
  storeType: string;
  title: string;
  description: string;
  image: string;
  /** The balance under which it is offered, or "all". */
  activeView: string;
  priceUSD: number;
  strikeoutMultiplier?: number;
  strikeoutprice: string | null;
  isPremium: boolean;
  discountLabel: string | null;
  /** As the phone's store writes it. */
  price: string;
  /** The phone's store has priced it, so it can be bought. */
  validated: boolean;
  data?: PhoneProduct & { price: string; currency: string };
  items: Pick<ProductItem, 'amount' | 'productType' | 'icon' | 'isPremium'>[];
}

/** What the store page shows of a pack. */
export interface StoreItem
  extends Pick<
    StoreProduct,
    'id' | 'price' | 'strikeoutprice' | 'strikeoutMultiplier' | 'image' | 'isPremium'
  > {
  label: string | null;
  hearts: number;
}

const DROPPED = new Set([
  ...(DISABLE_HEARTS ? ['hearts12', 'hearts72', 'combo8', 'combo9', 'combo11'] : []),
  ...(DISABLE_COFFEE ? ['coffee4', 'coffee24', 'combo9', 'combo10'] : []),
  ...(DISABLE_HEARTS || DISABLE_COFFEE ? [] : ['combo10']),
]);

/** The server's entries as packs in their order; the configured choices win. Entries of one name are one pack. */
export function readProducts(
  entries: readonly ProductItem[],
  choices: readonly PackChoice[],
): StoreProduct[] {
  const products = new Map<string, StoreProduct>();
  for (const entry of entries.toSorted((one, other) => one.sortOrder - other.sortOrder)) {
    const { name, amount, productType, icon, isPremium } = entry;
    if (DROPPED.has(name)) continue;
    const position = choices.findIndex(choice => choice.name === name);
    const choice = choices[position];
    products.set(name, {
      id: entry.storeId,
      key: name,
      order: choice ? position + 1 : entry.sortOrder,
      storeType: entry.storeType,
      title: entry.title,
      description: entry.description,
      image: icon,
      activeView: choice?.activeView ?? entry.activeView,
      priceUSD: entry.price,
      strikeoutMultiplier: entry.strikeoutPriceMultiplier,
      strikeoutprice: null,
      isPremium: choice?.premium ?? isPremium === 1,
      discountLabel: choice?.label ?? null,
      price: '$0.00',
      validated: false,
      items: [...(products.get(name)?.items ?? []), { amount, productType, icon, isPremium }],
    });
  }
  return [...products.values()].sort((one, other) => one.order - other.order);
}

export const isListedUnder = ({ activeView }: StoreProduct, type: Currency) =>
  activeView === type || (activeView === 'all' && ACTIVE_PRODUCT_TYPES.includes(type));

/** Fails for a pack that holds anything but hearts. */
export function toStoreItem(product: StoreProduct): StoreItem {
  let hearts = 0;
  for (const { amount, productType } of product.items) {
    if (!Number.isInteger(amount) || amount <= 0) throw new Error('Bad product amount');
    if (productType !== PRODUCT_TYPE.Hearts) throw new Error('Bad product type');
    hearts += amount;
  }
  const { id, price, strikeoutprice, strikeoutMultiplier, image, isPremium, discountLabel: label } = product;
  return { id, price, strikeoutprice, strikeoutMultiplier, image, isPremium, label, hearts };
}

export const getStrikeoutPrice = (price: number, multiplier: number, currency: string) =>
  (price * multiplier).toLocaleString(navigator.language, {
    style: 'currency',
    currency,
    minimumFractionDigits: 2,
    maximumFractionDigits: 2,
  });
