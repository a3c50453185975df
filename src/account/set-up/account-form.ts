/*
 * Gives the forms of the account page a common base that builds the form element, keeps its submit
 * button disabled while an input is empty, and runs submits and `data-action` taps under a lock
 * with one error handler. Subclasses bring the markup and the handlers, and await their requests
 * through `answerTo`. That call throws once the form has been cleared, so code after the wait
 * never acts on a form the reader has left. `clear` swaps the visit scope on which this check
 * rests, and leaves the element ready for its next use.
 */
import {
  type IdentityAccount,
  type IdentityAnswer,
  isPasswordFormatValid,
} from '../../../contracts/identity';
import { tellNetworkFailure } from '../../app/tell-network-failure';
import { log } from '../../core/log';
import { createElement, html, type TrustedMarkup } from '../../core/markup';
import { Scope } from '../../core/scope';
import { isEmailAddressValid } from '../../core/text/account-formats';
import { countSeconds } from '../../core/timing/ticker';
import type { LoadingModal } from '../../core/ui/dialogs/loading-modal';
import { partsOf, setShown } from '../../core/ui/parts';
import { whileLocked } from '../../core/ui/while-locked';
import type { FormData, FormRequest } from './form-request';
import { labelMessage } from './label-message';

/** What the forms take from their page. */
export interface FormPage {
  readonly isNuf: boolean;
  readonly loadingModal: LoadingModal;
  changeForm(request: FormRequest): void;
  getAccountData(reply: IdentityAnswer<IdentityAccount>): Promise<boolean>;
  logEvent(name: string, parameters?: Record<string, unknown>): void;
  close(): void;
}

type FieldName = 'email' | 'password' | 'repeated' | 'code';

/**
 * The count starts at 31 and is capped for display: 31 and 30 both show 30, then 29 follows, down
 * to 1. At 0 the scope ends and the resend line returns.
 */
const RESEND_SECONDS = 30;

/** Ends a submission whose form was left while it waited. */
class FormLeft extends Error {}

/** A form of the account set-up page: its fields, their messages and its locked submission. */
export abstract class AccountForm {
  readonly el: HTMLFormElement;
  protected readonly part: ReturnType<typeof partsOf>;
  /** Ends when the form is cleared. */
  private visit = new Scope();

  constructor(
    protected readonly page: FormPage,
    content: TrustedMarkup,
  ) {
    this.el = createElement(html`<form class="account-form" novalidate>${content}</form>`);
    this.part = partsOf(this.el);
    // Nothing fires an `input` event at construction, so the button's first state is set here.
    this.checkIfCanSubmit();
    this.el.addEventListener('input', ({ target }) => {
      // The message under the code is about the code sent before, so editing it removes the
      // message. Other fields keep theirs until they are validated again, filled or cleared.
      if ((target as HTMLInputElement).name === 'code') this.showMessage('code', '');
      this.checkIfCanSubmit();
    });
    this.el.addEventListener('submit', event => {
      event.preventDefault();
      void this.runLocked(this.part('form-submit'), () => this.onSubmitClick());
    });
    this.el.addEventListener('click', ({ target }) => {
      // The tap may land on an element inside the button, so the nearest ancestor with
      // `data-action` counts.
      const button = (target as Element).closest<HTMLElement>('[data-action]');
      if (button) void this.runLocked(button, () => this.onAction(button.dataset.action!));
    });
  }

  update(_data: FormData) {}

  clear() {
    // Ending the old scope first makes answers still awaited throw `FormLeft`. A new one is needed
    // because the page keeps the form and shows it again.
    this.visit.end();
    this.visit = new Scope();
    this.el.reset();
    for (const { name } of this.inputs) this.showMessage(name as FieldName, '');
    this.checkIfCanSubmit();
  }

