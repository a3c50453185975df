/**
 * Resolves when the element's running animation or transition has ended, at the latest after `ms`:
 * a hidden page and "reduce motion" never send the event.
 */
export function afterMotion(element: Element, ms: number): Promise<void> {
  return new Promise(resolve => {
    const finish = (event?: Event) => {
      if (event && event.target !== element) return;
      clearTimeout(timer);
      element.removeEventListener('transitionend', finish);
      element.removeEventListener('animationend', finish);
      resolve();
    };
    const timer = setTimeout(finish, ms);
    element.addEventListener('transitionend', finish);
    element.addEventListener('animationend', finish);
  });
}

/** For motion that scripts drive; the theme stills the style sheets' own. */
export const prefersReducedMotion = () => matchMedia('(prefers-reduced-motion: reduce)').matches;
