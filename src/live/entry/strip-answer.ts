import { STREAM_FINISHED } from '../../multiplayer/room/room-notices';
import type { EntryResult } from './entry-points';

/** What a strip of live sessions hears of an entry. Of other failures the entry itself has told the player. */
export function stripAnswer(entry: EntryResult) {
  if (entry.status === 'entered') return { status: 'ok', message: '' } as const;
  return entry.status === 'error' && entry.message === STREAM_FINISHED ? entry : undefined;
}
