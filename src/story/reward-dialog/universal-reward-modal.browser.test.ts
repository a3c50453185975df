/*
 * Checks when the reward dialog runs its action, settles its promise and leaves the page, using
 * fake timers in place of the real motions. The tests share the one exported dialog, so each must
 * leave it closed for the next.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { app } from '../../app/registry';
import { readingAlone } from '../live/live-session';
import { universalRewardModal as dialog } from './universal-reward-modal';

const data = { title: 'Done', subHeading: '', image: undefined, imageText: '+1', buttonText: 'OK' };
const button = () => document.querySelector<HTMLElement>('.universal-reward__button')!;

function tap() {
  // The button is disabled until 750 ms have passed, and a click before that would do nothing.
  vi.advanceTimersByTime(750);
  button().click();
}

beforeEach(() => {
  vi.useFakeTimers();
  Object.assign(app.Managers, { analytics: { logEvent() {} } });
  Object.assign(app, { liveSession: undefined });
});
afterEach(() => {
  // Has to come before the real timers return, as it ends a showing that a failed test left open.
  dialog.makeWay();
  vi.useRealTimers();
});

test.each([false, true])(
  'the action runs once, whatever closes the dialog again (delayed: %s)',
  async isDelayed => {
    const action = vi.fn();
    const closed = dialog.open(data, action, isDelayed);
    tap();
    button().click();
    dialog.close();
    // Closing takes 1000 ms: at 999 the dialog is still open and a delayed action has not run, and
    // one more millisecond ends both.
    vi.advanceTimersByTime(999);
    expect([dialog.isOpen, action.mock.calls.length]).toEqual([true, isDelayed ? 0 : 1]);
    vi.advanceTimersByTime(1);
    await closed;
    expect([dialog.isOpen, action.mock.calls.length, button()]).toEqual([false, 1, null]);
  },
);

test('a second showing settles the first without its action, and has its button back', async () => {
  const action = vi.fn();
  const first = dialog.open({ ...data, uiModifications: { isButtonHidden: true } }, action);
  const second = dialog.open(data, () => {
    throw new Error('refused');
  });
  await first;
  expect(button().matches('.removed')).toBe(false);
  tap();
  await expect(second).rejects.toThrow('refused');
  expect(action).not.toHaveBeenCalled();
});

test('a host’s tap closes the dialog only when the room relays it', async () => {
  const addCallback = vi.fn((_name: string, _callback: () => void) => () => {});
  const broadcastToRoomFromClient = vi.fn(async () => undefined);
  const room = { ...readingAlone.room, playing: true, host: true, multiplayerId: 7, addCallback };
  Object.assign(app, { liveSession: { room, server: { broadcastToRoomFromClient } } });
  const closed = dialog.open(data);
  tap();
  // Longer than the 1000 ms of closing, so a dialog that had closed by itself would be gone by
  // now.
  vi.advanceTimersByTime(2000);
  expect(broadcastToRoomFromClient).toHaveBeenCalledExactlyOnceWith(7, 'dismissChoiceMemoryAlertModal', {});
  expect(dialog.isOpen).toBe(true);
  // Plays the part of the room by calling the listener that `open` registered last.
  addCallback.mock.lastCall?.[1]();
  await closed;
});
