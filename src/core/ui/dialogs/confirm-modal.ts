/*
 * Asks a question in a centred dialog and hands the answer to the promise that opening returns.
 * The base class builds the markup first, and the options then fill the parts of it that exist by
 * that time. Taps on the buttons and the back button end in the same guarded close, which does
 * nothing while the entrance runs or closing is forbidden. A close from outside without a value
 * resolves the promise with undefined, a third result beside true and false.
 */
import { html } from '../../markup';
import type { BackButtonAnswer } from '../back-button';
import {
  type ClassNames,
  type Content,
  classList,
  fillPart,
  fillPicture,
  type Part,
  type Picture,
  relabel,
} from '../content';
import { OVERLAY_LEVEL } from '../overlay';
import { Modal } from './modal';

export interface ConfirmOptions {
  headerLabel?: string;
  okLabel?: string;
  cancelLabel?: string;
  /** For both buttons. */
  className?: ClassNames;
  /** One of `ConfirmModal.backButtonActions`; the back button answers Cancel when it is missing. */
  backButtonAction?: number;
  modal?: { classes?: ClassNames };
  image?: Picture;
  /** Replaces `headerLabel`. */
  title?: Part;
  /** Replaces the message. */
  body?: Part;
  buttonOk?: Part;
  buttonCancel?: Part;
}

/** A question with two answers: true for OK, false for Cancel. */
export class ConfirmModal extends Modal<boolean> {
  static readonly backButtonActions = { NONE: 0, OK: 1, CANCEL: 2 } as const;

  protected override level = OVERLAY_LEVEL.notice;
  private backButtonAction: number = ConfirmModal.backButtonActions.CANCEL;

  /** A message given as text keeps its line breaks. */
  override open(message: Content = '', options: ConfirmOptions = {}) {
    // This must come first: it creates `$modal` and `$container`, which all lines below change.
    const answer = super.open();
    // Set at each opening, so the choice of an earlier question doesn't carry over to this one.
    this.backButtonAction = options.backButtonAction ?? ConfirmModal.backButtonActions.CANCEL;
    this.$container.classList.add('modal-container--front');
    this.$modal.classList.add(...classList(options.modal?.classes));
    fillPicture(this.part('.modal-picture'), options.image);
    fillPart(this.part('.modal-title'), options.title ?? options.headerLabel);
    fillPart(this.part('.modal-message'), options.body ?? message);
    this.label(this.part('.modal-ok'), options.buttonOk, options.okLabel, options.className);
    this.label(this.part('.modal-cancel'), options.buttonCancel, options.cancelLabel, options.className);
    return answer;
  }

  override handleEvent(event: Event) {
    // `closest` also catches a tap on something inside a button. The base handler isn't called, so
    // a tap beside the dialog leaves the question open.
    const button = (event.target as Element).closest('.modal-ok, .modal-cancel');
    if (button) this.closeIfPossible(button.matches('.modal-ok'));
  }

  override createModalView() {
    return html`
      <img class="modal-picture removed" alt="">
      <h2 class="modal-title removed"></h2>
      <p class="modal-message"></p>
      <div class="modal-buttons">
        <button type="button" class="button button--secondary button--capitals modal-cancel">Cancel</button>
        <button type="button" class="button button--primary button--capitals modal-ok" data-focus>OK</button>
      </div>`;
  }

  protected override dismiss(isKey = false): BackButtonAnswer {
    const { OK, CANCEL } = ConfirmModal.backButtonActions;
    // With the action OK, a dismissal by key still answers false; without a key it answers true.
    // With NONE neither line closes, yet the result is true as well.
    if (this.backButtonAction === OK) this.closeIfPossible(!isKey);
    if (this.backButtonAction === CANCEL) this.closeIfPossible(false);
    return true;
  }

  private label(
    button: HTMLElement,
    part: Part | undefined,
    label: string | undefined,
    className: ClassNames,
  ) {
    relabel(button, part ?? { text: label }, Boolean(part));
    button.classList.add(...classList(className));
  }
}
