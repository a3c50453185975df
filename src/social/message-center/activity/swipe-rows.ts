import type { Scope } from '../../../core/scope';

const SWIPE_PX = 30;

/**
 * Lets a finger or a mouse push one row at a time aside, to uncover its delete button. Scrolling cancels the
 * pointer, so it is never a swipe; the click that ends a swipe, or that closes a row, goes no further.
 */
export function swipeRows(scope: Scope, list: HTMLElement) {
  let start: { row: Element; x: number; y: number } | undefined;
  let hasSwiped = false;
  const close = () => list.querySelector('.is-swiped')?.classList.remove('is-swiped');

  scope.listen(list, 'pointerdown', ({ target, clientX: x, clientY: y, button }: PointerEvent) => {
    const row = (target as Element).closest('.activity');
    start = row && button === 0 ? { row, x, y } : undefined;
    hasSwiped = false;
  });
  scope.listen(list, 'pointermove', ({ clientX, clientY, buttons }: PointerEvent) => {
    if (!start || !buttons) return;
    const across = clientX - start.x;
    if (Math.abs(across) < Math.max(SWIPE_PX, 2 * Math.abs(clientY - start.y))) return;
    close();
    start.row.classList.toggle('is-swiped', across < 0);
    start = undefined;
    hasSwiped = true;
  });
  const onClick = (event: MouseEvent) => {
    const endsSwipe = hasSwiped && event.detail > 0;
    const closesRow = (event.target as Element).closest('.is-swiped .activity__content');
    if (endsSwipe || closesRow) event.stopPropagation();
    if (!endsSwipe) close();
  };
  scope.listen(list, 'click', onClick, { capture: true });
}
