import {
  DEVELOPER_MODE,
  REQUIRE_VERIFICATION,
  SHOW_EVENTS_PROMO,
  SHOW_MULTIPLAYER_PROMO,
  SHOW_POST_FTUE_SCREEN,
} from '../../config/flags';
import { runtime } from '../../config/runtime';
import { NETWORK_FAILURE } from '../../config/texts';
import { DELAYED_INIT_TIMER } from '../../config/timers';
import { cancelTimer, replaceTimer } from '../../core/timing/replace-timer';
import { Waiters } from '../../core/timing/waiters';
import { waitAtMost } from '../../core/timing/waits';
import type { Platform } from '../../platform/platform';
import { showDeviceId } from '../developer-hooks';
import { ErrorScreenManager } from '../loaders/error-screen-manager';
import { LoadingScreenManager } from '../loaders/loading-screen-manager';
import { hasPendingLink, redirect } from '../opening-link';
import { app } from '../registry';
import { HashRouter } from '../router/hash-router';
import { routeTable } from '../router/route-table';
import { UpdaterView } from '../updater/updater-view';
import { Lifecycle } from './lifecycle';
import { Login } from './login';
import { Navigation } from './navigation';
import type { ScreenFactories, ScreenOptions } from './screens';
import { type StoryDirectory, StoryOpening } from './story-opening';

/** A dialog that the start waits for. */
export interface StartDialog {
  isClosed(): boolean;
  /** Resolves when the player is through with it. */
  open(): Promise<unknown>;
}

export interface AppViewOptions {
  platform: Platform;
  screens: ScreenFactories;
  stories: StoryDirectory;
  storage: {
    /** A value once the player's data has been uploaded. */
    hasDumpedData(): string | null;
    /** Uploads begin with the next successful login. */
    registerForEvent(): void;
    get(key: string): string | null;
    set(key: string, value: string | boolean): void;
    clear(): void;
    resetDumpedDataFlag(): void;
    /** Changes that wait for their upload survive the pull only for the same player. */
    fetchUserGameData(options?: { isSamePlayer: boolean }): Promise<unknown>;
    /** No upload before the next pull. */
    holdUploads(): void;
  };
  /** Makes the player and progress models and puts them into the registry. */
  createModels(): void;
  loadConfiguration(): Promise<unknown>;
  initializeAvatars(isSamePlayer: boolean): Promise<unknown>;
  createAvatar(): ScreenOptions<'Avatar'>['targetAvatar'];
  getHideRevenueSplitIds(): Promise<(number | string)[]>;
  allowDeviceToSleep(canSleep: boolean): void;
  verification: StartDialog & {
    checkEmail(): unknown;
    /** Maintenance interrupted the check of the address. */
    shouldRetry: boolean;
  };
  maintenance: StartDialog & { closeSelf(): unknown };
  reload?(): void;
}

declare module '../registry' {
  interface App {
    /** The one root view, once the managers exist. */
    getInstance(): AppView;
  }
}

const DUMP_CHECK = 100;
/** Before a failed pull of the player's data is tried again. */
const PULL_PAUSE = 2000;
/** For the first screen's content; later the screen itself shows that it is loading. */
const CONTENT_PATIENCE = 4000;
/** For the daily goals; later the rewards' badge shows only the events. */
const BADGE_PATIENCE = 2000;
const RESUMED_SCREENS = new Set(['home', 'showcase', 'filteredStories', 'discovery']);
/** Where a start most likely leads to the feed. */
const FEED_ADDRESSES = new Set(['', '#showcase']);

// The constructor adds the navigation's members; the cast tells the compiler about them.
const WithNavigation = Object as unknown as new () => Pick<Navigation, keyof Navigation>;

/** Has `whole` answer for the members of one of its parts, except where it has its own. */
function answerFor<Part extends object>(part: Part, whole: object) {
  for (let level: object = part; level !== Object.prototype; level = Object.getPrototypeOf(level)) {
    for (const name of Object.getOwnPropertyNames(level)) {
      const get = () => {
        const value = part[name as keyof Part];
        return typeof value === 'function' ? value.bind(part) : value;
      };
      if (!(name in whole)) Object.defineProperty(whole, name, { get });
    }
  }
}

