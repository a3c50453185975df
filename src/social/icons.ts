import { html } from '../core/markup';
import { lineIcon } from '../core/ui/icons';

/** Icons that only comments and menus show, and which therefore load with them. */
export const SOCIAL_ICONS = {
  comment: lineIcon(
    html`<path d="M12 4c4.7 0 8.5 3.2 8.5 7.3s-3.8 7.2-8.5 7.2c-1 0-1.9-.1-2.8-.4L4.5 20l1.1-3.9a6.6 6.6 0 0 1-2.1-4.8C3.5 7.2 7.3 4 12 4z"/>`,
  ),
  lock: lineIcon(
    html`<rect x="5.5" y="10.5" width="13" height="9.5" rx="2"/><path d="M8.5 10.5V8a3.5 3.5 0 0 1 7 0v2.5"/>`,
  ),
  flag: lineIcon(html`<path d="M6 21V4M6 5h12l-2.5 4 2.5 4H6"/>`),
  block: lineIcon(html`<circle cx="12" cy="12" r="8.5"/><path d="M6 6l12 12"/>`),
  trash: lineIcon(html`<path d="M4.5 7h15M9.5 7V4.5h5V7M6.5 7l1 13h9l1-13M10.5 11v5M13.5 11v5"/>`),
  wrench: lineIcon(
    html`<path d="M15 4a5 5 0 0 0-4.7 6.7L4.5 16.5a2.1 2.1 0 0 0 3 3l5.8-5.8A5 5 0 0 0 19.9 8l-3.2 3-3-.7-.7-3L16 4.1z"/>`,
  ),
  brokenHeart: lineIcon(
    html`<path d="M12 20S4 15 4 9.3A4.3 4.3 0 0 1 12 7a4.3 4.3 0 0 1 8 2.3C20 15 12 20 12 20zM12 7l-1.5 3.5 3 2L12 16"/>`,
  ),
} as const;
