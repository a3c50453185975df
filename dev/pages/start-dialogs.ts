/*
 * Offers buttons that open the verification, maintenance and client update dialogs with made-up
 * data, so that they can be seen without a real start. The verification dialog runs on fixed
 * callbacks, and its events go to the console.
 */
import { ClientUpdateModal } from '../../src/account/start/client-update-modal';
import { MaintenanceModal } from '../../src/account/start/maintenance-modal';
import { VerificationModal } from '../../src/account/start/verification-modal';
import { app } from '../../src/app/registry';
import { sleep } from '../../src/core/timing/waits';
import type { DevelopmentPage } from '../development-page';
import { examples } from '../examples';

const log = (...event: unknown[]) => console.log('[DEV]', ...event);

/** A start whose linked address the server doesn't confirm. */
const verification = (variant: string) =>
  new VerificationModal({
    whenReady: async () => undefined,
    isReaderBusy: () => false,
    readEmail: async () => 'mina@example.com',
    // The rejection is made inside the callback, so it arises only when the dialog asks, and each
    // try is refused.
    confirmEmail: () => Promise.reject(new Error('refused')),
    getVariant: async () => variant,
    isKnownPlayer: () => false,
    enterAsGuest: () => log('guest'),
    logEvent: log,
  });

export const page: DevelopmentPage = {
  title: 'Start dialogs',
  group: 'Account',
  open(host) {
    // An existing analytics manager is kept; otherwise events go to log, through an object that
    // has logEvent and nothing else.
    app.Managers.analytics ??= { logEvent: log } as typeof app.Managers.analytics;
    examples(host, 'Verification', {
      'Welcome, faces': () => verification('value_prop_a').open(),
      'Welcome, stories': () => verification('value_prop_b').open(),
    });
    examples(host, 'Servers', {
      'Maintenance for 6 seconds': async () => {
        const maintenance = new MaintenanceModal();
        // Not awaited, so the six seconds count from the opening.
        void maintenance.open();
        await sleep(6000);
        await maintenance.closeSelf();
      },
      'Client update': () =>
        new ClientUpdateModal().open({
          action: 'https://example.com/',
          title: 'There is more to read',
          description: 'The new version brings new stories.',
          imageUrl: '/assets/img/home/promo/friends.jpg',
        }),
    });
  },
};
