import { MAINTENANCE_PENDING_STATUS } from '../../config/enumerations';
import { REQUEST_PATIENCE } from '../../config/timers';
import { Latest, type Run } from '../../core/latest';
import { cancelTimer, replaceTimer } from '../../core/timing/replace-timer';
import { retryPause } from '../../core/timing/retry-pause';
import { waitAtMost } from '../../core/timing/waits';
import { AlertModalForceClick } from '../../core/ui/dialogs/alert-modal-force-click';
import { closeAllModals } from '../../core/ui/dialogs/close-all-modals';
import { app } from '../registry';
import { reportError } from '../report-error';
import { tellNetworkFailure, withdrawNetworkFailure } from '../tell-network-failure';
import type { AppView } from './app-view';
import { isBehindServer, type ServerCopy } from './data-validation';

const SUCCESS = new Set([200, 201, MAINTENANCE_PENDING_STATUS]);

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
  /** Failed attempts since the last success. */
  private failures = 0;
  private hasToldFailure = false;
  private readonly attempts = new Latest();

  constructor(
    private readonly view: AppView,
    private readonly reload: () => void,
  ) {
    window.addEventListener('anotherDeviceLogin', () => void this.switchDevices());
  }

  /** One attempt. Only a success goes on to the end of start-up, and only that of the newest attempt. */
  async authenticate(resumed: boolean): Promise<void> {
    const { view } = this;
    const run = this.attempts.start();
    cancelTimer(this, 'retry');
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
    if (this.hasToldFailure) withdrawNetworkFailure();
    this.failures = 0;
    this.hasToldFailure = false;
    await this.accept(answer.data ?? {});
    if (!run.isStale) await view.finishInitialization(resumed);
  }

  /** The network is back: a login that has failed needn't wait for its pause. */
  retryNow() {
    if (this.failures > 0) void this.authenticate(this.lastResumed);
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

  /** Runs beside the engine's sign-in, without which a start ends on its own error screen. */
  private async ask(resumed: boolean) {
    const { engineService, serverGateway } = app.Managers;
    const { name } = app.user.getUserData();
    const { pushToken, uaChannel } = app.user.getNotificationData();
    const login = serverGateway.authenticate({ resumed, username: name, pushToken, uaChannel });
    await Promise.allSettled([login, engineService.whenAuthorized()]);
    return login;
  }

  private async accept(answer: ServerLogin) {
    const { view } = this;
    this.validateUserData(answer);
    const { user } = app;
    user.refreshNorvanId(answer.norvanId, 'authenticate');
    user.adminKey = answer.adminKey ?? null;
    if (answer.createdAt) user.userData.createdAt = answer.createdAt;
    app.friends.lastUpdated = answer.lastUpdated;
    if (this.lastResumed || !user.didLoadHashtags())
      void view.attempt('the hashtags', () => user.loadUserHastags());
    void view.attempt('the avatar', () => view.options.initializeAvatars(answer.playerIdMatch ?? false));
    void view.attempt('the story lookup', () => app.Managers.serverGateway.refreshLookupTable());
    await view.loadConfiguration();
    window.dispatchEvent(new Event('norvan_connected'));
  }

  /** Tries again by itself. The reader hears of an outage once, unless the app has nothing to show without a login. */
  private offerRetry(run: Run, resumed: boolean) {
    const { view } = this;
    if (view.isInMaintenance) return;
    const retry = () => {
      if (!run.isStale) void this.authenticate(resumed);
    };
    replaceTimer(this, 'retry', retryPause(++this.failures), retry);
    if (view.isReading || (this.hasToldFailure && view.hasStarted)) return;
    this.hasToldFailure = true;
    void tellNetworkFailure().then(retry);
  }

  /** The account was used elsewhere: the player decides when this device takes over again. */
  private async switchDevices() {
    if (this.isOtherDeviceShown) return;
    this.isOtherDeviceShown = true;
    app.Managers.competitiveModeManager.uninit();
    app.Managers.videoBroadcaster.leaveChannel();
    void this.view.showMainScreen();
    closeAllModals();
    // A login in the background would take the account over unasked.
    this.attempts.cancel();
    this.failures = 0;
    this.view.options.storage.holdUploads();
    while (!(await this.syncAccount())) await tellNetworkFailure();
    this.reload();
  }

  /** Whether this device has the account's data now. */
  private async syncAccount(): Promise<boolean> {
    await this.otherDevice.open(
      'Your account was previously updated on another device. Please sync your account or resume play on your other device.',
      { headerLabel: 'Switch Devices?', okLabel: 'Sync Account' },
    );
    const login = await waitAtMost(this.ask(this.lastResumed), REQUEST_PATIENCE);
    try {
      await this.view.options.storage.fetchUserGameData({ isSamePlayer: login?.data.playerIdMatch ?? false });
      return true;
    } catch (error) {
      reportError('[LOGIN] The account could not be synced', error);
      return false;
    }
  }
}
