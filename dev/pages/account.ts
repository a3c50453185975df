/*
 * Signs a player in and then offers two buttons, one for the code login and one for changing the
 * e-mail address.
 */
import { presentEmailRegistration } from '../../src/account/email/present-email-registration';
import { app } from '../../src/app/registry';
import { Toast } from '../../src/core/ui/toast';
import type { DevelopmentPage } from '../development-page';
import { examples } from '../examples';
import { signIn } from '../sign-in';

export const page: DevelopmentPage = {
  title: 'Sign-in by code',
  group: 'Account',
  intro:
    'Acts on this phone’s player. The codes arrive at /dev/mailbox; an address with a player leads to “Select a User”.',
  async open(host) {
    await signIn();
    // Overrides the method on the app instance with one that answers false, and does so before the
    // login button exists.
    Object.assign(app.getInstance(), { redirectForFTUE: async () => false });
    examples(host, 'E-mail', {
      'Sign in by code': () => app.presentLogin().catch(() => Toast.showGenericError()),
      'Change the address': presentEmailRegistration,
    });
  },
};
