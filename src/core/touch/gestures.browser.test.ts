/*
 * Drives the touch helpers, and some page helpers beside them, with events on a real document.
 * Every test gets a fresh element in the body and a scope whose end takes its listeners away.
 * Scripted events suffice where only coordinates and times matter; the tests of double taps on
 * "Back" and of a held Enter go through `userEvent`, because they depend on what the browser
 * itself makes of the input.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { userEvent } from 'vitest/browser';
import { BUTTON_CLICK_DELAY, DOUBLE_TAP_MS } from '../../config/timers';
import { findElementInPath, keepLineBreaksElement } from '../elements';
import { imageInRect } from '../pictures/canvas';
import { loadImage, setBackgroundImageURL } from '../pictures/images';
import { Scope } from '../scope';
import { sleep } from '../timing/waits';
import { StyleUpdater } from '../ui/keyboard-style-updater';
import { whileLocked } from '../ui/while-locked';
import { LongtapHelper } from './longtap-helper';
import { dropHeldEnter, dropSecondTaps } from './second-taps';
import { swipeInit } from './swipes';
import { disableButtonToPreventDoubleClick } from './taps';

let element: HTMLElement;
let scope: Scope;

beforeEach(() => {
  scope = new Scope();
  element = document.createElement('div');
  document.body.append(element);
});
afterEach(() => {
  scope.end();
  element.remove();
  vi.useRealTimers();
});

/**
 * Once the finger has lifted, `touches` is empty and only `changedTouches` still tells where it
 * was, which is where the swipes read the end point.
 */
function touch(name: string, x: number, y: number) {
  const finger = new Touch({ identifier: 1, target: element, clientX: x, clientY: y });
  const touches = name === 'touchend' ? [] : [finger];
  element.dispatchEvent(new TouchEvent(name, { touches, changedTouches: [finger] }));
}

// The columns are the time held in ms, the mouse button, the distance moved in pixels and the
// expected calls. 5 % of the stubbed width of 390 is 19.5, and reaching the tolerance already
// cancels: 19 still counts as trembling, 19.5 doesn't. This needs a window at least 390 pixels
// high, as the smaller side decides.
test.each([
  ['held for a second', 1000, 0, 0, 1],
  ['released too early', 999, 0, 0, 0],
  ['that trembles', 1000, 0, 19, 1],
  ['that moves by 5 % of the window', 1000, 0, 19.5, 0],
  ['of the right button', 1000, 2, 0, 0],
])('a press %s', (_, ms, button, distance, calls) => {
  vi.useFakeTimers();
  vi.stubGlobal('innerWidth', 390);
  const handler = vi.fn();
  const helper = new LongtapHelper(element, handler);
  element.dispatchEvent(new MouseEvent('mousedown', { button, clientX: 0 }));
  // A plain event with assigned coordinates keeps the 19.5, which a real MouseEvent may cut to
  // whole pixels.
  element.dispatchEvent(Object.assign(new Event('mousemove'), { clientX: distance, clientY: 0 }));
  vi.advanceTimersByTime(ms);
  element.dispatchEvent(new MouseEvent('mouseup', { button }));
  // Another second after the release shows that a press let go at 999 ms has lost its timer, and
  // that a completed one doesn't fire twice.
  vi.advanceTimersByTime(1000);
  expect(handler).toHaveBeenCalledTimes(calls);
  helper.disconnect();
  vi.unstubAllGlobals();
});

const action = vi.fn(async () => {});
// Each row pairs a guard with the time it holds, so that the second tap can be delivered just
// after that time has run out.
test.each([
  ['locked button', DOUBLE_TAP_MS, () => whileLocked(element, action)],
  ['guarded one', BUTTON_CLICK_DELAY, () => disableButtonToPreventDoubleClick('test_late') && action()],
])(
  'a double tap on a %s acts once, also when a busy page hears its second half late',
  async (_, ms, onTap) => {
    dropSecondTaps();
    action.mockClear();
    element.onclick = onTap;
    // Both events are created now and so carry nearly the same time stamp, though the second is
    // dispatched later. By its arrival alone it would pass the guard; `tapDelay` subtracts the
    // lateness. Being untrusted, they are not dropped by `dropSecondTaps` itself, which only notes
    // the tap in progress.
    const [first, second] = [new MouseEvent('click'), new MouseEvent('click')];
    element.dispatchEvent(first);
    await sleep(ms + 10);
    element.dispatchEvent(second);
    expect(action).toHaveBeenCalledTimes(1);
    // A click made at this moment has a fresh time stamp and counts as a new tap.
    element.click();
    expect(action).toHaveBeenCalledTimes(2);
  },
);

