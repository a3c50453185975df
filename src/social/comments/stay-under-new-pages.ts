import type { Scope } from '../../core/scope';
import { viewManager } from '../../core/ui/pages/view-manager';

/**
 * Comments lie above the pages that they were opened from, but below a page that is opened from them, such as a
 * writer's profile. They come back to the front when that page has slid out.
 */
export function stayUnderNewPages(element: HTMLElement, scope: Scope) {
  const older = new Set(viewManager.children);
  const observer = new MutationObserver(() => {
    const isCovered = [...viewManager.children].some(page => !older.has(page));
    element.classList.toggle('is-under-page', isCovered);
  });
  observer.observe(viewManager, { childList: true });
  scope.add(() => {
    observer.disconnect();
    element.classList.remove('is-under-page');
  });
}
