/*
 * Takes the mailed code for the held address, signs in with the held password, and then closes the
 * page or moves to another form. The page hands in the origin through update, and that origin
 * decides where both the back button and a successful submission lead. Progress outlives a failed
 * submission, so a retry resumes at the step that failed, until clear drops it together with the
 * origin. The second form only confirms and closes the page.
 */
import type { IdentityAccount, IdentityAnswer } from '../../../contracts/identity';
import { app } from '../../app/registry';
import { GENERIC_FAILURE } from '../../config/texts';
import { html } from '../../core/markup';
import { withSpinner } from '../../core/ui/dialogs/with-spinner';
import { icon } from '../../core/ui/icons';
import { AccountForm, type FormPage } from './account-form';
import { codeField, heading, resendBlock, submitButton } from './form-parts.template';
import type { FormData } from './form-request';
import { held } from './held-values';
import { labelMessage } from './label-message';

/** Takes the code that proves an address, and finishes what led to it. */
export class EmailVerificationForm extends AccountForm {
  private origin: FormData = {};
  /** A code counts once, so a second submission goes on where the first one failed. */
  private progress: { isVerified?: boolean; signIn?: IdentityAnswer<IdentityAccount> } = {};

  constructor(page: FormPage) {
    super(
      page,
      html`
        ${heading('Almost Done!', 'Just enter the verification code we sent to your email')}
        ${codeField()}${submitButton('Submit')}${resendBlock()}`,
    );
  }

  override update(data: FormData) {
    this.origin = data;
  }

  override clear() {
    super.clear();
    this.origin = {};
    this.progress = {};
  }

  onBackButton() {
    // With no origin set, the defaults lead to the sign-in form in its default state.
    const { previousForm: form = 'logIn', previousFormState: state = 'default' } = this.origin;
    this.page.changeForm(form === 'resetPassword' ? { form } : { form, data: { state } });
  }

  protected async onSubmitClick() {
    const { page, progress } = this;
    const { previousForm } = this.origin;
    const { userService } = app.Managers;
    // Once a code is accepted, ||= skips this request. If verifying worked but signing in failed,
    // the next click goes straight to signing in, whatever the code field holds by then.
    progress.isVerified ||= (await this.answerTo(userService.verifyCode(held.email, this.value('code')))).ok;
    if (!progress.isVerified) {
      this.showMessage('code', labelMessage.invalidCode);
      return page.logEvent('oauth_verification_code_submit', { result: 'code invalid' });
    }
    const isReset = previousForm === 'resetPassword';
    // A reset goes back to its own form without signing in, so the held password is not read on
    // that path.
    if (!isReset && !(await withSpinner(() => this.signIn(), page.loadingModal))) return;
    if (previousForm === 'logIn') return page.close();
    page.logEvent('oauth_verification_code_submit', { result: 'success' });
    page.changeForm({ form: isReset ? 'resetPassword' : 'emailVerificationSuccess' });
  }

  /** "Resend it". */
  protected override async onAction() {
    const { ok, error } = await this.answerTo(app.Managers.userService.resendCode(held.email));
    if (!ok) return this.showMessage('code', error ?? GENERIC_FAILURE);
    this.startResendCountdown();
    this.page.logEvent('oauth_verification_try_again');
  }

  private async signIn(): Promise<boolean> {
    const { progress } = this;
    // A good answer is kept: when only getAccountData failed, a retry repeats that step alone.
    if (!progress.signIn?.ok) {
      const password = await held.readPassword();
      // Without a stored password no request is made, and the player is told to sign in by hand.
      progress.signIn = password
        ? await app.Managers.userService.authenticate(held.email, password)
        : undefined;
    }
    if (progress.signIn?.ok) return this.page.getAccountData(progress.signIn);
    this.showMessage('code', labelMessage.verifiedOnly);
    return false;
  }
}

export class EmailVerificationSuccessForm extends AccountForm {
  constructor(page: FormPage) {
    super(
      page,
      html`
        <div class="form-done">${icon('check')}</div>
        ${heading('Success!', 'Your email has been verified.')}${submitButton('Continue')}`,
    );
  }

  protected onSubmitClick() {
    this.page.close();
  }
}
