/*
 * Opens a dialog with an optional heading, a message and one button, and locks it against closing.
 * The button's tap lifts the lock and closes the dialog with true.
 */
import { html } from '../../markup';
import { type ClassNames, type Content, classList, fillPart, setContent } from '../content';
import { Modal } from './modal';

export interface ForcedAlertOptions {
  headerLabel?: string;
  okLabel?: string;
  /** For the button. */
  className?: ClassNames;
}

/** An alert that only its own button closes: neither a tap beside it nor `closeAllModals` does. */
export class AlertModalForceClick extends Modal<true> {
  constructor(classModifiers?: ClassNames) {
    super(classModifiers);
  }

  override open(message: Content = '', { headerLabel, okLabel = 'OK', className }: ForcedAlertOptions = {}) {
    const answer = super.open();
    this.allowClose(false);
    // Without a label the heading is emptied and hidden.
    fillPart(this.part('.modal-title'), headerLabel);
    fillPart(this.part('.modal-message'), message);
    const button = this.part('.modal-ok');
    setContent(button, okLabel);
    button.classList.add(...classList(className));
    return answer;
  }

  override handleEvent(event: Event) {
    // The base class's handling is left out on purpose of the lock: other taps end here, as do
    // those during an animation.
    if (this._isAnimating || !(event.target as Element).closest('.modal-ok')) return;
    // The lock has to go before the dialog is asked to close.
    this.allowClose(true);
    this.close(true);
  }

  override createModalView() {
    return html`
      <h2 class="modal-title removed"></h2>
      <div class="modal-message"></div>
      <div class="modal-buttons">
        <button type="button" class="button button--primary modal-ok" data-focus></button>
      </div>`;
  }
}
