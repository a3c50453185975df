import { html, type TrustedMarkup } from '../markup';

/** Line icons of the interface, drawn in the colour of the text around them. */
const ICONS = {
  back: html`<path d="M15 5l-7 7 7 7"/>`,
  forward: html`<path d="M9 5l7 7-7 7"/>`,
  close: html`<path d="M6 6l12 12M18 6L6 18"/>`,
  search: html`<circle cx="11" cy="11" r="6.5"/><path d="M16 16l4.5 4.5"/>`,
  more: html`<path d="M5 12h.01M12 12h.01M19 12h.01" stroke-width="3"/>`,
  check: html`<path d="M5 12.5l4.5 4.5L19 7.5"/>`,
  alert: html`<circle cx="12" cy="12" r="8.5"/><path d="M12 7.5v5M12 16.2v.01"/>`,
  person: html`<circle cx="12" cy="8.5" r="3.8"/><path d="M4.5 20c1-4 4-5.8 7.5-5.8s6.5 1.8 7.5 5.8"/>`,
} as const;

export type IconName = keyof typeof ICONS;

export const icon = (name: IconName): TrustedMarkup => html`
  <svg class="icon" viewBox="0 0 24 24" width="24" height="24" fill="none" stroke="currentColor" stroke-width="2"
    stroke-linecap="round" stroke-linejoin="round" aria-hidden="true">${ICONS[name]}</svg>`;
