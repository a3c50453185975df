import { userUrl } from '../../config/environments';
import { platform } from '../../platform/platform';
import { norvanStorage } from '../../storage/norvan-storage';
import { forgetUnsentTexts } from '../../storage/unsent-text';
import { PATIENCE } from './provider-sign-in';

const STARTED = 'signOutStarted';

/** Opens the identity server's page, which returns through an account link. */
export function startSignOut() {
  norvanStorage.set('isLogout', true);
  norvanStorage.set(STARTED, Date.now());
  platform.openInBrowser(`${userUrl}/oauth/logout?mobile=true`, '_system');
}

/** Only a sign-out that began on this device counts: a stranger's link would erase what the reader has typed. */
export function finishSignOut() {
  if (Date.now() - Number(norvanStorage.get(STARTED)) > PATIENCE) return;
  norvanStorage.delete(STARTED);
  forgetUnsentTexts();
}
