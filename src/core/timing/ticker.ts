import { updateText } from '../elements';
import type { Scope } from '../scope';

const listeners = new Set<() => void>();
let timer: ReturnType<typeof setInterval> | undefined;

/** Calls the listener now and then once a second, on the one timer of all countdowns. Returns its removal. */
export function everySecond(listener: () => void): () => void {
  listeners.add(listener);
  timer ??= setInterval(() => {
    for (const tick of listeners) tick();
  }, 1000);
  listener();
  return () => {
    listeners.delete(listener);
    if (listeners.size) return;
    clearInterval(timer);
    timer = undefined;
  };
}

/** Keeps an element's text current, writing only when it has changed. Returns the stop. */
export const tickText = (element: Element, text: () => string) =>
  everySecond(() => updateText(element, text()));

/**
 * Tells the seconds left, now and then once a second down to 0, unless the scope ends first. For a count that
 * begins with an event and whose first second must be a whole one, which the shared timer can't promise.
 */
export function countSeconds(scope: Scope, left: number, tell: (left: number) => void) {
  if (left > 0) scope.after(1000, () => countSeconds(scope, left - 1, tell));
  tell(left);
}
