/*
 * Takes characters from configuration to pixels in a real browser and judges them mostly by the
 * colour of single points. The setup answers fetch with a manifest and a configuration, loads the
 * avatar system from them and builds AvatarModel on it; the tests then use that system directly,
 * through the views and through profile pictures. The system is shared, so what one test teaches
 * it, such as a lost picture, holds for those that follow.
 */
import { beforeAll, beforeEach, expect, test, vi } from 'vitest';
import type { AssetManifest, AvatarConfig } from '../../../contracts/avatar-config';
import { AvatarPoolManager } from '../avatar-pool-manager';
import { AvatarModel } from '../model/avatar-model';
import { getAvatarSystem, loadAvatarSystem } from '../system/load-avatar-system';
import { AvatarCanvasElement } from './avatar-canvas-element';
import { AvatarView } from './avatar-view';
import { generateProfilePicture } from './generate-profile-picture';

/** Plain squares: the body fills the canvas, the head's lie on the face. Their paths are the pictures themselves. */
const config: AvatarConfig = {
  url: `${location.origin}/`,
  size: [843, 1200],
  types: ['female', 'girl'],
  layers: [
    { name: 'body', src: '{body}' },
    { name: 'coat', src: '{coat}', obscures: ['body'] },
    { name: 'head', src: '{head}', rect: { female: [285, 158, 240, 240], girl: [285, 340, 240, 240] } },
    { name: 'blush', src: '{blush}', rect: [0, 0, 843, 600], blend: 'source-atop' },
  ],
  properties: {},
  overrides: {},
};

function square(colour: string) {
  const canvas = Object.assign(document.createElement('canvas'), { width: 843, height: 1200 });
  const context = canvas.getContext('2d')!;
  context.fillStyle = colour;
  context.fillRect(0, 0, 843, 1200);
  return canvas.toDataURL();
}
const [red, green, blue] = ['red', 'green', 'blue'].map(square) as [string, string, string];

beforeAll(async () => {
  const manifest: AssetManifest = { 'lost.webp': {} };
  for (const picture of [red, green, blue]) {
    let folder = manifest;
    // A data: address contains slashes, and a manifest is nested by them, so each piece becomes a
    // folder inside the one before. Without these entries isKnownImageSrc would turn the squares
    // down.
    for (const segment of picture.split('/')) folder = folder[segment] ??= {};
  }
  const fetch = vi.spyOn(globalThis, 'fetch');
  fetch.mockResolvedValueOnce(Response.json(manifest)).mockResolvedValueOnce(Response.json(config));
  await loadAvatarSystem();
  fetch.mockRestore();
  AvatarModel.build(getAvatarSystem());
});
beforeEach(() => document.body.replaceChildren());

/** The colour at a place, "0,0,0,0" where nothing is. */
function colourAt(picture: CanvasImageSource, x: number, y: number) {
  // The picture is shifted so that the wanted point falls on the only pixel of the canvas.
  const context = new OffscreenCanvas(1, 1).getContext('2d')!;
  context.drawImage(picture, -x, -y);
  return context.getImageData(0, 0, 1, 1).data.join();
}
const [RED, GREEN, BLUE] = ['255,0,0,255', '0,128,0,255', '0,0,255,255'];

test('a look of an unknown type is refused', async () => {
  await expect(getAvatarSystem().composeAvatar({ type: 'cat' })).rejects.toThrow('Bad avatar type');
});

test('a look is put together once, for all who ask', async () => {
  const system = getAvatarSystem();
  const look = { type: 'female', body: red, head: green };
  const [one, same, other] = await Promise.all([
    system.composeAvatar(look),
    system.composeAvatar({ ...look }),
    system.composeAvatar({ ...look, head: blue }),
  ]);
  expect(same).toBe(one);
  // (300, 170) lies in the female head's rect, which spans 285 to 525 across and 158 to 398 down;
  // (10, 10) lies outside it.
  expect([colourAt(one, 10, 10), colourAt(one, 300, 170), colourAt(other, 300, 170)]).toEqual([
    RED,
    GREEN,
    BLUE,
  ]);
});

