import { join } from 'node:path';
import type { BookId, EpisodeId } from '../contracts/story-content';
import { type LibraryBook, type LibraryEpisode, loadLibrary } from '../library/compiler/load-library';
import { Refusal } from './plumbing/framework';

export const LIBRARY_FOLDER = join(import.meta.dirname, '..', 'library');

let books: LibraryBook[] | undefined;

/** The sample books. Throws when one has a fault, with the place of each: nobody shall read a broken story. */
export function sampleLibrary(): LibraryBook[] {
  books ??= loadLibrary(LIBRARY_FOLDER);
  return books;
}

/** Every revision of every episode. */
export const sampleEpisodes = (): LibraryEpisode[] => sampleLibrary().flatMap(({ episodes }) => episodes);

/** Refuses ids that no book has; they are written in lower case. */
export function bookOf(id: BookId | undefined): LibraryBook {
  const book = sampleLibrary().find(({ record }) => record.id === id);
  if (!book) throw new Refusal(404, { message: 'No such book' });
  return book;
}

/** "{episode}" means the current revision, the control variant of an A/B test; "{episode}-{revision}" another. */
export function episodeOf(name: EpisodeId | undefined): LibraryEpisode {
  const episode = sampleEpisodes().find(
    ({ entry }) => name === entry.id || name === `${entry.id}-${entry.version}`,
  );
  if (!episode) throw new Refusal(404, { message: 'No such episode' });
  return episode;
}
