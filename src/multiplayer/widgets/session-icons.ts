/*
 * Holds the line drawings for the multiplayer widgets and wraps the chosen one with `lineIcon`.
 * Shapes used more than once are kept as fragments and combined, and a few icons come straight
 * from the shared set. The name's type follows the table's keys, so a misspelt icon name fails
 * type checking.
 */
import { html } from '../../core/markup';
import { lineIcon, ICONS as SHARED } from '../../core/ui/icons';

const MICROPHONE = html`<rect x="9" y="3" width="6" height="11" rx="3"/><path d="M5.5 11.5a6.5 6.5 0 0 0 13 0M12 18v3"/>`;
/**
 * The body's centre is x = 3 + 12.5 / 2 = 9.25 and y = 6.5 + 11 / 2 = 12. The plus and minus below
 * are drawn around that point, so moving the body means moving them too.
 */
const CAMERA = html`<rect x="3" y="6.5" width="12.5" height="11" rx="2.5"/><path d="M15.5 10.5L21 7.5v9l-5.5-3"/>`;
/**
 * Its class lets a style sheet show or hide the line without swapping the icon.
 */
const CROSSED = html`<path class="icon-crossing" d="M3.5 3.5l17 17"/>`;

const ICONS = {
  /** The crossing line of these two shows only on an inactive button. */
  microphone: html`${MICROPHONE}${CROSSED}`,
  camera: html`${CAMERA}${CROSSED}`,
  promote: html`${CAMERA}<path d="M9.25 9.5v5M6.75 12h5"/>`,
  demote: html`${CAMERA}<path d="M6.75 12h5"/>`,
  ask: html`${CAMERA}<path d="M7.6 10.4c.3-1.7 3.3-1.6 3.3.100c0 1.1-1.6 1-1.6 2.2M9.3 14.9v.01" stroke-width="1.5"/>`,
  people: html`<circle cx="9" cy="8.5" r="3.3"/><path d="M2.5 19.5c.8-3.5 3.4-5 6.5-5s5.7 1.5 6.5 5M15.5 5.5a3.2 3.2 0 0 1 0 6M18 15c1.8.700 3 2.2 3.5 4.5"/>`,
  leave: html`<path d="M14 4H5v16h9M10 12h11M17 8l4 4-4 4"/>`,
  emoji: html`<circle cx="12" cy="12" r="8.5"/><path d="M8.5 14.2c1.8 2.4 5.2 2.4 7 0M9.2 9.5v.5M14.8 9.5v.5"/>`,
  settings: html`<path d="M4 8h8M18 8h2M4 16h2M12 16h8"/><circle cx="15" cy="8" r="2.5"/><circle cx="9" cy="16" r="2.5"/>`,
  eye: html`<path d="M2.5 12c4.5-8.5 14.5-8.5 19 0c-4.5 8.5-14.5 8.5-19 0z"/><circle cx="12" cy="12" r="2.7"/>`,
  add: SHARED.plus,
  down: SHARED.down,
  star: html`<path d="M12 4l2.4 5.2 5.6.700-4.1 3.9 1.1 5.6-5-2.8-5 2.8 1.1-5.6L4 9.9l5.6-.7z" fill="currentColor"/>`,
  share: html`<path d="M12 15V3.5M8 7l4-4 4 4M7 11H5v9.5h14V11h-2"/>`,
  link: html`<path d="M10 14a4 4 0 0 0 5.7 0l3.3-3.3A4 4 0 0 0 13.3 5l-1 1M14 10a4 4 0 0 0-5.7 0L5 13.3A4 4 0 0 0 10.7 19l1-1"/>`,
  send: html`<path d="M20.5 3.5L3 10.5l7.5 3 3 7.5zM10.5 13.5l4-4"/>`,
  mail: html`<rect x="3" y="5.5" width="18" height="13" rx="2.5"/><path d="M4 8l8 5.5L20 8"/>`,
  trophy: SHARED.trophy,
};

/**
 * Returns fresh markup from `lineIcon` for insertion into a template.
 */
export const sessionIcon = (name: keyof typeof ICONS) => lineIcon(ICONS[name]);
