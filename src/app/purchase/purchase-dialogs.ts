/*
 * Runs a purchase through a chain of modals. A tap on the buy button in the offer closes that
 * popup and starts the purchase, which shows a progress dialog until the store answers and then a
 * result. Hearts that are granted by another way go straight to the result. Both ways share one
 * remembered dialog id, so a newer result replaces the one before it.
 */
import { CLOUDFRONT_IMAGE_URL } from '../../config/environments';
import { html, type TrustedMarkup } from '../../core/markup';
import { modalManager } from '../../core/ui/dialogs/modal-manager';
import { app } from '../registry';
import { type Offer, purchasePopup, successfulPurchasePopup } from './purchase.template';
import './purchase.css';

const LARGE_HEART = `${CLOUDFRONT_IMAGE_URL}/icons/iap/icon_large_heart.png`;

/**
 * Keeps its value after OK was tapped, so the next result may close a dialog that is already gone.
 */
let resultId: string | undefined;

/** A grant that comes late takes the place of "Purchase Failed". */
function showResult(title: string, body: TrustedMarkup) {
  if (resultId) modalManager.close(resultId);
  resultId = modalManager.open({
    title,
    body: html`${body}<div class="modal-buttons"><button type="button" class="button button--primary">OK</button></div>`,
    cancelable: true,
    containerClassModifiers: 'modalcontent-purchase-complete',
    handleClick: (event, close) => (event.target as Element).closest('button') && close(),
  });
}

export function showHeartsBought(amount: number) {
  showResult('Purchase Complete', successfulPurchasePopup([{ icon: LARGE_HEART, amount }]));
}

/** Buys a pack of these items behind "Purchasing..." and tells the result. Resolves with whether it was granted. */
export async function buyProduct(id: string, ...items: { icon?: string; amount: number }[]) {
  const { store } = app.Managers;
  // A second call during a purchase resolves with false at once and opens no dialog.
  if (store.purchaseInProgress) return false;
  const progress = modalManager.open({
    title: 'Purchasing...',
    body: html`<div class="spinner purchase__spinner"></div>`,
    containerClassModifiers: 'modalcontent-purchase-in-progress',
  });
  // A rejected purchase counts as not granted, so the progress dialog is closed either way.
  const isBought = await store.purchaseItem(id).catch(() => false);
  modalManager.close(progress);
  const bought = items.map(({ icon = LARGE_HEART, amount }) => ({ icon, amount }));
  if (isBought) showResult('Purchase Complete', successfulPurchasePopup(bought));
  else showResult('Purchase Failed', html`Please try again`);
  return isBought;
}

/** The popup of a store that has one pack only. */
export function offerProduct(id: string, offer: Offer, onResult?: (isBought: boolean) => void) {
  modalManager.open({
    html: purchasePopup(offer),
    cancelable: true,
    // Without a tap on the buy button nothing is bought and `onResult` isn't called from here.
    handleClick(event, close) {
      if (!(event.target as Element).closest('.modalcontent-purchase-buy-button')) return;
      close();
      void buyProduct(id, offer).then(onResult);
    },
  });
}
