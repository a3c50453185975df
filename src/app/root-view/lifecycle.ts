import { cancelTimer, replaceTimer } from '../../core/timing/replace-timer';
import { openModals } from '../../core/ui/dialogs/modal';
import { viewManager } from '../../core/ui/pages/view-manager';
import { attempt } from '../attempt';
import { isReaderBusy } from '../reader-activity';
import { app } from '../registry';
import type { AppView } from './app-view';

const PAUSED_SCREENS = new Set(['showcase', 'discovery', 'eventSchedule', 'story']);
/** The others are resumed at the end of the login that follows. */
const RESUMED_AT_ONCE = new Set(['eventSchedule', 'story']);
/** They have stopped the polling of the running sessions. */
const WITHOUT_SESSIONS = new Set(['story', 'lobby']);
/** The app may come back several times in a row, as it does from the phone's questions: one poll serves all. */
const RETURN_GAP = 1000;

/** How often newer data looks whether what is in its way has closed. */
const PAGE_CHECK = 1000;

/**
 * A page or a dialog over the feed would close without a word, and whoever is on the way to a room or a story would be
 * sent back.
 */
const isOnTheWay = () =>
  viewManager._getChildren().length > 0 || openModals.size > 0 || app.isJoiningMultiplayer || isReaderBusy();

/** What the root view does when the phone or the server interrupts. */
export class Lifecycle {
  /** The server has newer data of the player. */
  syncRequested = false;
  private syncProcessing = false;
  private lastPoll = 0;

  constructor(private readonly view: AppView) {
    // Whoever has opened the screen may lay a book's cover over it at once.
    window.addEventListener('norvan_screenchange', () => setTimeout(() => void this.checkForSync()));
  }

  pause() {
    const { navigation } = this.view;
    app.user.updateTimeSpent();
    app.user.logState();
    if (PAUSED_SCREENS.has(navigation.screenClassName)) navigation.screenInUse?.pause?.();
    cancelTimer(this.view, 'delayed');
  }

  /** For an app that hasn't shown a screen yet; later a return goes through `startApp`. */
  resume() {
    const { view } = this;
    this.resetViewport();
    if (app.Managers.store.purchaseInProgress) return;
    view.resumeModels();
    void attempt('the update check', () => app.updater.checkForUpdate());
    void view.authenticate(true);
    app.Managers.streamsFeedManager.start(true);
    app.Managers.serverMultiplayer.initializeSocketListeners();
  }

  /** For an app with a screen, whose login runs already. */
  comeBack() {
    const { navigation } = this.view;
    this.resetViewport();
    if (RESUMED_AT_ONCE.has(navigation.screenClassName)) navigation.screenInUse?.resume?.();
    if (WITHOUT_SESSIONS.has(navigation.screenClassName) || Date.now() - this.lastPoll < RETURN_GAP) return;
    this.lastPoll = Date.now();
    void app.Managers.streamsFeedManager.start(true);
  }

  /** The keyboard may have changed the page's height while the app was away: a small change restores it. */
  resetViewport() {
    setTimeout(() => {
      const frames = [{ height: '100vh' }, { height: '100.1vh' }, { height: '100vh' }];
      document.documentElement.animate(frames, 100);
    }, 100);
  }

  onOffline() {
    this.view.navigation.screenInUse?.offline?.();
  }

  onOnline() {
    app.multiplayerManager?.resyncToLivestream();
    this.view.navigation.screenInUse?.online?.();
  }

  requestSync() {
    console.log('[SYNC] requested');
    this.syncRequested = true;
    void this.checkForSync();
  }

  /** Pulls the player's data as soon as a reload disturbs nobody. A failed pull is tried again later. */
  async checkForSync() {
    const { view } = this;
    if (!this.syncRequested || this.syncProcessing || !view.initialized) return;
    if (!view.navigation.isBrowsing || !app.user.isTutorialComplete('avatar')) return;
    const lookAgain = () => replaceTimer(this, 'sync', PAGE_CHECK, () => void this.checkForSync());
    if (isOnTheWay()) return void lookAgain();
    this.syncProcessing = true;
    try {
      await view.options.storage.fetchUserGameData({ isSamePlayer: true });
      if (isOnTheWay() || !view.navigation.isBrowsing) return void lookAgain();
      this.syncRequested = false;
      view.reload();
    } catch (error) {
      console.warn('[SYNC] failed', error);
    } finally {
      this.syncProcessing = false;
    }
  }

  showMaintenanceScreen(isShown: boolean) {
    void attempt('the maintenance screen', () =>
      isShown ? this.openMaintenance() : this.closeMaintenance(),
    );
  }

  private async openMaintenance() {
    const { view } = this;
    const { maintenance } = view.options;
    if (!maintenance.isClosed()) return;
    view.isInMaintenance = true;
    await maintenance.open();
    void view.navigation.showMainScreen();
  }

  private async closeMaintenance() {
    const { view } = this;
    const { maintenance } = view.options;
    view.isInMaintenance = false;
    if (!maintenance.isClosed()) await maintenance.closeSelf();
  }
}
