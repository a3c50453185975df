import { type MouseEvent, type PointerEvent, useEffect, useRef } from 'react';

const HOLD_MS = 400;
const TOLERANCE = 25;

/** The click may meet another element: what the press has opened often stands in place of the one that was held. */
function swallowNextClick() {
  const listening = new AbortController();
  const options = { capture: true, signal: listening.signal };
  const swallow = (event: Event) => {
    event.preventDefault();
    event.stopPropagation();
    listening.abort();
  };
  window.addEventListener('click', swallow, options);
  for (const next of ['pointerdown', 'keydown'])
    window.addEventListener(next, () => listening.abort(), options);
}

/**
 * Listeners for a finger or the mouse resting on an element; the click that may follow is swallowed. The keyboard's
 * way is the context-menu key. `waitsForLift` is for what a browser allows only in a tap, such as copying.
 */
export function useLongPress(onLongPress?: () => void, waitsForLift = false) {
  const press = useRef({ timer: 0, x: 0, y: 0, hasFired: false }).current;
  const cancel = () => clearTimeout(press.timer);
  useEffect(() => () => clearTimeout(press.timer), [press]);
  return {
    onPointerDown({ clientX: x, clientY: y, button }: PointerEvent) {
      cancel();
      Object.assign(press, { x, y, hasFired: false });
      if (!onLongPress || button !== 0) return;
      press.timer = window.setTimeout(() => {
        press.hasFired = true;
        swallowNextClick();
        if (!waitsForLift) onLongPress();
      }, HOLD_MS);
    },
    onPointerMove({ clientX, clientY }: PointerEvent) {
      if (Math.max(Math.abs(clientX - press.x), Math.abs(clientY - press.y)) > TOLERANCE) cancel();
    },
    onPointerUp() {
      cancel();
      if (waitsForLift && press.hasFired) onLongPress?.();
    },
    onPointerLeave: cancel,
    onPointerCancel: cancel,
    onContextMenu(event: MouseEvent) {
      event.preventDefault();
      cancel();
      // Some phones send this event for a long press, too.
      if (!press.hasFired) onLongPress?.();
    },
  };
}
