import { MOST_PICTURE_BYTES } from '../contracts/pictures';
import { digest } from './accounts';
import { longerSide } from './picture-size';
import { type Call, Refusal, Reply } from './plumbing/framework';
import { type State, table } from './plumbing/state';

const picturesOf = table<{ ownerId: string; type: string }>('pictures');

const PLACE = '/game/pictures/';
/** A few kilobytes can unpack to gigabytes on every phone that shows them. */
const LONGEST_SIDE = 4096;
const DATA_ADDRESS = /^data:image\/[a-z]+;base64,([A-Za-z0-9+/=]+)$/;
/** How each kind of file begins, in hexadecimal. */
const SIGNATURES = {
  'image/png': /^89504e470d0a1a0a/,
  'image/jpeg': /^ffd8ff/,
  'image/gif': /^47494638/,
  'image/webp': /^52494646.{8}57454250/,
};

export const pictureTypeOf = (bytes: Buffer) =>
  Object.entries(SIGNATURES).find(([, start]) => start.test(bytes.toString('hex', 0, 12)))?.[0];

/** Keeps an upload, as bytes or as a data address, and returns its address. The bytes decide what it is. */
export function keepPicture(
  state: State,
  ownerId: string,
  upload: Buffer | string,
  mostBytes = MOST_PICTURE_BYTES,
): string {
  const bytes =
    typeof upload === 'string' ? Buffer.from(DATA_ADDRESS.exec(upload)?.[1] ?? '', 'base64') : upload;
  const type = pictureTypeOf(bytes);
  if (!type) throw new Refusal(400, { message: 'That is no picture' });
  const side = longerSide(bytes, type);
  if (side === 0) throw new Refusal(400, { message: 'That picture is broken' });
  if (bytes.length > mostBytes || side > LONGEST_SIDE)
    throw new Refusal(400, { message: 'The picture is too large' });
  // The same picture keeps its address, which other phones may be showing, each from its own host.
  const id = digest(ownerId + bytes.toString('base64'));
  picturesOf(state).set(id, { ownerId, type });
  state.blobs.set(id, bytes);
  return PLACE + id;
}

/** Deletes the picture at an address, if it is the owner's. */
export function dropPicture(state: State, ownerId: string, address: string) {
  const id = address.split(PLACE)[1] ?? '';
  if (picturesOf(state).get(id)?.ownerId !== ownerId) return;
  picturesOf(state).delete(id);
  state.blobs.delete(id);
}

export const storedPictures = {
  'GET /:picture': ({ state, params: { picture: id = '' } }: Call) => {
    const picture = picturesOf(state).get(id);
    if (!picture) throw new Refusal(404, { message: 'No such picture' });
    return new Reply(200, state.blobs.get(id), {
      'content-type': picture.type,
      'access-control-allow-origin': '*',
      'cache-control': 'public, max-age=31536000, immutable',
    });
  },
};
