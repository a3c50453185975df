/*
 * Draws the closet's list: a `Menu` with one template and one fill function for each kind of
 * entry. The templates hold only the fixed structure, and the fill functions write names, prices,
 * labels and marks from the entry into it. They can run again on an element already filled, so
 * each has to clear what no longer applies as well as set what does.
 */
import { PAID } from '../../config/enumerations';
import { updateText } from '../../core/elements';
import { html } from '../../core/markup';
import { Menu } from '../../core/ui/components/menu';
import { type CategoryEntry, type ClosetItem, ICON_FOLDER, type ItemEntry } from './closet-entries';

const category = html`<button type="button" class="closet_category"><span class="closet_label"></span><small class="closet_special"></small></button>`;

const item = html`
  <button type="button" class="closet_item">
    <img alt="" loading="lazy" decoding="async" draggable="false">
    <small class="closet_special"></small>
    <span class="closet_price"></span>
  </button>`;

const noItem = html`<button type="button" class="closet_item" aria-label="None"><img alt="" src="${ICON_FOLDER}/none.png"></button>`;

/** A tap refreshes every entry, so only what has changed is written. */
function write(element: HTMLElement, selector: string, text: string | null | undefined) {
  // A missing text becomes an empty one, so that a label from an ended promotion doesn't stay
  // behind.
  updateText(element.querySelector(selector)!, text ?? '');
}

function markWorn(element: HTMLElement, equipped: boolean) {
  // An entry that was never worn leaves here without `aria-current`; one that is taken off gets
  // "false".
  if (element.classList.contains('active') === equipped) return;
  element.classList.toggle('active', equipped);
  element.ariaCurrent = String(equipped);
}

/** Marks one entry as worn, ahead of the list's next update. */
export function moveMark(list: HTMLElement, worn: HTMLElement) {
  // The old mark goes first, because only one entry of a list may be worn; `worn` may itself be
  // the former one.
  for (const former of list.querySelectorAll<HTMLElement>('.active')) markWorn(former, false);
  markWorn(worn, true);
}

function fillCategory(element: HTMLElement, { name, specialLabel }: CategoryEntry) {
  write(element, '.closet_label', name);
  write(element, '.closet_special', specialLabel);
}

function fillItem(element: HTMLElement, entry: ItemEntry) {
  const { owned, previewing, price } = entry;
  // A paid item with a price of 0 still counts as premium and shows "0". At a price of 50 the text
  // is "50", or "Purchased" once owned; an item that isn't premium shows no price.
  const premium = entry.availability === PAID && price >= 0;
  markWorn(element, entry.equipped);
  for (const [name, isOn] of Object.entries({ owned, previewing, premium }))
    element.classList.toggle(name, isOn);
  const icon = element.querySelector('img')!;
  // The picture is set only once, so an element has to stay with the entry it was first filled
  // for.
  if (!icon.hasAttribute('src')) Object.assign(icon, { src: entry.image, alt: entry.label ?? entry.id });
  write(element, '.closet_special', entry.specialLabel);
  write(element, '.closet_price', premium ? (owned ? 'Purchased' : String(price)) : '');
}

/** The closet's list with its three kinds of entry. */
export function createClosetMenu() {
  const menu = new Menu<ClosetItem>();
  menu.element.className = 'closet_menu';
  menu.setItemTemplate('category', category, (element, entry) =>
    fillCategory(element, entry as CategoryEntry),
  );
  menu.setItemTemplate('item', item, (element, entry) => fillItem(element, entry as ItemEntry));
  menu.setItemTemplate('noitem', noItem, (element, entry) =>
    markWorn(element, (entry as ItemEntry).equipped),
  );
  return menu;
}
