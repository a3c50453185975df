/*
 * Shows the dialog about the writers' tools and opens the sign-up page in the web browser when the
 * reader asks for it.
 */
import { OpenInWebBrowser } from '../../app/open-in-web-browser';
import { Modal } from '../../core/ui/dialogs/modal';
import { advancedCreation } from './prompt-search.template';

/** Points to the tools of the writers' site. */
export class AdvancedCreationModal extends Modal<true> {
  constructor() {
    super('advanced-creation');
  }

  override createModalView() {
    return advancedCreation;
  }

  override handleEvent(event: Event) {
    super.handleEvent(event);
    const mark = (event.target as Element).closest<HTMLElement>('[data-id]')?.dataset.id;
    // Any marked control asks the dialog to close; the page opens after that succeeds, and for the
    // 'signup' mark alone.
    if (mark && this.closeIfPossible(true) && mark === 'signup') OpenInWebBrowser.open('NorvanSignUpURL');
  }
}
