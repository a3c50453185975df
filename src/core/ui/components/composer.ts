import { COMMENT_MAX_LENGTH } from '../../../../contracts/comments';
import { raise } from '../../../core/raise';
import { platform } from '../../../platform/platform';
import { createElement, html } from '../../markup';
import type { Scope } from '../../scope';
import { cutText } from '../../text/cut-text';
import { takeBackButton } from '../back-button';
import { StyleUpdater } from '../keyboard-style-updater';
import '../controls.css';
import './composer.css';

declare global {
  interface WindowEventMap {
    composer_sent_late: CustomEvent<string>;
  }
}

interface KeyboardNotifications {
  registerForKeyboardNotifications(type: string, show?: () => void, hide?: () => void): void;
  unregisterForKeyboardNotifications(type: string): void;
}

export interface ComposerOptions {
  /** Sends the text as typed. True empties and closes the field; after false the draft stays. */
  submit(text: string): Promise<boolean>;
  submitLabel?: string;
  maxLength?: number;
  /** Keeps the draft beyond the field, which starts with it. */
  unsent?: { read(): string; keep(text: string): void };
  /** Lets the field close with the phone's keyboard. */
  keyboard?: KeyboardNotifications;
}

const CLOSED_PROMPT = 'Enter your comment...';
const OPEN_PROMPT = 'Add a comment...';

/** Its detail is a text that a closed field was still sending. */
const SENT_LATE = 'composer_sent_late';

let lastId = 0;

/** A tap may lead from the field to a button that opens it again; a desktop click takes longer. */
const closeDelay = () => (platform.device?.platform.toLowerCase() === 'browser' ? 500 : 100);

/**
 * A text field of one to three lines with its submit button. Put it at the end of a column with the class
 * "above-keyboard". The button is locked while the text is blank, and until a submission is answered.
 */
export class Composer {
  readonly el: HTMLFormElement;
  private readonly field: HTMLTextAreaElement;
  private readonly button: HTMLButtonElement;
  private isSending = false;
  /** The phone's keyboard is on its way up for this field. */
  private isKeyboardComing = false;
  private cancelClosing: (() => void) | undefined;
  private leaveBackButton = () => {};

  constructor(
    private readonly scope: Scope,
    private readonly options: ComposerOptions,
  ) {
    this.el = createElement<HTMLFormElement>(html`
      <form class="composer">
        <p class="composer__addressee" dir="auto"></p>
        <div class="composer__box">
          <div class="composer__copy" aria-hidden="true"></div>
          <textarea rows="1" dir="auto" aria-label="Your comment" placeholder="${CLOSED_PROMPT}"></textarea>
        </div>
        <button class="button button--primary button--small" disabled>${options.submitLabel ?? 'POST'}</button>
      </form>`);
    this.field = this.el.querySelector('textarea')!;
    this.button = this.el.querySelector('button')!;
    scope.listen(this.field, 'focus', () => this.onFocus());
    // A screen that has closed may have switched the keyboard's height off.
    scope.listen(this.field, 'focus', () => StyleUpdater.enableKeyboardHeight(true));
    scope.listen(this.field, 'blur', () => this.onBlur());
    scope.listen(this.field, 'input', (event: InputEvent) => this.onChange(event.isComposing));
    scope.listen(this.field, 'compositionend', () => this.onChange());
    // The field keeps the focus: a keyboard that closes would move the button from under the finger.
    scope.listen(this.button, 'mousedown', (event: Event) => event.preventDefault());
    scope.listen(this.el, 'submit', (event: Event) => {
      event.preventDefault();
      void this.submit();
    });
    this.followKeyboard();
    this.text = options.unsent?.read() ?? '';
    scope.listen(window, SENT_LATE, ({ detail }) => {
      if (!this.isSending && this.text === detail) this.text = '';
    });
  }

  get text() {
    return this.field.value;
  }

  set text(text: string) {
    this.field.value = text;
    this.onChange();
  }

  /** Whom the text answers; shown as "@name" while the field is open. */
  set addressee(name: string | undefined) {
    this.el.firstElementChild!.textContent = name === undefined ? '' : `@${name}`;
  }

  open() {
    this.field.focus({ preventScroll: true });
  }

  /** Sends the keyboard away; the draft stays. */
  close() {
    this.isKeyboardComing = false;
    this.field.blur();
    this.setOpen(false);
  }

  private setOpen(isOpen: boolean) {
    this.cancelClosing?.();
    this.cancelClosing = undefined;
    this.el.classList.toggle('is-open', isOpen);
    this.field.placeholder = isOpen ? OPEN_PROMPT : CLOSED_PROMPT;
  }

  private onFocus() {
    this.isKeyboardComing = true;
    this.setOpen(true);
    this.leaveBackButton();
    this.leaveBackButton = this.scope.add(takeBackButton(() => this.close()));
  }

  private onBlur() {
    this.leaveBackButton();
    this.cancelClosing = this.scope.after(closeDelay(), () => this.setOpen(false));
  }

  private followKeyboard() {
    const { keyboard } = this.options;
    const type = `composer-${++lastId}`;
    // Some phones take the focus away while their keyboard is still rising.
    const onShow = () => {
      if (this.isKeyboardComing && document.activeElement === document.body) this.open();
      this.isKeyboardComing = false;
    };
    keyboard?.registerForKeyboardNotifications(type, onShow, () => this.close());
    this.scope.add(() => keyboard?.unregisterForKeyboardNotifications(type));
  }

  /** Writing to the field would end the keyboard's composition, so a long text is cut after it. */
  private onChange(isComposing = false) {
    const { field } = this;
    const cut = cutText(field.value, this.options.maxLength ?? COMMENT_MAX_LENGTH);
    if (!isComposing && cut !== field.value) field.setRangeText('', cut.length, field.value.length);
    // The blank keeps an empty last line from collapsing.
    field.previousElementSibling!.textContent = `${field.value} `;
    this.button.disabled = this.isSending || field.value.trim() === '';
    this.options.unsent?.keep(field.value);
  }

  private async submit() {
    this.onChange();
    if (this.button.disabled) return;
    const { text } = this;
    this.setSending(true);
    try {
      if (!(await this.options.submit(text))) return;
      // What was typed during the wait hasn't been sent.
      this.text = this.text.startsWith(text) ? this.text.slice(text.length) : this.text;
      if (!this.text) this.close();
      if (this.scope.isEnded) raise(SENT_LATE, text);
    } finally {
      this.setSending(false);
    }
  }

  private setSending(isSending: boolean) {
    this.isSending = isSending;
    this.el.ariaBusy = String(isSending);
    this.onChange();
  }
}
