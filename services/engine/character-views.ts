/*
 * Serves the figure of a character as a stack of pictures. The prepare call composes a look into
 * layers and answers with their URLs and blend modes, divided into body and face. The app then
 * fetches each URL from the layer route, which places the drawing on a canvas of the whole figure
 * and, if the URL names a head, cuts it to the head's shape.
 */
import { readFile } from 'node:fs/promises';
import { z } from 'zod';
import type { CharacterLayer, CreationApi } from '../../contracts/engine/creation';
import { compose, drawings, type Look } from '../../library/avatars/draw/compose';
import { fileOf } from '../../library/avatars/draw/files';
import { avatarConfig } from '../../library/avatars/draw/wardrobe';
import { signedInAccount } from '../accounts';
import { anyRecord, checked } from '../plumbing/checks';
import { type Call, type Handlers, Refusal, Reply } from '../plumbing/framework';

/**
 * The width and height also size each layer's SVG, so a change here moves the app's drawer and the
 * pictures together.
 */
const PARAMS = {
  avatarWidth: 843,
  avatarHeight: 1200,
  faceX: 285,
  faceY: 158,
  girlFaceY: 340,
  faceWidth: 240,
  faceHeight: 240,
};

/**
 * "removed" and anything that isn't a string become null, so a look holds only names of parts or
 * nothing.
 */
const lookOf = (properties: Record<string, unknown>): Look =>
  Object.fromEntries(
    Object.entries(properties).map(([name, value]) => [
      name,
      typeof value === 'string' && value !== 'removed' ? value : null,
    ]),
  );

/** A layer's picture at its place on the figure. An SVG that is shown as a picture loads nothing, so it is embedded. */
async function placed(layerName: string | undefined, path = '') {
  const layer = avatarConfig.layers.find(({ name }) => name === layerName);
  // The path comes from the URL, and only one that is listed in `drawings` gets as far as the
  // file. A missing path is the empty string and goes through the same test.
  if (!layer || !drawings.has(path)) throw new Refusal(404, { message: 'No such layer' });
  const [x, y, width, height] = layer.rect;
  const picture = await readFile(fileOf(`${path}.webp`), 'base64');
  return `<image x="${x}" y="${y}" width="${width}" height="${height}" href="data:image/webp;base64,${picture}"/>`;
}

export const characterViews = {
  '/v1/avatar/prepare': checked({ properties: anyRecord().pipe(z.record(z.string(), z.any())) }, call => {
    // Called for its check alone; the account itself isn't needed.
    signedInAccount(call);
    const { properties } = call.body;
    if (!avatarConfig.types.includes(properties.type))
      throw new Refusal(400, { message: 'No such body type' });
    const shown = compose(lookOf(properties));
    const head = shown.find(({ name }) => name === 'head');
    // Layers from the head on belong to the face, the head included. Without a head the index is
    // the number of layers, so all of them go to the body and the face stays empty.
    const headAt = head ? shown.indexOf(head) : shown.length;
    const layers = shown.map(({ name, path, blend }, index): CharacterLayer => {
      const query = new URLSearchParams({ path });
      // What blends into the head must not reach the hair and the neck behind it.
      if (head && index > headAt && blend === 'source-atop') query.set('head', head.path);
      // The app gets each layer as a pair of URL and blend mode, in drawing order.
      return [`${call.address}/engine/v1/avatar/layers/${name}?${query}`, blend];
    });
    return {
      params: PARAMS,
      bodyLayers: layers.slice(0, headAt),
      faceLayers: layers.slice(headAt),
      properties,
    };
  }),
} satisfies Handlers<CreationApi>;

/** The library's layers are cut to rectangles; the app's drawer wants each as a whole figure. */
export const characterLayers = {
  'GET /v1/avatar/layers/:layer': async ({ params, query }: Call) => {
    const picture = await placed(params.layer, query.path);
    // With an alpha mask the picture shows only where the head is opaque, so blush or shade ends
    // at the edge of the face.
    const content = query.head
      ? `<mask id="head" mask-type="alpha">${await placed('head', query.head)}</mask><g mask="url(#head)">${picture}</g>`
      : picture;
    const size = `width="${PARAMS.avatarWidth}" height="${PARAMS.avatarHeight}"`;
    // The open origin header lets an app page from another origin read the picture, and an hour of
    // caching spares repeated file reads.
    return new Reply(200, `<svg xmlns="http://www.w3.org/2000/svg" ${size}>${content}</svg>`, {
      'content-type': 'image/svg+xml',
      'access-control-allow-origin': '*',
      'cache-control': 'public, max-age=3600',
    });
  },
};
