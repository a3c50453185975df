/*
 * Runs the editor's panel for one showing: a single menu lists the categories or, while a fitting
 * exists, the items of the open one. A choice goes to the fitting, which changes the avatar model;
 * one update method then rebuilds the list, buttons and avatar from the current state. That
 * rebuild also finds the previewed item, which is what the purchase button buys. Ending the scope
 * ends the fitting, so a preview that wasn't bought doesn't stay on the model.
 */
import './closet.css';
import { app } from '../../app/registry';
import type { Scope } from '../../core/scope';
import { afterwards } from '../../core/timing/afterwards';
import type { MenuSelection } from '../../core/ui/components/menu';
import { AvatarModel } from '../model/avatar-model';
import { buyItem } from './buy-item';
import {
  type ClosetItem,
  categoryEntries,
  type ItemEntry,
  itemEntries,
  likeness,
  type Stock,
} from './closet-entries';
import { createClosetMenu, moveMark } from './closet-menu';
import { Fitting } from './fitting';

interface ClosetOptions {
  /** The editor's element. */
  root: HTMLElement;
  model: AvatarModel;
  hideUnderwear?: boolean;
  draw(): void;
  onCategory(category: string): void;
}

/** A promoted category below these is scrolled into view. */
const FIRST_CATEGORIES = 4;
/** Where each category's list was left; it outlives the showings. */
const scrollOffsets = new Map<string, number>();

/** The editor's panel: the list of categories, and the items of the open one. It lasts for one showing. */
export class Closet {
  private readonly menu = createClosetMenu();
  private readonly stock: Stock;
  private fitting: Fitting | undefined;
  private previewItem: ItemEntry | undefined;
  private purchaseInProgress = false;
  /**
   * Where the list of categories stood when a category was opened. Unlike the offsets of the item
   * lists, it is forgotten with the showing.
   */
  private categoryScrollOffset = 0;

  constructor(
    private readonly scope: Scope,
    private readonly options: ClosetOptions,
  ) {
    const promotions = app.promotions.getEventData();
    this.stock = {
      properties: AvatarModel.customizableProperties,
      promotions,
      hideUnderwear: options.hideUnderwear,
    };
    this.part('.closet_scroll').replaceChildren(this.menu.element);
    scope.listen(this.menu.element, 'menuselect', ({ detail }: CustomEvent<MenuSelection<ClosetItem>>) =>
      this.onClosetSelect(detail),
    );
    scope.listen(this.part('.closet_purchase'), 'click', () => this.attemptItemPurchase());
    scope.add(() => {
      this.fitting?.end();
      options.root.classList.remove('has-category', 'is-zoomed');
    });
    this.updateCloset();
    // Needs the update before it: the position is measured on the menu's own child elements.
    this.scrollToSpecial();
  }

  get isCategoryOpen() {
    return this.fitting !== undefined;
  }

  /** Undoes a preview; without one, returns to the categories. */
  back() {
    const { fitting, menu } = this;
    if (!fitting) return;
    if (fitting.undoPreview()) return this.updateCloset();
    // Read while the items are still listed, because both lists share one menu and so one scroll
    // position.
    scrollOffsets.set(fitting.category, menu.getScrollOffset());
    fitting.end();
    this.fitting = undefined;
    this.updateCloset();
    menu.setScrollOffset(this.categoryScrollOffset);
  }

  private onClosetSelect({ item: entry, element }: MenuSelection<ClosetItem>) {
    if (entry.type === 'category') return this.openCategory(entry.id);
    if (entry.type === 'item') this.fitting?.wear(entry.id, entry.owned);
    else this.fitting?.wear(null);
    // The mark is painted first: the whole list and the avatar take a slow phone several frames.
    this.previewItem = undefined;
    moveMark(this.menu.element, element);
    // The model has changed already, and only the display follows later. Until then no item counts
    // as previewed, so a click on the purchase button does nothing. The showing may also end in
    // between, hence the check.
    afterwards(() => {
      if (!this.scope.isEnded) this.updateCloset();
    });
  }

  private openCategory(category: string) {
    this.categoryScrollOffset = this.menu.getScrollOffset();
    const { model } = this.options;
    this.fitting = new Fitting(model, category);
    // Set on opening only, so the updates while items are tried on keep using the same value.
    this.stock.shownOn = likeness(model);
    this.updateCloset();
    // Comes after the update, since the offset belongs to the new list. A category that wasn't
    // left before starts at the top.
    this.menu.setScrollOffset(scrollOffsets.get(category) ?? 0);
    this.options.onCategory(category);
  }

  /**
   * Has to follow every change of the fitting, the purchases or the promotions: worn item and
   * purchases are read afresh here, and nothing is patched in place.
   */
  private updateCloset() {
    const { fitting, stock } = this;
    const { root, draw } = this.options;
    const entries: ClosetItem[] = fitting
      ? itemEntries(stock, fitting.category, fitting.worn, app.purchases.getAll())
      : categoryEntries(stock);
    this.menu.updateItems(entries);
    // Undefined for the list of categories and when the worn item is no preview; the buttons then
    // lose their shift.
    this.previewItem = entries.find((entry): entry is ItemEntry => entry.type === 'item' && entry.previewing);
    for (const button of ['.closet_purchase', '.closet_back'])
      this.part(button).classList.toggle('shift', Boolean(this.previewItem));
    root.classList.toggle('has-category', this.isCategoryOpen);
    root.classList.toggle('is-zoomed', Boolean(fitting && stock.properties[fitting.category]?.isHeadFeature));
    draw();
  }

  private scrollToSpecial() {
    // The last promoted category counts. Without one the place is -1, which the next check turns
    // away together with places 0 to 3.
    const place = categoryEntries(this.stock).findLastIndex(({ specialLabel }) => specialLabel);
    if (place < FIRST_CATEGORIES) return;
    const entry = this.menu.element.children[place] as HTMLElement;
    // Leaves room for one entry above the promoted one: with an offset of 480 and a height of 80
    // the list scrolls to 400.
    this.menu.setScrollOffset(entry.offsetTop - entry.offsetHeight);
  }

  private async attemptItemPurchase() {
    const item = this.previewItem;
    if (!item || this.purchaseInProgress) return;
    const button = this.part<HTMLButtonElement>('.closet_purchase');
    // The flag turns away further clicks while the purchase is awaited.
    this.purchaseInProgress = button.disabled = true;
    await buyItem(item, this.scope);
    this.stock.promotions = app.promotions.getEventData();
    // Stands before the check for an ended showing, because the button belongs to the editor's
    // element and not to this panel.
    this.purchaseInProgress = button.disabled = false;
    if (this.scope.isEnded) return;
    // The reader may be trying on something else by now.
    const { fitting } = this;
    // Looks up what is worn now, not what the purchase was for: "hairstyle:bob_black", for
    // example. Keeping it drops the saved look, so that going back no longer takes the item off. A
    // preview that isn't owned stays undoable.
    if (fitting && app.purchases.has(`${fitting.category}:${fitting.worn}`)) fitting.keep();
    this.updateCloset();
  }

  /**
   * The selector must match inside the editor's element; the result isn't checked for null.
   */
  private part<Part extends HTMLElement>(selector: string) {
    return this.options.root.querySelector<Part>(selector)!;
  }
}
