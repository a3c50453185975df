import { MAINTENANCE_PENDING_STATUS } from '../../config/enumerations';
import { Latest, type Run } from '../../core/latest';
import { sleep } from '../../core/timing/waits';
import { AlertModalForceClick } from '../../core/ui/dialogs/alert-modal-force-click';
import { closeAllModals } from '../../core/ui/dialogs/close-all-modals';
import { app } from '../registry';
import { tellNetworkFailure } from '../tell-network-failure';
import type { AppView } from './app-view';
import { isBehindServer, type ServerCopy } from './data-validation';

const SUCCESS = new Set([200, 201, MAINTENANCE_PENDING_STATUS]);
/** Before a login is tried again without disturbing the reader. */
const READING_PAUSE = 5000;
/** How long the other-device flow waits for a login's answer before it goes on without it. */
const OTHER_DEVICE_PATIENCE = 15_000;

export interface ServerLogin {
  playerIdMatch?: boolean;
  userData?: ServerCopy | null;
  isDataDumpRequired?: boolean;
  norvanId?: string;
  adminKey?: string | null;
  createdAt?: string;
  lastUpdated?: string;
}

/** Signs the player in to the game server and compares the player's data with the server's copy. */
export class Login {
  private readonly otherDevice = new AlertModalForceClick();
  private isOtherDeviceShown = false;
  private lastResumed = false;
  private readonly attempts = new Latest();
  private readonly waiting = new Set<() => void>();

  constructor(
    private readonly view: AppView,
    private readonly reload: () => void,
  ) {
    window.addEventListener('anotherDeviceLogin', () => void this.switchDevices());
  }

  /**
   * One attempt. Only a success goes on to the end of start-up, and only that of the newest attempt: it then
   * calls everybody who has asked for a login since the last one.
   */
  async authenticate(resumed: boolean, done?: () => void): Promise<void> {
    const { view } = this;
    const run = this.attempts.start();
    if (done) this.waiting.add(done);
    this.lastResumed = resumed;
    view.options.storage.registerForEvent();
    view.beginLogin();
    let answer: { status: number; data: ServerLogin };
    try {
      answer = await this.ask(resumed);
    } catch (error) {
      // The server clients have opened the maintenance screen by themselves.
      if (run.isStale || (error as { status?: number }).status === 503) return;
      console.warn('[LOGIN] failed', (error as Error).message);
      return this.offerRetry(run, resumed);
    }
    if (run.isStale) return;
    if (!SUCCESS.has(answer.status)) return this.offerRetry(run, resumed);
    await this.accept(answer.data ?? {});
    if (!run.isStale) await view.finishInitialization(resumed, () => this.tellWaiting());
  }

  validateUserData({ playerIdMatch = false, userData, isDataDumpRequired }: ServerLogin) {
    const { view } = this;
    view.playerSynced = playerIdMatch;
    view.playerDataValidated = true;
    if (userData?.user?.tutorials?.avatar) {
      app.user.userData.tutorials.avatar = true;
      view.options.storage.set('guest', true);
    }
    if (isDataDumpRequired) {
      view.options.storage.resetDumpedDataFlag();
    } else if (userData) {
      view.playerDataValidated = !isBehindServer(userData, {
        user: app.user.userData,
        playerLevel: app.playerLevel.getData(),
        purchases: app.purchases.getAll(),
        ftueChapters: null,
      });
    }
    if (!view.playerSynced || !view.playerDataValidated) view.options.storage.holdUploads();
  }

  private ask(resumed: boolean) {
    const { name } = app.user.getUserData();
    const { pushToken, uaChannel } = app.user.getNotificationData();
    return app.Managers.serverGateway.authenticate({ resumed, username: name, pushToken, uaChannel });
  }

  private async accept(answer: ServerLogin) {
    const { view } = this;
    this.validateUserData(answer);
    const { user } = app;
    user.refreshNorvanId(answer.norvanId, 'authenticate');
    user.adminKey = answer.adminKey ?? null;
    if (answer.createdAt) user.userData.createdAt = answer.createdAt;
    if (app.friends) app.friends.lastUpdated = answer.lastUpdated;
    await view.loadConfiguration();
    await Promise.all([
      view.attempt('the avatar', () => view.options.initializeAvatars()),
      view.attempt('the story lookup', () => app.Managers.serverGateway.refreshLookupTable()),
    ]);
    window.dispatchEvent(new Event('norvan_connected'));
  }

  private tellWaiting() {
    for (const done of this.waiting) done();
    this.waiting.clear();
  }

  private async offerRetry(run: Run, resumed: boolean) {
    const { view } = this;
    if (view.isInMaintenance) return;
    await (view.isReading ? sleep(READING_PAUSE) : tellNetworkFailure());
    if (!run.isStale) void this.authenticate(resumed);
  }

  /** The account was used elsewhere: the player decides when this device takes over again. */
  private async switchDevices() {
    if (this.isOtherDeviceShown) return;
    this.isOtherDeviceShown = true;
    app.Managers.competitiveModeManager?.uninit();
    app.Managers.videoBroadcaster.leaveChannel();
    void this.view.showMainScreen();
    closeAllModals();
    await this.otherDevice.open(
      'Your account was previously updated on another device. Please sync your account or resume play on your other device.',
      { headerLabel: 'Switch Devices?', okLabel: 'Sync Account' },
    );
    const patience = new Promise<undefined>(resolve => setTimeout(resolve, OTHER_DEVICE_PATIENCE));
    const login = await Promise.race([this.ask(this.lastResumed).catch(() => undefined), patience]);
    const isSamePlayer = login?.data.playerIdMatch ?? false;
    await this.view.attempt('the data pull', () =>
      this.view.options.storage.fetchUserGameData({ isSamePlayer }),
    );
    this.reload();
  }
}
