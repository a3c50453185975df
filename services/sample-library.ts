import { join } from 'node:path';
import { type LibraryBook, type LibraryEpisode, loadLibrary } from '../library/compiler/load-library';

export const LIBRARY_FOLDER = join(import.meta.dirname, '..', 'library');

let books: LibraryBook[] | undefined;

/**
 * The sample books; servers ask `catalogue.ts`, which also has the published ones. Throws when a book has a
 * fault, with the place of each: nobody shall read a broken story.
 */
export function sampleLibrary(): LibraryBook[] {
  books ??= loadLibrary(LIBRARY_FOLDER);
  return books;
}

/** Every revision of every episode. */
export const sampleEpisodes = (): LibraryEpisode[] => sampleLibrary().flatMap(({ episodes }) => episodes);
