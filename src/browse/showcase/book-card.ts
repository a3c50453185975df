/*
 * Puts a book's card on the page and lets the reader open it at the right episode. What it knows
 * of the reader comes from its partners: a rough label at once, then the exact place, which sets
 * the button's text and fills the episode rows. The place is kept as a promise, so that a tap
 * during the search waits for it and doesn't start another.
 */
import type { BookRecord } from '../../../contracts/story-content';
import { filterCompleteEpisodeList } from '../../catalog/books/book-episodes';
import { NETWORK_FAILURE } from '../../config/texts';
import { createElement, html, setMarkup } from '../../core/markup';
import { notificationModalInstance } from '../../core/ui/dialogs/notification-modal';
import { bookCard, episodeRows } from './book-card.template';
import type { ReadingPlace } from './shelf';

export interface BookCardPartners {
  coverAddress: string | undefined;
  /** Whether the reader has begun the book, known before his place in it. */
  isBegun: boolean;
  /**
   * May reject; the card then forgets the attempt and asks again when the place is next needed.
   */
  findPlace(): Promise<ReadingPlace>;
  /** Resolves once the story shows, or can't be shown. */
  open(place: ReadingPlace, index: number): Promise<unknown>;
}

const START = 'Start reading';

/**
 * Episode numbers count from 1 for the reader: next at 1 while reading gives "Continue episode 2".
 */
const readLabel = ({ next, progress }: ReadingPlace) =>
  ({
    unread: START,
    reading: `Continue episode ${next + 1}`,
    'new episode': `Read episode ${next + 1}`,
    finished: 'Read again',
  })[progress];

/** A book on the shelf, with its episodes. */
export class BookCard {
  readonly el: HTMLElement;
  private place: Promise<ReadingPlace> | undefined;
  private isOpening = false;

  constructor(
    book: BookRecord,
    private readonly partners: BookCardPartners,
  ) {
    // Counts the complete episodes from the book record, so the number can show before the
    // reader's place is known.
    const count = filterCompleteEpisodeList(book.episodes).length;
    const label = partners.isBegun ? 'Continue' : START;
    this.el = createElement(bookCard(book, partners.coverAddress, count, label));
    const cover = this.el.querySelector('img');
    cover?.addEventListener('load', () => cover.classList.add('is-loaded'));
    // Removing a broken image uncovers the title that lies in its place.
    cover?.addEventListener('error', () => cover.remove());
    this.el.addEventListener('click', event => this.onClick(event.target as Element));
  }

  /** Looks anew where the reader is. */
  async refresh() {
    const finding = this.partners.findPlace();
    // Stored before the wait, so that callers can await it right after calling this method. It
    // also marks the newest search: an older one that ends later finds another promise here and
    // leaves the card alone.
    this.place = finding;
    const place = await finding.catch(() => undefined);
    if (this.place !== finding) return;
    if (!place) {
      // The next tap asks again.
      this.place = undefined;
      return;
    }
    this.find('.book-card__read').textContent = readLabel(place);
    setMarkup(this.find('.book-card__episodes'), html`${episodeRows(place)}`);
  }

  private onClick(target: Element) {
    const button = target.closest('button');
    if (!button) return;
    // Every button except the one for the episode list opens the book: cover, read button and
    // rows.
    if (button.matches('.book-card__more')) this.toggleEpisodes(button);
    else void this.open(button);
  }

  private toggleEpisodes(button: HTMLElement) {
    const isShown = button.ariaExpanded !== 'true';
    button.ariaExpanded = String(isShown);
    const list = this.find('.book-card__episodes');
    list.hidden = !isShown;
    if (!isShown) return;
    // After a failed search the rows are missing, so showing the list is a chance to ask again.
    if (!this.place) void this.refresh();
    list.scrollIntoView({ block: 'nearest', behavior: 'smooth' });
  }

  /**
   * One opening at a time, until the partner's promise settles. A failed search or opening ends in
   * the network notice, and the card can be used again.
   */
  private async open(button: HTMLElement) {
    if (this.isOpening) return;
    this.isOpening = true;
    this.el.classList.add('is-opening');
    try {
      if (!this.place) void this.refresh();
      const place = await this.place!;
      const { episode } = button.dataset;
      // A finished book starts over at 0, though its next points to the last episode. This applies
      // to the cover and the read button; a row has its own index and goes there.
      const first = place.progress === 'finished' ? 0 : place.next;
      await this.partners.open(place, episode === undefined ? first : Number(episode));
    } catch {
      void notificationModalInstance(NETWORK_FAILURE).open();
    } finally {
      this.isOpening = false;
      this.el.classList.remove('is-opening');
    }
  }

  private find(selector: string) {
    return this.el.querySelector(selector) as HTMLElement;
  }
}
