/*
 * Keeps the shapes of an icon apart from the svg element around them: ICONS holds bare paths and
 * circles, and lineIcon puts them into a 24 by 24 box with common stroke settings. Shapes may
 * override these settings, as `more` does with a thicker stroke and `stream` with a filled circle.
 * Round line ends turn a stroke of length .01 into a dot, which `more`, `alert` and `info` rely
 * on. The svg is hidden from screen readers, so a button that shows nothing but an icon needs a
 * label.
 */
import { html, type TrustedMarkup } from '../markup';

/** Line icons of the interface, drawn in the colour of the text around them. */
export const ICONS = {
  back: html`<path d="M15 5l-7 7 7 7"/>`,
  forward: html`<path d="M9 5l7 7-7 7"/>`,
  close: html`<path d="M6 6l12 12M18 6L6 18"/>`,
  search: html`<circle cx="11" cy="11" r="6.5"/><path d="M16 16l4.5 4.5"/>`,
  more: html`<path d="M5 12h.01M12 12h.01M19 12h.01" stroke-width="3"/>`,
  offline: html`<path d="M7 18.5a4.5 4.5 0 0 1-.6-9 6 6 0 0 1 11.7 1 4 4 0 0 1-.6 8M12 11v5M12 19v.01"/>`,
  check: html`<path d="M5 12.5l4.5 4.5L19 7.5"/>`,
  alert: html`<circle cx="12" cy="12" r="8.5"/><path d="M12 7.5v5M12 16.2v.01"/>`,
  info: html`<circle cx="12" cy="12" r="8.5"/><path d="M12 11.500v5M12 7.800v.01"/>`,
  person: html`<circle cx="12" cy="8.5" r="3.8"/><path d="M4.5 20c1-4 4-5.8 7.5-5.8s6.5 1.8 7.5 5.8"/>`,
  menu: html`<path d="M4 7h16M4 12h16M4 17h16"/>`,
  bell: html`<path d="M6 16.5V11a6 6 0 0 1 12 0v5.5l1.5 1.5h-15zM10 20.5h4"/>`,
  heart: html`<path d="M12 20S4 15 4 9.3A4.3 4.3 0 0 1 12 7a4.3 4.3 0 0 1 8 2.3C20 15 12 20 12 20z"/>`,
  discover: html`<circle cx="12" cy="12" r="8.5"/><path d="M15.5 8.5l-2 5-5 2 2-5z"/>`,
  play: html`<path d="M4 6.5c3-1.2 6-.8 8 1 2-1.8 5-2.2 8-1v12c-3-1.2-6-.8-8 1-2-1.8-5-2.2-8-1zM12 7.5v12"/>`,
  chat: html`<path d="M4 5.5h16v11h-9l-4.5 3.5v-3.5H4z"/><path d="M8 10h8M8 13h5"/>`,
  stream: html`<circle cx="12" cy="12" r="2.2" fill="currentColor"/><path d="M7.8 16.2a6 6 0 0 1 0-8.4M16.2 7.8a6 6 0 0 1 0 8.4M5 19a10 10 0 0 1 0-14M19 5a10 10 0 0 1 0 14"/>`,
  gift: html`<path d="M4.5 11h15v9h-15zM3.5 7.5h17V11h-17zM12 7.5V20M12 7.5C9 7.5 7 6.500 7 5s3-2 5 2.500C14 3 17 3.500 17 5s-2 2.500-5 2.500z"/>`,
  bookmark: html`<path d="M6.5 4.5h11V20L12 16l-5.5 4z"/>`,
  plus: html`<path d="M12 5v14M5 12h14"/>`,
  down: html`<path d="M5 9l7 7 7-7"/>`,
  trophy: html`<path d="M8 4h8v6a4 4 0 0 1-8 0zM8 6H4.5c0 3 1 4.5 3.5 5M16 6h3.5c0 3-1 4.5-3.5 5M12 14v5M8.5 20h7"/>`,
} as const;

/**
 * Follows the keys of ICONS, so a new entry there is enough to add a name.
 */
export type IconName = keyof typeof ICONS;
/**
 * Object.keys is typed as string[], hence the cast.
 */
export const ICON_NAMES = Object.keys(ICONS) as IconName[];

/**
 * lineIcon is declared further down; that works because it is read when icon is called, not when
 * it is defined.
 */
export const icon = (name: IconName) => lineIcon(ICONS[name]);

/** For a feature's own icons, which load with its code. */
export const lineIcon = (shapes: TrustedMarkup): TrustedMarkup => html`
  <svg class="icon" viewBox="0 0 24 24" width="24" height="24" fill="none" stroke="currentColor" stroke-width="2"
    stroke-linecap="round" stroke-linejoin="round" aria-hidden="true">${shapes}</svg>`;
