import './account-set-up.css';
import type { IdentityAccount, IdentityAnswer } from '../../../contracts/identity';
import { app } from '../../app/registry';
import { tellNetworkFailure } from '../../app/tell-network-failure';
import { log } from '../../core/log';
import { createElement, html } from '../../core/markup';
import { AlertModal } from '../../core/ui/dialogs/alert-modal';
import { LoadingModal } from '../../core/ui/dialogs/loading-modal';
import { icon } from '../../core/ui/icons';
import { StyleUpdater } from '../../core/ui/keyboard-style-updater';
import { closeAllPages } from '../../core/ui/pages/close-all-pages';
import type { PageView } from '../../core/ui/pages/page-view';
import { viewManager } from '../../core/ui/pages/view-manager';
import { partsOf, setShown } from '../../core/ui/parts';
import { platform } from '../../platform/platform';
import { norvanStorage } from '../../storage/norvan-storage';
import { ftueEmailRegistered, storeAddress } from '../email/link-account';
import type { AccountForm, FormPage } from './account-form';
import { CreatePasswordForm } from './create-password-form';
import { EmailVerificationForm, EmailVerificationSuccessForm } from './email-verification-form';
import type { FormKind, FormRequest } from './form-request';
import { held } from './held-values';
import { LogInForm } from './log-in-form';
import { OAuthSignIn } from './oauth-sign-in';
import { ResetPasswordForm } from './reset-password-form';

export interface AccountSetUpState {
  /** The create-account form unless given. */
  formData?: FormRequest;
  callback?(isNewUserCreated: boolean): void;
  /** In the first run only a completed sign-in or registration leaves the page. */
  isNuf?: boolean;
  /** `trigger` names the place that opened the page. */
  analyticsData?: Record<string, unknown>;
}

interface Kind {
  Form: new (page: FormPage) => AccountForm;
  /** Events; a form with a back event has a back button. */
  shown?: string;
  back?: string;
  closed: string;
}

const KINDS: Record<FormKind, Kind> = {
  createAccount: { Form: OAuthSignIn, shown: 'oauth_start_load', closed: 'oauth_start_close' },
  logIn: { Form: LogInForm, shown: 'login_load', closed: 'oath_sign_in_close' },
  resetPassword: {
    Form: ResetPasswordForm,
    back: 'oauth_password_help_back',
    closed: 'oauth_password_help_close',
  },
  createPassword: {
    Form: CreatePasswordForm,
    back: 'oauth_create_password_back',
    closed: 'oauth_create_password_close',
  },
  emailVerification: {
    Form: EmailVerificationForm,
    shown: 'login_verification_load',
    back: 'oauth_verification_back',
    closed: 'oauth_verification_close',
  },
  emailVerificationSuccess: {
    Form: EmailVerificationSuccessForm,
    shown: 'oauth_verification_success_load',
    closed: 'oauth_verification_success_close',
  },
};

/** The page on which a reader creates an account, signs in, recovers a password or verifies an address. */
export class AccountSetUp implements PageView<AccountSetUpState>, FormPage {
  private static instance: AccountSetUp | undefined;

  static get sharedInstance() {
    AccountSetUp.instance ??= new AccountSetUp();
    return AccountSetUp.instance;
  }

  readonly usesCustomHeader = true;
  readonly customClassList = ['ftue-account-setup-page'];
  readonly loadingModal = new LoadingModal();
  activeFormType: FormKind | undefined;
  isNewUserCreated = false;
  isNuf = false;
  private activeForm: AccountForm | undefined;
  /** The address that the last link has brought. */
  private linkEmail = '';
  private accountSetupCallback: AccountSetUpState['callback'];
  private readonly forms: Partial<Record<FormKind, AccountForm>> = {};
  private readonly el = createElement(html`
    <div class="ftue-account-setup">
      <button type="button" class="icon-button account-back" aria-label="Back">${icon('back')}</button>
      <button type="button" class="icon-button account-close" aria-label="Close">${icon('close')}</button>
      <div class="account-forms"></div>
    </div>`);
  private readonly part = partsOf(this.el);

  private constructor() {
    this.part('account-back').addEventListener('click', () => this.onBackButtonClick());
    this.part('account-close').addEventListener('click', () => this.close());
    this.el.addEventListener('focusin', this);
    this.el.addEventListener('focusout', this);
  }

  getElement() {
    return this.el;
  }

  setState({ formData, callback, isNuf = false, analyticsData }: AccountSetUpState) {
    StyleUpdater.enableKeyboardHeight(false);
    this.accountSetupCallback = callback;
    this.isNuf = isNuf;
    setShown(this.part('account-close'), !isNuf);
    this.changeForm(formData ?? { form: 'createAccount', data: { state: 'default' } }, analyticsData);
  }

  /** A link can pop the page without `close`; no password stays in its fields. */
  disconnected() {
    this.activeForm?.clear();
    StyleUpdater.enableKeyboardHeight(true);
    void this.completeSignIn();
  }

