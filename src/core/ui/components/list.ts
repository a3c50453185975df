/*
 * Keeps as many row elements as there are items and shows every item anew on each update. Going
 * from three items to five adds two rows, and going down to two removes rows from the end,
 * whichever items have left.
 */
import { Component } from './component';

/** A list that reuses its items by position, so `show` must set everything that an item shows. */
export class List<Item, Row extends { el: HTMLElement }, Context = undefined> extends Component {
  readonly el = document.createElement('div');
  private pool: Row[] = [];

  constructor(
    private readonly RowClass: new () => Row,
    private readonly show: (row: Row, item: Item, context: Context) => void,
  ) {
    super();
  }

  update(items?: readonly Item[] | null, context?: Context) {
    // Null or missing items count as none and empty the list.
    const count = items?.length ?? 0;
    while (this.pool.length < count) {
      const row = new this.RowClass();
      this.el.append(row.el);
      this.pool.push(row);
    }
    while (this.pool.length > count) this.pool.pop()?.el.remove();
    items?.forEach((item, index) => {
      this.show(this.pool[index]!, item, context as Context);
    });
  }

  updateWithMap(items?: ReadonlyMap<unknown, Item> | null, context?: Context) {
    this.update(items && [...items.values()], context);
  }

  /**
   * Compares by identity and gives the first match, or undefined.
   */
  getListItemComponent<Field extends keyof Row>(field: Field, value: Row[Field]): Row | undefined {
    return this.pool.find(row => row[field] === value);
  }
}
