/*
 * Runs the start's dialogs in a real DOM with a fake clock and checks when they appear, what can
 * close them and what they report. Each test opens a dialog without awaiting it, moves the clock
 * forward and then looks at its state. The verification gate gets fake partners from `verify`, so
 * a test decides whether an address is linked and whether the server confirms it.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { Waiters } from '../../core/timing/waiters';
import { closeAllModals } from '../../core/ui/dialogs/close-all-modals';
import { platform } from '../../platform/platform';
import { ClientUpdateModal } from './client-update-modal';
import { MaintenanceModal } from './maintenance-modal';
import { VerificationModal } from './verification-modal';

beforeEach(() => {
  vi.useFakeTimers();
  vi.spyOn(console, 'warn').mockReturnValue();
});
afterEach(() => {
  vi.useRealTimers();
  vi.restoreAllMocks();
  // Dialogs left in the page would otherwise be found by the next test, which may expect no
  // `.modal-container` at all.
  document.querySelector('.modal-root')?.replaceChildren();
});

/**
 * Without arguments no address is linked. With `isConfirmed` false, `confirmEmail` rejects, which
 * is the path that leads to the welcome dialog.
 */
function verify({ email, isConfirmed = true }: { email?: string; isConfirmed?: boolean } = {}) {
  const partners = {
    whenReady: async () => {},
    isReaderBusy: vi.fn(() => false),
    readEmail: async () => email,
    confirmEmail: vi.fn(async () => {
      if (!isConfirmed) throw new Error('refused');
    }),
    getVariant: async () => undefined,
    isKnownPlayer: () => false,
    enterAsGuest: vi.fn(),
    logEvent: vi.fn(),
  };
  return { partners, dialog: new VerificationModal(partners) };
}

test.each([
  { email: undefined, events: ['login_loading_done'] },
  { email: 'mina@example.com', events: [] },
])('the gate opens by itself with the address $email', async ({ email, events }) => {
  const { partners, dialog } = verify({ email });
  const ready = new Waiters();
  // The dialog holds this same object and reads `whenReady` only inside `open`, so replacing it
  // here still takes effect.
  partners.whenReady = () => ready.when();
  void dialog.open();
  await vi.advanceTimersByTimeAsync(5000);
  // Five seconds have passed and `whenReady` is still pending, so the gate has to be shut without
  // showing anything.
  expect(dialog.isClosed()).toBe(false);
  // Nothing lies over what shows meanwhile.
  expect(document.querySelector('.modal-container')).toBeNull();
  ready.open();
  await vi.advanceTimersByTimeAsync(1000);
  expect(dialog.isClosed()).toBe(true);
  // A linked address is confirmed exactly once and logs nothing. Without an address there is
  // nothing to confirm, and the unknown player is logged instead.
  expect(partners.confirmEmail.mock.calls).toEqual(email ? [[email]] : []);
  expect(partners.logEvent.mock.calls.map(([name]) => name)).toEqual(events);
});

test('an address that is not confirmed leads in as a guest, and by no other way', async () => {
  const { partners, dialog } = verify({ email: 'mina@example.com', isConfirmed: false });
  void dialog.open();
  await vi.advanceTimersByTimeAsync(1000);
  // Neither a tap beside the panel nor the general sweep may close the welcome, or the player
  // would get in without becoming a guest.
  dialog.$container.click();
  closeAllModals();
  expect(dialog.isOpen()).toBe(true);
  dialog.$modal.querySelector<HTMLElement>('.verification__start')!.click();
  // `closeSelf` looks every 100 ms whether the entrance has ended, so the clock must move before
  // the dialog can go.
  await vi.advanceTimersByTimeAsync(1000);
  expect([dialog.isClosed(), partners.enterAsGuest.mock.calls.length]).toEqual([true, 1]);
});

test('an address that is not confirmed interrupts no reader', async () => {
  const { partners, dialog } = verify({ email: 'mina@example.com', isConfirmed: false });
  partners.isReaderBusy.mockReturnValue(true);
  void dialog.open();
  await vi.advanceTimersByTimeAsync(1000);
  // The two don't contradict each other: `isOpen` asks about the dialog, which never came up,
  // while `isClosed` asks about the gate, which has been passed.
  expect([dialog.isOpen(), dialog.isClosed()]).toEqual([false, true]);
});

test('a break that ends at once closes its dialog; a second one is as lasting', async () => {
  const dialog = new MaintenanceModal();
  // The first round ends with closing allowed. The second proves that `open` forbids it again on
  // the same instance.
  for (let time = 0; time < 2; time++) {
    const closed = dialog.open();
    dialog.$container.click();
    closeAllModals();
    expect(dialog.isOpen()).toBe(true);
    void dialog.closeSelf();
    await vi.advanceTimersByTimeAsync(1000);
    await closed;
    expect(dialog.isClosed()).toBe(true);
  }
});

test.each([
  { action: 'https://example.com/app', opened: 1 },
  { action: 'javascript:alert(1)', opened: 0 },
])('an update leads to $action $opened times', async ({ action, opened }) => {
  const openInBrowser = vi.fn();
  Object.assign(platform, { device: { platform: 'android' }, openInBrowser });
  const dialog = new ClientUpdateModal();
  const answer = dialog.open({ action, title: '<b>New</b>' });
  // The tags have to appear as plain characters, which shows that the title is not parsed as
  // markup.
  expect(dialog.$modal.querySelector('.modal-title')!.textContent).toBe('<b>New</b>');
  await vi.advanceTimersByTimeAsync(600);
  dialog.$container.click();
  expect(dialog.isOpen()).toBe(true);
  dialog.$modal.querySelector<HTMLElement>('.client-update__button')!.click();
  // The answer is true for both addresses; only the web address may reach the browser.
  expect(await answer).toBe(true);
  expect(openInBrowser).toHaveBeenCalledTimes(opened);
});
