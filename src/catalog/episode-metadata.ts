import type {
  BookDisplayData,
  BookId,
  BookRecord,
  CoverPaths,
  EpisodeId,
  EpisodeListEntry,
  EpisodeNumber,
  PortraitPaths,
  StoryInfoRecord,
} from '../../contracts/story-content';

/** What only one of the two ways to a book brings along. */
type BookExtras = Partial<
  Pick<BookRecord, 'author' | 'canGetContestEntries' | 'coAuthors' | 'data' | 'originalBookCover' | 'tags'>
>;

/** What the episodes of one book share. */
export interface BookMetadata extends BookExtras {
  bookTitle: string;
  comingSoon: false;
  image: string;
  imageAlt: CoverPaths;
  portraitAlt: PortraitPaths;
  tournament?: BookRecord['tournament'];
  /** In the order of chapters, as this player reads them. */
  chapters: EpisodeMetadata[];
  /** The same as a live room plays them. */
  chaptersControlGroup: EpisodeMetadata[];
}

/** An episode as screens find it by its id. */
export interface EpisodeMetadata {
  id: EpisodeId;
  /** The id again: analytics know stories by their key. */
  key: EpisodeId;
  bookId: BookId;
  book: BookMetadata;
  /** Its place in the book, from 1. */
  number: number;
  chapter: number;
  /** The revision to play. */
  version: number;
  title: string;
  description: string;
  abTest?: EpisodeListEntry['abTest'];
  /** A path; a full address once `getStoryInfo` was asked for the episode. */
  homeIcon: string;
  imageAlt: CoverPaths;
  portraitAlt: PortraitPaths;
  originalBookCover?: CoverPaths;
  data?: BookDisplayData;
  /** The number by which comments and live rooms know the episode, once learned. */
  storyId?: EpisodeNumber;
  /** Shares of a live stream's income, once learned. */
  streamShare?: number;
  spinOffShare?: number;
}

const bookMetadata = (
  { title, image, imageAlt, portraitAlt, tournament }: BookRecord | StoryInfoRecord,
  extras: BookExtras,
): BookMetadata => ({
  bookTitle: title,
  comingSoon: false,
  image,
  imageAlt,
  portraitAlt,
  tournament,
  ...extras,
  chapters: [],
  chaptersControlGroup: [],
});

export function bookOfRecord(record: BookRecord): BookMetadata {
  const { canGetContestEntries, author, coAuthors, originalBookCover, data } = record;
  return bookMetadata(record, { canGetContestEntries, author, coAuthors, originalBookCover, data });
}

export const bookOfStoryInfo = (info: StoryInfoRecord) => bookMetadata(info, { tags: info.tags });

export const episodeToStoryInfoObject = (
  { id, story, chapter, version, title, description, abTest }: EpisodeListEntry,
  book: BookMetadata,
  number: number,
): EpisodeMetadata => ({
  id,
  key: id,
  bookId: story,
  book,
  number,
  chapter,
  version,
  title,
  description,
  abTest,
  homeIcon: book.image,
  imageAlt: book.imageAlt,
  portraitAlt: book.portraitAlt,
  originalBookCover: book.originalBookCover,
  data: book.data,
});
