import { app } from '../../app/registry';
import { log } from '../../core/log';
import { html } from '../../core/markup';
import { AccountForm, type FormPage } from './account-form';
import { codeField, heading, newPasswordFields, resendBlock, submitButton } from './form-parts.template';
import { held } from './held-values';
import { labelMessage } from './label-message';

/** Sets a new password with the mailed code. */
export class CreatePasswordForm extends AccountForm {
  constructor(page: FormPage) {
    super(
      page,
      html`
        ${heading('Create New Password', 'Please create a new password.')}
        ${codeField()}${newPasswordFields('New password', 'Re-enter password')}
        ${submitButton('Set New Password')}${resendBlock()}`,
    );
  }

  protected async onSubmitClick() {
    if (!this.validateCreatePassword(true)) return;
    const { ok } = await this.answerTo(
      app.Managers.userService.resetPasswordConfirm(held.email, this.value('code'), this.value('password')),
    );
    if (ok) this.page.changeForm({ form: 'logIn', data: { state: 'default', shouldPrefillEmail: true } });
    else this.showMessage('code', labelMessage.invalidCode);
    this.page.logEvent('oauth_create_password_submit', { result: ok ? 'success' : 'code invalid' });
  }

  /** "Resend it". */
  protected override async onAction() {
    const { ok, error } = await this.answerTo(app.Managers.userService.resetPassword(held.email));
    if (ok) this.startResendCountdown();
    else log.warn('[ACCOUNT] No new code was sent.', error);
  }
}
