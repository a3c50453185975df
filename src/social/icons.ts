/*
 * Draws the social icons once, when the module is first evaluated, by passing SVG fragments to
 * `lineIcon` and keeping the results in one constant table. Other modules read a drawing by its
 * key, as the patrons list does with `SOCIAL_ICONS.clock`, so the same result is shared by every
 * place that names it. `as const` makes the keys part of the type, and a misspelt name therefore
 * fails at compile time. The shapes share one scale, with round ones such as `clock` and `globe`
 * centred on 12,12; a new drawing has to fit it to match the others in size.
 */
import { html } from '../core/markup';
import { lineIcon } from '../core/ui/icons';

/**
 * `addFriend` and `removeFriend` share this figure and differ only in the sign drawn beside it.
 * The head ends at x = 13 (9.5 + 3.5) and the sign starts at x = 16, so the two do not touch. It
 * must stay above the table, which reads it while the module is being evaluated.
 */
const bust = html`<circle cx="9.5" cy="8.5" r="3.5"/><path d="M2.5 20c1-3.8 3.7-5.5 7-5.5s6 1.7 7 5.5"/>`;

/** Icons that only comments, profiles and menus show, and which therefore load with them. */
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
  share: lineIcon(html`<path d="M12 15V4M8 7.5L12 4l4 3.5M7 11H5v9h14v-9h-2"/>`),
  people: lineIcon(
    html`<circle cx="9" cy="8.5" r="3.3"/><path d="M2.5 19.5c.8-3.4 3.3-5 6.5-5s5.7 1.6 6.5 5M15.5 5.5a3.3 3.3 0 0 1 0 6.2M18 14.8c1.8.7 3 2.2 3.5 4.7"/>`,
  ),
  addFriend: lineIcon(html`${bust}<path d="M19 8v6M16 11h6"/>`),
  removeFriend: lineIcon(html`${bust}<path d="M16 11h6"/>`),
  unblock: lineIcon(html`<path d="M12 3.5l7 2.5v6c0 4-3 7-7 8.5C8 19 5 16 5 12V6zM9 12l2.2 2.2L15 10"/>`),
  settings: lineIcon(
    html`<circle cx="12" cy="12" r="6.5"/><circle cx="12" cy="12" r="2"/><path d="M12 3v2.5M12 18.5V21M3 12h2.5M18.5 12H21M5.6 5.6l1.8 1.8M16.6 16.6l1.8 1.8M5.6 18.4l1.8-1.8M16.6 7.4l1.8-1.8"/>`,
  ),
  tune: lineIcon(html`<path d="M4 7h9M17 7h3M4 17h3M11 17h9M17 4v6M7 14v6"/>`),
  flame: lineIcon(
    html`<path d="M12 3c1 4 6 6 6 11.5a6 6 0 0 1-12 0C6 12 7.5 10.5 8.5 9c.7 1 1.2 1.5 2 2 .8-2.5.5-5 1.5-8z"/>`,
  ),
  mute: lineIcon(html`<path d="M4 5.5h16v11h-9L6.5 20v-3.5H4zM10 9l4 4M14 9l-4 4"/>`),
  edit: lineIcon(html`<path d="M4.5 19.5l1-4.5L16 4.5 19.5 8 9 18.5zM13.5 7l3.5 3.5"/>`),
  clock: lineIcon(html`<circle cx="12" cy="12" r="8.5"/><path d="M12 7.5V12l3 2"/>`),
  globe: lineIcon(
    html`<circle cx="12" cy="12" r="8.5"/><path d="M3.5 12h17M12 3.5c-4.5 4.5-4.5 12.5 0 17 4.5-4.5 4.5-12.5 0-17z"/>`,
  ),
  refresh: lineIcon(html`<path d="M19.5 12a7.5 7.5 0 1 1-2.5-5.6L19.5 9M19.5 4v5h-5"/>`),
  scenes: lineIcon(
    html`<rect x="4" y="4" width="16" height="16" rx="2.5"/><path d="M4 16l5-5 7 9M14 17l3-3 3 3M15.5 8.5h.01"/>`,
  ),
  brokenHeart: lineIcon(
    html`<path d="M12 20S4 15 4 9.3A4.3 4.3 0 0 1 12 7a4.3 4.3 0 0 1 8 2.3C20 15 12 20 12 20zM12 7l-1.5 3.5 3 2L12 16"/>`,
  ),
} as const;
