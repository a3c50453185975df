import { raise } from '../core/raise';
import { askBackButtonHook } from '../core/ui/back-button';
import { ConfirmModal } from '../core/ui/dialogs/confirm-modal';
import type { Platform } from '../platform/platform';
import { detectDarkMode } from './dark-mode';
import { checkBranch } from './opening-link';
import { app } from './registry';

declare global {
  interface WindowEventMap {
    /** The app is back in front. */
    custom_resume: Event;
  }
}

declare module './registry' {
  interface App {
    deviceEvents: DeviceEvents;
  }
}

const PAUSE_GAP = 1000;

export interface DeviceEventsOptions {
  platform: Platform;
  /** Loads the avatars again; nobody waits for it. */
  reloadAvatars(): unknown;
}

/** Passes the phone's events on to the app and decides what the back button does. */
export class DeviceEvents {
  /** When the app last came to the front. */
  activeSince = Date.now();
  private lastPause = Date.now();
  private readonly exitQuestion = new ConfirmModal();

  constructor(private readonly options: DeviceEventsOptions) {}

  listen() {
    const { platform } = this.options;
    platform.on('pause', () => this.onPause());
    platform.on('resign', () => this.onPause());
    platform.on('resume', () => this.onResume());
    platform.on('offline', () => this.view?.onOffline());
    platform.on('online', () => this.view?.onOnline());
    platform.on('backbutton', () => void this.onBackButton());
  }

  onPause() {
    this.view?.pause();
    if (Date.now() - this.lastPause <= PAUSE_GAP) return;
    this.lastPause = Date.now();
    app.Managers.analytics?.logEvent('app_minimized');
  }

  onResume() {
    void this.options.reloadAvatars();
    this.activeSince = Date.now();
    if (location.hash) void this.view?.startApp(true);
    else this.view?.resume();
    app.checkAccountLink();
    // A link that the start has yet to follow stays.
    void checkBranch();
    detectDarkMode();
    raise('custom_resume');
  }

  /** The owner of the top hook answers first; without an answer the player is asked. */
  async onBackButton() {
    console.log('[JS] onBackButton');
    let staysOpen = await askBackButtonHook();
    if (typeof staysOpen !== 'boolean' && !this.exitQuestion.isOpen()) {
      const isLeaving = await this.exitQuestion.open('Are you sure you want to EXIT the app?', {
        backButtonAction: ConfirmModal.backButtonActions.OK,
      });
      staysOpen = !isLeaving;
    }
    if (staysOpen === false) this.options.platform.exitApp();
  }

  private get view() {
    return app.getInstance?.();
  }
}
