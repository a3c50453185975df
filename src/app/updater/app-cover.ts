import { createElement, html } from '../../core/markup';
import './updater-view.css';

const cover = () => html`
  <div class="app-cover">
    <img src="/assets/design-library/loading/loading_1024_lunetide.jpg" alt="">
  </div>`;

/** Covers the whole app, so that nothing in it can be touched. Returns the remover. */
export function coverApp(): () => void {
  const container = document.getElementById('updater-container') as HTMLElement;
  const element = createElement(cover());
  container.append(element);
  return () => element.remove();
}
