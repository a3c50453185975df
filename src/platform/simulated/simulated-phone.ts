import { ErrorReporter } from '../error-reporter';
import { lazyService } from '../lazy-service';
import type { DeviceEvent, Platform } from '../platform';
import { dismissSimulatedAlerts, simulatedAlert } from './simulated-alert';
import { openSimulatedStorage } from './simulated-storage';
import { standInPorts } from './stand-in-ports';

const installDate = () => new Date().toISOString().slice(0, 10);

/**
 * The phone that a desktop browser gets: its ids and native storage outlive a cleared local store, and each
 * host name (player2.localhost …) is another phone.
 */
export async function startSimulatedPhone(): Promise<Platform> {
  const storage = await openSimulatedStorage('norvan-phone');
  // Returns the stored value or makes and stores one, so a value stays the same from the first
  // start on. An empty stored text counts as none.
  const lasting = async (key: string, make: () => string) => {
    const stored = await storage.get(key);
    if (stored) return stored;
    const made = make();
    await storage.set(key, made);
    return made;
  };
  // Must be read before the next line, which creates the id. Afterwards every start would look
  // like an old install.
  const isNewInstall = !(await storage.get('phone.sharedId'));
  const sharedId = await lasting('phone.sharedId', () => crypto.randomUUID());
  const nativeUniqueId = await lasting('phone.nativeUniqueId', () => crypto.randomUUID());
  // The first eight characters of a UUID, which are all hex digits.
  const deviceTag = await lasting('phone.deviceTag', () => crypto.randomUUID().slice(0, 8));
  const installed = await lasting('phone.installDate', installDate);

  let isReady = false;
  let wakeLock: WakeLockSentinel | undefined;
  const emit = (name: DeviceEvent) => document.dispatchEvent(new Event(name));
  document.addEventListener('visibilitychange', () => emit(document.hidden ? 'pause' : 'resume'));
  window.addEventListener('offline', () => emit('offline'));
  window.addEventListener('online', () => emit('online'));
  // The shell reports itself ready a little after the page, as on a phone.
  setTimeout(() => {
    isReady = true;
    emit('deviceready');
  }, 0);
  // Taken now, so that a later replacement of `window.open` does not change what the two openers
  // below call.
  const openWindow = window.open.bind(window);
  const { share, writeTempFile } = lazyService(() => import('./simulated-sharing'));

  return {
    device: {
      platform: 'browser',
      model: 'Simulated phone',
      version: '1',
      manufacturer: 'Norvan',
      formFactor: 'phone',
      isVirtual: true,
      serial: 'simulated',
      uniqueId: sharedId,
      nativeUniqueId,
      sharedId,
      deviceTag,
    },
    build: {
      packageName: 'app.norvan',
      basePackageName: 'app.norvan',
      displayName: 'Norvan',
      name: 'Norvan',
      version: '1.0.0',
      versionCode: 1,
      debug: __DEVELOPMENT__,
      buildType: __DEVELOPMENT__ ? 'debug' : 'release',
      flavour: 'browser',
      buildDate: installed,
      installDate: installed,
    },
    on(event, listener) {
      document.addEventListener(event, listener);
      // The event comes only once, so a listener that is late for it gets its own call. The
      // microtask lets `on` return first, as with a real event.
      if (event === 'deviceready' && isReady) queueMicrotask(() => listener(new Event(event)));
      return () => document.removeEventListener(event, listener);
    },
    exitApp() {
      document.body.replaceChildren();
      document.title = 'Norvan was closed';
    },
    keepAwake(awake) {
      // The lock exists only after the browser has granted it. A refused request, or a browser
      // without wake locks, leaves the screen as it is.
      if (!awake) void wakeLock?.release();
      else
        navigator.wakeLock?.request('screen').then(
          lock => {
            wakeLock = lock;
          },
          () => undefined,
        );
    },
    storage,
    alert: simulatedAlert,
    dismissAlerts: dismissSimulatedAlerts,
    errorReports: new ErrorReporter(),
    share,
    writeTempFile,
    openInApp: (address, target = '_blank', features) => void openWindow(address, target, features),
    // The caller's target is ignored: the address always gets a new tab or window, and no window
    // handle is returned.
    openInBrowser: (address, _target, features) => void openWindow(address, '_blank', features),
    // Spelt out, since the bundler would still write these ports' files if it had to look up `IS_LOCAL`.
    ...(import.meta.env.VITE_ENVIRONMENT !== 'prod' && standInPorts(storage, nativeUniqueId, isNewInstall)),
  };
}
