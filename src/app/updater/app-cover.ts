import { createElement, html } from '../../core/markup';
import { Scope } from '../../core/scope';
import './updater-view.css';

const cover = () => html`
  <div class="app-cover">
    <img src="/assets/design-library/loading/loading_1024_lunetide.jpg" alt="">
  </div>`;

/** Only the alert over the cover takes keys; the browser's own shortcuts stay. */
function holdKey(event: KeyboardEvent) {
  const isAlert = (node: EventTarget) => node instanceof Element && node.matches('dialog, .modal-container');
  if (event.composedPath().some(isAlert)) return;
  event.stopImmediatePropagation();
  if (['Tab', 'Enter', ' '].includes(event.key)) event.preventDefault();
}

/** Covers the whole app, so that nothing in it can be used. Returns the remover. */
export function coverApp(): () => void {
  const container = document.getElementById('updater-container') as HTMLElement;
  const element = createElement(cover());
  container.append(element);
  const scope = new Scope();
  scope.listen(window, 'keydown', holdKey, { capture: true });
  return () => {
    element.remove();
    scope.end();
  };
}
