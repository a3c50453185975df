import type { FeedAnswer, FeedOptions } from '../../../contracts/recommender';
import type { BookId } from '../../../contracts/story-content';
import { app } from '../../app/registry';
import { norvanStorage } from '../../storage/norvan-storage';

/** How the feed was last asked for, and the books that will probably lead it next time. */
interface LastFeed {
  options: FeedOptions;
  books: BookId[];
}

const LAST_FEED = 'lastFeed';

const questionOf = (options: FeedOptions) =>
  JSON.stringify([app.user.userData.id, app.storyManager.mainAccountPlayerId, options]);

/** Lets a start ask for the feed beside the sign-in, by what the last visit knew. */
export class EarlyFeed {
  private asked: { question: string; answer: Promise<FeedAnswer> } | undefined;

  /** Sends last time's question again, and names the books to ask for. */
  start(): BookId[] {
    const last = norvanStorage.readJSON<LastFeed>(LAST_FEED);
    if (!last) return [];
    const asked = {
      question: questionOf(last.options),
      answer: app.Managers.recommender.getFeed(last.options),
    };
    this.asked = asked;
    asked.answer.catch(() => {
      if (this.asked === asked) this.asked = undefined;
    });
    return last.books;
  }

  /** The early answer counts once, and only for the same question. */
  ask(options: FeedOptions): Promise<FeedAnswer> {
    const { asked } = this;
    this.asked = undefined;
    norvanStorage.setJSON(LAST_FEED, { options, books: [] });
    return asked?.question === questionOf(options) ? asked.answer : app.Managers.recommender.getFeed(options);
  }

  keepBooks(books: BookId[]) {
    const last = norvanStorage.readJSON<LastFeed>(LAST_FEED);
    if (last) norvanStorage.setJSON(LAST_FEED, { ...last, books });
  }
}
