/*
 * Signs a reader in by e-mail: asks for the address, has a code sent, then repeats the code dialog
 * until a code is accepted or the reader cancels. attemptAccessCode is one turn of that loop and
 * turns a failed check into 'invalid' instead of throwing.
 */
import type { AccountLinkData } from '../../../contracts/game-server/account';
import { app } from '../../app/registry';
import { withSpinner } from '../../core/ui/dialogs/with-spinner';
import { Toast } from '../../core/ui/toast';
import { isRefusal } from '../../net/server-error';
import { askForAccessCode } from './ask-for-text';
import { askForRegistration } from './email-verification-modal';

/** Signs in with an address and a mailed code. False when the reader cancels; throws when no code can be sent. */
export async function presentLogin(): Promise<AccountLinkData | false> {
  const { analytics, engineService } = app.Managers;
  const person = await askForRegistration(
    'Email Registration',
    "Enter your email address and we'll send you a login code.",
  );
  if (!person) return false;
  analytics.logEvent('email_login_submit_address');
  await withSpinner(() => engineService.registerEmail(person));
  // Another turn asks only for the code again. The address stays as it was, and no further code is
  // requested.
  for (;;) {
    const outcome = await attemptAccessCode(person.email);
    if (outcome === 'cancelled') return false;
    if (outcome === 'invalid') continue;
    analytics.logBranchEvent('COMPLETE_REGISTRATION');
    return outcome;
  }
}

export async function attemptAccessCode(email: string): Promise<AccountLinkData | 'cancelled' | 'invalid'> {
  app.Managers.analytics.logEvent('email_login_request_code');
  const code = await askForAccessCode(
    'Check your email!',
    `We've sent a code to ${email}. Enter the code below to verify your account.`,
  );
  if (!code) return 'cancelled';
  try {
    return await withSpinner(async () => {
      const { appApiResponse } = await app.Managers.engineService.verifyEmail(email, code);
      // The two defaults hold only where the response lacks the field, while the typed address
      // replaces any in the response. A response of { creator: true } gives creator true and
      // isNewUser false.
      const link = { creator: false, isNewUser: false, ...appApiResponse, email };
      await app.sidemenu.emailRegistered(link);
      return link;
    });
  } catch (error) {
    const body = 'Retry entering your code from the email you received.';
    void (isRefusal(error) ? Toast.showError({ title: 'Invalid Code', body }) : Toast.showGenericError());
    return 'invalid';
  }
}
