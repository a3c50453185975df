/*
 * Builds the markup of the library: the search form with an empty list, and a section for each
 * book to go into it. The page finds its way by what is written here, such as the field names, the
 * list's class, and the data attributes for authors and characters, so these must change together
 * with it.
 */
import type { BookRecord, EpisodeListEntry, StoryCharacters } from '../../../contracts/story-content';
import type { LibraryReport } from '../../../services/library-report';
import { getPrintableAuthorName } from '../../../src/catalog/books/author-line';
import { html } from '../../../src/core/markup';

type Word = LibraryReport[string] | undefined;

export interface ShownBook {
  book: BookRecord;
  coverAddress: string;
  /** Every variant. */
  episodes: EpisodeListEntry[];
  /**
   * Keyed by alias, the same key that the data attribute carries back to the page.
   */
  characters: StoryCharacters;
}

/**
 * An episode that the report doesn't know gives undefined instead of a line. Only exactly one
 * ending is written in the singular, so 0 and 2 both read "endings".
 */
const wordOf = (word: Word) =>
  word &&
  html`<span class="library__word ${word.problems.length ? 'is-bad' : ''}">
    ${word.shortest} to ${word.longest} steps of ${word.total}, ${word.endings.length} ending${word.endings.length === 1 ? '' : 's'}.
    ${word.problems.length ? word.problems.join('; ') : 'No problems.'}
  </span>`;

/**
 * The title of a tag is what the search gets and the label what is seen. An empty value stands for
 * no tag filter.
 */
export const libraryPage = (tags: readonly { title: string; label: string }[]) => html`
  <main class="library">
    <form class="library__search">
      <input class="field-input" type="search" name="search" placeholder="Title of a book or an episode">
      <select class="field-input" name="tag" aria-label="Tag">
        <option value="">All tags</option>
        ${tags.map(({ title, label }) => html`<option value="${title}">${label}</option>`)}
      </select>
    </form>
    <div class="library__books"></div>
  </main>`;

/**
 * Must stay a single root element, as the page matches sections to books by position. Id and
 * version serve twice: episode e1 in version 3 links to "#library/e1/3" and has its report under
 * "e1-3". Variants of a chapter are entries of their own, told apart by the cohort's name.
 */
export const bookSection = (
  { book, coverAddress, episodes, characters }: ShownBook,
  report: LibraryReport,
) => html`
  <section class="library__book">
    <img src="${coverAddress}" alt="Cover" loading="lazy">
    <h2>${book.title}</h2>
    <p>by <button type="button" data-author="${book.author.id}">${getPrintableAuthorName(book)}</button>
      · ${book.tags.join(', ')}</p>
    <p>${book.description}</p>
    <ul class="library__episodes">
      ${episodes.map(
        ({ id, version, chapter, title, abTest }) => html`
          <li><a href="#library/${id}/${version}">${chapter}. ${title} ${abTest && html`<em>(${abTest.cohort.name})</em>`}</a>
            ${wordOf(report[`${id}-${version}`])}</li>`,
      )}
    </ul>
    <div class="library__cast">
      ${Object.entries(characters).map(
        ([alias, { name }]) =>
          html`<figure><div data-character="${alias}"></div><figcaption>${name}</figcaption></figure>`,
      )}
    </div>
  </section>`;
