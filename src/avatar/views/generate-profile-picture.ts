/*
 * Cuts the face out of a composed avatar and lays it on a white disc of 240 by 240 pixels. The
 * avatar system draws the whole look, and a fixed window is copied from it without scaling. The
 * result is a data URL, or a Blob when `asBlob` is true.
 */
import type { CharacterProperties } from '../../../contracts/story-content';
import { circle, createCanvas } from '../../core/pictures/canvas';
import { AvatarModel } from '../model/avatar-model';
import { getAvatarSystem } from '../system/load-avatar-system';

const SIZE = 240;
const FACE_X = 285;
const FACE_Y = 158;
/** Girls are smaller. */
const GIRL_FACE_Y = 340;

/** The character's face on a white disc, as a PNG: its data URL, or the picture itself. */
export async function generateProfilePicture(avatar: AvatarModel | CharacterProperties): Promise<string>;
export async function generateProfilePicture(
  avatar: AvatarModel | CharacterProperties,
  asBlob: true,
): Promise<Blob>;
export async function generateProfilePicture(avatar: AvatarModel | CharacterProperties, asBlob = false) {
  // Plain properties are wrapped, so that `toJSON` and `get` work for both kinds of input.
  const model = avatar instanceof AvatarModel ? avatar : new AvatarModel(avatar);
  const look = await getAvatarSystem().composeAvatar(model.toJSON());
  const canvas = createCanvas(SIZE, SIZE);
  const context = canvas.getContext('2d')!;
  context.fillStyle = 'white';
  circle(context, SIZE / 2, SIZE / 2, SIZE / 2);
  context.fill();
  // From here on, drawing lands just on pixels already filled, so the square window cannot spill
  // over the disc's edge.
  context.globalCompositeOperation = 'source-atop';
  const y = model.get('type') === 'girl' ? GIRL_FACE_Y : FACE_Y;
  context.drawImage(look, FACE_X, y, SIZE, SIZE, 0, 0, SIZE, SIZE);
  if (!asBlob) return canvas.toDataURL('image/png');
  // `toBlob` reports failure by passing null, which becomes a rejection here.
  return new Promise<Blob>((resolve, reject) =>
    canvas.toBlob(blob => (blob ? resolve(blob) : reject(new Error('The picture is empty.'))), 'image/png'),
  );
}
