import type { EpisodeId } from '../../../contracts/story-content';
import { app } from '../../app/registry';
import { NOTIFICATION_CHANNEL } from '../../config/environments';
import { log } from '../../core/log';
import { type Platform, platform } from '../../platform/platform';
import {
  type NotificationRecord,
  PERMISSION,
  type PermissionState,
  type PushRegistration,
} from '../../platform/ports/push-ports';
import { routeNotification } from './route-notification';

/** Where a request for the permission comes from; it travels into the analytics as it is. */
export interface NotificationPromptSource {
  location?: string;
  /** The request belongs to the first run. */
  ftue?: boolean;
  event_identifier?: string;
  event_action?: string;
  creatorId?: number | string | null;
  eventId?: number | string | null;
  story_uuid?: EpisodeId;
}

const PUSH_OPTIONS = {
  android: { icon: 'notif_icon' },
  ios: { alert: 'true', badge: 'true', sound: 'false' },
  browser: {},
};
const CHANNEL = {
  id: NOTIFICATION_CHANNEL,
  description: 'News and Announcements',
  importance: 5,
  vibration: false,
};
const GENERAL_TAG = 'send_notifications';
const OPT_EVENTS: Record<number, string | undefined> = {
  [PERMISSION.Denied]: 'notification_opt_out',
  [PERMISSION.Authorized]: 'notification_opt_in',
};

/** No failure of the phone or of a report reaches the reader. */
async function attempt<Result>(what: string, step: () => Result): Promise<Awaited<Result> | undefined> {
  try {
    return await step();
  } catch (error) {
    log.warn(`[PUSH] ${what} failed.`, error);
  }
}

/** Registration, permission and tags of push notifications, and the way in for those that arrive. */
export class NotificationManager {
  private push: PushRegistration | undefined;
  /** The push service's status after the last request. */
  status: number | null = null;
  /** What the game server was told last. */
  private permissionStatus: PermissionState | undefined;
  /** What the tracker of opt-ins and opt-outs saw last. */
  private notificationStatus: number = PERMISSION.Undecided;
  private requestSource: NotificationPromptSource = {};

  constructor(private readonly phone: Pick<Platform, 'device' | 'push' | 'pushService'>) {
    this.initializeOneSignal();
  }

  initializeOneSignal() {
    void attempt('The set-up', () =>
      this.phone.pushService?.initialize({
        logLevel: 1,
        alertLevel: 0,
        // Taps arrive through the device's port.
        onClick: () => log.info('[PUSH] A notification was tapped.'),
        showsInForeground: () => false,
      }),
    );
  }

  /** At the end of every start and resume. With a platform's name, only on that platform. */
  async register(platformName?: string) {
    const { push } = this.phone;
    if (push && platformName && platformName.toLowerCase() !== this.platformName) return;
    const offset = new Date().getTimezoneOffset();
    void attempt('The time zone report', () => app.Managers.serverGateway.updateTimezoneOffset(offset));
    if (!push) return;
    await attempt('The registration', async () => {
      this.push = await push.init(PUSH_OPTIONS, {
        registration: ({ registrationType, registrationId }) => {
          if (registrationType === 'FCM') this.initNotificationsHandler(registrationId);
        },
        notification: record => this.receiveNotification(record),
      });
      await push.createChannel(CHANNEL);
    });
  }

  /** Nothing is due at a resume beyond `register`. */
  resume() {}

  initNotificationsHandler(token: string) {
    void this.updateToken(token);
  }

  async updateToken(token: string) {
    await attempt('The token report', () => app.Managers.serverGateway.updateUserFirebaseToken(token));
  }

  async setExternalUserId(playerId: string) {
    if (playerId) await attempt('The login', () => this.phone.pushService?.login(playerId));
  }

