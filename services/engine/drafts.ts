/*
 * Lists what the signed-in author has written, in one shape for two sources: library books that
 * name them as author or co-author, and drafts that their account owns.
 */
import type { EngineApi } from '../../contracts/engine/engine-api';
import { signedInAccount } from '../accounts';
import { publishedBooksOf } from '../catalogue';
import type { Handlers } from '../plumbing/framework';
import { sampleLibrary } from '../sample-library';
import { draftsOf } from './authoring/drafts';

/** The signed-in author's own books. */
export const drafts = {
  'GET /v1/drafts': call => {
    // The two ids aren't interchangeable: library books are matched by `authorId`, drafts by the
    // account's uuid.
    const { authorId, uuid: ownerId } = signedInAccount(call);
    // Library books are released already, so each of their episodes is marked as published.
    const books = sampleLibrary()
      .map(({ record }) => record)
      .filter(({ author, coAuthors }) => [author, ...coAuthors].some(({ id }) => id === authorId))
      .map(({ id, title, imageAlt, portraitAlt, episodes }) => ({
        uuid: id,
        title,
        imageAlt,
        portraitAlt,
        episodes: episodes.map(({ uuid }) => ({ uuid, title, group: 'active', published: true })),
      }));
    // The newest draft comes first. A draft has exactly one episode, which counts as published
    // once a book is stored under the draft's uuid. Unlike library episodes it also carries an
    // `internal_uuid`.
    const written = draftsOf(call.state)
      .find({ ownerId }, { orderBy: 'id desc' })
      .map(({ uuid, title, cover: { imageAlt, portraitAlt }, episodeUuid, internalUuid, episodeTitle }) => ({
        uuid,
        title,
        imageAlt,
        portraitAlt,
        episodes: [
          {
            group: 'active',
            uuid: episodeUuid,
            internal_uuid: internalUuid,
            title: episodeTitle,
            published: publishedBooksOf(call.state).has(uuid),
          },
        ],
      }));
    // Drafts stand before library books, whatever their age.
    return { books: [...written, ...books] };
  },
} satisfies Handlers<EngineApi>;
