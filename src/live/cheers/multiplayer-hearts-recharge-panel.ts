/*
 * Offers the store's heart packs in a sheet and starts the purchase of the one that is tapped. The
 * packs are read from the store and their tiles rebuilt at each opening, so the sheet shows what
 * the store offers then. Showing, hiding and the balance are left to the room sheet.
 */
import { buyProduct } from '../../app/purchase/purchase-dialogs';
import { app } from '../../app/registry';
import { PATH_TO_ASSETS } from '../../config/environments';
import { createElement, html } from '../../core/markup';
import type { Scope } from '../../core/scope';
import { partsOf } from '../../core/ui/parts';
import { panelCloseButton } from '../../multiplayer/widgets/sliding-panel';
import { heartIcon } from './heart-icon';
import { RoomSheet } from './room-sheet';

type Pack = NonNullable<ReturnType<typeof app.Managers.store.getItemsForType>>[number];

const template = () => html`
  <section class="mp-hearts-recharge-panel" role="dialog" aria-label="Get More Hearts">
    <p class="room-sheet-balance">${heartIcon(20)}<span class="room-sheet-hearts"></span></p>
    ${panelCloseButton('mp-hearts-recharge-panel-close-button')}
    <h2 class="room-sheet-title">Get More Hearts</h2>
    <div class="mp-hearts-packs"></div>
  </section>`;

function packTile({ id, items, price, discountLabel }: Pack) {
  // A pack without items of the type counts as 0, which hides that amount. With 50 hearts and 70
  // coins both amounts show and the tile becomes double; with hearts alone it stays single.
  const amountOf = (type: string) => items.find(({ productType }) => productType === type)?.amount ?? 0;
  const [hearts, coins] = [amountOf('hearts'), amountOf('coins')];
  const tile = createElement(html`
    <button type="button" class="mp-hearts-pack ${hearts > 0 && coins > 0 && 'double'}">
      ${discountLabel && html`<span class="mp-hearts-pack-label">${discountLabel}</span>`}
      ${hearts > 0 && html`<b>${hearts} ${heartIcon(26)}</b>`}
      ${coins > 0 && html`<b>${coins} <img src="${PATH_TO_ASSETS}img/ui/icon-coin.svg" alt="coins" width="26" height="26"></b>`}
      <span class="mp-hearts-pack-price">${price}</span>
    </button>`);
  // The items go along with the id, so that the purchase dialog can name each amount.
  tile.onclick = () => buyProduct(id, ...items);
  return tile;
}

/** The store's heart packs, for a player who runs short inside a session. */
export class MultiplayerHeartsRechargePanel {
  private readonly sheet: RoomSheet;

  constructor(scope: Scope, screen: HTMLElement, onDismiss: () => void) {
    this.sheet = new RoomSheet(scope, screen, template(), onDismiss);
  }

  open() {
    // When the store has no list for hearts, the sheet opens without tiles.
    const packs = app.Managers.store.getItemsForType('hearts') ?? [];
    partsOf(this.sheet.el)('mp-hearts-packs').replaceChildren(...packs.map(packTile));
    this.sheet.open();
  }

  close() {
    this.sheet.close();
  }
}
