import { NETWORK_FAILURE } from '../../config/texts';
import { createElement, html, type TrustedMarkup } from '../markup';
import { type IconName, icon } from './icons';
import './controls.css';
import './load-states.css';

/** Grey shapes in the form of what is loading: rows of people and texts, covers three to a row, wide cards. */
export const loadingShapes = (form: 'rows' | 'covers' | 'cards' = 'rows', count = 6) =>
  createElement(html`
    <div class="loading-shapes loading-shapes--${form}" role="status" aria-label="Loading">
      ${Array.from({ length: count }, () => html`<span></span>`)}
    </div>`);

export interface Notice {
  drawing: IconName;
  title?: string;
  text?: string;
  action?: { label: string; run(): unknown };
}

interface NoticeParts {
  drawing: TrustedMarkup;
  title?: string;
  text?: string | TrustedMarkup;
  button?: TrustedMarkup;
  className?: string;
}

/** For a template that holds a notice with a drawing or a button of its own. */
export const loadNotice = ({ drawing, title, text, button, className }: NoticeParts) => html`
  <div class="load-notice ${className}">
    <span class="load-notice__drawing">${drawing}</span>
    ${title && html`<p class="load-notice__title">${title}</p>`}
    ${text && html`<div class="load-notice__text">${text}</div>`}
    ${button}
  </div>`;

/** Stands in the place of a list that has nothing to show. */
export function emptyState({ drawing, title, text, action }: Notice) {
  const button =
    action &&
    html`<button type="button" class="button button--secondary button--small">${action.label}</button>`;
  const element = createElement(loadNotice({ drawing: icon(drawing), title, text, button }));
  element.querySelector('button')?.addEventListener('click', () => action?.run());
  return element;
}

// What couldn't be loaded without the network comes by itself when it is back.
globalThis.window?.addEventListener('online', () => {
  for (const button of document.querySelectorAll<HTMLElement>('.load-notice[role="alert"] > button'))
    if (button.checkVisibility()) button.click();
});

/** Stands in the place of what could not be loaded; also at the end of a list whose next page failed. */
export function failureState(retry: () => unknown, text = NETWORK_FAILURE) {
  const element = emptyState({ drawing: 'offline', text, action: { label: 'Try again', run: retry } });
  element.setAttribute('role', 'alert');
  return element;
}
