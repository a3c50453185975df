/*
 * Asks for a first name, a last name and an e-mail address in one dialog, and answers with them
 * once they pass the registration rules. FIELDS drives the inputs, the reading of values and the
 * marking of errors, so a name in it must also be a key of Registration. The first check comes
 * with a submit; if it fails, typing checks again until the errors are gone.
 */
import './email.css';
import { app } from '../../app/registry';
import { log } from '../../core/log';
import { html } from '../../core/markup';
import { fillPart } from '../../core/ui/content';
import { Modal } from '../../core/ui/dialogs/modal';
import { StyleUpdater } from '../../core/ui/keyboard-style-updater';
import { OVERLAY_LEVEL } from '../../core/ui/overlay';
import { viewManager } from '../../core/ui/pages/view-manager';
import { whileLocked } from '../../core/ui/while-locked';
import { CreatorAgreement } from './creator-agreement';
import { type Registration, registrationErrors } from './registration-rules';

/** `lift`: how far the dialog moves up for the keyboard, in hundredths of the screen's width. */
const FIELDS = [
  { name: 'firstName', label: 'First Name', type: 'text', autocomplete: 'given-name', lift: 19 },
  { name: 'lastName', label: 'Last Name', type: 'text', autocomplete: 'family-name', lift: 44 },
  { name: 'email', label: 'Email', type: 'email', autocomplete: 'email', lift: 69 },
] as const;

export const askForRegistration = (title: string, message: string) =>
  new EmailVerificationModal().open({ title, message });

/** Asks for a name and an e-mail address. */
export class EmailVerificationModal extends Modal<Registration> {
  /** The agreement's page opens above the dialog. */
  protected override level = OVERLAY_LEVEL.page;
  /**
   * The result of the last check. While it's false, typing isn't judged, so a half-typed address
   * draws no message before the first submit.
   */
  private hasErrors = false;

  constructor() {
    super('email-registration');
  }

  override open({ title = '', message = '' } = {}) {
    const answer = super.open();
    const { opening, $modal } = this;
    fillPart(this.part('.modal-title'), title);
    fillPart(this.part('.modal-message'), message);
    this.hasErrors = false;
    // The dialog moves itself through `--lift`, so the general handling of the keyboard's height
    // is off until the function given to `opening` turns it on again.
    StyleUpdater.enableKeyboardHeight(false);
    opening.add(() => StyleUpdater.enableKeyboardHeight(true));
    opening.listen($modal, 'input', () => this.hasErrors && this.performValidation());
    opening.listen($modal, 'submit', event => this.submit(event));
    // focusin and focusout bubble, unlike focus and blur, so one listener on the dialog hears all
    // inputs. Going from the first name to the last name sets 0 and then 44.
    opening.listen($modal, 'focusin', ({ target }) => this.lift(target.name));
    opening.listen($modal, 'focusout', () => this.lift());
    this.lift('firstName');
    return answer;
  }

  override handleEvent({ target }: Event) {
    const button = (target as Element).closest('button');
    // Closes without values, which callers of askForRegistration take as a cancel.
    if (button?.matches('.modal-cancel')) this.closeIfPossible();
    if (button?.matches('.email-registration__agreement'))
      void whileLocked(button, () => this.showAgreement());
  }

  override createModalView() {
    const fields = FIELDS.map(
      ({ name, label, type, autocomplete }, index) => html`
        <label class="field">
          <span class="field-label">${label}</span>
          <input class="field-input" name="${name}" type="${type}" autocomplete="${autocomplete}" ${index === 0 && html`data-focus`}>
          <span class="field-message" role="alert"></span>
        </label>`,
    );
    // `novalidate` keeps the browser's own messages away, so registrationErrors alone judges the
    // fields. The message element must directly follow its input, because performValidation finds
    // it as the next sibling.
    return html`
      <h2 class="modal-title"></h2>
      <p class="modal-message"></p>
      <form novalidate>
        ${fields}
        <button type="button" class="email-registration__agreement">By proceeding you are agreeing to the <u>Independent Creator Agreement</u></button>
        <div class="modal-buttons">
          <button type="button" class="button button--secondary button--capitals modal-cancel">Cancel</button>
          <button type="submit" class="button button--primary button--capitals modal-ok">OK</button>
        </div>
      </form>`;
  }

  /** The values as typed, or false when one breaks a rule. */
  performValidation(): Registration | false {
    const input = (name: string) => this.part<HTMLInputElement>(`[name="${name}"]`);
    const values = { firstName: '', lastName: '', email: '' };
    for (const { name } of FIELDS) values[name] = input(name).value;
    const errors = registrationErrors(values);
    // A valid field has an empty message, so the same pass sets new marks and clears old ones.
    for (const { name } of FIELDS) {
      input(name).ariaInvalid = String(Boolean(errors[name]));
      input(name).parentElement!.classList.toggle('error', Boolean(errors[name]));
      input(name).nextElementSibling!.textContent = errors[name];
    }
    this.hasErrors = Object.values(errors).some(Boolean);
    // The disabled button also stops a submit by the Enter key. Only the input listener can then
    // enable it again, and that one relies on `hasErrors` being true.
    this.part<HTMLButtonElement>('.modal-ok').disabled = this.hasErrors;
    return !this.hasErrors && values;
  }

  protected override dismiss() {
    this.closeIfPossible();
    return true;
  }

  private submit(event: Event) {
    // Without this the browser would send the form itself and leave the page.
    event.preventDefault();
    const values = this.performValidation();
    if (values) this.closeIfPossible(values);
  }

  private lift(field?: string) {
    // No name, or one that isn't in FIELDS, such as a button's, puts the dialog back at 0.
    this.$modal.style.setProperty('--lift', String(FIELDS.find(({ name }) => name === field)?.lift ?? 0));
  }

  private async showAgreement() {
    const agreement = await app.Managers.engineService
      .loadWriterAgreement()
      .catch(error => log.warn('[ACCOUNT] The agreement was not loaded.', error));
    // A failed load arrives here as undefined, already logged. The reader may also have closed the
    // dialog during the load, and then no page should open.
    if (!agreement || !this.isOpen()) return;
    this.$container.classList.add('is-below-pages');
    await viewManager.push(CreatorAgreement.sharedInstance, agreement);
    this.$container.classList.remove('is-below-pages');
  }
}
