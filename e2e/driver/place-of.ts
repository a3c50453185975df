import type { Locator } from 'playwright-core';
import type { Point } from './phone';

/** The middle of an element, where a tap on it lands. */
export async function placeOf(target: Locator): Promise<Point> {
  const { x, y, width, height } = (await target.boundingBox())!;
  return [x + width / 2, y + height / 2];
}
