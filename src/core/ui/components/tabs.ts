/*
 * Builds a row of tab buttons and moves the active mark by click or arrow key. The page elements
 * hold the state: the active tab is the one with the class, and its ID is read from its data
 * attribute. Clicks and keys both go through choose, which asks the listeners first, while setting
 * the active tab from code raises no event.
 */
import { createElement, html } from '../../markup';
import { setBackgroundImageURL } from '../../pictures/images';
import { Component } from './component';
import '../controls.css';
import './tabs.css';

export interface Tab {
  id: string | number;
  name: string;
  /** A tab with a class shows a row: icon, label, count. */
  class?: string;
  text?: string;
  icon?: string;
  width?: string;
  height?: string;
  noBorder?: boolean;
  count?: string | number;
  badge?: string | number;
}

export interface TabChange {
  prev: string | undefined;
  next: string;
}

/** A tab bar. A listener may cancel its event "change" (detail: `TabChange`) to keep the active tab. */
export class Tabs extends Component {
  readonly el = createElement(html`<div class="page-tabs" role="tablist"></div>`);

  constructor() {
    super();
    this.on('click', event => this.choose(event.target as Element));
    this.on('keydown', event => this.step(event as KeyboardEvent));
  }

  get active(): string | undefined {
    return this.el.querySelector<HTMLElement>('.active')?.dataset.id;
  }

  set active(id: string | number | undefined) {
    const tabs = this.tabs;
    for (const tab of tabs) {
      // Data attributes are strings, so a numeric ID is converted before it is compared.
      const isActive = id !== undefined && tab.dataset.id === String(id);
      tab.classList.toggle('active', isActive);
      tab.ariaSelected = String(isActive);
      // The Tab key stops at the bar once, on the active tab, and the arrow keys lead on from
      // there.
      tab.tabIndex = isActive ? 0 : -1;
    }
    const first = tabs[0];
    // Without an active tab the first one takes the focus, or the keyboard could not reach the
    // bar.
    if (first && this.active === undefined) first.tabIndex = 0;
  }

  /** Which look the style sheets give the bar. */
  get tabStyle(): string | undefined {
    return this.el.dataset.tabstyle;
  }

  set tabStyle(style: string | undefined) {
    if (style === undefined) delete this.el.dataset.tabstyle;
    else this.el.dataset.tabstyle = style;
  }

  update(tabs: readonly Tab[]) {
    // The active ID must be read before the buttons that hold it are replaced. If no new tab has
    // it, none is active.
    const { active } = this;
    this.el.replaceChildren(...tabs.map(createTab));
    this.active = active;
  }

  private get tabs() {
    return [...this.el.querySelectorAll<HTMLElement>('.page-tab')];
  }

  private choose(target: Element) {
    const tab = target.closest<HTMLElement>('.page-tab');
    const next = tab?.dataset.id;
    if (!tab || next === undefined) return;
    const detail: TabChange = { prev: this.active, next };
    const change = new CustomEvent('change', { bubbles: true, composed: true, cancelable: true, detail });
    // dispatchEvent returns false once a listener has cancelled the event. A click on the active
    // tab raises it too, with prev equal to next.
    if (this.el.dispatchEvent(change)) this.active = next;
  }

  private step(event: KeyboardEvent) {
    const steps: Record<string, number> = { ArrowLeft: -1, ArrowRight: 1 };
    const step = steps[event.key];
    const { tabs } = this;
    const from = tabs.indexOf(event.target as HTMLElement);
    if (!step || from < 0) return;
    event.preventDefault();
    // Adding the length keeps the index from going negative: with three tabs, left from the first
    // gives (0 - 1 + 3) % 3 = 2, the last.
    const tab = tabs[(from + step + tabs.length) % tabs.length]!;
    // The focus moves even if a listener then refuses the change.
    tab.focus();
    this.choose(tab);
  }
}

function createTab(tab: Tab): HTMLElement {
  const element = createElement(html`
    <button type="button" class="page-tab" role="tab" data-id="${tab.id}">${
      tab.class &&
      html`<span class="row-tab">${tab.icon && html`<span class="tab-icon"></span>`}<span class="${tab.class}">${tab.text}</span><span>${tab.count}</span></span>`
    }${tab.name}</button>`);
  if (tab.class) {
    element.classList.toggle('no-border', Boolean(tab.noBorder));
    const icon = element.querySelector<HTMLElement>('.tab-icon');
    if (icon) setBackgroundImageURL(icon, tab.icon);
    // The icon may be missing, so the label is found from the end, where only the count follows
    // it.
    const label = element.querySelector<HTMLElement>('.row-tab > :nth-last-child(2)')!;
    label.style.width = tab.width ?? '';
    label.style.height = tab.height ?? '';
  } else {
    if (tab.badge !== undefined) element.dataset.badge = String(tab.badge);
    if (tab.icon !== undefined) element.dataset.icon = tab.icon;
  }
  return element;
}
