import type { FeedAnswer, FeedOptions } from '../../../contracts/recommender';
import type { BookId } from '../../../contracts/story-content';
import { Scope } from '../../core/scope';
import { askAhead } from '../../core/timing/ask-ahead';
import { norvanStorage } from '../../storage/norvan-storage';
import type { FeedPartners } from './feed-partners';

/** How the feed was last asked for, and the books that will probably lead it next time. */
interface LastFeed {
  options: FeedOptions;
  books: BookId[];
}

const LAST_FEED = 'lastFeed';

/** Lets a start ask for the feed beside the sign-in, by what the last visit knew. */
export class EarlyFeed {
  private readonly getFeed = askAhead((options: FeedOptions, ..._reader: unknown[]) =>
    this.recommender.getFeed(options),
  );

  constructor(
    private readonly recommender: FeedPartners['recommender'],
    /** Whose feed it is. */
    private readonly reader: () => unknown[],
  ) {}

  /** Sends last time's question again, and names the books to ask for. */
  start(): BookId[] {
    const last = norvanStorage.readJSON<LastFeed>(LAST_FEED);
    if (!last) return [];
    this.getFeed.ahead(new Scope(), last.options, ...this.reader());
    return last.books;
  }

  /** The early answer counts once, and only for the same question. */
  ask(options: FeedOptions): Promise<FeedAnswer> {
    norvanStorage.setJSON(LAST_FEED, { options, books: [] });
    const answer = this.getFeed(options, ...this.reader());
    this.getFeed.forget();
    return answer;
  }

  keepBooks(books: BookId[]) {
    const last = norvanStorage.readJSON<LastFeed>(LAST_FEED);
    if (last) norvanStorage.setJSON(LAST_FEED, { ...last, books });
  }
}
