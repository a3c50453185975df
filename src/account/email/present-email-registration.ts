/*
 * Moves the account to another address in two server calls: the first has a code mailed, the
 * second hands the code in. A cancel in either dialog or a failure of either call gives false. The
 * device stores the new address only after the second call has succeeded.
 */
import { app } from '../../app/registry';
import { withSpinner } from '../../core/ui/dialogs/with-spinner';
import { Toast } from '../../core/ui/toast';
import { isRefusal } from '../../net/server-error';
import { labelMessage } from '../set-up/label-message';
import { askForAccessCode } from './ask-for-text';
import { askForRegistration } from './email-verification-modal';
import { storeAddress } from './link-account';

/**
 * The order matters: 409 and 429 are refusals too, and would be told as a bad code if the general
 * test came first. A 400 gets the generic message before the code is sent, and "Bad code" after
 * it.
 */
function tellFailure(error: unknown, isCodeSent: boolean) {
  if (isRefusal(error) && error.status === 409) {
    return Toast.showError({ title: 'Conflict', body: 'A user already exists with that email address' });
  }
  if (isRefusal(error) && error.status === 429)
    return Toast.showError({ title: 'Too many codes', body: labelMessage.limitReached });
  if (isRefusal(error) && isCodeSent)
    return Toast.showError({ title: 'NO', body: 'Bad code, please try again' });
  return Toast.showGenericError();
}

/** Changes the account's address. Tells whether the server has authorized the change. */
export async function presentEmailRegistration(): Promise<boolean> {
  const { serverGateway } = app.Managers;
  const person = await askForRegistration('Enter your email', "We'll send you a verification code.");
  if (!person) return false;
  const { email } = person;
  let isCodeSent = false;
  try {
    await withSpinner(() => serverGateway.requestUserChangeEmailAddress(email));
    isCodeSent = true;
    const code = await askForAccessCode(
      'Sent!',
      `We sent a code to you at ${email}. Find it, then type it in below.`,
    );
    if (!code) return false;
    await withSpinner(() => serverGateway.authorizeEmailAddressChange(email, code));
  } catch (error) {
    void tellFailure(error, isCodeSent);
    return false;
  }
  // The next start confirms the stored address, and would fail with the old one.
  await storeAddress(email);
  // storeAddress only logs a failed write to native storage, so the reader still gets this message
  // then.
  void Toast.show({
    title: 'Success!',
    body: `You can now log in via ${email}`,
    backgroundColor: 'var(--good)',
    color: 'var(--color-black)',
    image: '/assets/img/ui/done-24px.svg',
    timeout: 5000,
  });
  return true;
}
