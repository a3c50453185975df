import type { EngineApi } from '../../contracts/engine/engine-api';
import { signedInAccount } from '../accounts';
import type { Handlers } from '../plumbing/framework';
import { sampleLibrary } from '../sample-library';

/** The signed-in author's own books. */
export const drafts: Handlers<EngineApi> = {
  'GET /v1/drafts': call => {
    const { authorId } = signedInAccount(call);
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
    return { books };
  },
};
