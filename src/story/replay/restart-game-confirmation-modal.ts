/*
 * Asks the reader to confirm a restart and hands the answer back as the modal's boolean result.
 * The wording comes from the client configuration, with built-in text for what it leaves out. The
 * class names on the two buttons in the markup are what the click handler goes by, so both must
 * change together.
 */
import { app } from '../../app/registry';
import { CLIENT_CONFIG } from '../../config/client-config';
import { html } from '../../core/markup';
import { Modal } from '../../core/ui/dialogs/modal';
import './replay.css';

/** Tells what restarting an episode means. Resolves with true for OK. */
export class RestartGameConfirmationModal extends Modal<boolean> {
  constructor() {
    super('rgcm');
  }

  override handleEvent(event: Event) {
    // `closest` also finds the button when the click lands on something inside it; other clicks go
    // to the base class.
    const button = (event.target as Element).closest('.modal-ok, .modal-cancel');
    if (button) this.closeIfPossible(button.matches('.modal-ok'));
    else super.handleEvent(event);
  }

  override createModalView() {
    const {
      title = 'Restart this episode?',
      detailItems = [],
      cancelButton = 'Cancel',
      okButton = 'OK',
    } = app.clientConfig.getValue(CLIENT_CONFIG.SavePointsV2, 'restartGameModal') ?? {};
    return html`
      <h2 class="modal-title">${title}</h2>
      ${detailItems.map(({ icon, text }) => html`<div class="replay-detail"><img src="${icon}" alt=""><p>${text}</p></div>`)}
      <div class="modal-buttons">
        <button type="button" class="button button--secondary modal-cancel">${cancelButton}</button>
        <button type="button" class="button button--primary modal-ok" data-focus>${okButton}</button>
      </div>`;
  }
}
