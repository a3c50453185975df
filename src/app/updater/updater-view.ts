/*
 * Decides whether the app may go on and, if not, covers it and keeps an alert coming back.
 * checkForUpdate and forceUpdate both end in showUpdateView, which switches the cover and starts
 * or stops the alert loop. Each round of alert sets the timer for the next, and isShowing is what
 * lets a round proceed.
 */
import {
  ALLOW_DEV_APP_UPDATE_CHECKS,
  DEVELOPER_MODE,
  ENABLE_UPDATER,
  UPDATE_WITH_NATIVE_PROMPTS,
} from '../../config/flags';
import { cancelTimer, replaceTimer } from '../../core/timing/replace-timer';
import { AlertModal } from '../../core/ui/dialogs/alert-modal';
import { closeEveryDialog } from '../../core/ui/dialogs/close-all-modals';
import type { Platform } from '../../platform/platform';
import { startAnew } from '../new-release';
import { app } from '../registry';
import { coverApp } from './app-cover';

declare module '../registry' {
  interface App {
    updater: UpdaterView;
  }
}

interface Texts {
  title: string;
  message: string;
  button: string;
}

const DEFAULT_TEXTS: Texts = {
  title: 'Update is available!',
  message: 'Good news! A new version of the app is available!',
  button: 'Update',
};

/**
 * Versions are major numbers as text, compared whole with the part before the first dot.
 */
const OLD_SYSTEMS = [
  {
    platform: 'android',
    name: 'Android',
    versions: ['5', '6', '7'],
    message: 'This app requires Android 8 or higher.',
  },
  { platform: 'ios', name: 'iOS', versions: ['12'], message: 'This app requires iOS 13 or higher.' },
];

/** Blocks the app when it must not go on without an update; its alert comes back after each dismissal. */
export class UpdaterView {
  isShowing = false;
  /**
   * Replaced by the cover's remover on each show; until then there is nothing to take away.
   */
  private uncover = () => {};
  private readonly ownAlert = new AlertModal(undefined, DEFAULT_TEXTS.button);

  constructor(
    private readonly platform: Platform,
    private readonly reload: () => void = startAnew,
  ) {}

  async checkForUpdate() {
    if (DEVELOPER_MODE && !ALLOW_DEV_APP_UPDATE_CHECKS) {
      console.warn('skip checkForUpdate');
      return;
    }
    const unsupported = this.unsupportedSystem();
    // An unsupported system is tested first, so its prompt takes precedence over the offer of an
    // update.
    if (unsupported) this.showUpdateView(true, unsupported);
    else if (ENABLE_UPDATER) await app.showClientUpdate();
    else if (this.platform.updates) {
      // A failed check counts as no update. That also takes down a prompt that is already up.
      this.showUpdateView(await this.platform.updates.isAvailable().catch(() => false));
    }
  }

  forceUpdate() {
    this.showUpdateView(true);
  }

  /** The texts of a prompt that is up stay as they are. */
  showUpdateView(isShown: boolean, texts: Partial<Texts> = {}) {
    // Keeps one cover and one alert loop: a second show would lose the first cover's remover.
    if (isShown === this.isShowing) return;
    this.isShowing = isShown;
    if (isShown) {
      // Comes before the alert is opened, so the prompt is not among the dialogs being closed.
      closeEveryDialog();
      this.uncover = coverApp();
      void this.alert({ ...DEFAULT_TEXTS, ...texts });
    } else {
      cancelTimer(this, 'again');
      this.uncover();
    }
  }

  private unsupportedSystem(): Texts | undefined {
    const { platform, version } = this.platform.device;
    // "7.1.2" gives "7" and matches; "14" matches nothing. The device's platform name is
    // lowercased because the table's is.
    const system = OLD_SYSTEMS.find(
      old => old.platform === platform.toLowerCase() && old.versions.includes(version.split('.')[0] ?? ''),
    );
    return (
      system && { title: `${system.name} ${version} not supported`, message: system.message, button: 'Ok' }
    );
  }

  private async alert(texts: Texts) {
    cancelTimer(this, 'again');
    // The view can be hidden while an alert awaits its answer. That round still sets a timer
    // afterwards, and the next one stops here.
    if (!this.isShowing) return;
    if (UPDATE_WITH_NATIVE_PROMPTS) {
      const dialogs = app.Managers.dialogManager;
      if (dialogs.isOpen()) return;
      if (!(await dialogs.alert(texts.title, texts.message, texts.button))) return;
      // Where no store has a newer app, the server has a newer page.
      if (!this.platform.updates && texts.button === DEFAULT_TEXTS.button) return this.reload();
      replaceTimer(this, 'again', 1000, () => void this.alert(texts));
    } else {
      // An alert that is still open is not opened twice; the update is started again all the same.
      if (!this.ownAlert.isOpen()) await this.ownAlert.open(texts.message);
      // Not awaited, so the next round is scheduled even if the update fails to start.
      this.platform.updates?.start().catch(() => undefined);
      replaceTimer(this, 'again', 2000, () => void this.alert(texts));
    }
  }
}
