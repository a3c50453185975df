/*
 * Markup for the showcase while it has no cards to show: a notice whose button appears when a
 * label is passed, and a placeholder for the time of loading.
 */
import { html } from '../../core/markup';

/** What stands in the place of the books while there are none. */
export const shelfNotice = (title: string, text: string, button?: string) => html`
  <div class="shelf-notice" role="status">
    <h2 class="shelf-notice__title">${title}</h2>
    <p class="shelf-notice__text">${text}</p>
    ${button && html`<button type="button" class="button button--primary showcase-retry-button">${button}</button>`}
  </div>`;

/**
 * Takes the shape of one book card, so the shelf has its look before the books arrive.
 */
export const shelfLoading = () => html`
  <div class="book-card book-card--loading" role="status" aria-label="Loading">
    <div class="book-card__cover"></div>
    <div class="book-card__line"></div>
    <div class="book-card__line book-card__line--short"></div>
  </div>`;
