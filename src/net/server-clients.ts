/*
 * Gives the application a factory for each server client and wires the clients to the platform,
 * the store and the registry. One HttpClient is built as soon as the function runs and is shared
 * by all of them, so they share its session too. Whatever comes from app is read inside a
 * function, at the moment a client asks for it, so the factories can be handed over before the
 * managers they refer to exist.
 */
import type { ManagerFactories } from '../app/application';
import { app } from '../app/registry';
import { coverApp } from '../app/updater/app-cover';
import * as environments from '../config/environments';
import type { Platform } from '../platform/platform';
import type { NorvanStorage } from '../storage/norvan-storage';
import { ABTestService } from './ab-test-service';
import { EngineService } from './engine-service';
import { HttpClient } from './http-client';
import { ServerGateway } from './server-gateway';
import { type SecretStorage, SessionCookie } from './session-cookie';
import { UserService } from './user-service';
import { VisionService } from './vision-service';

interface Partners {
  platform: Platform;
  store: NorvanStorage;
  secrets: SecretStorage;
}

/** The clients of all servers, connected with the rest of the app through the registry. */
export function serverClients({ platform, store, secrets }: Partners): ManagerFactories {
  const player = () => app.user;
  const isPhone = platform.device.platform.toLowerCase() !== 'browser';
  const { abTestUrl, engineApiUrl, serverUrl, userUrl, visionApiUrl } = environments;
  // The session cookie is bound to the origins of these addresses. visionApiUrl is left out, so a
  // request there carries the cookie only if it shares an origin with one of them.
  const services = [serverUrl, userUrl, engineApiUrl, abTestUrl];
  // Without platform.http no SessionCookie is made. The passphrase is a function so that serverId
  // is read at each use of the secret storage, not now.
  const http = new HttpClient({
    transport: platform.http,
    session:
      platform.http && new SessionCookie({ store, secrets, services, passphrase: () => player().serverId }),
  });
  const logEvent = (name: string, parameters: Record<string, unknown>, data?: Record<string, unknown>) =>
    app.Managers.analytics.logEvent(name, parameters, data);
  const authHeaders = () => app.Managers.engineService.authHeaders;

  return {
    serverGateway: () =>
      new ServerGateway({
        http,
        addresses: environments,
        platform,
        player,
        hooks: {
          showMaintenanceScreen: show => app.getInstance().showMaintenanceScreen(show),
          // Uploads are held first, because dispatchEvent runs its listeners before it returns.
          anotherDeviceLogin() {
            store.holdUploads();
            window.dispatchEvent(new Event('anotherDeviceLogin'));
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
        http,
        engineApiUrl,
        player,
        onAccountId: uuid => app.user.refreshNorvanId(uuid, 'engineToken'),
        store,
        isPhone,
      }),

    userService: () =>
      new UserService({
        http,
        userUrl,
        serverUrl,
        authHeaders,
        platform: platform.device.platform,
        player,
        // The password's removal is started but not awaited, so the caller may go on before it is
        // done.
        forgetAccountSetup() {
          store.delete('accountSetupEmail');
          void secrets.removeNativeStorageItem('accountSetupPassword');
        },
      }),

    visionService: () => new VisionService({ http, visionApiUrl }),

    abTestService: () =>
      new ABTestService({
        http,
        abTestUrl,
        authHeaders,
        // Read anew at each call; text such as '300' becomes the number 300.
        cacheTime: async () => Number(await app.Managers.statsigManager.get('ab_test_cache_time_sec')),
        logEvent,
      }),
  };
}
