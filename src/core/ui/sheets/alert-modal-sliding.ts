/*
 * Fills a sliding sheet with an optional picture, a heading and a description. `open` stores the
 * content before it calls the base's `open`, because that one calls `getContent`, which reads it.
 * By then the base has built the buttons, so `getContent` can also put other labels on them.
 */
import { createElement, html, sanitize } from '../../markup';
import { setBackgroundImageURL } from '../../pictures/images';
import { ModalSliding } from './modal-sliding';

export interface AlertModalContent {
  /** The title and the description may carry inline formatting. */
  title: string;
  description: string;
  /** Labels, used when the buttons show. */
  cancelButton?: string;
  okButton?: string;
  icon?: string;
}

/** A sheet with a picture, a title and a description. */
export class AlertModalSliding extends ModalSliding {
  private content: AlertModalContent | undefined;

  override async open(content: AlertModalContent) {
    this.content = content;
    await super.open();
  }

  override getContent() {
    const { title = '', description = '', cancelButton, okButton, icon } = this.content ?? {};
    this.bgContent?.classList.add('alert-modal-sliding');
    // The buttons exist only when the options show them. An absent or empty label leaves the
    // base's "OK" or "Cancel" in place.
    if (this.cancelButton && cancelButton) this.cancelButton.textContent = cancelButton;
    if (this.okButton && okButton) this.okButton.textContent = okButton;

    const wrapper = createElement(html`
      <div class="ams-wrapper">
        ${icon && html`<div class="ams-icon-container"><div class="ams-icon"></div></div>`}
        <h2 class="ams-title">${sanitize('formatted', title)}</h2>
        <div class="ams-description">${sanitize('formatted', description)}</div>
      </div>`);
    const picture = wrapper.querySelector<HTMLElement>('.ams-icon');
    if (picture) setBackgroundImageURL(picture, icon);
    return wrapper;
  }
}
