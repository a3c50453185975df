/*
 * Checks the building blocks of the interface in a real document tree: the hooks of a component,
 * the reuse of elements in lists and menus, the cancellable change of tabs, the loading of a
 * screen and the end of a hint. Small classes defined inside the tests record what the base
 * classes call. The menu is shared by its whole group.
 */
import { describe, expect, it, vi } from 'vitest';
import { El } from '../../elements';
import { html } from '../../markup';
import { Screen } from '../screen';
import { Component } from './component';
import { List } from './list';
import { Menu, type MenuItem } from './menu';
import { type TabChange, Tabs } from './tabs';
import { ToolTip } from './tool-tip';

describe('a component', () => {
  it('hears of every change of its parent', () => {
    const log: string[] = [];
    class Logged extends Component {
      readonly el = El('i');
      constructor(readonly name: string) {
        super();
      }
      override didConnect(parent: Element) {
        log.push(`${this.name} in ${parent.className}`);
      }
      override willDisconnect(parent: Element) {
        log.push(`${this.name} leaves ${parent.className}`);
      }
    }
    const [one, two] = [new Logged('one'), new Logged('two')];
    // The missing parent is noticed before either component is touched, so this leaves nothing in
    // the log.
    expect(() => one.replaceWith(two)).toThrow('Not attached');
    one.appendTo(El('div', 'a'));
    // Moving tells the old parent first: "leaves a" comes before "in b".
    one.appendTo(El('div', 'b'));
    one.replaceWith(two);
    // Has no effect: after the replacement `one` has no parent, so it doesn't report leaving a
    // second time.
    one.remove();
    expect(log).toEqual(['one in a', 'one leaves a', 'one in b', 'one leaves b', 'two in b']);
  });
});

it('reuses the rows of a list by position', () => {
  const rows: Row[] = [];
  class Row {
    readonly el = El('p');
    constructor() {
      // Counts the rows ever built, not those shown.
      rows.push(this);
    }
  }
  const list = new List(Row, (row, text: string) => {
    row.el.textContent = text;
  });
  list.update(['a', 'b', 'c', 'd', 'e']);
  list.updateWithMap(new Map([1, 2, 3].map(key => [key, `x${key}`])));
  expect([list.el.textContent, rows.length]).toEqual(['x1x2x3', 5]);
  list.update();
  list.update(['a']);
  // The shorter list above built no new row, but after an empty update the old ones are gone, so
  // 'a' gets a sixth.
  expect([list.el.textContent, rows.length]).toEqual(['a', 6]);
});

it('lets a listener keep the active tab', () => {
  const tabs = new Tabs();
  tabs.appendTo(El('div'));
  tabs.update([
    { id: 1, name: 'One' },
    { id: 2, name: 'Two' },
  ]);
  tabs.active = 1;
  const changes: TabChange[] = [];
  tabs.on('change', event => {
    changes.push((event as CustomEvent<TabChange>).detail);
    // Only the first change is refused, so the first tap leaves tab 1 active and the second goes
    // through. Numeric ids come back as strings.
    if (changes.length === 1) event.preventDefault();
  });
  const tap = () => tabs.el.querySelector<HTMLElement>('[data-id="2"]')?.click();
  tap();
  expect(tabs.active).toBe('1');
  tap();
  expect(tabs.active).toBe('2');
  expect(changes[1]).toEqual({ prev: '1', next: '2' });
  tabs.update([{ id: 2, name: 'Two again' }]);
  expect(tabs.active).toBe('2');
});

describe('a menu', () => {
  const menu = new Menu();
  menu.setItemTemplate('a', html`<b></b>`);
  menu.setItemTemplate('b', html`<i></i>`);

  it('keeps elements by id and type, and its entries when a record is faulty', () => {
    menu.updateItems([
      { id: 1, type: 'a' },
      { id: 2, type: 'a' },
    ]);
    const [first, second] = menu.element.children;
    menu.updateItems([
      { id: 1, type: 'a' },
      { id: 2, type: 'b' },
    ]);
    // The same id and type keep the element; id 2 has changed its type and gets a new one.
    expect(menu.element.children[0]).toBe(first);
    expect(menu.element.children[1]).not.toBe(second);
    const faulty: [string, Partial<MenuItem>][] = [
      ['No ID', { type: 'a' }],
      ['No type', { id: 3 }],
      ['Unknown type', { id: 3, type: 'c' }],
      ['Duplicate ID', { id: '1', type: 'a' }],
    ];
    for (const [fault, item] of faulty) {
      expect(() => menu.updateItems([{ id: 1, type: 'a' }, item as MenuItem])).toThrow(fault);
    }
    // Each faulty list held two records, the first of them valid, yet the two entries from before
    // are still there.
    expect(menu.element.children.length).toBe(2);
  });
});

it('loads a screen once all its fields exist', () => {
  class Lobby extends Screen {
    /**
     * Fields of a subclass are set only after `super()` returns. Were `didLoad` called from the
     * base constructor, `rows` and `title` would still be undefined.
     */
    rows: string[] = [];
    constructor(readonly title: string) {
      super();
    }
    protected override get template() {
      return html`<h1></h1>`;
    }
    protected override didLoad() {
      this.rows.push(this.title);
      this.el.querySelector('h1')!.textContent = this.title;
    }
  }
  const lobby = Lobby.create('Quiet Bay');
  lobby.load();
  expect([lobby.hasLoaded, lobby.rows, lobby.el.textContent]).toEqual([true, ['Quiet Bay'], 'Quiet Bay']);
});

it('ends a hint with the tap on it', () => {
  const container = El('div');
  const onDismiss = vi.fn();
  const hint = new ToolTip({ message: '<Hint>', container, side: null, placement: null, onDismiss });
  // A side and placement of null fall back to left and middle.
  expect(hint.element.className).toBe('tooltip-wrapper left middle');
  hint.element.click();
  hint.display();
  hint.element.click();
  hint.hide();
  // Two taps and a `hide` report the dismissal once in all and leave nothing in the container.
  expect([container.childElementCount, onDismiss.mock.calls.length]).toEqual([0, 1]);
});
