import type { Scope } from '../scope';

/** Runs the action once, when the element first comes into view. */
export function whenSeen(scope: Scope, element: Element, action: () => unknown) {
  const observer = new IntersectionObserver(entries => {
    if (!entries.some(entry => entry.isIntersecting)) return;
    stop();
    action();
  });
  observer.observe(element);
  const stop = scope.add(() => observer.disconnect());
}
