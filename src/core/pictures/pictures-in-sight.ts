import { waitUntil } from '../timing/waits';

const LOOK = 200;

function isAwaited(image: HTMLImageElement) {
  if (image.complete || !image.checkVisibility()) return false;
  const { top, bottom, left, right } = image.getBoundingClientRect();
  return bottom > 0 && top < innerHeight && right > 0 && left < innerWidth;
}

/** Resolves once every picture on the screen has come or failed, or after `ms`. */
export function whenPicturesShow(ms: number): Promise<void> {
  const end = performance.now() + ms;
  const isOver = () => performance.now() > end || ![...document.images].some(isAwaited);
  return waitUntil(isOver, LOOK, () => false);
}
