import { MAINTENANCE_PENDING_STATUS } from '../../config/enumerations';
import { REQUEST_PATIENCE } from '../../config/timers';
import { sameId } from '../../core/data/same-id';
import type { Run } from '../../core/latest';
import { raise } from '../../core/raise';
import { replaceTimer } from '../../core/timing/replace-timer';
import { retryPause } from '../../core/timing/retry-pause';
import { waitAtMost } from '../../core/timing/waits';
import { AlertModalForceClick } from '../../core/ui/dialogs/alert-modal-force-click';
import { closeAllModals } from '../../core/ui/dialogs/close-all-modals';
import { attempt } from '../attempt';
import { app } from '../registry';
import { reportError } from '../report-error';
import { tellNetworkFailure, withdrawNetworkFailure } from '../tell-network-failure';
import type { AppView } from './app-view';
import { isBehindServer, type ServerCopy } from './data-validation';

declare global {
  interface WindowEventMap {
    /** The game server has taken a login. */
    norvan_connected: Event;
  }
}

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

/** How the player's data on this device stands to the server's copy. */
export interface PlayerData {
  isSamePlayer: boolean;
  /** The copy is another player's, or knows something that this device doesn't. */
  isPullDue: boolean;
}

/** Signs the player in to the game server and compares the player's data with the server's copy. */
export class Login {
  private readonly otherDevice = new AlertModalForceClick();
  private isOtherDeviceShown = false;
  private lastResumed = false;
  /** Failed attempts since the last success. */
  private failures = 0;
  private hasToldFailure = false;
  /** Ends the pause before the next attempt: the network is back. */
  retryNow = () => {};

  constructor(private readonly view: AppView) {
    window.addEventListener('anotherDeviceLogin', () => void this.switchDevices());
  }

  /** Tries until it succeeds; resolves with nothing once a newer login has begun. */
  async signIn(run: Run, resumed: boolean): Promise<PlayerData | undefined> {
    this.lastResumed = resumed;
    this.view.options.storage.registerForEvent();
    while (!run.isStale) {
      const answer = await this.ask(resumed).catch(error => console.warn('[LOGIN] failed', error.message));
      if (run.isStale) break;
      if (answer && SUCCESS.has(answer.status)) return this.accept(answer.data ?? {}, resumed);
      await this.whenToRetry();
    }
  }

  validateUserData({ playerIdMatch = false, userData, isDataDumpRequired }: ServerLogin): PlayerData {
    const { storage } = this.view.options;
    if (userData?.user?.tutorials?.avatar) {
      app.user.userData.tutorials.avatar = true;
      storage.set('guest', true);
    }
    if (isDataDumpRequired) storage.resetDumpedDataFlag();
    const own = {
      user: app.user.userData,
      playerLevel: app.playerLevel.getData(),
      purchases: app.purchases.getAll(),
      ftueChapters: null,
    };
    const isBehind = !isDataDumpRequired && isBehindServer(userData ?? {}, own);
    // The server takes a pull for done whose answer never arrived.
    const isSamePlayer = playerIdMatch && !storage.isSwitchingPlayer();
    return { isSamePlayer, isPullDue: !isSamePlayer || isBehind };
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

  private async accept(answer: ServerLogin, resumed: boolean) {
    const { options } = this.view;
    if (this.hasToldFailure) withdrawNetworkFailure();
    this.failures = 0;
    this.hasToldFailure = false;
    const data = this.validateUserData(answer);
    if (data.isPullDue) options.storage.holdUploads();
    await this.followAccount(answer.norvanId);
    const { user } = app;
    user.refreshNorvanId(answer.norvanId, 'authenticate');
    user.adminKey = answer.adminKey ?? null;
    if (answer.createdAt) user.userData.createdAt = answer.createdAt;
    user.saveUserData();
    app.friends.lastUpdated = answer.lastUpdated;
    if (resumed || !user.didLoadHashtags()) void attempt('the hashtags', () => user.loadUserHastags());
    void attempt('the avatar', () => options.initializeAvatars(data.isSamePlayer));
    void attempt('the story lookup', () => app.Managers.serverGateway.refreshLookupTable());
    await this.view.loadConfiguration();
    raise('norvan_connected');
    return data;
  }

  /** A sign-in in another tab, or whose answer came too late, moves this device behind the engine's sign-in. */
  private async followAccount(accountId: string | undefined) {
    const { engineService } = app.Managers;
    if (!accountId || sameId(accountId, engineService.authorData?.uuid)) return;
    await attempt('the engine sign-in', () => engineService.signInAnew());
  }

  /**
   * Resolves after a pause, or as soon as the reader or the network wants it; during maintenance only then. The
   * reader hears of an outage once, unless the app has nothing to show without a login.
   */
  private whenToRetry() {
    const { view } = this;
    return new Promise<unknown>(resolve => {
      this.retryNow = () => resolve(undefined);
      if (view.isInMaintenance) return;
      replaceTimer(this, 'retry', retryPause(++this.failures), this.retryNow);
      if (view.navigation.isReading || (this.hasToldFailure && view.hasStarted)) return;
      this.hasToldFailure = true;
      void tellNetworkFailure().then(resolve);
    });
  }

  /** The account was used elsewhere: the player decides when this device takes over again. */
  private async switchDevices() {
    if (this.isOtherDeviceShown) return;
    this.isOtherDeviceShown = true;
    app.Managers.competitiveModeManager.uninit();
    app.Managers.videoBroadcaster.leaveChannel();
    void this.view.navigation.showMainScreen();
    closeAllModals();
    // A login in the background would take the account over unasked.
    this.view.logins.cancel();
    this.view.options.storage.holdUploads();
    while (!(await this.syncAccount())) await tellNetworkFailure();
    this.view.reload();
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
