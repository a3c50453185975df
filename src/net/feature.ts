/*
 * Sets up the app's network layer in two stages. `install` puts one HttpClient on `app.http`, and
 * the manager factories then build a client for each server around it, so `install` has to run
 * before a factory does. The player, the engine's headers and the analytics are handed over as
 * functions that look them up on `app` at each call, so a later sign-in or account change reaches
 * clients that exist already.
 */
import { feature } from '../app/feature';
import { app } from '../app/registry';
import { coverApp } from '../app/updater/app-cover';
import * as environments from '../config/environments';
import { raise } from '../core/raise';
import { platform } from '../platform/platform';
import { norvanStorage as store } from '../storage/norvan-storage';
import { ABTestService } from './ab-test-service';
import { EngineService } from './engine-service';
import { HttpClient } from './http-client';
import { RecommenderManager } from './recommender-manager';
import { ServerGateway } from './server-gateway';
import { SessionCookie } from './session-cookie';
import { UserService } from './user-service';
import { VisionService } from './vision-service';

declare global {
  interface WindowEventMap {
    anotherDeviceLogin: Event;
  }
}

/**
 * A type only: the field is empty until `install` assigns it.
 */
declare module '../app/registry' {
  interface App {
    /** Shared by the clients of all servers. */
    http: HttpClient;
  }
}

const { abTestUrl, engineApiUrl, serverUrl, userUrl, visionApiUrl } = environments;
const player = () => app.user;
/**
 * EngineConnection answers with an empty object until it holds a token, so headers captured once
 * at start would stay without one.
 */
const authHeaders = () => app.Managers.engineService.authHeaders;
const logEvent = (name: string, parameters: Record<string, unknown>, data?: Record<string, unknown>) =>
  app.Managers.analytics.logEvent(name, parameters, data);

export const net = feature({
  install() {
    const services = [serverUrl, userUrl, engineApiUrl, abTestUrl];
    const passphrase = () => player().serverId;
    // Where the platform brings no transport of its own, no SessionCookie is made either.
    app.http = new HttpClient({
      transport: platform.http,
      session: platform.http && new SessionCookie({ store, secrets: app.nativeUtils, services, passphrase }),
    });
  },
  managers: {
    serverGateway: () =>
      new ServerGateway({
        http: app.http,
        addresses: environments,
        platform,
        player,
        hooks: {
          showMaintenanceScreen: show => app.getInstance().showMaintenanceScreen(show),
          anotherDeviceLogin() {
            // Nobody looks, and the return to the front signs in anew.
            if (document.hidden) return;
            // Uploads are held before the event goes out, so listeners already run with them
            // stopped.
            store.holdUploads();
            raise('anotherDeviceLogin');
          },
          requestSync() {
            store.holdUploads();
            app.getInstance().requestSync();
          },
          forceUpdate: () => app.updater.forceUpdate(),
        },
        serverOverride: import.meta.env?.VITE_SERVER_OVERRIDE,
        alerts: { dialogs: () => app.Managers.dialogManager, blockApp: coverApp },
        logEvent,
      }),

    engineService: () =>
      new EngineService({
        http: app.http,
        engineApiUrl,
        player,
        // EngineConnection calls this once the engine has accepted a stored token and before it
        // lets waiting requests go; a sign-in by device doesn't come through here.
        onAccountId: uuid => app.user.refreshNorvanId(uuid, 'engineToken'),
        store,
        isPhone: platform.device.platform.toLowerCase() !== 'browser',
      }),

    userService: () =>
      new UserService({
        http: app.http,
        userUrl,
        serverUrl,
        authHeaders,
        platform: platform.device.platform,
        player,
        forgetAccountSetup() {
          store.delete('accountSetupEmail');
          void app.nativeUtils.removeNativeStorageItem('accountSetupPassword');
        },
      }),

    visionService: () => new VisionService({ http: app.http, visionApiUrl }),

    // The gateway itself serves as the address book, so building the recommender needs the gateway
    // manager.
    recommender: () =>
      new RecommenderManager({
        http: app.http,
        addresses: app.Managers.serverGateway,
        playerId: () => player().userData.id,
        mainAccountPlayerId: () => app.storyManager.mainAccountPlayerId,
        announce: raise,
      }),

    abTestService: () =>
      new ABTestService({
        http: app.http,
        abTestUrl,
        authHeaders,
        // The setting is converted at each call: "300" becomes 300, null becomes 0 and undefined
        // becomes NaN.
        cacheTime: async () => Number(await app.Managers.statsigManager.get('ab_test_cache_time_sec')),
        logEvent,
      }),
  },
});
