import { DEVELOPER_MODE, REQUIRE_VERIFICATION } from '../../config/flags';
import { runtime } from '../../config/runtime';
import { NETWORK_FAILURE } from '../../config/texts';
import { DELAYED_INIT_TIMER } from '../../config/timers';
import { answerFor } from '../../core/data/answer-for';
import { Latest, type Run } from '../../core/latest';
import { Phases } from '../../core/timing/phases';
import { cancelTimer, replaceTimer } from '../../core/timing/replace-timer';
import { Waiters } from '../../core/timing/waiters';
import { sleep, waitAtMost, waitUntil } from '../../core/timing/waits';
import type { Platform } from '../../platform/platform';
import { attempt } from '../attempt';
import { showDeviceId } from '../developer-hooks';
import { ErrorScreenManager } from '../loaders/error-screen-manager';
import { LoadingScreenManager } from '../loaders/loading-screen-manager';
import { hasPendingLink, redirect, whenLinkArrived } from '../opening-link';
import { isReaderBusy } from '../reader-activity';
import { app } from '../registry';
import { HashRouter } from '../router/hash-router';
import { routeTable } from '../router/route-table';
import { UpdaterView } from '../updater/updater-view';
import { mayLead } from '../where-it-leads';
import { loadBehindFirstScreen } from './behind-first-screen';
import { Lifecycle } from './lifecycle';
import { Login, type PlayerData } from './login';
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
    /** Whether the pull of another player has yet to end. */
    isSwitchingPlayer(): boolean;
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
  verification: StartDialog;
  maintenance: StartDialog & { closeSelf(): unknown };
  reload?(): void;
}

declare module '../registry' {
  interface App {
    /** The one root view, once the managers exist. */
    getInstance(): AppView;
  }
}

const DUMP_CHECK = 20;
/** Before a failed pull of the player's data is tried again. */
const PULL_PAUSE = 2000;
/** For the first screen's content; later the screen itself shows that it is loading. */
const CONTENT_PATIENCE = 4000;
/** For the first screen to be painted in. */
const FIRST_FRAME = 50;
/**
 * How far the start is. "opening": the player's data was in step with the server's, and the first screen may open.
 * "open": the reader sees it.
 */
const START_PHASES = ['signing in', 'opening', 'open'] as const;
/** Where a start most likely leads to the feed. */
const FEED_ADDRESSES = new Set(['', '#showcase']);

// The constructor adds the navigation's members; the cast tells the compiler about them.
const WithNavigation = Object as unknown as new () => Pick<Navigation, keyof Navigation>;

/** The root view: turns a started shell into a running app. Others also ask it for every screen. */
export class AppView extends WithNavigation {
  readonly navigation: Navigation;
  readonly reload: () => void;

