/*
 * Registers an account by address and password, or starts a provider's sign-in from one of its
 * buttons. The markup is built once with empty texts, and update fills them in for the state in
 * force. A successful registration holds the address and password and moves on to the code form,
 * whereas an address already in use is passed to the sign-in form through the held value. Other
 * refusals show a message, or repeat the registration under a new default name.
 */
import { app } from '../../app/registry';
import { html } from '../../core/markup';
import { startUpperCase } from '../../core/text/text-case';
import { AlertModal } from '../../core/ui/dialogs/alert-modal';
import { lineIcon } from '../../core/ui/icons';
import { setShown } from '../../core/ui/parts';
import { platform } from '../../platform/platform';
import { type ProviderKey, startProviderSignIn } from '../links/provider-sign-in';
import { AccountForm, type FormPage } from './account-form';
import { emailField, heading, linkLine, newPasswordFields, submitButton } from './form-parts.template';
import type { FormData } from './form-request';
import { held } from './held-values';
import { externalProviderMessage, labelMessage } from './label-message';

/**
 * Counts the first attempt as well, so 3 allows two repeats.
 */
const REGISTRATION_TRIES = 3;

const usual = {
  title: 'Sign In',
  text: 'Sign in to save your progress and access Norvan across different devices.',
  emailTitle: 'Create a Norvan account',
  signInText: 'Already have a Norvan account?',
  submit: 'Create Account',
  provider: 'Sign in with',
};

/**
 * Each variant starts from the usual texts and overrides what differs. The keys also form the type
 * of the state, so a new state needs an entry here.
 */
const TEXTS = {
  default: usual,
  register: {
    ...usual,
    title: 'Register Your Account',
    text: 'Welcome back!  We’ve made some changes to our system.  Please create a new password for your account to proceed.',
    submit: 'Register Account',
  },
  nuf: {
    ...usual,
    title: 'Welcome to Norvan',
    text: '',
    emailTitle: 'Create a Norvan account with your email',
    signInText: 'Already have a Norvan email account?',
    provider: 'Continue with',
  },
};

const PROVIDER_ICONS = {
  apple: html`<rect x="7" y="3" width="10" height="18" rx="2.500"/><path d="M11 17.500h2"/>`,
  google: html`<circle cx="12" cy="12" r="8.500"/><path d="M3.500 12h17M12 3.500c-4.500 4.500-4.500 12.500 0 17 4.500-4.500 4.500-12.500 0-17z"/>`,
  facebook: html`<circle cx="9" cy="9" r="3.200"/><path d="M3 19c.8-3 3-4.400 6-4.400s5.200 1.400 6 4.400M15.500 6a3.200 3.200 0 0 1 0 6M18 15c1.500.7 2.500 2 3 4"/>`,
};

/**
 * The key ends up in data-action and comes back to onAction, which passes it on as a ProviderKey,
 * so the keys of PROVIDER_ICONS must be valid ones. The labels stay empty because their wording
 * depends on the state.
 */
const providerButtons = Object.entries(PROVIDER_ICONS).map(
  ([key, shapes]) => html`
    <button type="button" class="button button--secondary button--small form-provider--${key}" data-action="${key}">
      ${lineIcon(shapes)}<span class="form-provider-label--${key}"></span>
    </button>`,
);

/** Creates an account by e-mail and password, or leads to a provider's sign-in. */
export class OAuthSignIn extends AccountForm {
  private state: keyof typeof TEXTS | undefined;

  constructor(page: FormPage) {
    super(
      page,
      html`
        ${heading()}
        <div class="form-providers" data-needs="universalLinks">${providerButtons}</div>
        <p class="form-divider" data-needs="universalLinks">or</p>
        <h2 class="form-email-title"></h2>
        ${emailField('Enter email address')}${newPasswordFields('Choose a password', 'Confirm password')}
        ${submitButton('')}${linkLine('', 'Sign in', 'signIn')}`,
    );
  }

  override update({ state }: FormData) {
    const asked = state === 'register' || state === 'nuf' ? state : 'default';
    // Only the default gives way to "nuf". On a page with isNuf set, a missing state becomes
    // "nuf", while "register" stays as it was asked for.
    this.state = asked === 'default' && this.page.isNuf ? 'nuf' : asked;
    const texts = TEXTS[this.state];
    this.setText('form-title', texts.title);
    this.setText('form-text', texts.text);
    this.setText('form-email-title', texts.emailTitle);
    this.setText('form-line-text', texts.signInText);
    this.setText('form-submit', texts.submit);
    for (const key of Object.keys(PROVIDER_ICONS)) {
      this.setText(`form-provider-label--${key}`, `${texts.provider} ${startUpperCase(key)}`);
    }
    // The platform name is lowered before comparing, so "Android" hides the Apple button just as
    // "android" does.
    setShown(this.part('form-provider--apple'), platform.device.platform.toLowerCase() !== 'android');
  }

  override clear() {
    super.clear();
    this.state = undefined;
  }

  protected override async onAction(action: string) {
    if (action === 'signIn') {
      this.page.changeForm({ form: 'logIn', data: { state: 'default' } });
      return this.page.logEvent('oauth_start_sign_in');
    }
    // Actions other than "signIn" come from the provider buttons. The event is logged only after
    // the start has returned, so a rejected start logs nothing.
    await startProviderSignIn(action as ProviderKey);
    this.page.logEvent('oauth_start_select', { sign_in: action });
  }

  /**
   * A click has to call this without an argument, so that the count starts at its full value. Only
   * the repeat below passes a smaller one.
   */
  protected async onSubmitClick(triesLeft = REGISTRATION_TRIES): Promise<void> {
    const { page } = this;
    // Both checks run before either result is used, so one click can log a bad address and a bad
    // password together.
    const [isEmailValid, isPasswordValid] = [this.validateEmail(), this.validateCreatePassword()];
    if (!isEmailValid) page.logEvent('oauth_account_creation_submit', { result: 'email invalid' });
    if (!isPasswordValid) page.logEvent('oauth_account_creation_submit', { result: 'invalid password' });
    if (!isEmailValid || !isPasswordValid) return;

    const [email, password] = [this.value('email'), this.value('password')];
    const reply = await this.answerTo(app.Managers.userService.register(email, password));
    if (reply.ok) {
      // The code form signs in with these values once the code is accepted, so they are stored
      // before it opens.
      await this.answerTo(held.keep(email, password));
      const data = { previousForm: 'createAccount', previousFormState: this.state } as const;
      page.changeForm({ form: 'emailVerification', data });
    } else if (reply.errorCode === 'EMAIL_EXISTS') {
      // The address travels through storage, not through the form data: shouldPrefillEmail tells
      // the sign-in form to take it from there.
      held.email = email;
      page.changeForm({ form: 'logIn', data: { state: 'accountFound', shouldPrefillEmail: true } });
    } else if (reply.errorCode === 'IS_EXTERNAL') {
      this.showMessage('repeated', externalProviderMessage(reply));
    } else if (reply.error === 'User already exists' && triesLeft > 1) {
      await this.answerTo(app.user.generateDefaultName());
      // The repeat goes through the whole method again, so the fields are read and checked anew.
      await this.onSubmitClick(triesLeft - 1);
    } else if (reply.errorCode === 'LIMIT') {
      this.showMessage('email', labelMessage.limitReached);
    } else {
      void new AlertModal().open('There was a problem registering your email. Please try again.');
    }
  }
}
