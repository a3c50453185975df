import type { BookAuthor, BookDisplayData } from '../../../contracts/story-content';
import { TEMP_VERIFIED_AUTHOR_ID } from '../../config/flags';
import { sameId } from '../../core/data/same-id';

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

/** The main author, then the co-authors. */
export const authorsOf = <Author>({
  author,
  coAuthors,
}: {
  author: Author;
  coAuthors?: readonly Author[];
}) => [author, ...(coAuthors ?? [])];

/** Whether that creator is one of the book's authors; never for a reader who has no creator's id. */
export const isWrittenBy = (
  book: { author?: Pick<BookAuthor, 'id'>; coAuthors?: readonly Pick<BookAuthor, 'id'>[] },
  authorId: number | string | null | undefined,
) => Boolean(authorId) && [book.author, ...(book.coAuthors ?? [])].some(one => sameId(one?.id, authorId));
