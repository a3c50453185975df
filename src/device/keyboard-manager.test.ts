/*
 * Checks in which order the keyboard manager calls back, with a plain `EventTarget` in place of
 * the window.
 */
import { expect, test, vi } from 'vitest';
import { KeyboardManager } from './keyboard-manager';

test('tells the newest first; who registers again keeps his place and his other callback', () => {
  const phone = new EventTarget();
  const keyboard = new KeyboardManager(phone);
  const calls: string[] = [];
  const note = (name: string) => vi.fn(() => void calls.push(name));
  keyboard.registerForKeyboardNotifications('story', note('old'), note('story hides'));
  keyboard.registerForKeyboardNotifications('messageCenter', note('messages'), note('messages hide'));
  // Replaces `old` but brings no hide callback, so `story hides` stays. `story` also keeps its
  // older place, which is why `messages` is still told first.
  keyboard.registerForKeyboardNotifications('story', note('story'));
  phone.dispatchEvent(new Event('keyboardDidShow'));
  phone.dispatchEvent(new Event('native.keyboardhide'));
  expect(calls).toEqual(['messages', 'story', 'messages hide', 'story hides']);

  keyboard.unregisterForKeyboardNotifications('story');
  keyboard.unregisterForKeyboardNotifications('messageCenter');
  phone.dispatchEvent(new Event('native.keyboardshow'));
  // The same four calls as before: the last event found nobody registered.
  expect(calls).toHaveLength(4);
});
