/*
 * Shows a dialog with one text field and resolves with the result of a submission or, on Cancel,
 * with the text it opened with. Each input runs the validation, which sets a state; that state
 * decides which controls are enabled and what message stands under the field. A submission locks
 * the field, waits for `handleSubmit`, and then closes the dialog or shows the error and lets the
 * user go on. Listeners and page-wide changes belong to the scope of one opening, so a close
 * undoes them. The limits have to be set before opening, because the first text is measured there.
 */
import { INPUT_TYPE } from '../../../config/enumerations';
import { Latest } from '../../latest';
import { html } from '../../markup';
import type { BackButtonAnswer } from '../back-button';
import {
  type ClassNames,
  classList,
  fillPart,
  fillPicture,
  type Part,
  type Picture,
  relabel,
} from '../content';
import { StyleUpdater } from '../keyboard-style-updater';
import { Modal } from './modal';

/**
 * `value` is both the first text in the field and the answer that Cancel gives.
 */
export interface TextInputOptions {
  title?: string | Part;
  message?: string | Part;
  image?: Picture;
  label?: Part;
  buttonPrimary?: Part;
  /** With the class "removed" there is no Cancel. */
  buttonSecondary?: Part;
  input?: {
    classes?: ClassNames;
    placeholder?: string;
    classesAddFocus?: ClassNames;
    classesRemoveFocus?: ClassNames;
    classesAddBlur?: ClassNames;
    classesRemoveBlur?: ClassNames;
    /** The field gets no focus at opening. */
    disableForceFocus?: boolean;
  };
  error?: { text?: string; classes?: ClassNames };
  modal?: { classes?: ClassNames };
  value?: string;
}

/**
 * DISABLED blocks OK without marking the field, ERROR marks it as well, and IN_PROGRESS locks the
 * field and Cancel too.
 */
export type ValidationState = 'OK' | 'DISABLED' | 'IN_PROGRESS' | 'ERROR';

/** Asks for one line of text. Owners tune it by its settings and by `validate` and `handleSubmit`. */
export class TextInputModal<Result = string> extends Modal<Result | string> {
  /** Whether `validate` runs on every input. */
  validateOnInput = true;
  /** In UTF-16 units; 0 means no limit. */
  minLength = 0;
  maxLength = 0;

  private field!: HTMLInputElement;
  /**
   * The text of this opening before any typing. Cancel and the back button answer with it, so a
   * caller can't tell Cancel from an unchanged text.
   */
  private previousValue = '';
  private state: ValidationState = 'OK';
  /**
   * Tells a submission whose dialog has closed in the meantime from the current one, so that a
   * late result is dropped.
   */
  private submission = new Latest();

  constructor() {
    super('text-input-modal-position');
  }

  override open(value: string | TextInputOptions = '', type: INPUT_TYPE = INPUT_TYPE.Text) {
    // Builds the elements and a new `opening` scope, which everything below relies on.
    const answer = super.open();
    const options = typeof value === 'string' ? { value } : value;
    this.$container.classList.add('expects-text-input');
    StyleUpdater.enableKeyboardHeight(false);
    // Tied to the scope, so every way of closing turns it on again.
    this.opening.add(() => StyleUpdater.enableKeyboardHeight(true));

    this.field = this.part<HTMLInputElement>('.field-input');
    this.field.type = type;
    this.field.inputMode = type;
    this.fill(options);
    this.previousValue = options.value ?? '';
    this.field.value = this.previousValue;

    this.listenToFocus(options.input ?? {});
    // The event bubbles up from the field to the dialog. Setting `value` by script sends none, so
    // the lines above don't trigger it.
    this.opening.listen(this.$modal, 'input', () => this.performValidation());
    this.opening.listen(this.field, 'keydown', (event: KeyboardEvent) => {
      // While text is being composed, Enter confirms the composition and must not submit.
      if (event.key !== 'Enter' || event.isComposing) return;
      // Or the key would also press the button that gets the focus back.
      event.preventDefault();
      // A key that is still held from the story would take the name that is suggested.
      if (!event.repeat && !this.part<HTMLButtonElement>('.modal-ok').disabled) void this.submit();
    });

    this.setValidationState(options.error?.text ? 'ERROR' : 'OK', options.error?.text);
    // Has to follow the line above, which enables OK by the state alone. With `minLength` 1 and no
    // text, the dialog opens with OK disabled and no message.
    if (this.isTooShort || this.isTooLong) this.part<HTMLButtonElement>('.modal-ok').disabled = true;
    // Typing replaces what is suggested, also after the first tap into the field, but nothing that was typed.
    let hasTouched = false;
    if (!options.input?.disableForceFocus) {
      // The listeners are attached by now, so this focus already adds the classes for it.
      this.field.focus({ preventScroll: true });
      this.field.select();
    }
    this.opening.listen(this.field, 'click', () => {
      // The browser puts the cursor where the tap was only after this event.
      if (!hasTouched && this.field.value === this.previousValue)
        this.opening.after(0, () => this.field.select());
      // Set after the first tap whatever it did, so a second tap places the cursor as usual.
      hasTouched = true;
    });
    return answer;
  }

