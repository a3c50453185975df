import type { FeedAnswer, FeedOptions } from '../../../contracts/recommender';
import type { BookId } from '../../../contracts/story-content';
import { addTimeout } from '../../core/timing/waits';
import { norvanStorage } from '../../storage/norvan-storage';
import type { FeedPartners } from './feed-partners';

/** How the feed was last asked for, and the books that will probably lead it next time. */
interface LastFeed {
  options: FeedOptions;
  books: BookId[];
}

/** The early request may have been refused before the sign-in, or lost. */
const PATIENCE = 2000;
const LAST_FEED = 'lastFeed';

/** Lets a start ask for the feed beside the sign-in, by what the last visit knew. */
export class EarlyFeed {
  private asked: { question: string; answer: Promise<FeedAnswer> } | undefined;

  constructor(
    private readonly recommender: FeedPartners['recommender'],
    /** Whose feed it is. */
    private readonly reader: () => unknown[],
  ) {}

  /** Sends last time's question again, and names the books to ask for. */
  start(): BookId[] {
    const last = norvanStorage.readJSON<LastFeed>(LAST_FEED);
    if (!last) return [];
    const answer = this.recommender.getFeed(last.options);
    answer.catch(() => undefined);
    this.asked = { question: this.questionOf(last.options), answer };
    return last.books;
  }

  /** The early answer counts once, and only for the same question; one that is late or has failed is asked for anew. */
  ask(options: FeedOptions): Promise<FeedAnswer> {
    const { asked } = this;
    this.asked = undefined;
    norvanStorage.setJSON(LAST_FEED, { options, books: [] });
    const ask = () => this.recommender.getFeed(options);
    return asked?.question === this.questionOf(options)
      ? addTimeout(asked.answer, PATIENCE).catch(ask)
      : ask();
  }

  keepBooks(books: BookId[]) {
    const last = norvanStorage.readJSON<LastFeed>(LAST_FEED);
    if (last) norvanStorage.setJSON(LAST_FEED, { ...last, books });
  }

  private questionOf(options: FeedOptions) {
    return JSON.stringify([...this.reader(), options]);
  }
}
