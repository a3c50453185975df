import { html } from '../../markup';
import { type ClassNames, type Content, setContent } from '../content';
import { OVERLAY_LEVEL } from '../overlay';
import { Modal } from './modal';

const TIMEOUT_MS = 2500;

/** A short notice that closes itself; with a time-out of 0 it stays until a tap beside it. */
export class NotificationModal extends Modal<never> {
  protected override level = OVERLAY_LEVEL.passingNotice;
  protected override leavesFocus = true;
  private stopTimer = () => {};
  private running: Promise<undefined> | undefined;

  constructor(
    private message: Content = '',
    private timeout = TIMEOUT_MS,
    classModifiers?: ClassNames,
  ) {
    super(classModifiers);
  }

  /** What the next `open` shows. */
  refresh(message: Content, timeout = TIMEOUT_MS) {
    this.message = message;
    this.timeout = timeout;
  }

  /** A notice that still shows takes the new message and starts its time anew. */
  override open() {
    if (!this._isOpen) {
      this.isPassing = this.timeout > 0;
      this.running = super.open() as Promise<undefined>;
      this.$modal.classList.add('modal--notice', 'br-32');
      this.$modal.role = 'alert';
      this.$modal.ariaModal = null;
      this.$container.classList.add('modal-container--front');
    }
    setContent(this.part('.modal-message'), this.message);
    this.stopTimer();
    if (this.timeout > 0)
      this.stopTimer = this.opening.after(this.timeout, () => this.close(undefined, true));
    return this.running!;
  }

  override createModalView() {
    return html`<div class="modal-message"></div>`;
  }
}

let shared: NotificationModal | undefined;

/** The one shared notice with this message. Names of users in trusted markup are escaped by `html`. */
export function notificationModalInstance(
  message: Content,
  timeout = TIMEOUT_MS,
  classModifiers?: ClassNames,
): NotificationModal {
  shared ??= new NotificationModal();
  shared.refresh(message, timeout);
  shared.classModifiers = classModifiers;
  return shared;
}

/** Shows the shared notice, for a caller that doesn't wait for its end. */
export function showNotice(message: Content, timeout?: number) {
  void notificationModalInstance(message, timeout).open();
}
