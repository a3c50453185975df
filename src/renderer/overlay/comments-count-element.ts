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
    this.find('comments-counter').textContent = String(count);
    const button = this.find('comments-button');
    button.ariaLabel = `Comments: ${count}`;
    button.addEventListener('click', onTap);
  }
}
