/*
 * Takes a universal link apart and carries out its action. A sign-out is finished at once, while
 * the other actions wait until the account is settled. Confirming and resetting go on in the
 * shared set-up page; a provider's sign-in trades its code for the account's data here.
 */
import type { PlayerRecord } from '../../../contracts/game-server/player-data';
import { app } from '../../app/registry';
import { log } from '../../core/log';
import { decodeSegment } from '../../core/text/decode-segment';
import { withSpinner } from '../../core/ui/dialogs/with-spinner';
import { platform } from '../../platform/platform';
import { norvanStorage } from '../../storage/norvan-storage';
import { AccountSetUp } from '../set-up/account-set-up';
import { whenAccountIsSettled } from '../start/when-account-is-settled';
import { endProviderSignIn, isProviderSignInExpected } from './provider-sign-in';
import { finishSignOut } from './sign-out';

/** Acts on a universal link whose path begins with "u/". Its parameters are secrets and stay out of the log. */
export async function openAccountLink(address: string | undefined) {
  // This comes before the check of the address, so the provider's page goes away even when nothing
  // came back with it.
  if (platform.device.platform.toLowerCase() === 'ios') platform.browserView?.hide();
  if (!address) return;
  // The path `/u/reset/name/123` gives `u`, `reset`, `name` and `123`; missing parts become empty
  // texts.
  const [kind, action, first = '', second = ''] = new URL(address).pathname.slice(1).split('/');
  if (kind !== 'u') return;
  log.info('[ACCOUNT] link', action);
  if (action === 'logout') {
    if (first === 'ok') finishSignOut();
    else log.error('[ACCOUNT] The sign-out failed.', first);
  }
  await whenAccountIsSettled();
  if (action === 'authenticate') await finishProviderSignIn(first);
  if (action === 'confirm' || action === 'reset') {
    AccountSetUp.sharedInstance.useCodeFromEmailUrl(action, decodeSegment(first), second);
  }
}

/**
 * The reason goes to the log alone; the reader gets a general message.
 */
function tellFailure(reason: string) {
  log.error('[ACCOUNT] The sign-in by link failed.', reason);
  void AccountSetUp.sharedInstance.tellFailure(
    'There was a problem signing in to your account. Please try again.',
  );
}

async function finishProviderSignIn(code: string) {
  // A second link that arrives during a sign-in is dropped.
  if (norvanStorage.isOAuthLoading) return;
  if (!isProviderSignInExpected()) return tellFailure('None was begun on this device.');
  const page = AccountSetUp.sharedInstance;
  norvanStorage.isOAuthLoading = true;
  // The expected sign-in ends only when the code is accepted, so after a refusal another link can
  // still count within its time.
  const outcome = await withSpinner(async () => {
    const reply = await app.Managers.userService.authenticateOAuthLogIn(code);
    if (!reply.ok) return 'refused';
    endProviderSignIn();
    return (await page.getAccountData(reply)) ? 'signed in' : 'not pulled';
  }, page.loadingModal).finally(() => {
    norvanStorage.isOAuthLoading = false;
  });
  // The record is still the guest's, and must not replace the account's.
  if (outcome === 'not pulled') return;
  if (outcome === 'refused') tellFailure('The code was not accepted.');
  else page.close();
  // A failed upload is logged and doesn't undo the sign-in.
  await app.Managers.serverGateway
    .updateUserObject(norvanStorage.readJSON<PlayerRecord>('user')!)
    .catch(error => log.warn('[ACCOUNT] The player record was not uploaded.', error));
}
