/*
 * Lays out the schedule's rows at computed positions and keeps only those near the screen in the
 * document. Events become rows of fixed height, and each scroll or resize adds up these heights to
 * find which rows to show. Each shown row has a scope of its own, and ending that scope takes the
 * row out. The items outlive their slots, so a row that comes back reuses its element.
 */
import { El } from '../../core/elements';
import type { Scope } from '../../core/scope';
import { everySecond } from '../../core/timing/ticker';
import { whenSeen } from '../../core/ui/when-seen';
import { formatDay } from '../event-times';
import { revealEvent } from '../reveal-event';
import type { EventItem } from './event-item';

/** In pixels, with the gap below. Known heights let the list keep only the rows near the screen. */
const HEIGHT = { heading: 48, event: 228, pinned: 256 };
/**
 * Rows are made this many pixels before they scroll into view.
 */
const MARGIN = 400;

/** A day's heading has no item. */
interface Row {
  item?: EventItem;
  /**
   * For a heading this is the start of the first event below it.
   */
  start: string;
  height: number;
}

/** The pinned events, then the others under a heading for each day, all in the server's order. */
function toRows(items: EventItem[]): Row[] {
  const row = (item: EventItem, height: number) => ({ item, start: item.eventData.startTime, height });
  const rows: Row[] = items.filter(item => item.eventData.pinned).map(item => row(item, HEIGHT.pinned));
  // Only a change of day makes a heading, so events on the 5th, 5th and 6th give two. This relies
  // on the server sending the events of a day together.
  let previousDay = '';
  for (const item of items.filter(one => !one.eventData.pinned)) {
    const { startTime: start } = item.eventData;
    const day = new Date(start).toDateString();
    if (day !== previousDay) rows.push({ start, height: HEIGHT.heading });
    rows.push(row(item, HEIGHT.event));
    previousDay = day;
  }
  return rows;
}

function eventListHeader(start: string) {
  const day = formatDay(start);
  // Both sides are formatted in local time, so "TODAY" follows the user's day and not the
  // server's.
  return El('h2', 'schedule-day', day === formatDay(Date.now()) ? 'TODAY' : day);
}

/** The rows of one build of the schedule, until the scope ends. */
export class EventList {
  readonly el = El('div', 'schedule-rows');
  private rows: Row[];
  /**
   * The rows in the document, each with the scope that removes it.
   */
  private readonly shown = new Map<Row, Scope>();
  private readonly slots = new WeakMap<Row, HTMLElement>();

  constructor(
    private readonly scope: Scope,
    private readonly scroller: HTMLElement,
    readonly items: EventItem[],
  ) {
    this.rows = toRows(items);
    scope.listen(scroller, 'scroll', () => this.layOut(), { passive: true });
    const resizes = new ResizeObserver(() => this.layOut());
    resizes.observe(scroller);
    scope.add(() => resizes.disconnect());
    scope.add(
      everySecond(() => {
        // The live buttons change when an event's window opens or closes, without any new data.
        for (const { item } of this.shown.keys()) item?.followClock();
      }),
    );
    this.layOut();
  }

  find(eventId: number) {
    return this.rows.find(({ item }) => item?.eventData.eventId === eventId)?.item;
  }

  /**
   * The distance is the sum of the heights above: two pinned rows and a heading give 2 × 256 + 48
   * = 560. `item.el` makes the element if the row hasn't been near the screen yet.
   */
  reveal(item: EventItem) {
    const above = this.rows.slice(
      0,
      this.rows.findIndex(row => row.item === item),
    );
    const distance = above.reduce((sum, { height }) => sum + height, 0);
    revealEvent(this.scope, this.scroller, distance, item.el);
  }

  private layOut() {
    const from = this.scroller.scrollTop - MARGIN;
    // With `scrollTop` at 1000 and a window 800 high, rows that touch 600 to 2200 are shown.
    const to = from + innerHeight + 2 * MARGIN;
    let top = 0;
    let previous: HTMLElement | undefined;
    for (const row of this.rows) {
      if (top < to && top + row.height > from) {
        // `previous` is the last shown row above, which lets a new slot go in at its place, so the
        // document keeps the order of the rows.
        previous = this.shown.has(row) ? this.slots.get(row)! : this.show(row, previous);
        previous.style.top = `${top}px`;
      } else {
        this.shown.get(row)?.end();
      }
      top += row.height;
    }
    // The full height is set even though few rows exist, so the scroll range covers all of them.
    this.el.style.height = `${top}px`;
  }

  private show(row: Row, previous: HTMLElement | undefined) {
    const { item } = row;
    const slot = El('div', 'schedule-row', item?.el ?? eventListHeader(row.start));
    const showing = this.scope.inner();
    slot.style.height = `${row.height}px`;
    if (previous) previous.after(slot);
    else this.el.prepend(slot);
    this.slots.set(row, slot);
    this.shown.set(row, showing);
    showing.add(() => {
      this.shown.delete(row);
      slot.remove();
    });
    // The row goes only when `load` resolves to false, for a book that is gone.
    if (item) whenSeen(showing, slot, async () => (await item.load()) || this.drop(row));
    return slot;
  }

  private drop(row: Row) {
    // The answer may come after the schedule has been built anew.
    if (this.scope.isEnded) return;
    // The slot must go before the row leaves `rows`, because `layOut` visits only the rows listed
    // there and would never end it.
    this.shown.get(row)?.end();
    this.rows = this.rows.filter(other => other !== row);
    this.layOut();
  }
}
