/*
 * Checks in a real browser that the studio falls back to painting on the page when its worker
 * fails, and that a failed look can be asked for again.
 */
import { afterEach, expect, test, vi } from 'vitest';
import type { PlacedPicture } from './look-painter';
import { LookStudio } from './look-studio';

const layer = (address: string, x: number): PlacedPicture => ({
  name: address,
  address,
  blend: 'source-over',
  rect: [x, 0, 1, 1],
});
const layers = [layer('red', 0), layer('blue', 1)];

async function picture(colour: string) {
  const canvas = new OffscreenCanvas(1, 1);
  const context = canvas.getContext('2d')!;
  context.fillStyle = colour;
  context.fillRect(0, 0, 1, 1);
  return new Response(await canvas.convertToBlob());
}

function pixels(look: ImageBitmap) {
  const context = new OffscreenCanvas(2, 1).getContext('2d')!;
  context.drawImage(look, 0, 0);
  return [...context.getImageData(0, 0, 2, 1).data].join();
}

afterEach(() => {
  vi.restoreAllMocks();
  vi.unstubAllGlobals();
});

test.each([
  ['can’t be started', undefined],
  [
    'doesn’t load',
    class extends Worker {
      constructor() {
        // An address with nothing behind it: the worker is created, and its failure arrives later
        // as an error event.
        super('blob:gone');
      }
    },
  ],
])('looks appear when the worker %s', async (_, worker) => {
  vi.stubGlobal('Worker', worker);
  let isOnline = false;
  vi.spyOn(globalThis, 'fetch').mockImplementation(async address => {
    if (!isOnline) throw new TypeError('offline');
    return picture(String(address));
  });
  const studio = new LookStudio();
  // The page's own attempt fails too, and the caller hears of it. The caches must forget this
  // failure for the second call to succeed.
  await expect(studio.compose(layers, [2, 1])).rejects.toThrow('offline');
  isOnline = true;
  // Four bytes for each pixel: opaque red at x 0, opaque blue at x 1.
  expect(pixels(await studio.compose(layers, [2, 1]))).toBe('255,0,0,255,0,0,255,255');
});
