import { type TouchEvent, useRef } from 'react';
import { swipeConfig } from '../api/tables';

type Point = { clientX: number; clientY: number };

function directionOf(from: Point, to: Point) {
  const angle = (swipeConfig.rotationAngle * Math.PI) / 180;
  const [across, down] = [to.clientX - from.clientX, to.clientY - from.clientY];
  const x = across * Math.cos(angle) + down * Math.sin(angle);
  const y = down * Math.cos(angle) - across * Math.sin(angle);
  if (Math.max(x, y) < swipeConfig.delta) return undefined;
  // A thumb's arc leans down, but a stroke that goes further down than sideways scrolls.
  if (Math.abs(x) > Math.abs(y)) return across > Math.abs(down) ? 'right' : undefined;
  return y > 0 ? 'down' : undefined;
}

/** Listeners for a finger's swipes; a mouse selects text. The innermost element that has them takes the swipe. */
export function useSwipe(actions: { right?(event: TouchEvent): void; down?(): void }) {
  const start = useRef<Point>(undefined);
  const begin = (event: TouchEvent) => {
    event.stopPropagation();
    // Dragging in a field selects its text.
    start.current = (event.target as Element).closest('textarea, input')
      ? undefined
      : event.changedTouches[0];
  };
  const end = (event: TouchEvent) => {
    const direction = start.current && directionOf(start.current, event.changedTouches[0]!);
    start.current = undefined;
    if (direction) actions[direction]?.(event);
  };
  return { onTouchStart: begin, onTouchEnd: end };
}
