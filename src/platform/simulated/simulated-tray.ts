/*
 * Keeps the newest notifications and shows them as cards in a dialog that is built anew for each
 * arrival. A tap hands the card's message to the callback given at construction.
 */
import type { PushMessage } from '../../../contracts/push';
import { NativeDialog } from './native-dialog';

const SHOWN = 3;

/** The notifications that arrived while the app was away, until one is tapped or all are cleared. */
export class SimulatedTray {
  private messages: PushMessage[] = [];
  private sheet: NativeDialog | undefined;

  constructor(private readonly onTap: (message: PushMessage) => void) {}

  add(message: PushMessage) {
    // With C, B and A waiting, D gives D, C, B and drops A.
    const messages = [message, ...this.messages].slice(0, SHOWN);
    // This also empties the list, so the new one is built before it and stored after it.
    this.clear();
    this.messages = messages;
    const sheet = new NativeDialog('Notification tray', 'top');
    for (const waiting of messages) {
      const card = sheet.add('button', { className: 'card', onclick: () => this.onTap(waiting) });
      sheet.add('b', { textContent: waiting.title ?? 'Norvan' }, card);
      card.append(waiting.body ?? '');
    }
    sheet.add('button', { textContent: 'Clear', onclick: () => this.clear() });
    this.sheet = sheet;
    void sheet.show(false);
  }

  clear() {
    this.messages = [];
    this.sheet?.el.close();
  }
}
