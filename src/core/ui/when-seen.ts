import type { Scope } from '../scope';

const waiting = new WeakMap<Element, () => void>();
/** One for all: a browser may keep a disconnected observer, and with it all that its callback knows. */
let observer: IntersectionObserver | undefined;

function runSeen(entries: IntersectionObserverEntry[]) {
  for (const { target, isIntersecting } of entries) if (isIntersecting) waiting.get(target)?.();
}

/** Runs the action once, when the element first comes into view. An element waits for one action at a time. */
export function whenSeen(scope: Scope, element: Element, action: () => unknown) {
  observer ??= new IntersectionObserver(runSeen);
  observer.observe(element);
  waiting.set(element, () => {
    stop();
    action();
  });
  const stop = scope.add(() => {
    waiting.delete(element);
    observer?.unobserve(element);
  });
}
