import type { BookAuthor, BookDisplayData } from '../../../contracts/story-content';
import { TEMP_VERIFIED_AUTHOR_ID } from '../../config/flags';

const joinNames = (names: readonly string[]) =>
  names.length < 2 ? names.join('') : `${names.slice(0, -1).join(', ')} & ${names.at(-1)}`;

/** Who wrote the book, as one line: a text of its own, one full name, or several first names. */
export function getPrintableAuthorName({
  data,
  author,
  coAuthors = [],
}: {
  author?: Partial<BookAuthor>;
  coAuthors?: Partial<BookAuthor>[];
  data?: BookDisplayData;
}): string {
  if (data?.author) return data.author.trim();
  const authors = author ? [author, ...coAuthors] : coAuthors;
  const names = authors.map(({ fullname, firstName, username = '' }) =>
    authors.length === 1 ? fullname || username : firstName || username,
  );
  return joinNames(names).trim();
}

export const isVerifiedAuthor = (author: Partial<BookAuthor> | undefined) =>
  Boolean(author?.isVerified) || Number(author?.id) === TEMP_VERIFIED_AUTHOR_ID;