  /** The last login's start has come to its end. */
  initialized = false;
  scrollGestureShown = false;
  isInMaintenance = false;
  readonly logins = new Latest();
  /** Open while the player's data is in step with the server's, as far as the last login knows. */
  private readonly inStep = new Waiters();
  /** No later login sets it back. */
  private readonly launching = new Phases(START_PHASES);
  /** Opens when the start's address has had its turn. */
  private readonly routed = new Waiters();
  private question = Promise.resolve();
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
      whenStarted: () => this.whenStarted(),
    });
    answerFor(this, () => this.navigation);
    app.header = this.navigation.header;
    app.footer = this.navigation.footer;
    app.updater = new UpdaterView(options.platform);
    this.login = new Login(this);
    this.lifecycle = new Lifecycle(this);
    this.leaveStartRoute();
  }

  private leaveStartRoute() {
    const { startRoute } = app.Managers;
    if (startRoute.needsToRestoreState) startRoute.restoreState();
  }

  /** Signs in to the story engine, verifies the player and starts the app. */
  async start() {
    // The first screen fills below the phone's question, and is there with the answer.
    this.question = this.askForNotifications();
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
  private async verify() {
    await this.options.verification.open();
    const choice = app.multiDeviceSelect;
    if (choice.shouldSelectPlayer() && choice.isClosed() && !isReaderBusy()) await choice.open();
  }

  /** What the first screen will need, as far as the last visit tells. */
  private askAhead() {
    if (hasPendingLink() || !FEED_ADDRESSES.has(location.hash)) return;
    void this.navigation.landingScreen();
    void app.user.loadUserHashtagsEarly();
    app.storyManager.prepareFeed();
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
    void attempt('the update check', () => app.updater.checkForUpdate());
    // The login needs the configuration only for its answer, so both are asked for together.
    const configuration = this.loadConfiguration();
    void this.authenticate(resumed);
    await configuration;
    void this.loadHiddenShares();
    await attempt('the engine sign-in', () => app.Managers.engineService.whenAuthorized());
    void app.user.loadUserProfilePic(true);
    void attempt('the comments', () => app.Managers.serverChat.initialize());
    if (this.routed.isOpen) this.lifecycle.comeBack();
    else this.launch();
  }

  /** Once, until the local store is cleared. */
  private async askForNotifications() {
    const { storage } = this.options;
    if (storage.get('push_notifications_ftue_shown') !== null) return;
    const ask = () => app.notificationPrompt.tryOpen('force', { location: 'app_start', ftue: true });
    if (await attempt('the question about notifications', ask))
      storage.set('push_notifications_ftue_shown', true);
  }

  async loadConfiguration() {
    await attempt('the configuration', () => this.options.loadConfiguration());
  }

  private async loadHiddenShares() {
    let ids: (number | string)[] = [];
    await attempt('the hidden shares', async () => {
      ids = await this.options.getHideRevenueSplitIds();
    });
    runtime.HIDE_REVENUE_SPLIT_AUTHOR_IDS = ids;
  }

  private launch() {
    document
      .querySelector('.debug-button-hidden')
      ?.addEventListener('click', () => app.debug?.hiddenButtonTap());
    app.Managers.avatarPool.createAvatars();
    void attempt('the test values', () => app.Managers.abTestService.getTestValues(true));
    this.scrollGestureShown = this.options.storage.get('scrollGestureShown') !== null;
    this.routed.open();
    const { navigation } = this;
    const isMatched = navigation.router.start();
    if (this.options.storage.get('cookie')) {
      void attempt('the profile', () => app.Managers.userService.getProfileData());
    }
    if (isMatched) return;
    navigation.router.replace('');
    void navigation.showMainScreen();
  }

  /**
   * What every login leads to, step by step: the player's data comes in step with the server's, the screen opens, the
   * rest loads. A newer login ends this before the screen opens.
   */
  async authenticate(resumed: boolean) {
    const run = this.logins.start();
    cancelTimer(this, 'delayed');
    this.inStep.close();
    this.initialized = false;
    const data = await this.login.signIn(run, resumed);
    if (data) await this.bringInStep(run, data);
    if (!this.hasStarted) await whenLinkArrived();
    if (!run.isStale) await this.finishInitialization(resumed);
  }

  /** Waits until the server has taken this phone's data, then takes over the server's if it is another's or newer. */
  private async bringInStep(run: Run, { isSamePlayer, isPullDue }: PlayerData) {
    const { storage } = this.options;
    const hasDumped = () => storage.hasDumpedData() !== null;
    await waitUntil(hasDumped, DUMP_CHECK, () => run.isStale);
    if (!isPullDue) return;
    const pull = () => attempt('the data pull', () => this.pullPlayer(isSamePlayer));
    // The choice between the players of an account ends with a pull of its own.
    while (!run.isStale && app.multiDeviceSelect.isClosed() && !(await pull())) await sleep(PULL_PAUSE);
  }

  /** Takes over the server's copy of the player's data and opens the first screen. */
  private async pullPlayer(isSamePlayer: boolean) {
    await this.options.storage.fetchUserGameData({ isSamePlayer });
    this.lifecycle.syncRequested = false;
    // An address that has yet to be opened stays, and so does a story that was opened by one.
    const isLeading = mayLead(isSamePlayer ? 'return' : 'new player');
    if (this.routed.isOpen && isLeading) void this.navigation.showMainScreen();
  }

  /** The end of start-up: releases the screens that wait for the player's data. The rest comes behind them. */
  async finishInitialization(resumed: boolean) {
    // Later logins lead nowhere: a link that waits does so for the reader's next visit of the feed.
    const isStart = !this.hasStarted;
    const isLinked = isStart && hasPendingLink();
    this.inStep.open();
    this.launching.reach('opening');
    void attempt('the hearts', () => app.hearts.syncWithServer());
    void attempt('the coins', () => app.coins.syncWithServer());
    this.resumePlaces(resumed, isLinked);
    const filled = waitAtMost(this.navigation.whenFilled(), CONTENT_PATIENCE);
    // Few requests travel at once, and the first screen's own come before these; so does its first frame.
    const isShown = isLinked ? Promise.resolve() : filled.then(() => sleep(FIRST_FRAME));
    void isShown.then(() => loadBehindFirstScreen(resumed, isLinked));
    if (isStart) {
      // Or the address would lead away from where the link has led.
      if (hasPendingLink()) await this.routed.when();
      await attempt('the pending link', redirect);
    }
    replaceTimer(this, 'delayed', DELAYED_INIT_TIMER, () =>
      app.Managers.notificationManager.refreshPermissionStatus(),
    );
    // A newer login may have begun meanwhile.
    this.initialized = this.inStep.isOpen;
    void attempt('the community link', () => app.discord.canOpenDiscord());
    void this.checkForSync();
    // The phone asks one question at a time.
    const askForTracking = () => app.Managers.facebook.requestAppTracking();
    if (!resumed) void this.question.then(askForTracking).catch(() => undefined);
    await filled;
    this.navigation.uncover();
    this.launching.reach('open');
  }

  private resumePlaces(resumed: boolean, isLinked: boolean) {
    const { navigation } = this;
    if (resumed && !isLinked && navigation.isBrowsing) navigation.screenInUse?.resume?.();
    const { videoBroadcaster, notificationManager } = app.Managers;
    if (resumed) {
      videoBroadcaster.resume();
      void notificationManager.resume();
    } else {
      void notificationManager.setExternalUserId(app.user.userData.id);
    }
    const isCenterDue = !resumed || navigation.screenClassName === 'messageCenter';
    if (location.hash === '#message_center/inbox' && isCenterDue && !isLinked)
      void navigation.showMessageCenterScreen();
  }

  /** Resolves when the player's data is in step with the server's, also after each later login. */
  whenFinishInitialization() {
    return this.inStep.when();
  }

  /** As `whenFinishInitialization`, but only the first time: a later login brings nothing but news. */
  whenStarted() {
    return this.launching.when('opening');
  }

  /** Resolves when the phone's first question has its answer. */
  whenAnswered(): Promise<void> {
    return this.question;
  }

  /** Resolves once the first screen has its content, or has taken too long to get it. */
  whenUncovered(): Promise<void> {
    return this.launching.when('open');
  }

  get isInStep() {
    return this.inStep.isOpen;
  }

  get hasStarted() {
    return this.launching.has('opening');
  }

  get startPhase() {
    return this.launching.current;
  }

  pause = () => this.lifecycle.pause();
  resume = () => this.lifecycle.resume();
  onOffline = () => this.lifecycle.onOffline();
  onOnline = () => {
    this.login.retryNow();
    this.lifecycle.onOnline();
  };
  requestSync = () => this.lifecycle.requestSync();
  checkForSync = () => this.lifecycle.checkForSync();
  showMaintenanceScreen = (isShown = true) => this.lifecycle.showMaintenanceScreen(isShown);

  resumeModels() {
    app.playerLevel.resume();
    app.traits.resume();
    app.keys.resume();
    app.user.logState();
  }

  resetViewport() {
    this.lifecycle.resetViewport();
  }
}