  override close(value?: Result | string, force = false) {
    // Throws when closing is refused, and then the running submission goes on; it is cancelled
    // only once the dialog has really closed.
    super.close(value, force);
    this.submission.cancel();
  }

  override handleEvent(event: Event) {
    // The base handler isn't called, so a tap beside the dialog doesn't throw away what was typed.
    const button = (event.target as Element).closest('.modal-ok, .modal-cancel');
    if (button?.matches('.modal-ok')) void this.submit();
    else if (button) this.closeIfPossible(this.previousValue);
  }

  /** Throws an error whose message the user sees. */
  validate(_value: string): void {}

  /** Its result is what the dialog is closed with; the message of its failure is shown. */
  async handleSubmit(value: string): Promise<Result | string | undefined> {
    // Runs at every submission, also when `validateOnInput` is off. An error thrown here rejects
    // the promise, and `submit` shows its message.
    this.validate(value);
    return value;
  }

  handleValidationError(error: unknown) {
    // Comes before the focus because it enables the field again, and a disabled field can't take
    // the focus. Something thrown that is no Error marks the field without a text.
    this.setValidationState('ERROR', error instanceof Error ? error.message : '');
    this.field.focus();
  }

  setValidationState(state: ValidationState, message = '') {
    this.state = state;
    const isInProgress = state === 'IN_PROGRESS';
    this.part('.field').classList.toggle('error', state === 'ERROR');
    this.field.ariaInvalid = String(state === 'ERROR');
    this.field.disabled = isInProgress;
    // After an error OK stays disabled until an input passes the validation, so the same refused
    // text can't be sent again unchanged.
    this.part<HTMLButtonElement>('.modal-ok').disabled = state !== 'OK';
    this.part<HTMLButtonElement>('.modal-cancel').disabled = isInProgress;
    this.part('.field-message').textContent = message;
  }

  /**
   * The limits come first, so `validate` sees only texts within them. With limits 1 and 24, an
   * empty text disables OK silently, 25 characters give an error, and 24 go on to `validate`.
   */
  performValidation(): boolean {
    if (this.isTooShort) {
      this.setValidationState('DISABLED');
      return false;
    }
    if (this.isTooLong) {
      this.setValidationState('ERROR', 'Too many characters');
      return false;
    }
    try {
      if (this.validateOnInput) this.validate(this.field.value);
    } catch (error) {
      this.handleValidationError(error);
      return false;
    }
    this.setValidationState('OK');
    return true;
  }

  async submit(): Promise<void> {
    // A tap or Enter during the entrance is ignored, and so is a second one while the first
    // submission is pending.
    if (this._isAnimating || this.state === 'IN_PROGRESS') return;
    // Read before the wait, so that the fallback below is exactly the text that was submitted.
    const { value } = this.field;
    const run = this.submission.start();
    this.setValidationState('IN_PROGRESS');
    try {
      const result = await this.handleSubmit(value);
      // A result that is empty or undefined is replaced by the submitted text: "ABC" with no
      // result closes with "ABC", while an object closes with that object. A stale run must not
      // close a later opening.
      if (!run.isStale) this.close(result || value);
    } catch (error) {
      // A failure that arrives after the close is dropped, as its message would land in the next
      // opening.
      if (!run.isStale) this.handleValidationError(error);
    }
  }

