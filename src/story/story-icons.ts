/*
 * Gathers the icons that story markup embeds: some drawn here as outlines, the others taken by
 * name from the shared icons.
 */
import { html } from '../core/markup';
import { icon, lineIcon } from '../core/ui/icons';

export const STORY_ICONS = {
  share: lineIcon(html`<path d="M12 15V4M8 7.500 12 3.500l4 4M5.500 12v8h13v-8"/>`),
  replay: lineIcon(html`<path d="M4.500 12a7.500 7.500 0 1 0 2.400-5.500L4.500 9M4.500 4.500V9H9"/>`),
  unlocked: lineIcon(html`<path d="M5.500 11h13v9h-13zM8.500 11V7.500a3.500 3.500 0 0 1 6.800-1.200"/>`),
  bookmark: icon('bookmark'),
  plus: icon('plus'),
};
