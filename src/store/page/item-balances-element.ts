/*
 * Shows the heart balance in the store's header. Connecting takes the known balance and subscribes
 * to updates on the window; both go through the hearts attribute, whose change rewrites the count.
 */
import { app } from '../../app/registry';
import { PATH_TO_ASSETS } from '../../config/environments';
import { html } from '../../core/markup';
import { Scope } from '../../core/scope';
import { formatForTenThousand } from '../../core/text/formats';
import { defineElement, HostElement } from '../../core/ui/host-element';
import { reflectAttributes, shadowContent } from './shadow-content';

/** The player's hearts, kept up to date while the element is on the page. */
export class ItemBalancesElement extends HostElement {
  static readonly observedAttributes = ['hearts'];

  /**
   * Declared without creating a field, since an own field would hide the accessor that
   * reflectAttributes puts on the prototype.
   */
  declare hearts: number | string | null;
  private connection = new Scope();
  private readonly find = shadowContent(
    this,
    html`
      <span class="balance">
        <img src="${PATH_TO_ASSETS}img/ui/icon-heart.svg" alt="Your hearts:">
        <span class="count">…</span>
        <span class="add" aria-hidden="true">+</span>
      </span>`,
  );

  hideAddIcon() {
    this.find('add').hidden = true;
  }

  connectedCallback() {
    // While the balance is unknown, the count keeps its '…'.
    if (app.hearts.isKnown) this.hearts = app.hearts.balance;
    // The previous scope ended with the last disconnection, so an element that is put back needs a
    // new one.
    this.connection = new Scope();
    this.connection.listen(window, 'item_balance_updated', ({ detail }: CustomEvent) => {
      if (detail.item === 'hearts') this.hearts = detail.value;
    });
  }

  disconnectedCallback() {
    this.connection.end();
  }

  attributeChangedCallback() {
    this.find('count').textContent = formatForTenThousand(Number(this.hearts));
  }
}

reflectAttributes(ItemBalancesElement.prototype, ItemBalancesElement.observedAttributes);
defineElement('norvan-itembalances', ItemBalancesElement);
