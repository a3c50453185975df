import { Modal } from '../../../core/ui/dialogs/modal';
import { OVERLAY_LEVEL } from '../../../core/ui/overlay';
import { stayUnderNewPages } from '../../../core/ui/pages/stay-under-new-pages';
import { onRoomChange } from '../room-changes';
import './host-dialogs.css';

/** A host's dialog over the room's people, which follows every change of the room while it is open. */
export abstract class RoomDialog extends Modal<never> {
  // A page that is opened from a row, such as a profile, must answer the back button before the dialog does.
  protected override level = OVERLAY_LEVEL.page;
  protected abstract updateList(): void;

  override open() {
    const closed = super.open();
    this.$container.classList.add('room-dialog-container');
    stayUnderNewPages(this.$container, this.opening);
    onRoomChange(this.opening, () => this.updateList(), 'refresh_camera_permissions');
    this.updateList();
    return closed;
  }

  /** The room closes it at any moment: during its entrance, or when it isn't open at all. */
  override close() {
    if (this.isOpen()) super.close(undefined, true);
  }
}
