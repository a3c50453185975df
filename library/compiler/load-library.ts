/*
 * Turns the folders of books into records and compiled episodes, or into one error with the faults
 * found. For each folder, loadBook reads the book file first, since an episode is compiled against
 * its book, and then compiles the story files that it names; toBookRecord and toEpisode shape the
 * results. Faults gather in one array that the functions share, and work goes on after them.
 * Spin-offs are tied to their templates only when the books have been read.
 */
import { existsSync, readdirSync, readFileSync } from 'node:fs';
import { join } from 'node:path';
import type {
  BookRecord,
  EpisodeContent,
  EpisodeInfoRecord,
  EpisodeListEntry,
  EpisodeNumber,
  IPerformanceRankDTO,
  MemoryBankBlueprint,
  StoryCharacters,
  StoryInfoRecord,
} from '../../contracts/story-content';
import { LibraryAssets } from './assets';
import { type CompiledEpisode, compileEpisode } from './compile-episode';
import { type Fault, FaultList, LibraryError } from './faults';
import { type BookSource, type EpisodeSource, readBook } from './read-book';

/** One revision of an episode with all its files. */
export interface LibraryEpisode {
  /**
   * The number that the book file gives the episode; the A/B variants of a chapter have the same
   * one.
   */
  storyId: EpisodeNumber;
  entry: EpisodeListEntry;
  info: EpisodeInfoRecord;
  content: EpisodeContent;
  ranks: IPerformanceRankDTO;
}

export interface LibraryBook {
  /** The number by which older records know the book. */
  bookNumber: number;
  /**
   * Changed once after it is built: loadLibrary adds the cover of the template to a spin-off.
   */
  record: BookRecord;
  /** What spin-offs owe this template, a fraction of 1. */
  royalty: number;
  /** The author ids of the only writers who may use this template. */
  exclusiveTo?: number[];
  /** The template from which this book was made. */
  spinOffOf: string | undefined;
  info: StoryInfoRecord;
  characters: StoryCharacters;
  blueprint: MemoryBankBlueprint;
  /** In the order of chapters; A/B variants stand side by side, the control first. */
  episodes: LibraryEpisode[];
}

/** Compiles all books below `folder`/books, in the order of their numbers, or throws one `LibraryError` that lists every fault. */
export function loadLibrary(folder: string): LibraryBook[] {
  const faults: Fault[] = [];
  const assets = new LibraryAssets(folder);
  // A folder without its book file adds a fault but no book: loadBook returns undefined, and the
  // empty list drops it.
  const books = readdirSync(join(folder, 'books'), { withFileTypes: true })
    .filter(entry => entry.isDirectory() && entry.name !== 'icons')
    .flatMap(({ name }) => loadBook(folder, name, assets, faults) ?? []);
  // Needs the complete list, because a template may lie in a folder that is read later than its
  // spin-off.
  for (const { record, spinOffOf } of books.filter(book => book.spinOffOf)) {
    // The id must belong to a template; an ordinary book with that id counts as no match.
    const template = books.find(book => book.record.id === spinOffOf && book.record.isPrompt);
    record.originalBookCover = template?.record.imageAlt;
    if (!template)
      faults.push({ file: 'books', line: 1, message: `"${record.title}" is the spin-off of no template` });
  }
  // No fault is thrown before this point, so one run covers all the books, and a book with faults
  // is never returned.
  if (faults.length) throw new LibraryError(faults);
  return books.sort((one, other) => one.bookNumber - other.bookNumber);
}

