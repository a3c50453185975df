import '../src/core/ui/controls.css';
import './examples.css';
import { createElement, html } from '../src/core/markup';

/** A titled group on a development page. Returns the element to fill. */
export function section(host: Element, title: string): HTMLElement {
  const element = createElement(html`<section class="example"><h2>${title}</h2><div></div></section>`);
  host.append(element);
  return element.querySelector('div')!;
}

/** A button for each state of a piece. */
export function examples(host: Element, title: string, actions: Record<string, () => unknown>) {
  const group = section(host, title);
  for (const [label, action] of Object.entries(actions)) {
    const button = createElement(
      html`<button type="button" class="button button--secondary button--small">${label}</button>`,
    );
    button.addEventListener('click', () => void action());
    group.append(button);
  }
}