  async canRequestPermission(): Promise<boolean> {
    const client = this.phone.pushService;
    if (!client) return false;
    const canAsk = await attempt('The permission check', async () => {
      const isHeld = this.isIos
        ? (await client.getNativeStatus()) === PERMISSION.Authorized
        : await client.hasPermission();
      return !isHeld && client.canRequestPermission();
    });
    return canAsk ?? false;
  }

  /** Shows the system's prompt. Resolves with the status, null without a push service or when it fails. */
  async requestPermissions(source: NotificationPromptSource): Promise<number | null> {
    const client = this.phone.pushService;
    if (!client) return null;
    this.requestSource = source;
    const status = await attempt('The permission request', async () => {
      await client.requestPermission({ force: this.isIos, fallbackToSettings: true });
      this.status = await client.getNativeStatus();
      this.updateNotificationStatus(this.status, source);
      void this.refreshPermissionStatus();
      return this.status;
    });
    return status ?? null;
  }

  async hasPermission(): Promise<PermissionState | undefined> {
    return this.phone.push
      ? this.phone.push.hasPermission()
      : { isEnabled: false, status: PERMISSION.Denied };
  }

  /** Tells the game server when the system's permission differs from what it was told last. */
  async refreshPermissionStatus() {
    await attempt('The permission report', async () => {
      const state = await this.hasPermission();
      const told = this.permissionStatus;
      if (!state || (state.isEnabled === told?.isEnabled && state.status === told.status)) return;
      this.permissionStatus = state;
      this.updateNotificationStatus(state.status);
      await app.Managers.serverGateway.updateNotificationPermissionStatus(
        state.isEnabled ? 1 : 0,
        state.status,
      );
    });
  }

  /** Logs the decision of a reader who had not decided before. */
  updateNotificationStatus(status: number, source?: NotificationPromptSource) {
    const event = this.notificationStatus === PERMISSION.Provisional && OPT_EVENTS[status];
    this.notificationStatus = status;
    if (!event) return;
    app.Managers.analytics.logEvent(event, {
      status,
      ftue: false,
      location: 'unknown',
      platform: this.platformName,
      ...[source, this.requestSource].find(given => given?.location),
      reliable: Boolean(source?.location),
    });
  }

  async openNotificationSettings() {
    await attempt('Opening the settings', () => this.phone.push?.openSettings());
  }

  /** Marks the player at the push service; "increment" counts one up. */
  async sendTag(name: string, value: string | number | null = null, skipsRead = false) {
    const client = this.phone.pushService;
    if (!client || !name || value === null) return;
    await attempt('The tag', async () => {
      if (skipsRead) return client.addTag(name, value);
      const tags = await client.getTags();
      await client.addTag(
        name,
        value === 'increment' ? (Number.parseInt(tags[name] ?? '', 10) || 0) + 1 : value,
      );
    });
  }

  async enableGeneralNotifications(value: 0 | 1) {
    if (this.isIos) await this.sendTag(GENERAL_TAG, value, true);
    else await attempt('The general switch', () => this.phone.push?.setGeneralNotifications(value));
  }

  getGeneralNotifications() {
    const { push, pushService } = this.phone;
    return attempt('The general switch', async () =>
      this.isIos
        ? Number((await pushService?.getTags())?.[GENERAL_TAG] ?? 1)
        : push?.getGeneralNotifications(),
    );
  }

  receiveNotification(record: NotificationRecord) {
    void attempt('A notification', () => {
      if (record.additionalData) this.processNotificationData(routeNotification(record));
    });
    void this.clearAllNotifications();
  }

  processNotificationData(data: Record<string, unknown>) {
    log.info('[PUSH] Handled a notification.', data.typeAlias ?? '');
  }

  async clearAllNotifications() {
    await attempt('Clearing the tray', () => this.push?.clearAllNotifications());
  }

  private get platformName() {
    return this.phone.device.platform.toLowerCase();
  }

  private get isIos() {
    return this.platformName === 'ios';
  }
}

let shared: NotificationManager | undefined;

export function notificationManagerInstance() {
  shared ??= new NotificationManager(platform);
  return shared;
}
