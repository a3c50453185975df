/*
 * Fills the landing screen with one card per book and lets a card open an episode. The first
 * opening loads the books through the shelf and builds the cards; later openings keep those cards
 * and just refresh the reader's place on them. While there are no cards, an opening, a return of
 * the connection or a tap on the retry button starts the loading again.
 */
import type { BookRecord } from '../../../contracts/story-content';
import { app } from '../../app/registry';
import { Latest } from '../../core/latest';
import { log } from '../../core/log';
import { setMarkup } from '../../core/markup';
import { getStoryImagePath } from '../../core/pictures/covers';
import { Screen } from '../../core/ui/screen';
import { AvailableThreads } from '../../memory/progress/threads';
import { BookCard } from './book-card';
import { type ReadingPlace, Shelf, type ShelfPartners } from './shelf';
import './showcase.css';
import { shelfLoading, shelfNotice } from './showcase.template';

declare module '../../app/registry' {
  interface Views {
    showcase: Showcase;
  }
}

/** Opens an episode; on the main thread the one where the reader is. */
function openEpisode({ episodes, next, progress }: ReadingPlace, index: number) {
  const episode = episodes[index];
  // An empty book, or an index past its end, gives a rejected promise and not a throw, so the
  // caller has one way of failure to handle.
  if (!episode) return Promise.reject(new Error('The book has no episodes.'));
  // With next = 3, index 1 is a replay, while index 3 goes on in the main thread and resumes if
  // the progress is 'reading'. Once the book is finished, any index is a replay.
  const isReplay = index < next || progress === 'finished';
  return app.getInstance().showStoryScreen(episode.id, {
    resume: progress === 'reading' && !isReplay,
    version: episode.version,
    // What was read already is replayed without touching the reader's progress.
    thread: isReplay ? AvailableThreads.FunMode : AvailableThreads.Main,
  });
}

/** The landing screen: the library's books on one shelf. */
export class Showcase extends Screen {
  private cards: BookCard[] = [];
  /**
   * Tells an overtaken filling from the current one, since several events can start one.
   */
  private readonly loads = new Latest();
  private readonly shelf: Shelf;

  constructor(partners?: ShelfPartners) {
    super();
    this.shelf = new Shelf(
      partners ?? {
        stories: app.storyManager,
        player: () => app.user,
        progress: () => app.Managers.choiceMemoryManager,
      },
    );
  }

  override get className() {
    return 'showcase-screen';
  }

  override didOpen(_book?: Record<'storyId' | 'episodeId' | 'version', string | null>) {
    void this.show();
  }

  online() {
    if (!this.cards.length) void this.show();
  }

  protected override didLoad() {
    this.el.addEventListener('click', event => {
      // The listener sits on the screen's own element because the retry button comes and goes with
      // the markup inside it.
      if ((event.target as Element).closest('.showcase-retry-button')) void this.show();
    });
  }

  /** Books that are on the shelf stay there; only the reader's places are looked up anew. */
  private async show() {
    // After a failed or overtaken filling the cards may still be empty, and then the loop below
    // does nothing.
    if (!this.cards.length) await this.fill();
    for (const card of this.cards) void card.refresh();
  }

  private async fill() {
    const run = this.loads.start();
    setMarkup(this.el, shelfLoading());
    try {
      const books = await this.shelf.loadBooks();
      // A later filling owns the screen by now, so this one must touch neither the cards nor the
      // markup.
      if (run.isStale) return;
      this.cards = books.map(book => this.createCard(book));
      if (books.length) this.el.replaceChildren(...this.cards.map(({ el }) => el));
      else
        setMarkup(
          this.el,
          shelfNotice('No stories yet', 'New books will appear here as soon as they are out.'),
        );
    } catch (error) {
      log.warn('[SHOWCASE] The shelf could not be filled.', error);
      if (run.isStale) return;
      setMarkup(
        this.el,
        shelfNotice('Something went wrong...', 'Please check your connection and try again.', 'RETRY'),
      );
    }
  }

  private createCard(book: BookRecord) {
    const path = getStoryImagePath(book);
    return new BookCard(book, {
      coverAddress: path && app.storyManager.imageHost + path,
      isBegun: this.shelf.isBegun(book),
      findPlace: () => this.shelf.findPlace(book),
      open: openEpisode,
    });
  }
}
