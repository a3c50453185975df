/*
 * Keeps one permission status in native storage and lets the reader change it in a question or a
 * settings sheet. Both ways store the status first and then call the owner's callback, and only
 * one sheet is open at a time.
 */
import { deviceStorage } from '../device-storage';
import type { NativeStorage } from '../platform';
import { PERMISSION } from '../ports/push-ports';
import { NativeDialog } from './native-dialog';

const KEY = 'phone.notifications';

/** The phone's one lasting permission for notifications, with its question and its settings. */
export class SimulatedPermission {
  private showing: Promise<void> | undefined;

  constructor(
    private readonly storage: NativeStorage,
    private readonly onChange: () => void,
  ) {}

  /** Until the reader decides, an entry of the local store may preset it. */
  async status() {
    // The local store counts only while native storage has no entry. A null from both becomes 0.
    return Number((await this.storage.get(KEY)) ?? deviceStorage.getItem(KEY));
  }

  ask() {
    return this.showOnce(async () => {
      const question = new NativeDialog('Notifications', 'centre');
      question.add('h2', { textContent: '“Norvan” would like to send you notifications' });
      question.add('p', { textContent: 'You can change this in the settings.' });
      question.addAnswer('Allow', String(PERMISSION.Authorized), 'main');
      // Its empty answer stores nothing, so the status stays as it was.
      question.addAnswer('Not now');
      question.addAnswer('Don’t allow', String(PERMISSION.Denied));
      const answer = await question.show();
      if (answer) await this.set(Number(answer));
    });
  }

  /** The settings lie outside the app, which pauses and resumes around them. */
  openSettings() {
    return this.showOnce(async () => {
      const checked = (await this.status()) === PERMISSION.Authorized;
      const sheet = new NativeDialog('Settings');
      sheet.add('h2', { textContent: 'Settings › Norvan' });
      const row = sheet.add('label', { textContent: 'Allow notifications' });
      const box = sheet.add('input', { type: 'checkbox', checked }, row);
      sheet.addAnswer('Back to Norvan', '', 'main');
      document.dispatchEvent(new Event('pause'));
      await sheet.show();
      // An untouched box stores nothing, so looking at the settings does not turn an undecided
      // reader into one who refused.
      if (box.checked !== checked) await this.set(box.checked ? PERMISSION.Authorized : PERMISSION.Denied);
      document.dispatchEvent(new Event('resume'));
    });
  }

  private async set(status: number) {
    await this.storage.set(KEY, String(status));
    this.onChange();
  }

  /**
   * A call during an open sheet gets that sheet's promise, even if it wanted the other sheet.
   */
  private showOnce(show: () => Promise<void>) {
    this.showing ??= show().finally(() => {
      this.showing = undefined;
    });
    return this.showing;
  }
}
