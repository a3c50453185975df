import type { Platform } from '../platform/platform';

declare module '../app/registry' {
  interface Managers {
    dialogManager: DialogManager;
  }
}

/** The phone's native alerts. */
export class DialogManager {
  private open = false;

  constructor(private readonly platform: Platform) {}

  isOpen() {
    return this.open;
  }

  /** Resolves when the alert is dismissed; false at once when the phone has none. */
  async alert(title: string, message: string, button: string): Promise<boolean> {
    if (!this.platform.alert) return false;
    this.open = true;
    try {
      await this.platform.alert(title, message, button);
    } finally {
      this.open = false;
    }
    return true;
  }

  async dismissPrevious() {
    await this.platform.dismissAlerts?.('newest');
  }

  async dismissAll() {
    await this.platform.dismissAlerts?.('all');
  }
}