/** The root view: turns a started shell into a running app. Others also ask it for every screen. */
export class AppView extends WithNavigation {
  readonly navigation: Navigation;
  readonly reload: () => void;

  initialized = false;
  /** The player's data has been uploaded once and is in step with the server's. */
  progressSynced = false;
  playerSynced = false;
  playerDataValidated = false;
  /** The player's data were in step once: a later login only brings news. */
  hasStarted = false;
  scrollGestureShown = false;
  isInMaintenance = false;
  private appLaunched = false;
  /** Opens when the start's address has had its turn. */
  private readonly routed = new Waiters();
  private readonly started = new Waiters();
  private readonly uncovered = new Waiters();
  private readonly login: Login;
  private readonly lifecycle: Lifecycle;

  constructor(readonly options: AppViewOptions) {
    super();
    this.reload = options.reload ?? (() => location.reload());
    app.getInstance = () => this;
    options.createModels();
    this.navigation = new Navigation({
      screens: options.screens,
      stories: new StoryOpening(options.stories, this.reload),
      router: new HashRouter(routeTable(this)),
      createAvatar: options.createAvatar,
      whenStarted: () => (this.hasStarted ? Promise.resolve() : this.started.when()),
    });
    answerFor(this.navigation, this);
    app.header = this.navigation.header;
    app.footer = this.navigation.footer;
    app.updater = new UpdaterView(options.platform);
    this.login = new Login(this, this.reload);
    this.lifecycle = new Lifecycle(this);
    this.leaveStartRoute();
  }

  /** Signs in to the story engine, verifies the player and starts the app. */
  async start() {
    const signedIn = this.signInToEngine();
    // The servers know a returning player, so nothing needs to wait for the engine's sign-in.
    const isKnown = this.options.storage.hasDumpedData() !== null;
    if (!isKnown && !(await signedIn)) return;
    void signedIn.then(isSignedIn => {
      if (isSignedIn && REQUIRE_VERIFICATION && this.options.verification.isClosed()) void this.verify();
    });
    const running = this.startApp();
    // Behind the sign-in, since only a few requests travel at once.
    if (isKnown) setTimeout(() => this.askAhead());
    await running;
  }

  /** What the first screen will need, as far as the last visit tells. */
  private askAhead() {
    if (hasPendingLink() || !FEED_ADDRESSES.has(location.hash)) return;
    void this.landingScreen();
    void app.user.loadUserHashtagsEarly();
    app.storyManager.prepareFeed();
  }

  /** Whether it succeeded; a failure ends the start on the error screen. */
  private async signInToEngine() {
    try {
      await app.Managers.engineService.ensureAuthorized();
      return true;
    } catch (error) {
      app.Managers.bugTracking?.captureException(error);
      LoadingScreenManager.getInstance().hideLoadingScreen();
      ErrorScreenManager.getInstance().showErrorMessage({
        title: 'An error occurred',
        message: NETWORK_FAILURE,
        messageCTA: 'Reload',
        onClick: this.reload,
      });
      return false;
    }
  }

  /** The gate of the start, and the choice of a player where one address has several. */
  async verify() {
    await this.options.verification.open();
    const choice = app.multiDeviceSelect;
    if (!choice.shouldSelectPlayer() || !choice.isClosed()) return;
    await choice.open();
    this.playerSynced = true;
    this.playerDataValidated = true;
  }

  /** The first start, and every restart when the phone brings the app back. */
  async startApp(resumed = false) {
    const { options } = this;
    if (resumed) LoadingScreenManager.getInstance().updateProgress(70);
    if (app.user.shouldResetUser()) {
      options.storage.clear();
      this.reload();
      return;
    }
    if (app.Managers.store.purchaseInProgress) return;
    this.resumeModels();
    if (DEVELOPER_MODE && !app.user.isTutorialComplete('avatar')) {
      showDeviceId(options.platform.device.sharedId);
    }
    options.allowDeviceToSleep(false);
    void this.attempt('the update check', () => app.updater.checkForUpdate());
    // The login needs the configuration only for its answer, so both are asked for together.
    const configuration = this.loadConfiguration();
    await this.askForNotifications(configuration);
    void this.authenticate(resumed);
    await configuration;
    void this.loadHiddenShares();
    await this.attempt('the engine sign-in', () => app.Managers.engineService.whenAuthorized());
    void app.user.loadUserProfilePic(true);
    void this.attempt('the comments', () => app.Managers.serverChat.initialize());
    if (this.appLaunched) {
      this.lifecycle.resetViewport();
      if (this.screenClassName === 'eventSchedule' || this.screenClassName === 'story') {
        this.screen(this.screenClassName)?.resume?.();
      }
      return;
    }
    await this.launch();
  }

