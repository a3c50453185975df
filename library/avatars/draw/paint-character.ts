/*
 * Stacks the picture files of a look on a canvas in the browser page and returns the result as a
 * PNG data URL. The files are read in Node and handed over as data URLs, so the page loads nothing
 * by itself. Both Promise.all calls keep the order of compose, which is what pairs each image with
 * its layer.
 */
import { readFile } from 'node:fs/promises';
import type { Page } from 'playwright-core';
import { compose, type Look } from './compose';
import { fileOf } from './files';

/** A whole character from the picture files, as the app composes it: 843 × 1200, on nothing. */
export async function paintCharacter(page: Page, look: Look): Promise<string> {
  const shown = await Promise.all(
    compose(look).map(async layer => {
      const file = await readFile(fileOf(`${layer.path}.webp`));
      return { ...layer, src: `data:image/webp;base64,${file.toString('base64')}` };
    }),
  );
  return page.evaluate(async layers => {
    const images = await Promise.all(
      layers.map(async ({ src }) => {
        const image = new Image();
        image.src = src;
        await image.decode();
        return image;
      }),
    );
    const canvas = Object.assign(document.createElement('canvas'), { width: 843, height: 1200 });
    const pen = canvas.getContext('2d')!;
    let behind: CanvasPattern | null = null;
    layers.forEach(({ name, blend, rect }, i) => {
      // What was painted before the head is saved as a pattern and wiped, so that the blend modes
      // from here on act only on the head and later layers. The pattern is a snapshot and survives
      // the clearing.
      if (name === 'head') {
        behind = pen.createPattern(canvas, 'no-repeat');
        pen.clearRect(0, 0, 843, 1200);
      }
      pen.globalCompositeOperation = blend as GlobalCompositeOperation;
      pen.drawImage(images[i]!, rect[0]!, rect[1]!);
    });
    // Puts the saved part back underneath what is now on the canvas.
    if (behind) {
      pen.globalCompositeOperation = 'destination-over';
      pen.fillStyle = behind;
      pen.fillRect(0, 0, 843, 1200);
    }
    return canvas.toDataURL('image/png');
  }, shown);
}
