/*
 * Turns the screen's parameters into one list: ids of the books, a heading, and where they apply
 * the authors and the template. Each filter asks the story manager in its own way, with
 * independent requests made together. Books themselves aren't loaded here, apart from the one that
 * authors or template are taken from.
 */
import type { BookAuthor, BookId, BookRecord } from '../../../contracts/story-content';
import { app } from '../../app/registry';
import type { FilteredListParameters } from '../../app/root-view/instant-story-history';
import { authorsOf } from '../../catalog/books/author-line';
import { FILTER_TYPE } from '../../config/enumerations';
import { tagLabel } from '../../config/runtime';
import { waitAtMost } from '../../core/timing/waits';

const TEMPLATE_PATIENCE = 3000;

export interface TemplateBook extends BookRecord {
  templateId?: BookId;
  disabledPrompt?: boolean;
}

export interface FilteredList {
  title: string;
  value?: string;
  entries: BookId[];
  authors?: BookAuthor[];
  /** The book from which the listed ones were made. */
  template?: TemplateBook;
}

/** Throws when the list can't be had. */
export async function loadFilteredList({
  filter,
  book,
  episode,
  tag,
}: FilteredListParameters): Promise<FilteredList> {
  const { storyManager } = app;
  if (filter === FILTER_TYPE.Tag && tag) {
    const value = `#${tagLabel(tag)}`;
    return { title: 'Stories Tagged', value, entries: await storyManager.getStoryIdsByTags(tag) };
  }
  if (filter === FILTER_TYPE.Author && book) {
    const [record, entries] = await Promise.all([
      storyManager.getStoryById(book),
      storyManager.getAuthorStoryIds(book),
    ]);
    // The list stands without its book: when the record is missing, only the author rows are
    // empty.
    return { title: 'Stories By', entries, authors: record ? authorsOf(record) : [] };
  }
  // An unknown filter or a missing id gives an empty list, not an error, so the screen says that
  // there are no stories.
  if (filter !== FILTER_TYPE.Similar || !book) return { title: '', entries: [] };
  // Without an episode the empty array leaves the value undefined, and the heading shows its title
  // alone.
  const [[value], { results, promptBook }] = await Promise.all([
    episode ? app.episodes.getChapterTitleFromId(episode) : [],
    storyManager.getContestEntryIds(book),
  ]);
  // The list is of use without its template.
  const record = promptBook && (await waitAtMost(storyManager.findStory(promptBook.uuid), TEMPLATE_PATIENCE));
  // The order matters: fields of the contest's book win over those of the full record.
  const template = record ? { ...record, ...promptBook } : undefined;
  return {
    title: 'More Stories Like',
    value,
    entries: results,
    template,
    authors: record ? authorsOf(record) : [],
  };
}
