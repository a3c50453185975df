/*
 * Brings an event's row into view and marks it with a class that is taken off again. The caller
 * works out the position, and the timers run in the caller's scope.
 */
import { app } from '../app/registry';
import type { Scope } from '../core/scope';

export const NO_LONGER_SCHEDULED = 'Sorry, this event is no longer scheduled';

const HIGHLIGHT_MS = 1500;

/** Scrolls to an event's row and lights it up for a moment. */
export function revealEvent(scope: Scope, scroller: Element, top: number, row: HTMLElement) {
  const isAndroid = app.Managers.serverGateway.platformName === 'android';
  // The highlight starts after 1010 ms on Android and after 600 ms elsewhere.
  const [scrolling, pause] = isAndroid ? [10, 1000] : [500, 100];
  scroller.scrollTo({ top, behavior: isAndroid ? 'instant' : 'smooth' });
  scope.after(scrolling + pause, () => {
    row.classList.add('is-highlighted');
    scope.after(HIGHLIGHT_MS, () => row.classList.remove('is-highlighted'));
  });
}
