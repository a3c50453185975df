import { type MouseEvent, type PointerEvent, useEffect, useRef } from 'react';

const HOLD_MS = 400;
const TOLERANCE = 25;

/** Listeners for a finger or the mouse resting on an element; the click that may follow is swallowed. */
export function useLongPress(onLongPress?: () => void) {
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
        onLongPress();
      }, HOLD_MS);
    },
    onPointerMove({ clientX, clientY }: PointerEvent) {
      if (Math.max(Math.abs(clientX - press.x), Math.abs(clientY - press.y)) > TOLERANCE) cancel();
    },
    onPointerUp: cancel,
    onPointerLeave: cancel,
    onPointerCancel: cancel,
    onClickCapture(event: MouseEvent) {
      if (!press.hasFired) return;
      press.hasFired = false;
      event.preventDefault();
      event.stopPropagation();
    },
  };
}
