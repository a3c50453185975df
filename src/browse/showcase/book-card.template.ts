/*
 * Builds the markup of a book's card and, separately, the rows of its episodes. The card starts
 * with an empty, hidden list, because the rows depend on the reader's place, which is found later.
 * A row's state follows from its index and that place, and decides its look, its number and
 * whether it can be pressed.
 */
import type { BookRecord } from '../../../contracts/story-content';
import { getPrintableAuthorName } from '../../catalog/books/author-line';
import { html } from '../../core/markup';
import { icon } from '../../core/ui/icons';
import type { ReadingPlace } from './shelf';

/**
 * Labels without an entry here are shown as they are.
 */
const BADGES = { NEW: 'New Story!', UPDATED: 'New Episode!' } as const;

const countOf = (episodes: number) => (episodes === 1 ? '1 episode' : `${episodes} episodes`);

/**
 * The cover is optional; the title beneath it stands in when there is none or it fails to load.
 */
export const bookCard = (
  book: BookRecord,
  cover: string | undefined,
  episodes: number,
  readLabel: string,
) => html`
  <article class="book-card">
    <button type="button" class="book-card__cover" aria-label="Read ${book.title}">
      <span class="book-card__placeholder" aria-hidden="true">${book.title}</span>
      ${cover && html`<img src="${cover}" alt="" decoding="async" width="600" height="816">`}
      ${book.data?.label && html`<span class="book-card__badge">${BADGES[book.data.label] ?? book.data.label}</span>`}
    </button>
    <h2 class="book-card__title">${book.title}</h2>
    <p class="book-card__author">by ${getPrintableAuthorName(book)}</p>
    <p class="book-card__about">${book.description}</p>
    <div class="book-card__actions">
      <button type="button" class="button button--primary book-card__read">${readLabel}</button>
      <button type="button" class="button button--secondary book-card__more" aria-expanded="false">
        ${countOf(episodes)} ${icon('forward')}
      </button>
    </div>
    <ol class="book-card__episodes" hidden></ol>
  </article>`;

/**
 * With next at 2 while reading, rows 0 and 1 are read, 2 is next and 3 is later. A finished book
 * has next at its last row, so progress must be checked first or that row would count as unread.
 */
const stateOf = ({ next, progress }: ReadingPlace, index: number) => {
  if (index < next || progress === 'finished') return 'read';
  return index === next ? 'next' : 'later';
};

/** Episodes that the reader hasn't reached can't be opened yet. */
export const episodeRows = (place: ReadingPlace) =>
  place.episodes.map((episode, index) => {
    // The data attribute counts from 0, as the place does; the number on the row counts from 1.
    const state = stateOf(place, index);
    return html`
      <li>
        <button type="button" class="episode-row is-${state}" data-episode="${index}" ${state === 'later' && html`disabled`}>
          <span class="episode-row__number">${state === 'read' ? icon('check') : index + 1}</span>
          <span class="episode-row__title">${episode.title}</span>
          <span class="episode-row__about">${episode.description}</span>
        </button>
      </li>`;
  });
