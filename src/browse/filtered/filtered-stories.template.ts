/*
 * Renders the filtered list screen as markup, with no state and no requests of its own. The page
 * comes first: a header or a template block, author rows, and one placeholder button per book id.
 * When a book has been found, its placeholder gets the content built by the story item function.
 * The class names and data attributes are what the screen's click handler and its cell loader look
 * for, so both sides have to change together.
 */
import type { BookAuthor, BookRecord } from '../../../contracts/story-content';
import { getPrintableAuthorName, isVerifiedAuthor } from '../../catalog/books/author-line';
import { thumbnailAddress } from '../../catalog/books/cover-address';
import { html } from '../../core/markup';
import { formatForThousands } from '../../core/text/formats';
import { smallCover } from '../../core/ui/framed-picture';
import { icon, lineIcon } from '../../core/ui/icons';
import { BROWSE_ICONS } from '../browse-icons';
import type { FilteredList, TemplateBook } from './load-filtered-list';

/** Counts that aren't known are absent, and likes where the configuration hides them. */
export interface ShownCounts {
  /**
   * Compared with undefined when drawn, so a count of 0 is still shown while an absent one leaves
   * out its icon as well.
   */
  comments?: number;
  likes?: number;
}

const WRITE = lineIcon(html`<path d="M4 20l1-4.500L16.500 4 20 7.500 8.500 19zM14 6.500l3.500 3.500"/>`);

const thumbnail = (book: BookRecord) => smallCover(thumbnailAddress(book));

/**
 * The caller chooses the format: the template block prints the plain number, the cells of the list
 * use the thousands format.
 */
const countsLine = ({ comments, likes }: ShownCounts, format: (count: number) => string) => html`
  <span class="filtered-counts">
    ${comments !== undefined && html`<span>${icon('chat')}${format(comments)}</span>`}
    ${likes !== undefined && html`<span>${icon('heart')}${format(likes)}</span>`}
  </span>`;

/**
 * With a value, the title becomes the small text before it, as in "Stories Tagged" and then the
 * tag; without one, the title fills the heading.
 */
export const listHeader = ({ title, value }: Pick<FilteredList, 'title' | 'value'>) => html`
  <header class="filtered-header">
    <button type="button" class="icon-button filtered-header-back" aria-label="Back">${icon('back')}</button>
    <h1 class="line-clamp-3">${value ? html`<small>${title}</small> ${value}` : title}</h1>
  </header>`;

/**
 * A disabled template gets the noTouch class, which the click handler excludes, so tapping it
 * opens nothing. Its share button keeps working.
 */
const templateBlock = (template: TemplateBook, counts: ShownCounts) => html`
  <div class="prompt-header ${template.disabledPrompt && 'is-disabled'}">
    <button type="button" class="prompt-story ${template.disabledPrompt && 'noTouch'}" data-id="${template.id}">
      ${thumbnail(template)}
      <span>
        <strong class="line-clamp-3" dir="auto">${template.title}</strong>
        <span class="prompt-story__author line-clamp-2" dir="auto">${getPrintableAuthorName(template)}</span>
        ${countsLine(counts, String)}
      </span>
    </button>
    <button type="button" class="icon-button prompt-share-button" data-needs="links" aria-label="Share">${BROWSE_ICONS.share}</button>
  </div>`;

/**
 * The ids sit on the row, not on its buttons, so the handler reads them from a button's parent. An
 * author with id 0 gets no follow button.
 */
const authorRow = ({ id, name, username }: BookAuthor) => html`
  <div class="prompt-author-group" data-id="${id}" data-username="${username || name}">
    <button type="button" class="prompt-author-item"><span dir="auto">${name}</span>${icon('forward')}</button>
    ${
      Boolean(id) &&
      html`<button type="button" class="button button--small prompt-author-subscribe-button">${icon('bell')}<span>Follow</span></button>`
    }
  </div>`;

export const filteredList = (list: FilteredList, templateCounts: ShownCounts) => html`
  ${list.template ? templateBlock(list.template, templateCounts) : listHeader(list)}
  <div class="prompt-author-list">${list.authors?.map(authorRow)}</div>
  <div class="filtered-story-list">
    ${list.entries.map(id => html`<button type="button" class="filtered-story-item lazystory" data-id="${id}" aria-label="Loading">${smallCover()}</button>`)}
  </div>
  ${
    list.template?.templateId &&
    !list.template.disabledPrompt &&
    html`<button type="button" class="button button--primary button--capitals filtered-use-this-prompt">${WRITE}USE THIS TEMPLATE</button>`
  }`;

/**
 * A string in the book's data wins over the book's own label, even when it is empty: the badge is
 * then left out and the other label isn't tried.
 */
export function filteredStoryItem(book: BookRecord, counts: ShownCounts, isBegun: boolean) {
  const label = typeof book.data?.label === 'string' ? book.data.label : book.label;
  return html`
    <span class="filtered-story-image">
      ${thumbnail(book)}
      ${label && html`<span class="filtered-story-label">${label}</span>`}
      ${isBegun && html`<span class="filtered-story-resume">RESUME</span>`}
    </span>
    <strong dir="auto">${book.title}</strong>
    <span class="filtered-story-author">
      <span dir="auto">${book.author && getPrintableAuthorName(book)}</span>${isVerifiedAuthor(book.author) && BROWSE_ICONS.verified}
    </span>
    ${countsLine(counts, formatForThousands)}`;
}
