import { BUTTON_CLICK_DELAY } from '../../config/timers';
import { replaceTimer } from '../timing/replace-timer';
import { tapDelay } from './second-taps';

const acceptedTaps = new Map<string, number>();

/**
 * Whether this tap may act: false when it follows the last accepted one of the same name too soon. Names are
 * in snake case and begin with the screen's name.
 */
export function disableButtonToPreventDoubleClick(name: string): boolean {
  const now = performance.now();
  const last = acceptedTaps.get(name) ?? Number.NEGATIVE_INFINITY;
  if (now - tapDelay() - last <= BUTTON_CLICK_DELAY) return false;
  acceptedTaps.set(name, now);
  return true;
}

/** The screen takes no touches for the next two seconds. */
export function disableScreenTouchEventsTimeout(screen: Element) {
  screen.classList.add('noTouch');
  replaceTimer(screen, 'noTouch', 2000, () => screen.classList.remove('noTouch'));
}
