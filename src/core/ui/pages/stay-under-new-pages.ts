import type { Scope } from '../../scope';
import { viewManager } from './view-manager';

/**
 * For what lies above the pages that it was opened from, but below a page that is opened from it, such as somebody's
 * profile. It comes back to the front when that page has slid out.
 */
export function stayUnderNewPages(element: HTMLElement, scope: Scope) {
  const older = new Set(viewManager.children);
  element.classList.remove('is-under-page');
  const observer = new MutationObserver(() => {
    const isCovered = [...viewManager.children].some(page => !older.has(page));
    element.classList.toggle('is-under-page', isCovered);
  });
  observer.observe(viewManager, { childList: true });
  // What leaves from below a page stays there to the end of its motion.
  scope.add(() => observer.disconnect());
}
