import { writersPage } from '../../app/writers-page';
import { WINDOW_OPEN_FEATURES } from '../../config/environments';
import { ConfirmModal } from '../../core/ui/dialogs/confirm-modal';
import { platform } from '../../platform/platform';

/** Tells a reader who may schedule a stream, and leads to the page where writers register. */
export class CreatorRegistrationModal extends ConfirmModal {
  static readonly sharedInstance = new CreatorRegistrationModal();

  override async open() {
    const wantsToRegister = await super.open(
      'Creators can put their streams on the schedule. Register as a writer, and readers can ask to be reminded of yours.',
      { headerLabel: 'Become a creator', okLabel: 'Register', cancelLabel: 'Not now' },
    );
    if (wantsToRegister) platform.openInBrowser(writersPage(), '_blank', WINDOW_OPEN_FEATURES);
    return wantsToRegister;
  }
}
