import { html } from '../core/markup';
import { lineIcon } from '../core/ui/icons';

export const BROWSE_ICONS = {
  start: lineIcon(html`<path d="M8 5.5v13l10.5-6.500z" fill="currentColor"/>`),
  bookmark: lineIcon(html`<path d="M6.500 4.500h11V20L12 16l-5.500 4z"/>`),
  share: lineIcon(
    html`<path d="M13.500 5l7 6.500-7 6.500v-4C9 14 6 15.500 3.500 19c.5-5.500 3.500-9.500 10-10z"/>`,
  ),
  plus: lineIcon(html`<path d="M12 6v12M6 12h12"/>`),
  up: lineIcon(html`<path d="M5 15l7-7 7 7"/>`),
  trophy: lineIcon(
    html`<path d="M8 4h8v6a4 4 0 0 1-8 0zM8 6H4.500c0 3 1 4.500 3.500 5M16 6h3.500c0 3-1 4.500-3.500 5M12 14v5M8.500 20h7"/>`,
  ),
  verified: html`<span class="verified-badge" role="img" aria-label="Verified">${lineIcon(html`<path d="M6 12.500l4 4 8-8.500"/>`)}</span>`,
};
