import { type MouseEvent, type TouchEvent, useRef } from 'react';
import { swipeConfig } from '../api/tables';

type Point = { clientX: number; clientY: number };

const pointOf = (event: MouseEvent | TouchEvent): Point => {
  const { clientX, clientY } = 'changedTouches' in event ? event.changedTouches[0]! : event;
  return { clientX, clientY };
};

function directionOf(from: Point, to: Point) {
  const angle = (swipeConfig.rotationAngle * Math.PI) / 180;
  const [across, down] = [to.clientX - from.clientX, to.clientY - from.clientY];
  const x = across * Math.cos(angle) + down * Math.sin(angle);
  const y = down * Math.cos(angle) - across * Math.sin(angle);
  if (Math.max(x, y) < swipeConfig.delta) return undefined;
  if (Math.abs(x) > Math.abs(y)) return x > 0 ? 'right' : undefined;
  return y > 0 ? 'down' : undefined;
}

/** Listeners for swipes by finger or mouse. The innermost element that has them takes the swipe. */
export function useSwipe(actions: { right?(event: MouseEvent | TouchEvent): void; down?(): void }) {
  const start = useRef<Point>(undefined);
  const begin = (event: MouseEvent | TouchEvent) => {
    event.stopPropagation();
    // Dragging in a field selects its text.
    start.current = (event.target as Element).closest('textarea, input') ? undefined : pointOf(event);
  };
  const end = (event: MouseEvent | TouchEvent) => {
    const direction = start.current && directionOf(start.current, pointOf(event));
    start.current = undefined;
    if (direction) actions[direction]?.(event);
  };
  return { onTouchStart: begin, onTouchEnd: end, onMouseDown: begin, onMouseUp: end };
}
