import { randomUUID } from 'node:crypto';
import { sampleLibrary } from '../sample-library';

/** Lengthens the library with numbered copies of a book under new ids. Returns the function that takes them away. */
export function repeatBook(title: string, copies: number): () => void {
  const library = sampleLibrary();
  const { length } = library;
  const book = library.find(({ record }) => record.title === title);
  if (!book) throw new Error(`The library has no "${title}".`);
  for (let copy = 1; copy <= copies; copy++) {
    library.push({
      ...book,
      record: { ...book.record, id: randomUUID(), title: `${title} ${copy}` },
      episodes: [],
    });
  }
  return () => library.splice(length);
}
