import { INFINITE_SCROLLER_TYPE } from '../../config/enumerations';
import { El } from '../../core/elements';
import { log } from '../../core/log';
import { InfiniteScroller } from '../../core/ui/lists/infinite-scroller';
import type { InfiniteScrollerSource } from '../../core/ui/lists/infinite-scroller-source';
import { failureState, loadingShapes } from '../../core/ui/load-states';
import { setShown } from '../../core/ui/parts';
import type { View } from './view';

export interface ListRules<Item> {
  pageSize: number;
  request(page: number): Promise<{ items: Item[]; totalLength: number }>;
  /** Tells items apart; one without a key is left out. */
  keyOf(item: Item): string | undefined;
  createRow(): HTMLElement;
  /** Makes a new or recycled row show the item, and nothing of a former one. */
  draw(row: HTMLElement, item: Item): void;
  emptyNotice: HTMLElement;
}

/** A server's numbered pages as an endless list, with its loading, empty and failed states. */
export class PagedList<Item extends object> implements InfiniteScrollerSource<Item> {
  readonly panel = El('div', 'message-panel');
  private scroller: InfiniteScroller<Item> | undefined;
  private readonly items = new WeakMap<Element, Item>();
  private readonly keys = new Set<string>();
  /** How many of the server's items lie behind and ahead. A deletion shifts its pages, so no page is counted. */
  private passed = 0;
  private ahead = 0;
  private listed = 0;
  /** Pages and deletions take turns: otherwise nobody knows which of them the server saw first. */
  private turn: Promise<unknown> = Promise.resolve();

  constructor(
    private readonly view: View,
    private readonly rules: ListRules<Item>,
  ) {
    view.el.append(this.panel, rules.emptyNotice);
    setShown(rules.emptyNotice, false);
    view.scope.add(() => this.scroller?.dispose());
  }

  async open(): Promise<void> {
    const { panel, view } = this;
    panel.replaceChildren(loadingShapes());
    const items = await this.nextItems().catch(error => {
      log.warn('[MESSAGES] The first page could not be loaded.', error);
    });
    if (view.scope.isEnded) return;
    if (!items) return panel.replaceChildren(failureState(() => this.open()));
    panel.replaceChildren();
    this.listed = items.length;
    this.scroller = new InfiniteScroller<Item>(panel, this, INFINITE_SCROLLER_TYPE.COMMENT, items);
    this.showEmptiness();
  }

  /** The row around an element, with its item. */
  rowAt(target: EventTarget | null) {
    const row = (target as Element | null)?.closest<HTMLElement>('.scroller-item');
    const item = row && this.items.get(row);
    return row && item ? { row, item } : undefined;
  }

  /** The items that have a row now. */
  get rows() {
    return [...this.panel.children].flatMap(row => this.rowAt(row) ?? []);
  }

  redraw(only?: Item) {
    for (const { row, item } of this.rows) if (!only || item === only) this.rules.draw(row, item);
  }

  /** Takes the item out at once, and puts it back when the request fails, which then throws. */
  async remove(item: Item, request: () => Promise<unknown>) {
    const position = this.scroller?.remove(item) ?? -1;
    if (position < 0) return;
    this.changeLength(-1);
    try {
      await this.inTurn(() => request().then(() => this.passed--));
    } catch (error) {
      this.scroller?.insert(position, item);
      this.changeLength(1);
      throw error;
    }
  }

  createTombstone() {
    return El('div', 'comment-container comment-tombstone tombstone');
  }

  getMessageCount() {
    return this.listed + this.ahead;
  }

  async fetch() {
    const items = await this.nextItems();
    this.listed += items.length;
    this.showEmptiness();
    return items;
  }

  render(item: Item, recycled: HTMLElement | undefined) {
    const row = recycled && this.items.has(recycled) ? recycled : this.rules.createRow();
    this.items.set(row, item);
    row.dataset.id = this.rules.keyOf(item);
    this.rules.draw(row, item);
    return row;
  }

  private changeLength(change: number) {
    this.listed += change;
    this.showEmptiness();
    this.scroller?.onResize_();
  }

  private showEmptiness() {
    const isEmpty = this.getMessageCount() === 0;
    setShown(this.panel, !isEmpty);
    setShown(this.rules.emptyNotice, isEmpty);
  }

  private inTurn<Result>(work: () => Promise<Result>) {
    const result = this.turn.then(work);
    this.turn = result.catch(() => undefined);
    return result;
  }

  /** The next items that aren't listed yet. */
  private nextItems() {
    const { pageSize, request, keyOf } = this.rules;
    return this.inTurn(async () => {
      const fresh: Item[] = [];
      do {
        const page = Math.floor(this.passed / pageSize);
        const { items, totalLength } = await request(page);
        this.passed = Math.min((page + 1) * pageSize, totalLength);
        this.ahead = items.length > 0 ? totalLength - this.passed : 0;
        for (const item of items) {
          const key = keyOf(item);
          if (key === undefined || this.keys.has(key)) continue;
          this.keys.add(key);
          fresh.push(item);
        }
      } while (fresh.length === 0 && this.ahead > 0 && !this.view.scope.isEnded);
      return fresh;
    });
  }
}
