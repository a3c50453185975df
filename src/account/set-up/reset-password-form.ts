/*
 * Requests a reset code for the typed address and, when it is granted, holds the address and moves
 * to the form for the new password. Accounts that can't be reset yet are sent elsewhere first:
 * legacy ones to registration, unverified ones to the code form. Reaching the attempt limit blocks
 * further submissions until clear runs.
 */
import { app } from '../../app/registry';
import { html } from '../../core/markup';
import { AccountForm, type FormPage } from './account-form';
import { emailField, heading, submitButton } from './form-parts.template';
import { held } from './held-values';
import { externalProviderMessage, labelMessage } from './label-message';

/** Asks for a code with which to set a new password. */
export class ResetPasswordForm extends AccountForm {
  /** False from the attempt limit until the form is left; a running request locks the button by itself. */
  private canClick = true;

  constructor(page: FormPage) {
    super(
      page,
      html`
        ${heading('Reset Password', 'Enter your email and we’ll send you a code to reset your password')}
        ${emailField('Enter email', 3)}${submitButton('Submit')}`,
    );
  }

  override clear() {
    super.clear();
    this.canClick = true;
  }

  protected async onSubmitClick() {
    if (!this.canClick) return;
    if (!this.validateEmail()) return this.logResult('email invalid');
    const { page } = this;
    const email = this.value('email');
    const reply = await this.answerTo(app.Managers.userService.resetPassword(email));
    if (reply.ok) {
      held.email = email;
      page.changeForm({ form: 'createPassword' });
      this.logResult('success');
    } else if (reply.errorCode === 'IS_LEGACY') {
      page.changeForm({ form: 'createAccount', data: { state: 'register' } });
    } else if (reply.errorCode === 'IS_UNVERIFIED') {
      // The code form verifies against the held address, so it must be set before the change.
      // Naming this form as the previous one brings the player back here once the code is
      // accepted.
      held.email = email;
      page.changeForm({ form: 'emailVerification', data: { previousForm: 'resetPassword' } });
    } else if (reply.errorCode === 'IS_EXTERNAL') {
      this.showMessage('email', externalProviderMessage(reply));
    } else if (reply.error?.startsWith('Attempt limit exceeded')) {
      // Later clicks return at the top without a request, and the message stays in place to
      // explain why.
      this.canClick = false;
      this.showMessage('email', labelMessage.limitReached);
      this.logResult('email reset limit exceeded');
    } else {
      this.showMessage('email', labelMessage.emailInvalid);
      this.logResult('email invalid');
    }
  }

  private logResult(result: string) {
    this.page.logEvent('oauth_password_help_submit', { result });
  }
}