  authenticate(resumed: boolean) {
    return this.login.authenticate(resumed);
  }

  /** A login begins: nothing of the last one counts any more. */
  beginLogin() {
    cancelTimer(this, 'delayed');
    cancelTimer(this, 'dump');
    this.started.close();
    this.initialized = false;
    this.progressSynced = false;
    this.playerSynced = false;
    this.playerDataValidated = false;
  }

  whenFinishInitialization(): Promise<void> {
    return this.started.when();
  }

  /** Resolves once the first screen has its content, or has taken too long to get it. */
  whenUncovered(): Promise<void> {
    return this.uncovered.when();
  }

  /** The end of start-up: waits for the player's data, then releases the screens. The rest comes behind them. */
  async finishInitialization(resumed: boolean): Promise<void> {
    const { storage } = this.options;
    const again = (pause = DUMP_CHECK) =>
      replaceTimer(this, 'dump', pause, () => void this.finishInitialization(resumed));
    if (!storage.hasDumpedData()) return void again();
    // The choice between the players of an account ends with a pull of its own.
    if ((!this.playerSynced || !this.playerDataValidated) && app.multiDeviceSelect.isClosed()) {
      await this.attempt('the data pull', () => this.pullPlayer());
      return void again(this.playerSynced ? DUMP_CHECK : PULL_PAUSE);
    }
    this.progressSynced = true;
    this.hasStarted = true;
    const isLinked = hasPendingLink();
    this.started.open();
    this.loadBalances();
    this.resumePlaces(resumed, isLinked);
    const filled = waitAtMost(this.navigation.whenFilled(), CONTENT_PATIENCE);
    // Few requests travel at once, and the first screen's own come before these.
    void (isLinked ? Promise.resolve() : filled).then(() => {
      this.loadPlayerLists();
      this.loadOffers(resumed, isLinked);
      void this.attempt('the friend request', () => app.friends.processAddFriend());
      void this.attempt('the build check', () => app.Managers.serverGateway.checkBuildVersion());
      app.Managers.messageCenterManager.updateBadgeCounts();
    });
    // Or the address would lead away from where the link has led.
    if (hasPendingLink()) await this.routed.when();
    await this.attempt('the pending link', () => redirect());
    replaceTimer(this, 'delayed', DELAYED_INIT_TIMER, () =>
      app.Managers.notificationManager.refreshPermissionStatus(),
    );
    // A newer login may have begun meanwhile.
    this.initialized = this.progressSynced;
    void this.attempt('the community link', () => app.discord.canOpenDiscord());
    void this.checkForSync();
    if (!resumed) void app.Managers.facebook.requestAppTracking().catch(() => undefined);
    await filled;
    this.navigation.uncover();
    this.uncovered.open();
  }

  resetViewport() {
    this.lifecycle.resetViewport();
  }

  /** Takes over the server's copy of the player's data and opens the first screen. */
  async pullPlayer() {
    await this.options.storage.fetchUserGameData({ isSamePlayer: this.playerSynced });
    this.lifecycle.syncRequested = false;
    this.playerSynced = true;
    this.playerDataValidated = true;
    // An address that has yet to be opened stays, and so does a story that was opened by one.
    if (!this.routed.isOpen || this.isOpeningStory || this.screenClassName === 'story') return;
    // The landing screen waits for the end of start-up, which waits for this.
    void this.showMainScreen();
  }

  async loadConfiguration() {
    await this.attempt('the configuration', () => this.options.loadConfiguration());
  }

  /** Runs one step of the start; a failure is reported and the start goes on. */
  async attempt(name: string, step: () => unknown) {
    try {
      await step();
    } catch (error) {
      console.warn(`[START] ${name} failed`, error);
      app.Managers.bugTracking?.captureException(error);
    }
  }

