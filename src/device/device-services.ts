/*
 * Builds the device's services and puts them where the rest of the app finds them. Contacts,
 * Discord and the client configuration are in the registry as soon as `deviceServices` returns;
 * the managers come back as factories, to be built later by the caller. Analytics and the error
 * reports have functions of their own, because their place in the start order matters.
 */
import type { ManagerFactories } from '../app/application';
import { app } from '../app/registry';
import { flagServiceKey, statsigEnv } from '../config/environments';
import type { Platform } from '../platform/platform';
import type { NorvanStorage } from '../storage/norvan-storage';
import { AnalyticsManager } from './analytics/analytics-manager';
import { InhouseAnalyticsManager } from './analytics/inhouse-analytics-manager';
import { BackwardsCompatibilityManager } from './backwards-compatibility-manager';
import { BugTrackingManager } from './bug-tracking/bug-tracking-manager';
import { ClientConfig } from './configuration/client-config';
import { Contacts } from './contacts';
import { DialogManager } from './dialog-manager';
import { Discord } from './discord';
import { FacebookManager } from './facebook-manager';
import { StatsigManager } from './flags/statsig-manager';
import { IdentifiersManager } from './identifiers-manager';
import { KeyboardManager } from './keyboard-manager';

interface Partners {
  platform: Platform;
  store: NorvanStorage;
}

/** The device's services, connected with the rest of the app through the registry. */
export function deviceServices({ platform, store }: Partners) {
  app.contacts = new Contacts(platform);
  app.discord = new Discord(platform);
  app.clientConfig = new ClientConfig({
    // Looked up at each request, so the gateway needn't exist yet when the configuration object is
    // built.
    server: () => app.Managers.serverGateway,
    store,
    getGroupedBookTags: () => app.storyManager.getGroupedBookTags(),
  });

  const managers: ManagerFactories = {
    identifiers: () => new IdentifiersManager(platform),
    keyboard: () => new KeyboardManager(),
    inhouseAnalytics: () => new InhouseAnalyticsManager(platform),
    facebook: () => new FacebookManager(platform),
    dialogManager: () => new DialogManager(platform),
    compat: () => new BackwardsCompatibilityManager(store),
    statsigManager: () =>
      new StatsigManager({
        environment: statsigEnv,
        clientKey: flagServiceKey,
        service: platform.flags,
        // These functions read the registry when they are called, so the engine, the player and
        // the analytics needn't exist when the factory runs.
        loadConfiguration: () => app.Managers.engineService.getClientConfig(),
        playerId: () => app.user.getUserData().id,
        logEvent: (...event) => app.Managers.analytics.logEvent(...event),
      }),
  };

  return {
    managers,

    /** The first manager of all, so that the others can log. */
    createAnalytics() {
      app.Managers.analytics = new AnalyticsManager(platform, store);
      return app.Managers.analytics;
    },

    /** At each start and after each login: the configuration, then the error reports that depend on it. */
    async loadConfiguration() {
      // A refused or slow request doesn't stop the start: `load` returns all the same, and the
      // error reports begin with whatever is known.
      await app.clientConfig.load();
      // Created once and kept over later logins, so its service keeps the settings it read the
      // first time; the line below brings the player up to date.
      app.Managers.bugTracking ??= new BugTrackingManager(app.clientConfig, platform);
      app.Managers.bugTracking.syncAppContextTags(app);
    },
  };
}
