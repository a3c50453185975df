import type { BookAuthor } from '../../../contracts/story-content';
import { app } from '../../app/registry';

/** Opens an author's profile: by their player id where it is known, else as a creator. */
export function viewAuthor({ playerId, id, username, name }: Partial<BookAuthor>) {
  if (playerId) void app.viewPlayerProfile(playerId);
  else void app.viewPlayerProfile(null, { creatorId: Number(id), username: username || name });
}
