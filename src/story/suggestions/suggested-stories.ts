/*
 * Builds a row of suggested books and fills each card only when it is seen. `fetchSuggestions`
 * settles the list of books and sends one request for all their counts; the cards share its
 * promise. A card then loads its own book, shows cover, title and creator at once, and adds the
 * count when the shared answer is in. A card whose book can't be loaded removes itself, so the row
 * may end up shorter than the list.
 */
import type { BookFeedData } from '../../../contracts/game-server/content';
import type { BookId } from '../../../contracts/story-content';
import { coverAddress } from '../../catalog/books/cover-address';
import { sameId } from '../../core/data/same-id';
import { log } from '../../core/log';
import { createElement, html, setMarkup } from '../../core/markup';
import { getStoryImagePath } from '../../core/pictures/covers';
import type { Scope } from '../../core/scope';
import { formatForTenThousand } from '../../core/text/formats';
import { askUntilAnswered } from '../../core/timing/ask-until-answered';
import { setPicture, smallCover } from '../../core/ui/framed-picture';
import { partsOf } from '../../core/ui/parts';
import { whenSeen } from '../../core/ui/when-seen';
import { STORY_ICONS } from '../story-icons';
import type { StoryPartners } from '../story-partners';
import './suggestions.css';

export interface Suggestions {
  bookIds: BookId[];
  storyManager: StoryPartners['storyManager'];
  /** Nothing when the server refused. */
  statistics: Promise<BookFeedData[] | undefined>;
}

interface RowOptions {
  className: string;
  /** A card without its count goes; otherwise only the count is missing. */
  needsStatistics?: boolean;
  /** The slot is the card's place in the row, from 1. */
  onSelect(bookId: BookId, slot: number, card: HTMLElement): unknown;
}

/** The configured books other than the one being read, with their counts on the way. */
export function fetchSuggestions(
  { serverGateway, storyManager }: StoryPartners,
  scope: Scope,
  configured: readonly BookId[] | null | undefined,
  current: BookId,
): Suggestions {
  // No configuration counts as an empty list. With books 1, 2 and 3 configured and 2 being read, 1
  // and 3 remain.
  const bookIds = (configured ?? []).filter(id => !sameId(id, current));
  // With no books left the answer is an empty list, and the server isn't asked.
  const ask = async () => (bookIds.length ? serverGateway.getFeedData(bookIds) : []);
  // The failure is turned into undefined here, once for all cards, so waiting for `statistics`
  // never throws in `loadStoryItem`.
  return { bookIds, storyManager, statistics: askUntilAnswered(scope, ask).catch(() => undefined) };
}

async function loadStoryItem(
  scope: Scope,
  card: HTMLElement,
  bookId: BookId,
  { statistics, storyManager }: Suggestions,
  options: RowOptions,
) {
  const part = partsOf(card);
  card.classList.remove('lazy');
  try {
    const book = await askUntilAnswered(scope, () => storyManager.findStory(bookId));
    // A book without episodes is treated like a missing one, as there would be nothing to open.
    // The error goes to the catch below, which removes the card.
    if (!book?.episodes.length) throw new Error(`The book ${bookId} can't be had.`);
    setPicture(card, coverAddress(getStoryImagePath(book)));
    // The placeholder label has to go, or screen readers would go on announcing it in place of the
    // title.
    card.ariaLabel = null;
    part('msc-modal-story-title').textContent = book.title;
    part('msc-modal-story-creator').textContent = book.author?.name ?? '';

    // Waited for only after the title is in place, so slow counts don't hold up the card.
    const counts = (await statistics)?.find(({ storyUuid }) => sameId(storyUuid, bookId));
    if (!counts && options.needsStatistics) throw new Error(`The book ${bookId} has no statistics.`);
    if (!counts) return;
    // Anything that isn't a number becomes 0: "12" gives 12, while a missing value gives NaN and
    // then 0.
    const favorites = Number(counts.favorites) || 0;
    if (book.stats) book.stats.favoriteCount = favorites;
    setMarkup(
      part('msc-modal-story-favorites'),
      html`${STORY_ICONS.bookmark}${formatForTenThousand(favorites)}`,
    );
  } catch (error) {
    log.warn('An error occurred: ', error);
    card.remove();
  }
}

/** A row of covers that scrolls sideways; each loads when it comes into view. */
export function suggestedStories(scope: Scope, suggestions: Suggestions, options: RowOptions) {
  const row = createElement(html`<div class="suggested-stories ${options.className}"></div>`);
  for (const bookId of suggestions.bookIds) {
    const card = createElement(html`
      <button type="button" class="msc-modal-story-container lazy" data-book-uuid="${bookId}" aria-label="A suggested story">
        <span class="msc-modal-story-image">${smallCover()}</span>
        <span class="msc-modal-story-info">
          <span class="msc-modal-story-title line-clamp-2" dir="auto"></span>
          <span class="msc-modal-story-creator" dir="auto"></span>
          <span class="msc-modal-story-favorites"></span>
        </span>
      </button>`);
    whenSeen(scope, card, () => loadStoryItem(scope, card, bookId, suggestions, options));
    // The slot is worked out at the click, because cards may have removed themselves by then. If
    // the first of three is gone, the second one reports slot 1, which is the place the reader
    // sees.
    scope.listen(card, 'click', () => options.onSelect(bookId, [...row.children].indexOf(card) + 1, card));
    row.append(card);
  }
  return row;
}