function loadBook(
  folder: string,
  name: string,
  assets: LibraryAssets,
  faults: Fault[],
): LibraryBook | undefined {
  const bookFile = `books/${name}/${name}.book`;
  const bookFaults = new FaultList(bookFile);
  if (!existsSync(join(folder, bookFile))) {
    faults.push({ file: bookFile, line: 1, message: 'this file, which describes the book, is missing' });
    return undefined;
  }
  const book = readBook(readFileSync(join(folder, bookFile), 'utf8'), name, assets, bookFaults);
  const episodes = book.episodes.flatMap(source =>
    source.variants.flatMap(variant => {
      const file = `books/${name}/${variant.file}.story`;
      if (!existsSync(join(folder, file))) {
        // The place is the line of the book file that names the story, as the story has no lines
        // to point to.
        bookFaults.add(variant.line, `there is no file "${variant.file}.story"`);
        return [];
      }
      // A separate list, so that these faults carry the path of the story file and not that of the
      // book.
      const episodeFaults = new FaultList(file);
      // Variants share the id of their chapter, so the revision is what tells them apart.
      const setting = { uuid: source.id, revision: variant.revision };
      const text = readFileSync(join(folder, file), 'utf8');
      const compiled = compileEpisode(text, book, setting, assets, episodeFaults);
      faults.push(...episodeFaults.faults);
      return [toEpisode(book, source, variant, compiled)];
    }),
  );
  // Must come after the episodes: a missing story file is added to bookFaults in the loop above,
  // and an earlier copy would lose it.
  faults.push(...bookFaults.faults);
  const record = toBookRecord(book, episodes, assets);
  // The info repeats fields of the record, so the two agree. The originalBookCover, set later, is
  // in the record alone.
  const { title, image, imageAlt, portraitAlt, tags, author, coAuthors, tournament } = record;
  return {
    bookNumber: book.number,
    record,
    royalty: book.royalty,
    exclusiveTo: book.exclusiveTo,
    spinOffOf: book.spinOffOf,
    info: { title, image, imageAlt, portraitAlt, tags, author, coAuthors, tournament },
    characters: book.characters,
    blueprint: book.memories,
    episodes,
  };
}

function toBookRecord(book: BookSource, episodes: LibraryEpisode[], assets: LibraryAssets): BookRecord {
  const { square, upright } = assets.cover(book.cover);
  // Can be empty: readCover refuses a cover without a large picture only if hasCovers is true.
  const image = square.large ?? '';
  // The episode list has one item for each revision, so a chapter under test appears more than
  // once with the same uuid. Finding a title takes id and revision together, since variants can
  // have different titles.
  return {
    id: book.id,
    title: book.title,
    description: book.about,
    image,
    imageAlt: square,
    portraitAlt: upright,
    homeIcon: square.medium ?? image,
    author: book.author,
    coAuthors: book.coAuthors,
    tags: book.tags,
    data: {},
    episodes: book.episodes.flatMap(({ id, chapter, released, variants }) =>
      variants.map(({ revision }) => ({
        uuid: id,
        revision,
        chapter,
        title: episodes.find(({ entry }) => entry.id === id && entry.version === revision)?.entry.title,
        createdAt: released,
      })),
    ),
    completed: book.completed,
    isNorvanOriginal: false,
    liveSessionStreaming: true,
    isPrompt: book.isTemplate,
    promptRequireLegal: book.hasTerms,
    canGetContestEntries: book.isTemplate || Boolean(book.spinOffOf),
    tournament: book.tournament,
  };
}

function toEpisode(
  book: BookSource,
  source: EpisodeSource,
  { cohort, revision }: EpisodeSource['variants'][number],
  { title, about, picture, featured, content, ranks }: CompiledEpisode,
): LibraryEpisode {
  const { id, chapter, test } = source;
  // Undefined if the episode features somebody outside the cast; the name then becomes an empty
  // text.
  const character = book.characters[featured.alias];
  // The abTest part is left out for a chapter without a test. Its keys are the ids of book and
  // episode, so the variants of a chapter belong to one test and differ by cohort.
  const entry: EpisodeListEntry = {
    id,
    story: book.id,
    chapter,
    version: revision,
    title,
    description: about,
    backgroundImage: picture,
    character: {
      name: character?.name ?? '',
      properties: { ...character?.properties, expression: featured.expression },
    },
    ...(test && {
      abTest: {
        test: { name: test, namespace: 'episodes', mainKey: book.id, secondaryKey: id },
        cohort: { name: cohort, payload: { revision } },
      },
    }),
  };
  // An empty tint leaves the filter out altogether instead of setting it to an empty text.
  return {
    storyId: source.number,
    entry,
    info: {
      story: book.id,
      id,
      version: revision,
      displaySettings: { ...(book.tint && { filter: book.tint }) },
    },
    content,
    ranks,
  };
}
