import { SWIPE_DIR } from '../../../config/enumerations';
import type { Anchor } from './anchor';

/** The least travel of a flick in pixels, and its longest duration. */
const SWIPE_THRESHOLD = 50;
const SWIPE_ALLOWED_TIME = 300;

/** Empty for a movement that is no flick. */
export type Direction = SWIPE_DIR | '';

export const getSwipeDir = (isUp: boolean) => (isUp ? SWIPE_DIR.UP : SWIPE_DIR.DOWN);

export const flickDirection = (distance: number, elapsedTime: number): Direction =>
  elapsedTime <= SWIPE_ALLOWED_TIME && Math.abs(distance) >= SWIPE_THRESHOLD ? getSwipeDir(distance < 0) : '';

/**
 * Where a list of pages comes to rest: `page` is the one to scroll to, `index` the item that counts as current.
 * The two differ while the next page is still a placeholder, from which none leads further on.
 */
export function decidePage(
  items: readonly { data: unknown }[],
  anchor: Anchor,
  height: number,
  direction: Direction,
) {
  const current = Math.min(anchor.index, items.length - 1);
  const isForward = direction ? direction === SWIPE_DIR.UP : anchor.offset >= height / 2;
  const next = isForward && items[current]?.data ? items[current + 1] : undefined;
  return { isForward, page: next ? current + 1 : current, index: next?.data ? current + 1 : current };
}
