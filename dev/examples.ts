import '../src/core/ui/controls.css';
import './examples.css';
import { createElement, html } from '../src/core/markup';
import { icon } from '../src/core/ui/icons';

/** What a tap shows, with a word about it if the name doesn't say it all. */
type Example = (() => unknown) | readonly [note: string, show: () => unknown];

/** A titled group on a development page. Returns the element to fill. */
export function section(host: Element, title: string): HTMLElement {
  const element = createElement(html`<section class="example"><h2>${title}</h2><div></div></section>`);
  host.append(element);
  return element.querySelector('div')!;
}

/** A row to tap for each state of a piece. */
export function examples(host: Element, title: string, states: Readonly<Record<string, Example>>) {
  const group = section(host, title);
  group.className = 'example-rows';
  for (const [name, example] of Object.entries(states)) {
    const [note, show] = typeof example === 'function' ? ['', example] : example;
    const row = createElement(html`
      <button type="button" data-example="${name}">
        <span><b>${name}</b>${note && html`<span>${note}</span>`}</span>${icon('forward')}
      </button>`);
    row.addEventListener('click', () => void show());
    group.append(row);
  }
}
