import type { BookId, EpisodeId } from '../../../contracts/story-content';
import { app } from '../../app/registry';
import { CLIENT_CONFIG } from '../../config/client-config';

/** Whether the configuration keeps this book or episode for chosen writers, and the reader is none of them. */
export function isRestrictedForReader(id: BookId | EpisodeId): boolean {
  const writers = app.clientConfig.getValue(CLIENT_CONFIG.RestrictedGames, id);
  const { authorId } = app.user.userData;
  return Boolean(writers) && !(authorId && writers?.[authorId]);
}