  onDeviceBack() {
    if (this.activeFormType && KINDS[this.activeFormType].back) this.onBackButtonClick();
    else if (this.isNuf) return undefined;
    else this.close();
    return true;
  }

  /** iOS doesn't move the low fields of the long create-account form above its keyboard. */
  handleEvent({ type, target }: FocusEvent) {
    const isTyping = type === 'focusin' && target instanceof HTMLInputElement;
    const isIos = platform.device.platform.toLowerCase() === 'ios';
    this.el.classList.toggle('is-shifted', isTyping && isIos && this.activeFormType === 'createAccount');
  }

  changeForm({ form: kind, data }: FormRequest, analyticsData: Record<string, unknown> = {}) {
    const { Form, shown, back } = KINDS[kind];
    const hadFocus = this.el.contains(document.activeElement);
    this.activeForm?.clear();
    this.forms[kind] ??= new Form(this);
    const form = this.forms[kind];
    if (data) form.update(data);
    this.part('account-forms').replaceChildren(form.el);
    this.activeForm = form;
    this.activeFormType = kind;
    this.el.scrollTop = 0;
    this.el.classList.remove('is-shifted');
    setShown(this.part('account-back'), Boolean(back));
    if (hadFocus) this.el.closest<HTMLElement>('[tabindex]')?.focus();
    if (shown) this.logEvent(shown, analyticsData);
  }

  /** Makes the account of a sign-in this device's. False after a failure, of which the reader has been told. */
  async getAccountData(reply: IdentityAnswer<IdentityAccount>): Promise<boolean> {
    const { userService } = app.Managers;
    // What this device holds may be a guest's, and must not reach the account.
    norvanStorage.holdUploads();
    try {
      const account = (await userService.getProfileData())?.data ?? reply.data;
      // The servers know this device as the account's by now: if the app ends here, the next start goes on.
      if (account?.email) await storeAddress(account.email);
      const { ok, data: users = [] } = await userService.getUserByPlayerServer();
      if (!ok) throw new Error('The players of the account were refused.');
      this.isNewUserCreated = users.length <= 1;
      const creatorId = account?.legacy?.engine_user_id;
      const isNewUser = this.isNewUserCreated;
      await ftueEmailRegistered({
        users,
        creator: Boolean(creatorId),
        creatorId,
        email: account?.email,
        isNewUser,
      });
      userService.isSignInIncomplete = false;
    } catch (error) {
      log.warn('[ACCOUNT] The account was not taken over.', error);
      void this.tellFailure('There was a problem retrieving your account. Please try again.');
      return false;
    }
    const view = app.getInstance();
    if (view.screenClassName === 'profile') void view.showProfileScreen();
    return true;
  }

  /** A sign-in by link can fail while the page is closed, where nobody could try again. */
  async tellFailure(message: string) {
    await new AlertModal().open(message);
    if (!this.isOpen) await this.completeSignIn();
  }

  /**
   * Opens the form that a mailed link is for, with the link's code filled in. A newcomer's page has to be open: they
   * have asked for the code there.
   */
  useCodeFromEmailUrl(type: 'confirm' | 'reset', username: string, code: string) {
    if (app.user.isNewUser() && !this.isOpen) return;
    const formData: FormRequest =
      type === 'reset'
        ? { form: 'createPassword' }
        : { form: 'emailVerification', data: { previousForm: 'logIn', previousFormState: 'default' } };
    const isShown = this.isOpen && this.activeFormType === formData.form;
    // Only an address for which the reader has asked for a code here outlasts a link, which may be a stranger's.
    if (username && (!isShown || held.email === this.linkEmail)) held.email = this.linkEmail = username;
    if (!this.isOpen) void viewManager.push(this, { formData });
    else if (!isShown) this.changeForm(formData);
    this.activeForm?.fill('code', code);
  }

  close() {
    if (!this.isOpen) return;
    const callback = this.accountSetupCallback;
    this.accountSetupCallback = undefined;
    this.activeForm?.clear();
    closeAllPages(this.el);
    if (callback) callback(this.isNewUserCreated);
    else if (this.activeFormType) this.logEvent(KINDS[this.activeFormType].closed);
  }

  logEvent(name: string, parameters: Record<string, unknown> = {}) {
    app.Managers.analytics.logEvent(name, parameters);
  }

  get isOpen() {
    return viewManager._getChildren().some(page => page.contains(this.el));
  }

  /** Restarts the app after a sign-in that failed half way: what is read before would be lost. */
  private async completeSignIn() {
    if (!app.Managers.userService.isSignInIncomplete) return;
    while (!navigator.onLine) await tellNetworkFailure();
    app.getInstance().reload();
  }

  private onBackButtonClick() {
    const { activeForm, activeFormType } = this;
    const event = activeFormType && KINDS[activeFormType].back;
    if (!event) return;
    if (activeForm instanceof EmailVerificationForm) activeForm.onBackButton();
    else if (activeFormType === 'createPassword') this.changeForm({ form: 'resetPassword' });
    else this.changeForm({ form: 'logIn', data: { state: 'default' } });
    this.logEvent(event);
  }
}
