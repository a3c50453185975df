/*
 * Wires the device layer into the shared `app` registry: `install` sets four services there, and
 * `managers` gives a factory for each manager. What a service needs from `app` is mostly passed as
 * a function that reads it at the time of the call, so a service can be built before the ones it
 * uses. `loadConfiguration` works on the client configuration that `install` has set, so it has to
 * run later.
 */
import { feature } from '../app/feature';
import { app } from '../app/registry';
import { StartRouteManager } from '../app/start-route-manager';
import { flagServiceKey, statsigEnv } from '../config/environments';
import { platform } from '../platform/platform';
import { norvanStorage } from '../storage/norvan-storage';
import { AnalyticsManager } from './analytics/analytics-manager';
import { InhouseAnalyticsManager } from './analytics/inhouse-analytics-manager';
import { BackwardsCompatibilityManager } from './backwards-compatibility-manager';
import { BugTrackingManager } from './bug-tracking/bug-tracking-manager';
import { ClientConfig } from './configuration/client-config';
import { Contacts } from './contacts';
import { DeviceId } from './device-id';
import { DialogManager } from './dialog-manager';
import { Discord } from './discord';
import { FacebookManager } from './facebook-manager';
import { StatsigManager } from './flags/statsig-manager';
import { IdentifiersManager } from './identifiers-manager';
import { KeyboardManager } from './keyboard-manager';
import { NativeUtilsManager } from './native-utils-manager';

declare module '../app/registry' {
  interface App {
    nativeUtils: NativeUtilsManager;
  }
}

export const device = feature({
  install() {
    // Analytics is looked up at each use; while it is still undefined, a review prompt goes
    // unlogged.
    app.nativeUtils = new NativeUtilsManager(platform, () => app.Managers.analytics);
    app.contacts = new Contacts(platform);
    app.discord = new Discord(platform);
    app.clientConfig = new ClientConfig({
      server: () => app.Managers.serverGateway,
      store: norvanStorage,
      user: () => app.user,
      getGroupedBookTags: () => app.storyManager.getGroupedBookTags(),
    });
  },
  managers: {
    deviceId: () => new DeviceId(norvanStorage),
    identifiers: () => new IdentifiersManager(platform),
    keyboard: () => new KeyboardManager(),
    inhouseAnalytics: () => new InhouseAnalyticsManager(platform),
    facebook: () => new FacebookManager(platform),
    dialogManager: () => new DialogManager(platform),
    startRoute: () => new StartRouteManager(norvanStorage),
    compat: () => new BackwardsCompatibilityManager(norvanStorage),
    statsigManager: () =>
      new StatsigManager({
        environment: statsigEnv,
        clientKey: flagServiceKey,
        service: platform.flags,
        // Called at the manager's first use and not when it is built, so the engine service has to
        // exist only by then.
        loadConfiguration: () => app.Managers.engineService.getClientConfig(),
        // Read once at most, when the flag service is initialized.
        playerId: () => app.user.getUserData().id,
        store: norvanStorage,
        logEvent: (...event) => app.Managers.analytics.logEvent(...event),
      }),
  },
});

/** The first manager of all, so that the others can log. */
export function createAnalytics() {
  // Each call builds a new manager and puts it in place of the one before.
  app.Managers.analytics = new AnalyticsManager(platform, norvanStorage);
  return app.Managers.analytics;
}

/** At each start and after each login: the configuration, then the error reports that depend on it. */
export async function loadConfiguration() {
  // When this rejects, neither the manager below is built nor the tags are refreshed. Later calls
  // keep the first manager and only bring its tags up to date.
  await app.clientConfig.load();
  app.Managers.bugTracking ??= new BugTrackingManager(app.clientConfig, platform);
  app.Managers.bugTracking.syncAppContextTags(app);
}
