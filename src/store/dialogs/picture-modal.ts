import { html, type TrustedMarkup } from '../../core/markup';
import type { BackButtonAnswer } from '../../core/ui/back-button';
import { Modal } from '../../core/ui/dialogs/modal';
import { icon } from '../../core/ui/icons';
import './picture-modal.css';

interface PictureContent {
  image: string | null | undefined;
  /** The message of the picture, for readers who can't see it. */
  text: string;
  /** The name of the invisible button. */
  action: string;
  above?: TrustedMarkup;
}

/** A promotion whose picture carries the whole message, with an invisible button over its call to action. */
export abstract class PictureModal extends Modal {
  protected abstract content(): PictureContent;
  protected abstract accept(): unknown;

  override handleEvent(event: Event) {
    const target = event.target as Element;
    if (target.closest('.picture-modal__close')) this.closeIfPossible();
    else if (target.closest('.picture-modal__action') && !this._isAnimating) void this.accept();
  }

  override createModalView() {
    const { image, text, action, above } = this.content();
    return html`
      <img class="picture-modal__picture" src="${image}" alt="${text}">
      <button type="button" class="picture-modal__action" aria-label="${action}"></button>
      ${above}
      <button type="button" class="icon-button picture-modal__close" aria-label="Close">${icon('close')}</button>`;
  }

  protected override dismiss(): BackButtonAnswer {
    this.closeIfPossible();
    return true;
  }
}
