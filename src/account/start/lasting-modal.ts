import { sleep } from '../../core/timing/waits';
import { Modal } from '../../core/ui/dialogs/modal';
import './lasting-modal.css';

/** A dialog over the whole screen that only the app itself can close. */
export abstract class LastingModal extends Modal<never> {
  constructor(className: string) {
    super(['lasting-modal', className]);
  }

  override open() {
    const answer = super.open();
    this.allowClose(false);
    this.$container.classList.add('lasting-modal-container');
    return answer;
  }

  override handleEvent(_event: Event) {}

  /** Closes as soon as the entrance has ended. */
  async closeSelf() {
    while (this._isAnimating) await sleep(100);
    if (!this.isOpen()) return;
    this.allowClose(true);
    this.close();
  }
}
