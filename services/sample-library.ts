import { join } from 'node:path';
import { type LibraryBook, loadLibrary } from './library/reader/load-library';

export const LIBRARY_FOLDER = join(import.meta.dirname, 'library');

let books: LibraryBook[] | undefined;

/** The sample books, read at their first use. A library with faults counts as empty, with a word about each. */
export function sampleLibrary(): LibraryBook[] {
  if (books) return books;
  try {
    books = loadLibrary(LIBRARY_FOLDER);
  } catch (error) {
    console.error('[SERVICES]', (error as Error).message);
    books = [];
  }
  return books;
}
