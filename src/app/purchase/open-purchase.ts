import { html } from '../../core/markup';
import { modalManager } from '../../core/ui/dialogs/modal-manager';
import { app } from '../registry';
import { type Offer, purchasePopup, successfulPurchasePopup } from './purchase.template';
import './purchase.css';

export type ProductType = 'hearts' | 'coins';

/** A pack that the phone's store sells now. */
export interface StoreProduct extends Partial<Offer> {
  id: string;
  /** What is in the pack. */
  items: Partial<Offer>[];
}

declare module '../registry' {
  interface Managers {
    store?: {
      purchaseInProgress: boolean;
      build(): Promise<void>;
      getItemsForType(type: ProductType): StoreProduct[] | null;
      /** Resolves with whether the product is the player's now. */
      purchaseItem(id: string): Promise<boolean>;
      /** The page with all packs of a type. */
      showMultiPurchasePopup(type: ProductType, products: StoreProduct[], screen: string): void;
    };
  }
}

async function buy(id: string, offer: Partial<Offer>) {
  const progress = modalManager.open({ title: 'Purchasing...' });
  const isBought = await app.Managers.store?.purchaseItem(id).catch(() => false);
  modalManager.close(progress);
  modalManager.open(
    isBought
      ? { title: 'Purchase Complete', body: successfulPurchasePopup(offer), cancelable: true }
      : { title: 'Purchase Failed', body: html`Please try again`, cancelable: true },
  );
}

/** Offers what the store has of a type: nothing, its only pack, or the page with all of them. */
export function openPurchase(type: ProductType, screen: string) {
  const products = app.Managers.store?.getItemsForType(type) ?? [];
  const [product] = products;
  if (!product) return;
  if (products.length > 1) {
    app.Managers.store?.showMultiPurchasePopup(type, products, screen);
    return;
  }
  const offer = { ...product, ...product.items[0] };
  modalManager.open({
    html: purchasePopup(offer),
    cancelable: true,
    handleClick(event, close) {
      if (!(event.target as Element).closest('.modalcontent-purchase-buy-button')) return;
      close();
      void buy(product.id, offer);
    },
  });
}
