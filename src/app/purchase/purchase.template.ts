import { html } from '../../core/markup';

export interface Offer {
  title: string;
  description: string;
  successMessage: string;
  icon: string;
  amount: number;
  price: string;
}

export const purchasePopup = ({ title, description, icon, amount, price }: Partial<Offer>) => html`
  <h2 class="modal-title">${title}</h2>
  <p>${description}</p>
  <p class="purchase__content"><img src="${icon}" alt=""><strong>${amount}</strong></p>
  <button type="button" class="button button--primary button--wide modalcontent-purchase-buy-button">${price}</button>`;

export const successfulPurchasePopup = ({ successMessage, icon, amount }: Partial<Offer>) => html`
  <p>${successMessage}</p>
  <p class="purchase__content"><img src="${icon}" alt=""><strong>+${amount}</strong></p>`;