  pause = () => this.lifecycle.pause();
  resume = () => this.lifecycle.resume();
  onOffline = () => this.lifecycle.onOffline();
  onOnline = () => {
    this.login.retryNow();
    this.lifecycle.onOnline();
  };
  requestSync = () => this.lifecycle.requestSync();
  checkForSync = () => this.lifecycle?.checkForSync();
  showMaintenanceScreen = (isShown = true) => this.lifecycle.showMaintenanceScreen(isShown);

  resumeModels() {
    app.playerLevel.resume();
    app.traits.resume();
    app.keys.resume();
    app.user.logState();
  }

  private async launch() {
    this.appLaunched = true;
    document
      .querySelector('.debug-button-hidden')
      ?.addEventListener('click', () => app.debug?.hiddenButtonTap());
    app.Managers.avatarPool.createAvatars();
    void this.attempt('the test values', () => app.Managers.abTestService.getTestValues(true));
    this.scrollGestureShown = this.options.storage.get('scrollGestureShown') !== null;
    this.routed.open();
    const isMatched = this.router.start();
    if (this.options.storage.get('cookie')) {
      void this.attempt('the profile', () => app.Managers.userService.getProfileData());
    }
    if (isMatched) return;
    this.router.replace('');
    void this.showMainScreen();
  }

  private leaveStartRoute() {
    const { startRoute } = app.Managers;
    if (startRoute.needsToRestoreState) startRoute.restoreState();
  }

  private async loadHiddenShares() {
    let ids: (number | string)[] = [];
    await this.attempt('the hidden shares', async () => {
      ids = await this.options.getHideRevenueSplitIds();
    });
    runtime.HIDE_REVENUE_SPLIT_AUTHOR_IDS = ids;
  }

  /** Once, until the local store is cleared. */
  private async askForNotifications(configuration: Promise<void>) {
    const { storage } = this.options;
    if (storage.get('push_notifications_ftue_shown') !== null) return;
    await configuration;
    await app.notificationPrompt.tryOpen('force', { location: 'app_start', ftue: true });
    storage.set('push_notifications_ftue_shown', true);
  }

  private loadBalances() {
    void this.attempt('the hearts', () => app.hearts.syncWithServer());
    void this.attempt('the coins', () => app.coins.syncWithServer());
  }

  private loadPlayerLists() {
    const { user } = app;
    if (user.hasUpdateWaiting()) user.pushPlayerUpdate();
    void app.Managers.notificationManager.register();
    void this.attempt('the favourites', async () => {
      await user.loadFavorites();
      window.dispatchEvent(new Event('favorites_loaded'));
    });
    void this.attempt('the follows', async () => {
      await user.loadCreatorSubscriptions();
      app.follows.announceList();
    });
    void this.attempt('the rewards check', async () => {
      await waitAtMost(user.loadDailyGoals(), BADGE_PATIENCE);
      await this.footer.checkForWiggle();
    });
  }

  private resumePlaces(resumed: boolean, isLinked: boolean) {
    if (resumed && !isLinked && RESUMED_SCREENS.has(this.screenClassName))
      this.screen(this.screenClassName)?.resume?.();
    const { videoBroadcaster, notificationManager } = app.Managers;
    if (resumed) {
      videoBroadcaster.resume();
      void notificationManager.resume();
    } else {
      void notificationManager.setExternalUserId(app.user.userData.id);
    }
    if (location.hash === '#message_center/inbox' && !isLinked) void this.showMessageCenterScreen();
  }

  /** A link that waits leads past the promotions. */
  private loadOffers(resumed: boolean, isLinked: boolean) {
    const { store, serverGateway } = app.Managers;
    void this.attempt('the store', () => store.build());
    if (resumed) void app.notificationPrompt.refresh();
    const { promotions } = app;
    if (isLinked) return;
    if (
      SHOW_POST_FTUE_SCREEN &&
      SHOW_MULTIPLAYER_PROMO &&
      !resumed &&
      !app.user.isTutorialComplete('profile')
    ) {
      void this.attempt('the invite promotion', async () => (await app.loadInvitePromotion()).loadCreative());
    }
    void this.attempt('the reward screens', async () =>
      app.rewardsCarousel.setRewardScreens(await serverGateway.getRewardScreens()),
    );
    if (SHOW_EVENTS_PROMO && promotions.isClosed())
      void this.attempt('the promotions', () => promotions.load());
  }
}
