/*
 * Shows a message with an OK button and, if asked to, a second button above it; the promise of
 * `open` yields "iap" for that second button and undefined for any other close.
 */
import { html } from '../../markup';
import { Modal } from './modal';

/** Says that the hearts don't suffice; answers "iap" when the player wants to get more. */
export class CurrencyErrorModal extends Modal<'iap'> {
  constructor(
    readonly message: string,
    readonly showButton: boolean,
  ) {
    super();
  }

  override open() {
    return super.open();
  }

  override handleEvent(event: Event) {
    // The base handler closes on a tap on the backdrop itself. Such a tap has no button around it,
    // so the lines below then do nothing.
    super.handleEvent(event);
    const button = (event.target as Element).closest('.modal-ok, .modal-hearts');
    if (button) this.closeIfPossible(button.matches('.modal-hearts') ? 'iap' : undefined);
  }

  override createModalView() {
    return html`
      <p class="modal-message">${this.message}</p>
      <div class="modal-buttons modal-buttons--stacked">
        ${this.showButton && html`<button type="button" class="button button--primary modal-hearts" data-focus>Get More Hearts!</button>`}
        <button type="button" class="button button--secondary modal-ok">OK</button>
      </div>`;
  }
}