  override createModalView() {
    return html`
      <img class="modal-picture removed" alt="">
      <h2 class="modal-title removed"></h2>
      <p class="modal-message removed"></p>
      <label class="field">
        <span class="field-label removed"></span>
        <input class="field-input" dir="auto" autocomplete="off" aria-describedby="text-input-message">
        <span class="field-message" id="text-input-message" role="status"></span>
      </label>
      <div class="modal-buttons">
        <button type="button" class="button button--secondary button--capitals modal-cancel">CANCEL</button>
        <button type="button" class="button button--primary button--capitals modal-ok">OK</button>
      </div>`;
  }

  protected override dismiss(): BackButtonAnswer {
    const cancel = this.part<HTMLButtonElement>('.modal-cancel');
    // With no Cancel there is nothing to dismiss the dialog with: it stays open and the answer is
    // undefined.
    if (cancel.classList.contains('removed')) return undefined;
    // Cancel is disabled during a submission, so the dialog then stays; the same goes for the
    // entrance. The answer is true in both cases.
    if (!cancel.disabled) this.closeIfPossible(this.previousValue);
    return true;
  }

  private get isTooShort() {
    // The limit itself is allowed: with `minLength` 3, two characters are too short and three are
    // enough.
    return this.minLength > 0 && this.field.value.length < this.minLength;
  }

  private get isTooLong() {
    return this.maxLength > 0 && this.field.value.length > this.maxLength;
  }

  private fill({
    title,
    message,
    image,
    label,
    buttonPrimary,
    buttonSecondary,
    ...options
  }: TextInputOptions) {
    fillPart(this.part('.modal-title'), title);
    fillPart(this.part('.modal-message'), message);
    fillPart(this.part('.field-label'), label);
    fillPicture(this.part('.modal-picture'), image);
    relabel(this.part('.modal-ok'), buttonPrimary);
    relabel(this.part('.modal-cancel'), buttonSecondary);
    this.field.classList.add(...classList(options.input?.classes));
    this.field.placeholder = options.input?.placeholder ?? '';
    // Without a title the message names the dialog and its field.
    const { id: naming } = this.part(title ? '.modal-title' : '.modal-message');
    // Replaces the name that the base class set, which points at the heading even when no title
    // was given. The base class has also given both parts their ids by now.
    this.$modal.setAttribute('aria-labelledby', naming);
    // The field lies inside its label element, so a label with text names it already. Otherwise
    // the title or message does, and with neither of them a fixed text.
    if (!label?.text && (title || message)) this.field.setAttribute('aria-labelledby', naming);
    else if (!label?.text) this.field.ariaLabel = 'Your text';
    this.part('.field-message').classList.add(...classList(options.error?.classes));
    this.$modal.classList.add(...classList(options.modal?.classes));
  }

  private listenToFocus(input: NonNullable<TextInputOptions['input']>) {
    const { classList: classes } = this.$modal;
    const showTyping = (isTyping: boolean) => document.body.classList.toggle('typing-in-dialog', isTyping);
    this.opening.listen(this.field, 'focus', () => {
      showTyping(true);
      // Adding comes before removing, so a class in both lists ends up removed.
      classes.add(...classList(input.classesAddFocus));
      classes.remove(...classList(input.classesRemoveFocus));
    });
    this.opening.listen(this.field, 'blur', () => {
      showTyping(false);
      classes.add(...classList(input.classesAddBlur));
      classes.remove(...classList(input.classesRemoveBlur));
    });
    // Set at opening even when the field gets no focus.
    showTyping(true);
    // Clears the class on the body at every close, without relying on a blur being heard.
    this.opening.add(() => showTyping(false));
  }
}
