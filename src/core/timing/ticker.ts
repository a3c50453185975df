import { updateText } from '../elements';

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
