import type { BookRecord } from '../../../contracts/story-content';

const joinNames = (names: readonly string[]) =>
  names.length < 2 ? names.join('') : `${names.slice(0, -1).join(', ')} & ${names.at(-1)}`;

/** Who wrote the book, as one line: a text of its own, one full name, or several first names. */
export function getPrintableAuthorName({
  data,
  author,
  coAuthors = [],
}: Partial<Pick<BookRecord, 'author' | 'coAuthors' | 'data'>>): string {
  if (data?.author) return data.author.trim();
  const authors = author ? [author, ...coAuthors] : coAuthors;
  const names = authors.map(({ fullname, firstName, username = '' }) =>
    authors.length === 1 ? fullname || username : firstName || username,
  );
  return joinNames(names).trim();
}
