/*
 * The drawings for the buttons and badges of browsing, built once as markup; `verified` carries
 * its own label because it stands beside a name as an image with meaning.
 */
import { html } from '../core/markup';
import { icon, lineIcon } from '../core/ui/icons';

export const BROWSE_ICONS = {
  start: lineIcon(html`<path d="M8 5.5v13l10.5-6.500z" fill="currentColor"/>`),
  bookmark: icon('bookmark'),
  share: lineIcon(
    html`<path d="M13.500 5l7 6.500-7 6.500v-4C9 14 6 15.500 3.500 19c.5-5.500 3.500-9.500 10-10z"/>`,
  ),
  plus: icon('plus'),
  up: lineIcon(html`<path d="M5 15l7-7 7 7"/>`),
  trophy: icon('trophy'),
  verified: html`<span class="verified-badge" role="img" aria-label="Verified">${lineIcon(html`<path d="M6 12.500l4 4 8-8.500"/>`)}</span>`,
};
