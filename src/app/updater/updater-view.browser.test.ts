/*
 * Checks when UpdaterView covers the app, what its alert says and how often it returns. Fake
 * timers stand for the waits between alerts, and a mocked dialog manager answers each alert with
 * true at once.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import type { Platform } from '../../platform/platform';
import { app } from '../registry';
import { UpdaterView } from './updater-view';

const alert = vi.fn(async (..._texts: string[]) => true);
/**
 * Read at each check, not when the updater is built.
 */
let hasUpdate = false;

beforeEach(() => {
  vi.useFakeTimers();
  alert.mockClear();
  document.body.innerHTML = '<div id="updater-container"></div>';
  app.Managers.dialogManager = { isOpen: () => false, alert } as never;
});
afterEach(() => vi.useRealTimers());

const onPhone = (platform: string, version: string) =>
  new UpdaterView({
    device: { platform, version },
    updates: { isAvailable: async () => hasUpdate, start: async () => {} },
  } as Platform);
const isCovered = () => document.querySelector('.app-cover') !== null;

// The major version decides: "7.1.2" and "12.5" are covered, "8.0" and "13.4" are not, and no
// alert is expected there.
test.each([
  ['Android', '7.1.2', 'Android 7.1.2 not supported'],
  ['iOS', '12.5', 'iOS 12.5 not supported'],
  ['Android', '8.0', undefined],
  ['iOS', '13.4', undefined],
])('%s %s: %s', async (platform, version, title) => {
  const updater = onPhone(platform, version);
  await updater.checkForUpdate();
  expect(isCovered()).toBe(Boolean(title));
  expect(alert.mock.calls[0]?.[0]).toBe(title);
  // Hiding also cancels the timer and removes the key listener, which would outlast this test.
  updater.showUpdateView(false);
});

test('the prompt comes back after each dismissal until there is nothing to update', async () => {
  const updater = onPhone('Android', '14');
  updater.forceUpdate();
  // Changes nothing while the prompt is up; a second loop would double the count below.
  updater.forceUpdate();
  await vi.advanceTimersByTimeAsync(2500);
  // Alerts come at 0, 1000 and 2000 ms; the next is due at 3000.
  expect(alert).toHaveBeenCalledTimes(3);
  hasUpdate = false;
  await updater.checkForUpdate();
  await vi.advanceTimersByTimeAsync(2500);
  expect(alert).toHaveBeenCalledTimes(3);
  expect(isCovered()).toBe(false);
});

test('where no store has a newer app, "Update" loads the page anew', async () => {
  const reload = vi.fn();
  const updater = new UpdaterView({ device: { platform: 'browser', version: '' } } as Platform, reload);
  updater.forceUpdate();
  await vi.advanceTimersByTimeAsync(2500);
  // Without an update service the first answer reloads and sets no timer, so both counts stay at
  // 1.
  expect([reload.mock.calls.length, alert.mock.calls.length]).toEqual([1, 1]);
  updater.showUpdateView(false);
});
