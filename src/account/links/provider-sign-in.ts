import { userUrl } from '../../config/environments';
import { platform } from '../../platform/platform';
import { norvanStorage } from '../../storage/norvan-storage';

/** The names by which the identity server knows the providers. */
export const loginProvider = { apple: 'SignInWithApple', google: 'Google', facebook: 'Facebook' } as const;
export type ProviderKey = keyof typeof loginProvider;

const STARTED = 'providerSignInStarted';
/** For how long the browser's page may take to return. */
export const PATIENCE = 15 * 60_000;

/** Opens the provider's page, which returns through an account link. */
export async function startProviderSignIn(key: ProviderKey) {
  const system = platform.device.platform.toLowerCase();
  const address = `${userUrl}/oauth/login/?provider=${loginProvider[key]}&mobile=true&platform=${system}`;
  norvanStorage.set(STARTED, Date.now());
  if (system === 'ios' && (await platform.browserView?.isAvailable())) platform.browserView?.show(address);
  else platform.openInBrowser(address, '_system');
}

/** Only a sign-in that began on this device counts: a stranger's link would replace the reader's data. */
export const isProviderSignInExpected = () => Date.now() - Number(norvanStorage.get(STARTED)) <= PATIENCE;

export const endProviderSignIn = () => norvanStorage.delete(STARTED);
