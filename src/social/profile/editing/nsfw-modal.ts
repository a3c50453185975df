import { HashtagsToggle } from '../../../account/hashtags/hashtags-toggle';
import { Modal } from '../../../core/ui/dialogs/modal';

/** The switch for steamy stories in a dialog of its own. Every closing saves it. */
export class NsfwModal extends Modal<never> {
  private hashtagsToggle: HashtagsToggle | undefined;

  override createModalView() {
    this.hashtagsToggle = new HashtagsToggle();
    void this.hashtagsToggle.update();
    return this.hashtagsToggle.el;
  }

  override close(_value?: never, force = false) {
    void this.hashtagsToggle?.saveNsfwSettings();
    super.close(undefined, force);
  }
}
