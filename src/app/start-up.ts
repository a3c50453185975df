/*
 * Runs the preparatory callbacks one after the other and then starts the application, or shows an
 * error screen if one fails or time runs out. Meanwhile deviceReady looks for an opening link and
 * sets the colour mode without waiting for them. SlowNetwork provides the time limit, the texts
 * and the report.
 */
import { DEVELOPER_MODE } from '../config/flags';
import { runtime } from '../config/runtime';
import type { Platform } from '../platform/platform';
import { detectDarkMode } from './dark-mode';
import { ErrorScreenManager } from './loaders/error-screen-manager';
import { LoadingScreenManager } from './loaders/loading-screen-manager';
import { oldWebViewTexts } from './old-web-view';
import { checkBranch } from './opening-link';
import { app } from './registry';
import { SlowNetwork, type StartStore } from './slow-network';

/**
 * Both the thrown message and the value showError compares, so the two must stay the same.
 */
const SLOW = 'Slow network';

export interface StartUpOptions {
  platform: Platform;
  store: StartStore;
  /** What must have ended before any manager exists, in order. */
  callbacks: (() => unknown)[];
  /** Starts the application itself. */
  init(): unknown;
  /**
   * Replaces the page reload behind "Try Again".
   */
  reload?(): void;
}

/** Carries the app from the shell's "ready" to its start, or to an error screen with a way to try again. */
export class StartUp {
  private isStarted = false;

  constructor(private readonly options: StartUpOptions) {}

  /** Runs once a page, however often the shell reports itself ready. */
  async deviceReady() {
    if (this.isStarted) return;
    // Set before the first await, so a second "ready" during the start returns too.
    this.isStarted = true;
    LoadingScreenManager.getInstance().updateProgress(30);
    console.log('INIT APP', this.options.platform.build);
    // Not awaited yet: the link lookup and the colour mode go ahead while the callbacks run.
    const running = this.run();
    app.checkAccountLink();
    this.lookForLink();
    detectDarkMode();
    await running;
  }

  private lookForLink() {
    if (!runtime.BRANCHIO_ENABLED) return;
    // Turns the feature off for the code that reads this flag later; the present lookup still goes
    // on.
    if (!this.options.platform.links) runtime.BRANCHIO_ENABLED = false;
    this.options.platform.links?.setLogging?.(DEVELOPER_MODE);
    app.branchRedirectData = undefined;
    void checkBranch();
  }

  private async run() {
    const { callbacks, init, store } = this.options;
    const network = new SlowNetwork(store);
    let isSlow = false;
    // Interrupts nothing. The flag is read after each callback, so with a limit of 10 ms and a
    // callback of 40 the error comes at 40.
    const timer = setTimeout(() => {
      isSlow = true;
    }, network.threshold);
    try {
      for (const callback of callbacks) {
        await callback();
        if (isSlow) throw new Error(SLOW);
      }
    } catch (error) {
      clearTimeout(timer);
      console.error('[JS] Start-up failed', error);
      // A callback may reject with nothing at all; the reason is then undefined and the noNetwork
      // texts are used.
      this.showError(network, (error as Error)?.message);
      return;
    }
    // Outside the try, so a failure of the application's own start is not shown as a network error
    // but rejects deviceReady.
    await init();
    clearTimeout(timer);
    console.log('[JS] initApp');
  }

  private showError(network: SlowNetwork, reason: string) {
    LoadingScreenManager.getInstance().hideLoadingScreen();
    ErrorScreenManager.getInstance().showErrorMessage({
      ...network.texts(reason === SLOW ? 'slowNetwork' : 'noNetwork'),
      ...oldWebViewTexts(),
      messageCTA: 'Try Again',
      onClick: this.options.reload ?? (() => location.reload()),
    });
    network.report(this.options.platform);
  }
}
