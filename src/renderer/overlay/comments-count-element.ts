/*
 * Shows a button with a comment count and passes its taps to the callback given at construction.
 * The count can be replaced later through `setCount`, which the constructor uses too.
 */
import { html } from '../../core/markup';
import { MetaElement } from './meta-element';
import type { Overlay } from './overlay';
import { overlaySheets } from './sheets';

const template = html`<button type="button" class="comments-button"><span class="comments-icon"></span><span class="comments-counter"></span></button>`;

/** Opens the comments on a choice and tells how many there are. */
export class CommentsCountElement extends MetaElement {
  constructor(overlay: Overlay, count: number | string, onTap: () => void) {
    super(template, overlaySheets('commentsButton', overlay.stylesAlias));
    this.classList.toggle('is-multiplayer', overlay.isMultiplayer);
    this.setCount(count);
    this.find('comments-button').addEventListener('click', onTap);
  }

  setCount(count: number | string) {
    this.find('comments-counter').textContent = String(count);
    // The label replaces the bare number for screen readers, so both must change together: 12 is
    // shown as `12` and read as `Comments: 12`.
    this.find('comments-button').ariaLabel = `Comments: ${count}`;
  }
}
