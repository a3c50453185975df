/*
 * Runs the real loading screen against the real page markup and style sheet, because the fades and
 * the bar can only be read back from computed styles and transforms. One manager serves all tests,
 * while the page is built anew for each, so state inside the manager outlives a test but classes
 * and inline styles do not.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import page from '../../../index.html?raw';
import { withAbsoluteReferences } from './loading-look';
import { LoadingScreenManager } from './loading-screen-manager';
import './loaders.css';

beforeEach(() => {
  const { body } = new DOMParser().parseFromString(page, 'text/html');
  document.body.replaceChildren(...body.children);
  vi.spyOn(console, 'log').mockReturnValue();
  vi.useFakeTimers();
});
afterEach(() => vi.useRealTimers());

const loading = LoadingScreenManager.getInstance();
const screen = () => document.getElementById('loading-manager__container')!;
/**
 * Reads the bar back from its shift: translateX(-68%) gives 100 - 68 = 32, and a bar without a
 * transform counts as 0.
 */
const progress = () => {
  const { transform } = document.getElementById('loading-manager__loading-bar_fill')!.style;
  return 100 + Number(/-?\d+/.exec(transform)?.[0] ?? -100);
};

test('the bar creeps on from each step that it is told, up to its end', () => {
  loading.updateProgress(30);
  vi.advanceTimersByTime(1100);
  expect(progress()).toBe(32);
  // 101 is out of range: it stops the creeping without moving the bar, which therefore still
  // stands at 32.
  loading.updateProgress(101);
  vi.advanceTimersByTime(1100);
  expect(progress()).toBe(32);
  loading.updateProgress(99);
  vi.advanceTimersByTime(5000);
  expect(progress()).toBe(100);
});

test('a screen that is shown again while it fades out stays', () => {
  loading.hideLoadingScreen();
  vi.advanceTimersByTime(500);
  loading.showLoadingScreen(5);
  vi.advanceTimersByTime(900);
  expect(screen().style.display).toBe('');
  expect(progress()).toBe(6);
  loading.hideLoadingScreen();
  vi.advanceTimersByTime(1000);
  expect(screen().style.display).toBe('none');
});

test('a fade-out begins where the fade-in has got to, and soon lets read what lies below', () => {
  const opacityAfter = (ms: number) => {
    const [fade] = screen().getAnimations();
    // Fake timers don't drive CSS animations, so the fade is paused and set to a moment by hand.
    fade!.pause();
    fade!.currentTime = ms;
    return Number(getComputedStyle(screen()).opacity);
  };
  loading.hideLoadingScreen();
  expect([opacityAfter(0), opacityAfter(110) < 0.25]).toEqual([1, true]);
  loading.showLoadingScreen();
  const opacity = opacityAfter(150);
  expect(opacity).toBeLessThan(0.3);
  loading.hideLoadingScreen();
  expect(opacityAfter(0)).toBeCloseTo(opacity);
});

test.each([
  ["<img src='a/b.png'>", "<img src='https://x/a/b.png'>"],
  ['url(b.png)', 'url(https://x/b.png)'],
  ['url("http://y/b.png")', 'url("http://y/b.png")'],
])('%s of a look becomes %s', (text, expected) => {
  expect(withAbsoluteReferences(text, 'https://x/')).toBe(expected);
});
