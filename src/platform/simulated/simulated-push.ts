/*
 * Serves two push ports from one permission, one token and one tray. `init` sets the token and
 * listeners and starts a collecting loop, which runs while notifications are authorized; a changed
 * permission starts it again. Each push goes straight to the listeners or, while the app is
 * paused, into the tray, from which it reaches them later as a background message. The pause state
 * follows the document's pause and resume events.
 */
import type { PushApi, PushMessage } from '../../../contracts/push';
import type { NativeStorage } from '../platform';
import {
  type DevicePushPort,
  PERMISSION,
  type PushListeners,
  type PushServicePort,
} from '../ports/push-ports';
import { askService } from './ask-service';
import { SimulatedPermission } from './simulated-permission';
import { SimulatedTray } from './simulated-tray';

const RETRY_MS = 5000;

/** Both ports of push notifications over one permission; pushes come from the local push service. */
class SimulatedPush {
  private readonly permission: SimulatedPermission;
  private readonly tray = new SimulatedTray(message => this.deliver(message, false));
  private listeners: PushListeners | undefined;
  private token = '';
  private isCollecting = false;
  private isPaused = document.hidden;

  readonly service: PushServicePort = {
    initialize: async () => undefined,
    login: async () => undefined,
    hasPermission: () => this.has(PERMISSION.Authorized),
    getNativeStatus: () => this.permission.status(),
    canRequestPermission: () => this.has(PERMISSION.Undecided),
    requestPermission: async ({ fallbackToSettings }) => {
      // The question is asked only while undecided. After a refusal only the settings can help,
      // and they open only if the caller wants that.
      if (await this.has(PERMISSION.Undecided)) await this.permission.ask();
      else if (fallbackToSettings && (await this.has(PERMISSION.Denied)))
        await this.permission.openSettings();
    },
    getTags: async () => JSON.parse((await this.storage.get('phone.pushTags')) ?? '{}'),
    addTag: async (name, value) =>
      this.storage.set(
        'phone.pushTags',
        JSON.stringify({ ...(await this.service.getTags()), [name]: `${value}` }),
      ),
  };

  readonly device: DevicePushPort = {
    init: async (_options, listeners) => {
      const stored = await this.storage.get('phone.pushToken');
      this.token ||= stored ?? crypto.randomUUID();
      if (!stored) await this.storage.set('phone.pushToken', this.token);
      this.listeners = listeners;
      listeners.registration({ registrationType: 'FCM', registrationId: this.token });
      // Not awaited, since the loop may run as long as the page does.
      void this.collect();
      return { clearAllNotifications: async () => this.tray.clear() };
    },
    createChannel: async () => undefined,
    hasPermission: async () => {
      // A status of 0 is reported as provisional, which does not count as enabled.
      const status = (await this.permission.status()) || PERMISSION.Provisional;
      return { isEnabled: status === PERMISSION.Authorized, status };
    },
    openSettings: () => this.permission.openSettings(),
    setGeneralNotifications: value => this.storage.set('phone.generalNotifications', String(value)),
    getGeneralNotifications: async () => Number((await this.storage.get('phone.generalNotifications')) ?? 1),
  };

  constructor(private readonly storage: NativeStorage) {
    this.permission = new SimulatedPermission(storage, () => void this.collect());
    for (const name of ['pause', 'resume']) {
      document.addEventListener(name, () => {
        this.isPaused = name === 'pause';
      });
    }
  }

  private async has(status: number) {
    return (await this.permission.status()) === status;
  }

  /** One request waits at the push service for as long as notifications are allowed. */
  private async collect() {
    // A second loop would compete for the same token's pushes, and before `init` there is no token
    // to ask with.
    if (this.isCollecting || !this.token) return;
    this.isCollecting = true;
    while (await this.has(PERMISSION.Authorized)) {
      try {
        // Milliseconds since the page began. With 3000 here, a push aged 8000 is older than the
        // page and goes to the tray, while one aged 500 is delivered unless the app is paused.
        const pageAge = performance.now();
        const pushes = await askService<PushApi['/collect']['answer']>('/push/collect', {
          token: this.token,
        });
        // The permission may have been withdrawn while the request waited; its pushes are then
        // dropped.
        if (!(await this.has(PERMISSION.Authorized))) break;
        for (const { message, age } of pushes) {
          // What is older than the page was sent to a closed app.
          if (this.isPaused || age > pageAge) this.tray.add(message);
          else this.deliver(message, true);
        }
      } catch {
        // The pause keeps an unreachable service from being asked in a tight loop.
        await new Promise(resolve => setTimeout(resolve, RETRY_MS));
      }
    }
    this.isCollecting = false;
  }

  private deliver({ title, body, image, ...data }: PushMessage, foreground: boolean) {
    const additionalData = { ...data, foreground, coldstart: false };
    this.listeners?.notification({ title, body, message: body, image, additionalData });
  }
}

let shared: SimulatedPush | undefined;

/**
 * Later calls get the first instance, and their storage argument is ignored.
 */
export function simulatedPush(storage: NativeStorage) {
  shared ??= new SimulatedPush(storage);
  return shared;
}
