import { html } from '../../markup';
import type { BackButtonAnswer } from '../back-button';
import { Modal } from './modal';

/** A spinner that covers the screen until its owner closes it. */
export class LoadingModal extends Modal {
  constructor() {
    super('modal-full-screen-overlay');
  }

  override open() {
    const answer = super.open();
    this._isAnimating = false;
    this.$modal.ariaLabel = 'Loading';
    return answer;
  }

  override handleEvent() {}

  /** The back button waits too. */
  protected override dismiss(): BackButtonAnswer {
    return true;
  }

  override createModalView() {
    return html`<div class="spinner" role="status" aria-label="Loading"></div>`;
  }
}