test('what colours the face leaves the body as it is', async () => {
  const look = await getAvatarSystem().composeAvatar({ type: 'female', body: red, head: green, blush: blue });
  // Both points lie in the rect of blush, but only the first is on the head.
  expect([colourAt(look, 300, 170), colourAt(look, 10, 170)]).toEqual([BLUE, RED]);
});

test('what the host has lost hides nothing', async () => {
  vi.spyOn(globalThis, 'fetch').mockResolvedValue(new Response('', { status: 404 }));
  const system = getAvatarSystem();
  // For a custom picture composeAvatar passes the error on without noting the picture as lost. The
  // coat in the next look is therefore still tried, found missing, and left out on a second pass
  // in which it no longer hides the body.
  await expect(system.composeAvatar({ type: 'custom', image: 'lost.webp' })).rejects.toThrow('lost');
  const look = await system.composeAvatar({ type: 'female', body: red, coat: 'lost.webp' });
  vi.restoreAllMocks();
  expect(colourAt(look, 10, 10)).toBe(RED);
});

test('a custom picture keeps its size, and one that can’t be had fails', async () => {
  const system = getAvatarSystem();
  const { width, height } = await system.composeAvatar({ type: 'custom', image: green });
  expect([width, height]).toEqual([843, 1200]);
  await expect(system.composeAvatar({ type: 'custom', image: 'data:,none' })).rejects.toThrow();
});

test('of two drawings only the newer one shows, even when it is ready first', async () => {
  const system = getAvatarSystem();
  const known = await system.composeAvatar({ type: 'female', body: blue });
  let arrive = () => {};
  const late = new Promise<ImageBitmap>(resolve => {
    arrive = () => void system.composeAvatar({ type: 'female', body: red }).then(resolve);
  });
  // Each draw calls composeAvatar before its first await, so both answers are used up when the spy
  // is taken away, and arrive reaches the real method.
  const compose = vi.spyOn(system, 'composeAvatar').mockReturnValueOnce(late).mockResolvedValueOnce(known);
  const view = new AvatarView();
  const drawings = [view.draw(new AvatarModel()), view.draw(new AvatarModel())];
  compose.mockRestore();
  await drawings[1];
  arrive();
  await drawings[0];
  expect(colourAt(view.el.querySelector('canvas')!, 10, 10)).toBe(BLUE);
  view.clear();
  expect(view.el.querySelector('canvas')!.width).toBe(0);
});

test('an element takes the place of what the container held, as large as it is shown', async () => {
  const container = document.createElement('div');
  container.style.cssText = 'width: 84px; height: 120px';
  container.textContent = 'before';
  document.body.append(container);
  AvatarCanvasElement.drawAvatarIntoElement({ type: 'female', body: red }, container);
  const canvas = container.querySelector('nrv-avatar')!.shadowRoot!.querySelector('canvas')!;
  await vi.waitFor(() => expect(colourAt(canvas, 20, 20)).toBe(RED));
  expect(container.textContent).toBe('');
  // At a pixel ratio of 1 the scale is about 84 / 843, so the canvas needs about 84 pixels across
  // instead of 843.
  expect(canvas.width).toBeLessThan(100 * devicePixelRatio);
});

test.each(['female', 'girl'])('a profile picture is the face of a %s on a disc', async type => {
  const picture = await createImageBitmap(await generateProfilePicture({ type, head: green }, true));
  expect([picture.width, picture.height]).toEqual([240, 240]);
  // The first two points sit just inside the top and bottom of the disc, the last in the corner
  // outside it. The girl's head lies 182 lower than the female one, so a crop at the wrong height
  // would miss it.
  expect([colourAt(picture, 120, 2), colourAt(picture, 120, 237), colourAt(picture, 2, 2)]).toEqual([
    GREEN,
    GREEN,
    '0,0,0,0',
  ]);
});

test('the pool hands its views out in turn', () => {
  const pool = new AvatarPoolManager();
  expect(pool.getNextCanvas()).toBeUndefined();
  pool.createAvatars();
  const views = Array.from({ length: 4 }, () => pool.getNextCanvas());
  expect(new Set(views).size).toBe(3);
  // With three views in the pool, the fourth request gets the first one again.
  expect(views[3]).toBe(views[0]);
});
