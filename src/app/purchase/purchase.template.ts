/*
 * Builds the markup for the offer of a pack and for the list of what was bought; the dialogs put
 * both into modals.
 */
import { html } from '../../core/markup';

export interface Offer {
  type: string;
  title: string;
  description: string;
  icon: string;
  amount: number;
  price: string;
}

/**
 * `offerProduct` finds the buy button by its class `modalcontent-purchase-buy-button`, so a rename
 * here must be made there too.
 */
export const purchasePopup = ({ type, title, description, icon, amount, price }: Offer) => html`
  <h2 class="modal-title">${title}</h2>
  <p class="modal-message">${description}</p>
  <p class="purchase__content">
    <img class="modalcontent-purchase-${type}-image" src="${icon}" alt=""><strong>${amount}</strong>
  </p>
  <button type="button" class="button button--primary button--wide modalcontent-purchase-buy-button">${price}</button>`;

export const successfulPurchasePopup = (items: readonly Pick<Offer, 'icon' | 'amount'>[]) => html`
  <div class="purchase__items">${items.map(
    ({ icon, amount }) =>
      html`<p class="purchase__content"><img src="${icon}" alt=""><strong>+${amount}</strong></p>`,
  )}</div>`;
