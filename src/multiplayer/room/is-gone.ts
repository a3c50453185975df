import type { RoomStartStatus } from '../../../contracts/live/live-api';
import { log } from '../../core/log';

/** Reads a room's status. Throws when the server has failed to give one: the room may well be alive. */
export function isGone({ errorCode, message, storyId }: RoomStartStatus) {
  if (errorCode) log.warn(`ERROR MESSAGE: ${message}`);
  else if (!storyId) throw new Error('The status names no story.');
  return Boolean(errorCode);
}
