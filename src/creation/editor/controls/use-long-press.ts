/*
 * Calls the callback 400 ms after a press of the main button, unless the pointer lifts, leaves, is
 * cancelled or strays first.
 */
import { type PointerEvent, useEffect, useRef } from 'react';

const HOLD_MS = 400;
const TOLERANCE = 25;

/** The handlers of an element that reacts when a finger or the mouse rests on it. */
export function useLongPress(onLongPress?: () => void) {
  const press = useRef({ x: 0, y: 0, timer: 0 });
  const cancel = () => clearTimeout(press.current.timer);
  useEffect(() => () => clearTimeout(press.current.timer), []);
  // Stands after the hooks, because React needs them in the same order on each render.
  if (!onLongPress) return {};
  return {
    onPointerDown({ clientX: x, clientY: y, button }: PointerEvent) {
      cancel();
      if (button === 0) press.current = { x, y, timer: window.setTimeout(onLongPress, HOLD_MS) };
    },
    onPointerMove({ clientX, clientY }: PointerEvent) {
      const { x, y } = press.current;
      // The larger axis counts: 20 by 20 still holds, 26 on either cancels.
      if (Math.max(Math.abs(clientX - x), Math.abs(clientY - y)) > TOLERANCE) cancel();
    },
    onPointerUp: cancel,
    onPointerLeave: cancel,
    onPointerCancel: cancel,
    onContextMenu: (event: { preventDefault(): void }) => event.preventDefault(),
  };
}
