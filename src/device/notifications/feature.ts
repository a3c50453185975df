/*
 * Brings in the notification code by dynamic imports: the prompt, the settings page and the
 * manager. The manager's import also waits for `quiet`, which `whenQuiet` opens, unless a tapped
 * notification started the app.
 */
import { feature } from '../../app/feature';
import { app } from '../../app/registry';
import { tellNetworkFailure } from '../../app/tell-network-failure';
import { Waiters } from '../../core/timing/waiters';
import { type Lazy, lazyService } from '../../platform/lazy-service';
import { platform } from '../../platform/platform';
import type { NotificationManager } from './notification-manager';
import type { NotificationPrompt } from './notification-prompt';

declare module '../../app/registry' {
  interface Managers {
    notificationManager: Lazy<NotificationManager | undefined>;
  }
  interface App {
    notificationPrompt: Lazy<NotificationPrompt | undefined>;
    /** Pushes the page of the notification settings. It never rejects. */
    openNotificationSettings(): Promise<unknown>;
  }
}

const quiet = new Waiters();
/**
 * Takes the place of a failed import, so the service resolves to undefined and callers have to
 * allow for that. As the second argument of `then`, it doesn't catch what the loaded code itself
 * throws.
 */
const nothing = () => undefined;

export const notifications = feature({
  install() {
    app.notificationPrompt = lazyService(() =>
      import('./notification-prompt').then(code => code.notificationPromptInstance(), nothing),
    );
    // Here a failed import goes to `tellNetworkFailure` and is not passed over in silence, as it
    // is for the two services.
    app.openNotificationSettings = () =>
      import('./notification-settings').then(code => code.openNotificationSettings(), tellNetworkFailure);
  },
  managers: {
    notificationManager: () =>
      lazyService(async () => {
        // The start's calls wait until the first screen is at rest, unless a tapped notification is to lead on.
        if (!platform.isStartedByNotification) await quiet.when();
        return import('./notification-manager').then(code => code.notificationManagerInstance(), nothing);
      }),
  },
  whenQuiet: () => quiet.open(),
});
