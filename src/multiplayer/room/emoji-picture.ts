import type { RoomEmoji } from '../../../contracts/live/records';
import { MULTIPLAYER_EMOJI_FOLDER, MULTIPLAYER_EMOJI_IMAGES } from '../../config/tables';

/** The address of an emoji's picture: the room's own, else the app's. Nothing for one that is only text. */
export function emojiPicture({ name, url }: Pick<RoomEmoji, 'name' | 'url'>): string | undefined {
  if (url) return url;
  if (Object.hasOwn(MULTIPLAYER_EMOJI_IMAGES, name))
    return MULTIPLAYER_EMOJI_FOLDER + MULTIPLAYER_EMOJI_IMAGES[name];
  return undefined;
}
