import { cancelTimer, replaceTimer } from '../core/timing/replace-timer';
import type { ServerAlert } from './app-statuses';

export interface AlertPorts {
  /** The phone's own alerts. */
  dialogs: () => {
    isOpen(): boolean;
    /** Resolves when dismissed; false where there is none. */
    alert(title: string, message: string, button: string): Promise<boolean>;
  };
  /** Covers the whole app with a layer that takes every touch. */
  blockApp(): void;
}

const SHOWN_AGAIN_AFTER = 1000;

/** The server's blocking alert: it comes back after each dismissal for as long as the app runs. */
export class ServerAlerts {
  private isAppBlocked = false;

  constructor(private readonly ports: AlertPorts) {}

  async display(alert: ServerAlert | undefined) {
    cancelTimer(this, 'again');
    const dialogs = this.ports.dialogs();
    if (!alert || dialogs.isOpen()) return;
    if (!this.isAppBlocked) this.ports.blockApp();
    this.isAppBlocked = true;
    const isDismissed = await dialogs.alert(alert.title, alert.message, alert.button);
    if (isDismissed) replaceTimer(this, 'again', SHOWN_AGAIN_AFTER, () => void this.display(alert));
  }
}
