import type { BookId, EpisodeId } from '../contracts/story-content';
import type { LibraryBook, LibraryEpisode } from '../library/compiler/load-library';
import { Refusal } from './plumbing/framework';
import { type State, table } from './plumbing/state';
import { sampleLibrary } from './sample-library';

export interface CatalogueBook extends LibraryBook {
  /** Revisions that a newer one has replaced. No list names them, but readers in the middle still get them. */
  replaced?: LibraryEpisode[];
}

/** What authors have published, by the book's id. */
export const publishedBooksOf = table<CatalogueBook>('published-books');

/** Every book that readers can find: the library's, then the published ones. */
export const catalogue = (state: State): CatalogueBook[] => [
  ...sampleLibrary(),
  ...publishedBooksOf(state).find(),
];

/** Every revision of a book's episodes, the current ones first. */
export const revisionsOf = ({ episodes, replaced = [] }: CatalogueBook) => [...episodes, ...replaced];

export const allEpisodes = (state: State) => catalogue(state).flatMap(revisionsOf);

/** Ids are written in lower case. */
export const findBook = (state: State, id: BookId | undefined): CatalogueBook | undefined =>
  sampleLibrary().find(({ record }) => record.id === id) ?? publishedBooksOf(state).get(id ?? '');

export function bookOf(state: State, id: BookId | undefined): CatalogueBook {
  const book = findBook(state, id);
  if (!book) throw new Refusal(404, { message: 'No such book' });
  return book;
}

/** "{episode}" means the current revision, the control variant of an A/B test; "{episode}-{revision}" another. */
export function episodeOf(state: State, name: EpisodeId | undefined): LibraryEpisode {
  const episode = allEpisodes(state).find(
    ({ entry }) => name === entry.id || name === `${entry.id}-${entry.version}`,
  );
  if (!episode) throw new Refusal(404, { message: 'No such episode' });
  return episode;
}
