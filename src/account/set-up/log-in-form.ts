/*
 * Signs in with the typed address and password and closes the page once the account data has been
 * taken over. Each refusal that has its own error code leads to a different form or message, while
 * the rest blame the address and password. The state set by update picks the texts and travels
 * along to the code form, so that its back button can restore them.
 */
import { app } from '../../app/registry';
import { html } from '../../core/markup';
import { withSpinner } from '../../core/ui/dialogs/with-spinner';
import { AccountForm, type FormPage } from './account-form';
import { emailField, heading, linkLine, passwordField, submitButton } from './form-parts.template';
import type { FormData } from './form-request';
import { held } from './held-values';
import { externalProviderMessage, labelMessage } from './label-message';

const TEXTS = {
  default: {
    title: 'Sign In',
    text: 'Sign into your Norvan account to save your progress and access Norvan across different devices.',
  },
  accountFound: {
    title: 'Account Found',
    text: 'We found an account already registered with this email. Please sign in.',
  },
};

/** Signs in with e-mail and password. */
export class LogInForm extends AccountForm {
  private state: keyof typeof TEXTS | undefined;

  constructor(page: FormPage) {
    super(
      page,
      html`
        ${heading()}${emailField('Email address')}${passwordField()}${submitButton('Sign In')}
        ${linkLine('Don’t have a Norvan account?', 'Create one', 'create')}
        ${linkLine('Need password help?', 'Click here', 'help')}`,
    );
  }

  override update({ state, shouldPrefillEmail }: FormData) {
    // States other than "accountFound" show the default texts, so "register" or a missing state
    // ends up as "default" too.
    this.state = state === 'accountFound' ? state : 'default';
    this.setText('form-title', TEXTS[this.state].title);
    this.setText('form-text', TEXTS[this.state].text);
    // The held address is used once: it goes into the field and is then deleted from storage, so a
    // later visit doesn't fill it in again. Filling has to come first, as the getter reads the
    // storage anew.
    if (!shouldPrefillEmail || !held.email) return;
    this.fill('email', held.email);
    held.email = '';
  }

  override clear() {
    super.clear();
    this.state = undefined;
  }

  protected override onAction(action: string) {
    const isHelp = action === 'help';
    this.page.changeForm(
      isHelp ? { form: 'resetPassword' } : { form: 'createAccount', data: { state: 'default' } },
    );
    this.page.logEvent(isHelp ? 'oauth_sign_in_password_help' : 'oauth_sign_in_create_account');
  }

  protected async onSubmitClick() {
    if (!this.validateEmail()) return this.logResult('email invalid');
    this.showMessage('password', '');
    if (!(await withSpinner(() => this.signIn(), this.page.loadingModal))) return;
    this.page.close();
    this.logResult('success');
  }

  /** Whether the account is the device's now. */
  private async signIn(): Promise<boolean> {
    const { page } = this;
    const [email, password] = [this.value('email'), this.value('password')];
    const reply = await app.Managers.userService.authenticate(email, password);
    if (reply.ok) return page.getAccountData(reply);
    // A missing reply says nothing about the password. Throwing keeps it away from the last
    // branch, which would tell the player that the address or password is wrong.
    if (reply.isUnanswered) throw new Error('The sign-in got no reply.');
    if (reply.errorCode === 'IS_UNVERIFIED') {
      // This must finish before the form changes, because the code form verifies against the held
      // address and signs in with the held password.
      await held.keep(email, password);
      page.changeForm({
        form: 'emailVerification',
        data: { previousForm: 'logIn', previousFormState: this.state },
      });
    } else if (reply.errorCode === 'NO_SUCH_EMAIL') {
      // An unknown address leads to the creation form with its "register" texts, which ask for a
      // new password.
      page.changeForm({ form: 'createAccount', data: { state: 'register' } });
      this.logResult('email invalid');
    } else if (reply.errorCode === 'IS_EXTERNAL') {
      this.showMessage('password', externalProviderMessage(reply));
    } else {
      this.showMessage('password', labelMessage.signInIncorrect);
      this.logResult('invalid password');
    }
    // Refusals end here as false, so the caller neither closes the page nor logs a success, even
    // when another form is already showing.
    return false;
  }

  private logResult(result: string) {
    this.page.logEvent('oauth_sign_in_submit', { result });
  }
}
