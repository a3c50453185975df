import type { Scope } from '../scope';

export type SwipeName = 'swipeup' | 'swipedown' | 'swipeleft' | 'swiperight';

/** Pixels a millisecond: slower movements are no swipes. */
const LEAST_SPEED = 0.3;

/** Calls a handler for each swipe of one finger in its direction. The container still scrolls by itself. */
export function swipeInit(
  scope: Scope,
  container: Element | null,
  handlers: Partial<Record<SwipeName, () => void>>,
) {
  if (!container) return;
  let start: { x: number; y: number; time: number } | undefined;
  const options = { passive: true };

  scope.listen(
    container,
    'touchstart',
    ({ touches: [touch, second], timeStamp }: TouchEvent) => {
      start = touch && !second ? { x: touch.clientX, y: touch.clientY, time: timeStamp } : undefined;
    },
    options,
  );
  scope.listen(container, 'touchcancel', () => {
    start = undefined;
  });
  scope.listen(container, 'touchend', ({ changedTouches: [touch], timeStamp }: TouchEvent) => {
    if (!start || !touch) return;
    const x = touch.clientX - start.x;
    const y = touch.clientY - start.y;
    const speed = Math.max(Math.abs(x), Math.abs(y)) / Math.max(1, timeStamp - start.time);
    start = undefined;
    if (speed < LEAST_SPEED) return;
    if (Math.abs(x) > Math.abs(y)) handlers[x < 0 ? 'swipeleft' : 'swiperight']?.();
    else handlers[y < 0 ? 'swipeup' : 'swipedown']?.();
  });
}
