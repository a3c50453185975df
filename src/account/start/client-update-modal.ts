/*
 * Asks the game server whether an update is required and, if so, shows a dialog whose button leads
 * to the new version. The server's answer supplies the texts, picture and address, which open
 * stores for the view and the redirect to read.
 */
import { app } from '../../app/registry';
import { html, type TrustedMarkup } from '../../core/markup';
import { Modal } from '../../core/ui/dialogs/modal';
import { platform } from '../../platform/platform';
import './client-update-modal.css';

/**
 * Extends only the type of App; the function itself is not assigned by this.
 */
declare module '../../app/registry' {
  interface App {
    showClientUpdate: typeof showClientUpdate;
  }
}

const BROWSER_FEATURES =
  'location=off,hidenavigationbuttons=yes,hideurlbar=yes,toolbarcolor=#000000,closebuttoncolor=#ffffff';

export interface ClientUpdateTexts {
  /** Where the new version is. */
  action?: string;
  title?: string | TrustedMarkup;
  description?: string | TrustedMarkup;
  imageUrl?: string;
}

/** Asks the player to install a newer version. */
export class ClientUpdateModal extends Modal<true> {
  private texts: ClientUpdateTexts = {};

  constructor() {
    super('client-update');
  }

  override open(texts: ClientUpdateTexts = {}) {
    // Stored before the base class opens the dialog, because createModalView takes its content
    // from here.
    this.texts = texts;
    return super.open();
  }

  override handleEvent(event: Event) {
    if ((event.target as Element).closest('.client-update__button')) {
      // The redirect follows only if the dialog agreed to close. Events elsewhere in the dialog
      // reach the base class in a browser alone, so on a device this handler ignores them.
      if (this.closeIfPossible(true)) this.updateRedirect();
    } else if (platform.device.platform.toLowerCase() === 'browser') super.handleEvent(event);
  }

  updateRedirect() {
    const { action = '' } = this.texts;
    // Only http and https addresses are opened; a missing action becomes an empty string and fails
    // the test.
    if (/^https?:/.test(action)) platform.openInBrowser(action, '_system', BROWSER_FEATURES);
  }

  override createModalView() {
    const { title, description, imageUrl } = this.texts;
    return html`
      ${imageUrl && html`<img class="client-update-image" src="${imageUrl}" alt="">`}
      <h2 class="modal-title">${title}</h2>
      <p class="modal-message">${description}</p>
      <div class="modal-buttons">
        <button type="button" class="button button--primary client-update__button" data-focus>Update Now</button>
      </div>`;
  }
}

/** Asks the game server whether this version is too old, and then for the new one. */
export async function showClientUpdate() {
  // A dialog already in the document ends the call before the server is asked.
  if (document.querySelector('.client-update')) return;
  const { updateRequired, ...texts } = await app.Managers.serverGateway.checkClientUpdate();
  if (updateRequired) await new ClientUpdateModal().open(texts);
}
