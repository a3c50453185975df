/*
 * Drives the one shared `Toast` with fake timers, so that it hides itself only when a test moves
 * the clock. The tests reuse the same banner, which is why each ends by hiding it, while the fake
 * timers are still in place.
 */
import { afterEach, beforeEach, expect, it, vi } from 'vitest';
import '../theme.css';
import { Toast } from './toast';

const banner = () => document.querySelector<HTMLElement>('.toast')!;
const isShown = () => banner().classList.contains('active');

beforeEach(() => void vi.useFakeTimers());
afterEach(() => {
  Toast.hide();
  vi.useRealTimers();
});

it('shows the newest toast for its own time', async () => {
  await Toast.show({ title: 'One' });
  vi.advanceTimersByTime(1000);
  await Toast.show({ title: 'Two' });
  // 3999 ms after "One", whose timer would have ended at 3000; "Two" has 1 ms left of its own.
  vi.advanceTimersByTime(2999);
  expect([isShown(), banner().textContent?.trim()]).toEqual([true, 'Two']);
  vi.advanceTimersByTime(1);
  expect(isShown()).toBe(false);
});

it('leaves taps to what it covers while it comes', async () => {
  await Toast.show({ title: 'One' });
  const taps = () => getComputedStyle(banner()).pointerEvents;
  const atFirst = taps();
  // The fake clock doesn't move CSS motion, so it is finished by hand.
  for (const motion of banner().getAnimations()) motion.finish();
  expect([atFirst, taps()]).toEqual(['none', 'auto']);
});

it('leaves the toast on screen alone when a listener cancels the next', async () => {
  await Toast.show({ title: 'One' });
  vi.spyOn(console, 'log').mockImplementationOnce(() => {});
  window.addEventListener('toast_show', event => event.preventDefault(), { once: true });
  await Toast.show({ title: 'Two', button: 'Join' });
  expect(banner().querySelector('h2')?.textContent).toBe('One');
  vi.advanceTimersByTime(3000);
  expect(isShown()).toBe(false);
});

it('runs the action once a tap, and stays when it has none', async () => {
  const action = vi.fn();
  await Toast.show({ title: 'One', timeout: -1 });
  banner().click();
  // A tap hides the toast only after a zero timeout, so the clock must move before the check.
  await vi.advanceTimersByTimeAsync(1);
  expect(isShown()).toBe(true);
  // Shown twice, because a listener added by each `show` would run the action twice.
  for (const _ of [1, 2]) await Toast.show({ title: 'Two', action, timeout: -1 });
  banner().click();
  await vi.advanceTimersByTimeAsync(1);
  expect([isShown(), action.mock.calls.length]).toEqual([false, 1]);
});
