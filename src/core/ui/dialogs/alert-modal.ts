/*
 * Shows a message above a single button and answers true when that button is tapped. Other events
 * are left to the base class, which sees each one first.
 */
import { html } from '../../markup';
import { type ClassNames, type Content, setContent } from '../content';
import { Modal } from './modal';

/** A message with one button. */
export class AlertModal extends Modal<true> {
  constructor(
    classModifiers?: ClassNames,
    readonly buttonLabel = 'OK',
  ) {
    super(classModifiers);
  }

  override open(message: Content = '') {
    const answer = super.open();
    setContent(this.part('.modal-message'), message);
    return answer;
  }

  override handleEvent(event: Event) {
    super.handleEvent(event);
    if ((event.target as Element).closest('.modal-ok')) this.closeIfPossible(true);
  }

  override createModalView() {
    // The label is assigned only after super() returns, so the view must not be built during the
    // base constructor.
    return html`
      <div class="modal-message"></div>
      <div class="modal-buttons">
        <button type="button" class="button button--primary button--capitals modal-ok" data-focus>${this.buttonLabel}</button>
      </div>`;
  }
}
