/*
 * Shows one changed memory in a dialog with a single button and closes with `true` when that
 * button is used.
 */
import { html } from '../../core/markup';
import { Modal } from '../../core/ui/dialogs/modal';
import type { UniversalRewardModalViewData } from '../../memory/choice-memory-manager';
import './memory-alert.css';

/** Tells the reader that an answer has changed something. */
export class MemoryAlert extends Modal<true> {
  private data: UniversalRewardModalViewData | undefined;

  override open(data: UniversalRewardModalViewData) {
    // Has to come before the base class opens, since `createModalView` relies on the data being
    // there.
    this.data = data;
    return super.open();
  }

  override handleEvent(event: Event) {
    super.handleEvent(event);
    // `closest` also finds the button when the event hit something inside it.
    if ((event.target as Element).closest('.modal-ok')) this.closeIfPossible(true);
  }

  override createModalView() {
    const { title, subHeading, image, imageText, buttonText } = this.data!;
    // Picture and title are optional and bring their own element; the two paragraphs are there in
    // any case.
    return html`
      <div class="memory-alert">
        ${image && html`<img class="memory-alert__icon" src="${image}" alt="">`}
        <p class="memory-alert__change">${imageText}</p>
        ${title && html`<h2 class="modal-title">${title}</h2>`}
        <p class="modal-message">${subHeading}</p>
      </div>
      <div class="modal-buttons">
        <button type="button" class="button button--primary modal-ok" data-focus>${buttonText}</button>
      </div>`;
  }
}
