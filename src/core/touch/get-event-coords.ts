/** Where on the page's surface a finger or pointer is. */
export function getEventCoords(event: Event): { x: number; y: number } {
  const { touches, clientX = 0, clientY = 0 } = event as Partial<TouchEvent & MouseEvent>;
  const touch = touches?.[0];
  return touch ? { x: touch.clientX, y: touch.clientY } : { x: clientX, y: clientY };
}
