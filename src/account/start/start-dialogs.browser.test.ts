import { afterEach, beforeEach, expect, test, vi } from 'vitest';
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
  document.querySelector('.modal-root')?.replaceChildren();
});

function verify({ email, isConfirmed = true }: { email?: string; isConfirmed?: boolean } = {}) {
  const partners = {
    isReady: vi.fn(() => true),
    isInMaintenance: vi.fn(() => false),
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
  partners.isReady.mockReturnValue(false);
  void dialog.open();
  await vi.advanceTimersByTimeAsync(5000);
  expect(dialog.isClosed()).toBe(false);
  // Nothing lies over what shows meanwhile.
  expect(document.querySelector('.modal-container')).toBeNull();
  partners.isReady.mockReturnValue(true);
  await vi.advanceTimersByTimeAsync(1000);
  expect(dialog.isClosed()).toBe(true);
  expect(partners.confirmEmail.mock.calls).toEqual(email ? [[email]] : []);
  expect(partners.logEvent.mock.calls.map(([name]) => name)).toEqual(events);
});

test('an address that is not confirmed leads in as a guest, and by no other way', async () => {
  const { partners, dialog } = verify({ email: 'mina@example.com', isConfirmed: false });
  void dialog.open();
  await vi.advanceTimersByTimeAsync(1000);
  dialog.$container.click();
  closeAllModals();
  expect(dialog.isOpen()).toBe(true);
  dialog.$modal.querySelector<HTMLElement>('.verification__start')!.click();
  await vi.advanceTimersByTimeAsync(1000);
  expect([dialog.isClosed(), partners.enterAsGuest.mock.calls.length]).toEqual([true, 1]);
});

test('an address that is not confirmed interrupts no reader', async () => {
  const { partners, dialog } = verify({ email: 'mina@example.com', isConfirmed: false });
  partners.isReaderBusy.mockReturnValue(true);
  void dialog.open();
  await vi.advanceTimersByTimeAsync(1000);
  expect([dialog.isOpen(), dialog.isClosed()]).toEqual([false, true]);
});

test('maintenance stops the check until it is asked for again', async () => {
  const { partners, dialog } = verify();
  partners.isReady.mockReturnValue(false);
  partners.isInMaintenance.mockReturnValue(true);
  void dialog.open();
  await vi.advanceTimersByTimeAsync(2000);
  expect([dialog.shouldRetry, partners.isReady.mock.calls.length]).toEqual([true, 1]);
  partners.isReady.mockReturnValue(true);
  void dialog.checkEmail();
  await vi.advanceTimersByTimeAsync(1000);
  expect([dialog.shouldRetry, dialog.isClosed()]).toEqual([false, true]);
});

test('a break that ends at once closes its dialog; a second one is as lasting', async () => {
  const dialog = new MaintenanceModal();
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
  expect(dialog.$modal.querySelector('.modal-title')!.textContent).toBe('<b>New</b>');
  await vi.advanceTimersByTimeAsync(600);
  dialog.$container.click();
  expect(dialog.isOpen()).toBe(true);
  dialog.$modal.querySelector<HTMLElement>('.client-update__button')!.click();
  expect(await answer).toBe(true);
  expect(openInBrowser).toHaveBeenCalledTimes(opened);
});