  /** Takes a value that the reader hasn't typed. */
  fill(name: FieldName, value: string) {
    // Setting `value` from a script fires no `input` event, so the message and the button are
    // updated by hand.
    this.input(name).value = value;
    this.showMessage(name, '');
    this.checkIfCanSubmit();
  }

  protected abstract onSubmitClick(): unknown;

  /** A tap on a button with `data-action`. */
  protected onAction(_action: string): unknown {
    return undefined;
  }

  protected value(name: FieldName) {
    const { value } = this.input(name);
    // Spaces can belong to a password, so only the address is trimmed.
    return name === 'email' ? value.trim() : value;
  }

  protected setText(className: string, text: string) {
    this.part(className).textContent = text;
  }

  protected showMessage(name: FieldName, message: string) {
    const input = this.input(name);
    // Relies on the markup: the input's parent takes the error class and its next sibling element
    // holds the text. An empty message clears all three marks.
    input.ariaInvalid = String(Boolean(message));
    input.parentElement!.classList.toggle('error', Boolean(message));
    input.nextElementSibling!.textContent = message;
  }

  protected validateEmail(): boolean {
    const isValid = isEmailAddressValid(this.value('email'));
    this.showMessage('email', isValid ? '' : labelMessage.emailInvalid);
    return isValid;
  }

  protected validateCreatePassword(isCreatePassword = false): boolean {
    // A mismatch is reported before the format: two different entries give the mismatch message
    // even if both are badly formed. With the flag set, only failures are logged here.
    const isMatched = this.value('password') === this.value('repeated');
    const isValid = isMatched && isPasswordFormatValid(this.value('password'));
    const message = isMatched ? labelMessage.passwordFormatIncorrect : labelMessage.passwordMismatch;
    this.showMessage('repeated', isValid ? '' : message);
    if (!isValid && isCreatePassword) {
      const result = isMatched ? 'password invalid' : 'mismatched passwords';
      this.page.logEvent('oauth_create_password_submit', { result });
    }
    return isValid;
  }

  /** The request's answer; the submission ends here when the reader has left the form meanwhile. */
  protected async answerTo<Answer>(request: Promise<Answer>): Promise<Answer> {
    // Taken before the wait, since `clear` puts a fresh scope into the field and a later read
    // would miss that the old one ended.
    const { visit } = this;
    return request.finally(() => {
      // Throwing inside `finally` replaces the answer as well as a rejection, so a request that
      // fails after the reader left brings no network notice.
      if (visit.isEnded) throw new FormLeft();
    });
  }

  /** Replaces the resend line by a countdown. */
  protected startResendCountdown() {
    const countdown = this.visit.inner();
    const showCountdown = (isShown: boolean) => {
      setShown(this.part('form-line--resend'), !isShown);
      setShown(this.part('form-code-sent'), isShown);
    };
    showCountdown(true);
    countdown.add(() => showCountdown(false));
    // The first number stays for two seconds.
    countSeconds(countdown, RESEND_SECONDS + 1, left =>
      left > 0 ? this.setText('form-countdown', String(Math.min(left, RESEND_SECONDS))) : countdown.end(),
    );
  }

  private get inputs() {
    return [...this.el.querySelectorAll('input')];
  }

  private input(name: FieldName) {
    return this.el.elements.namedItem(name) as HTMLInputElement;
  }

  private checkIfCanSubmit() {
    // Untrimmed values count, so a single space is enough. A form without inputs keeps its button
    // enabled.
    this.part<HTMLButtonElement>('form-submit').disabled = this.inputs.some(({ value }) => !value);
  }

  /** Without a reply the reader gets the network notice, and what was typed stays. */
  private runLocked(button: HTMLElement, action: () => unknown) {
    return whileLocked(button, async () => {
      try {
        await action();
      } catch (error) {
        // The reader has moved on, so neither a warning nor a notice is due.
        if (error instanceof FormLeft) return;
        log.warn('[ACCOUNT] The request got no reply.', error);
        void tellNetworkFailure();
      }
    });
  }
}
