/*
 * Checks the two password entries locally, then sends the password with the mailed code for the
 * address in `held`, which other account code shares; the form has no address field. Success leads
 * to the log-in form, while a refusal shows a message at the code field. Asking for another code
 * uses the same address.
 */
import { app } from '../../app/registry';
import { log } from '../../core/log';
import { html } from '../../core/markup';
import { AccountForm, type FormPage } from './account-form';
import { codeField, heading, newPasswordFields, resendBlock, submitButton } from './form-parts.template';
import { held } from './held-values';
import { labelMessage } from './label-message';

const TEXT = 'Please create a new password.';

/** Sets a new password with the mailed code. */
export class CreatePasswordForm extends AccountForm {
  constructor(page: FormPage) {
    super(
      page,
      html`
        ${heading('Create New Password', TEXT)}
        ${codeField()}${newPasswordFields('New password', 'Re-enter password')}
        ${submitButton('Set New Password')}${resendBlock()}`,
    );
  }

  /** A link has brought the code. Whoever sent it may want the reader in an account that isn't theirs. */
  override fill(...value: Parameters<AccountForm['fill']>) {
    super.fill(...value);
    this.setText('form-text', `Please create a new password for ${held.email}.`);
  }

  override clear() {
    // The form is reused, so the address that `fill` wrote into the text must not stay for the
    // next visit.
    super.clear();
    this.setText('form-text', TEXT);
  }

  protected async onSubmitClick() {
    // A local failure logs its own event, so nothing more is logged here.
    if (!this.validateCreatePassword(true)) return;
    const { ok } = await this.answerTo(
      app.Managers.userService.resetPasswordConfirm(held.email, this.value('code'), this.value('password')),
    );
    // `changeForm` clears this form, but the answer is already in, so the event below is still
    // logged.
    if (ok) this.page.changeForm({ form: 'logIn', data: { state: 'default', shouldPrefillEmail: true } });
    else this.showMessage('code', labelMessage.invalidCode);
    this.page.logEvent('oauth_create_password_submit', { result: ok ? 'success' : 'code invalid' });
  }

  /** "Resend it". */
  protected override async onAction() {
    // The action's name is ignored: a tap on whichever `data-action` button the form holds asks
    // for a new code.
    const { ok, error } = await this.answerTo(app.Managers.userService.resetPassword(held.email));
    if (ok) this.startResendCountdown();
    else log.warn('[ACCOUNT] No new code was sent.', error);
  }
}
