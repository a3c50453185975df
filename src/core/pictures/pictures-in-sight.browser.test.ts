/*
 * Checks that the wait holds for an unfinished picture in the viewport and ends at its time limit.
 */
import { expect, it } from 'vitest';
import { whenPicturesShow } from './pictures-in-sight';

/** A picture that is still on its way. */
function picture(style = '') {
  const image = new Image();
  image.style.cssText = `display: block; width: 100px; height: 100px; ${style}`;
  // Configurable, so that the test can redefine it as true later.
  Object.defineProperty(image, 'complete', { value: false, configurable: true });
  document.body.append(image);
  return image;
}

it('waits for the pictures on the screen, for no others, and not for ever', async () => {
  picture('display: none');
  picture('position: absolute; top: 300vh');
  const image = picture();
  let isOver = false;
  const shown = whenPicturesShow(60_000).then(() => {
    isOver = true;
  });
  // Ends by its own limit while the 60-second wait is still pending.
  await whenPicturesShow(500);
  expect(isOver).toBe(false);
  Object.defineProperty(image, 'complete', { value: true });
  await shown;
});
