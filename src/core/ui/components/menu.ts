/*
 * Keeps one element for each record, matched by ID and built from the template of the record's
 * type. One click listener on the menu finds the entry by its data-item-id and raises the event
 * with the record of the latest update. Templates must be set before the update that uses them.
 */
import { createElement, type TrustedMarkup } from '../../markup';

export interface MenuItem {
  id: string | number;
  type: string;
  /** Set by the menu. */
  element?: HTMLElement;
}

export interface MenuSelection<Item extends MenuItem = MenuItem> {
  element: HTMLElement;
  item: Item;
}

interface ItemTemplate<Item> {
  markup: TrustedMarkup;
  update?: (element: HTMLElement, item: Item, position: number) => void;
}

/** A keyed menu: entries keep their element between updates. Raises "menuselect" (detail: `MenuSelection`). */
export class Menu<Item extends MenuItem = MenuItem> {
  readonly element = document.createElement('div');
  private templates = new Map<string, ItemTemplate<Item>>();
  private items = new Map<string, Item>();

  constructor() {
    this.element.addEventListener('click', event => {
      const element = (event.target as Element).closest<HTMLElement>('[data-item-id]');
      const item = element && this.items.get(element.dataset.itemId!);
      if (!item) return;
      const detail: MenuSelection<Item> = { element, item };
      this.element.dispatchEvent(new CustomEvent('menuselect', { bubbles: true, detail }));
    });
  }

  setItemTemplate(type: string, markup: TrustedMarkup, update?: ItemTemplate<Item>['update']) {
    this.templates.set(type, { markup, update });
  }

  /** New entries are appended; kept ones stay where they are. A faulty record leaves the menu as it was. */
  updateItems(items: readonly Item[]) {
    // All records are checked before the page is touched, so an error leaves both the elements and
    // the map unchanged.
    const next = new Map<string, Item>();
    for (const item of items) {
      const fault = this.faultOf(item, next);
      if (fault) throw new Error(`${fault}\n${JSON.stringify(item, null, 2)}`);
      next.set(String(item.id), item);
    }
    let position = 0;
    for (const [id, item] of next) {
      const { markup, update } = this.templates.get(item.type)!;
      const current = this.items.get(id);
      // An entry whose type has changed gets a new element from the other template; the old one
      // stays in the map and is removed below.
      const kept = current?.type === item.type ? current.element : undefined;
      const element = kept ?? createElement(markup);
      if (kept) this.items.delete(id);
      else this.element.append(element);
      // The position counts places in the given list, not on the page: when A, B becomes B, A, B
      // gets 0 though its element still stands second.
      update?.(element, item, position++);
      element.dataset.itemId = id;
      element.dataset.itemType = item.type;
      item.element = element;
    }
    // Kept entries were taken out of the old map, so the rest have gone: from A, B to B, C this
    // removes only A.
    for (const { element } of this.items.values()) element?.remove();
    this.items = next;
  }

  /** The position of the page's scroll area for closets. */
  getScrollOffset(): number {
    return document.querySelector('.closet_scroll')?.scrollTop ?? 0;
  }

  setScrollOffset(offset: number) {
    const area = document.querySelector('.closet_scroll');
    if (area) area.scrollTop = offset;
  }

  private faultOf(item: Item, seen: ReadonlyMap<string, Item>): string | undefined {
    // Zero is a valid ID. IDs are compared as strings, so 1 and "1" are duplicates.
    if (item.id === undefined || item.id === null || item.id === '') return 'No ID';
    if (!item.type) return 'No type';
    if (!this.templates.has(item.type)) return 'Unknown type';
    return seen.has(String(item.id)) ? 'Duplicate ID' : undefined;
  }
}