test('two quick taps on "Back" leave two pages', async () => {
  dropSecondTaps();
  // Both buttons lie in the same corner, the later one on top. The first tap removes it, and the
  // second hits another element, which passes because all "Back" buttons count as one control.
  for (const _ of ['below', 'in front']) {
    const back = document.createElement('button');
    back.ariaLabel = 'Back';
    back.style.cssText = 'position: fixed; inset: 0 auto auto 0; width: 44px; height: 44px';
    back.onclick = () => back.remove();
    element.append(back);
  }
  await userEvent.dblClick(element.lastElementChild!);
  expect(element.childElementCount).toBe(0);
});

test('a held Enter presses a button once', async () => {
  dropHeldEnter();
  const button = document.createElement('button');
  const press = vi.fn();
  button.onclick = press;
  element.append(button);
  button.focus();
  // Holds Enter down for three key presses and then releases it. The repeated ones are prevented,
  // so they don't click the button again.
  await userEvent.keyboard('{Enter>3/}');
  expect(press).toHaveBeenCalledTimes(1);
});

test('a swipe reaches the handler of its direction', () => {
  const swipes: string[] = [];
  swipeInit(scope, element, {
    swipedown: () => swipes.push('down'),
    swipeleft: () => swipes.push('left'),
  });
  // End points of touches that start at 100, 100: down by 80, left by 80 with a drift of 10, up
  // without a handler, and no movement at all, which is too slow for a swipe.
  for (const [x, y] of [
    [100, 180],
    [20, 110],
    [100, 20],
    [100, 100],
  ] as const) {
    touch('touchstart', 100, 100);
    touch('touchend', x, y);
  }
  expect(swipes).toEqual(['down', 'left']);
});

test('the keyboard reaches the styles', () => {
  const { body } = document;
  const height = () => body.style.getPropertyValue('--keyboard-height');
  const send = (name: string, details = {}) => window.dispatchEvent(Object.assign(new Event(name), details));
  StyleUpdater.start(scope);
  send('native.keyboardshow', { pixelHeightDiff: 900, navBarHeight: 48 });
  // The height is the reported difference without the navigation bar: 900 - 48 = 852.
  expect([height(), body.className]).toEqual(['852px', 'keyboard-visible']);
  StyleUpdater.enableKeyboardHeight(false);
  send('keyboardDidHide');
  // With the height switched off, hiding the keyboard still removes the class but leaves the old
  // height; switching it on again catches up to 0.
  expect([height(), body.className]).toEqual(['852px', '']);
  StyleUpdater.enableKeyboardHeight(true);
  expect(height()).toBe('0px');
});

test('an event path ends at the listening element', () => {
  element.append(document.createElement('b'));
  const found: (Element | null)[] = [];
  scope.listen(element, 'click', event => {
    // The body is an ancestor of the click's target but lies beyond the listening element, so it
    // isn't found.
    found.push(findElementInPath(event, ({ tagName }) => tagName === 'BODY'));
    found.push(findElementInPath(event, ({ tagName }) => tagName === 'DIV'));
  });
  element.querySelector('b')?.click();
  expect(found).toEqual([null, element]);
});

test('lines break, and markup stays text', () => {
  element.append(keepLineBreaksElement('one\n<b>two</b>'));
  expect(element.innerHTML).toBe('one<br>&lt;b&gt;two&lt;/b&gt;');
});

const PICTURE = `data:image/svg+xml,${encodeURIComponent(
  '<svg xmlns="http://www.w3.org/2000/svg" width="200" height="100"/>',
)}`;

test('a picture is loaded once; one that fails may be tried again', async () => {
  const image = await loadImage(PICTURE);
  expect(await loadImage(PICTURE)).toBe(image);
  await expect(loadImage('data:,')).rejects.toThrow();
  const drawImage = vi.fn();
  const context = { drawImage } as unknown as CanvasRenderingContext2D;
  imageInRect(context, image, 0, 0, 100, 100);
  imageInRect(context, image, 0, 0, 100, 100, true);
  // The picture is 200 × 100. To fit the square it is halved to 100 × 50 and centred 25 down; to
  // cover it, it keeps its size and sticks out by 50 on the left and right.
  expect(drawImage.mock.calls).toEqual([
    [image, 0, 25, 100, 50],
    [image, -50, 0, 200, 100],
  ]);
});

test('addresses of backgrounds are quoted', () => {
  setBackgroundImageURL(element, 'a".png', null, 'b (1).png');
  // A quote would end the address early and is encoded, the null is left out, and blanks and
  // brackets may stay inside the quotes.
  expect(element.style.backgroundImage).toBe('url("a%22.png"), url("b (1).png")');
});
