import type { BookCounts, BookFeedData, ContentApi } from '../../../contracts/game-server/content';
import type { RecommenderFeedEntry } from '../../../contracts/recommender';
import type { BookId, BookRecord } from '../../../contracts/story-content';
import { preloadImage } from '../../app/loaders/loading-look';
import { FOLLOWING_STORIES_TO_FETCH, RECOMMENDER_STORIES_TO_FETCH } from '../../config/limits';
import { CACHED_STAT_COUNT_REFRESH_TIME } from '../../config/timers';
import { isUUID } from '../../core/data/is-uuid';
import { log } from '../../core/log';
import { Scope } from '../../core/scope';
import { askUntilAnswered } from '../../core/timing/ask-until-answered';
import { sleep, waitAtMost } from '../../core/timing/waits';
import { coverAddress, largeCover } from '../books/cover-address';
import { setStoryTimeLabel } from '../books/story-labels';
import { CatalogueQueries } from '../requests/catalogue-queries';
import { EarlyFeed } from './early-feed';
import type { FeedPartners } from './feed-partners';
import { fetchFeedList } from './fetch-feed-list';

/** After the books are there. */
const STATISTICS_PATIENCE = 500;
const COUNTS_PATIENCE = 2000;
/** After the first book of a page has come. */
export const STRAGGLER_PATIENCE = 3000;

/** Nothing when they can't be had. */
type Statistics = Promise<BookFeedData[] | undefined>;
type FavoriteCounts = ContentApi['/getFavoriteCounts']['answer'];

/** The lists of the main feed: the recommender's order with the reader's place in it, and "Following". */
export abstract class FeedLists extends CatalogueQueries {
  _bookUuidList: RecommenderFeedEntry[] | null = null;
  /** How many books the following feed holds, as the server last said. */
  _followingCount = 0;
  /** The books served from the current list, in the order in which they were first served. */
  _storiesListCache = new Map<BookId, BookRecord>();
  /** The book in view; -1 for one that the list doesn't hold. */
  private _bookIndex = 0;
  private _newBookUuidList = false;
  private _fetchingBookUuidList = false;
  private _statCounts: BookCounts[] | null = null;
  private _favoriteCounts: FavoriteCounts | null = null;
  private _lastStatCountFetch = 0;
  private readonly early: EarlyFeed;
  private earlyStatistics: { ids: BookId[]; asked: Statistics } | undefined;

  /** The player id of the player's main account, absent until asked for, null when that failed. */
  abstract mainAccountPlayerId: string | null | undefined;

  constructor(protected override readonly partners: FeedPartners) {
    super(partners);
    const reader = () => [partners.player().userData.id, this.mainAccountPlayerId];
    this.early = new EarlyFeed(partners.recommender, reader);
  }

  /** Null when the server has no such book; throws when it can't be asked, or has twice given no usable answer. */
  abstract findStory(bookId: BookId): Promise<BookRecord | null>;

  get _nextStory(): { id?: BookId; index?: number } {
    const entry = this._bookUuidList?.[this._bookIndex];
    return entry ? { id: entry.book_uuid, index: this._bookIndex } : {};
  }

  /** At a start, beside the sign-in: asks for the feed and for the books that will probably lead it. */
  prepareFeed() {
    const ids = this.early.start();
    const [first] = ids.map(id => this.findStory(id).catch(() => null));
    // Its cover fills the screen as soon as the feed shows.
    first?.then(book => book && preloadImage(coverAddress(largeCover(book).path))).catch(() => undefined);
    this.earlyStatistics = { ids, asked: this.loadStatistics(ids) };
  }

  isFetchingBookUuidList() {
    return this._fetchingBookUuidList;
  }

  /** Gets a new list. Null when none can be had, which keeps the old one; nothing while a fetch runs. */
  async getBookUuidList(): Promise<RecommenderFeedEntry[] | null | undefined> {
    if (this._fetchingBookUuidList) return undefined;
    this._fetchingBookUuidList = true;
    try {
      const list = await fetchFeedList(this.partners, this, options => this.early.ask(options));
      if (!list) return null;
      this._newBookUuidList = true;
      this._storiesListCache = new Map();
      this._bookIndex = 0;
      this._bookUuidList = list;
      this.keepPlace();
      return list;
    } finally {
      this._fetchingBookUuidList = false;
    }
  }

  /**
   * The page from this place on; null behind the end. Throws when a book can't be asked for. With `forceRefresh` the
   * reader has asked for the book that leads the list.
   */
  async getShowcaseStoriesList(start = 0, forceRefresh = false): Promise<BookRecord[] | null> {
    const list = this._bookUuidList;
    if (!list || start === list.length) return null;
    if (forceRefresh) {
      this._newBookUuidList = true;
      this.setNextStory(this._nextStory, false);
    }
    const isReturn = !this._newBookUuidList && this._bookIndex > 0 && start === 0;
    const served = [...this._storiesListCache.values()];
    const page = list.slice(start, start + RECOMMENDER_STORIES_TO_FETCH);
    const expected = isReturn ? served.map(({ id }) => id) : page.map(entry => entry?.book_uuid);
    // Asked for beside the books, and once more only when another book had to step in.
    const statistics = this.askStatistics(expected);
    const wanted = forceRefresh ? list[0]?.book_uuid : undefined;
    const books = isReturn ? served : await this.collectPage(list, start, wanted);
    if (list === this._bookUuidList) this._newBookUuidList = false;
    const ids = books.map(({ id }) => id);
    await mergeStatistics(
      books,
      ids.every(id => expected.includes(id)) ? statistics : this.loadStatistics(ids),
    );
    return books;
  }

  /** Moves the cursor to the book; with `save` the one that is left counts as seen. */
  setNextStory({ id }: { id?: unknown }, save = true) {
    if (typeof id !== 'string' || !isUUID(id)) return;
    const target = this._bookUuidList?.findIndex(({ book_uuid }) => book_uuid === id) ?? -1;
    if (target === this._bookIndex) return;
    const { analytics, recommender, player } = this.partners;
    const left = this._nextStory.id;
    if (save && left) void recommender.setBookSeen(left);
    this._bookIndex = target;
    if (target < 0) return;
    this.keepPlace();
    analytics.logEvent(
      'feed_show_story',
      { feed_story_uuid: id, date_now: Date.now() },
      { story_uuid: id, player_id: player().userData.id },
    );
  }

  /** Books that are gone, or that the reader hides, are left out. Throws when the page can't be had. */
  async getFollowingFeedBooksList(offset = 0): Promise<BookRecord[]> {
    const page = await this.partners.server.getFollowingFeed(offset, FOLLOWING_STORIES_TO_FETCH);
    this._followingCount = page.total ?? 0;
    const ids = (page.data ?? []).map(({ book_uuid }) => book_uuid);
    const statistics = this.loadStatistics(ids);
    const found = await this.findBooks(ids);
    const books: BookRecord[] = [];
    for (const book of found)
      if (book && (await this.shouldShowStoryBasedOnTags(book.tags))) books.push(book);
    await mergeStatistics(books, statistics);
    books.forEach(setStoryTimeLabel);
    return books;
  }

  /** Comments and likes of all books: the last that are known, when the server takes too long; null without any. */
  async getShowcaseCounts(): Promise<BookCounts[] | null> {
    if (!this._statCounts || this.areCountsOld) {
      const asked = this.partners.server.getShowcaseCounts().then(counts => {
        if (!counts) return;
        this._statCounts = counts;
        this._lastStatCountFetch = Date.now();
      });
      await waitAtMost(asked, COUNTS_PATIENCE);
    }
    return this._statCounts;
  }

  /** As `getShowcaseCounts`. What is cached keeps the form in which it was last asked for. */
  async getFavoriteCounts(asObject = false): Promise<FavoriteCounts | null> {
    if (!this._favoriteCounts || this.areCountsOld) {
      const asked = this.partners.server.getFavoriteCounts(asObject).then(counts => {
        if (counts) this._favoriteCounts = counts;
      });
      await waitAtMost(asked, COUNTS_PATIENCE);
    }
    return this._favoriteCounts;
  }

  /** The next feed will go on with the books that the reader hasn't seen. */
  private keepPlace() {
    const next = this._bookUuidList?.slice(this._bookIndex, this._bookIndex + RECOMMENDER_STORIES_TO_FETCH);
    this.early.keepBooks(next?.map(({ book_uuid }) => book_uuid) ?? []);
  }

  private askStatistics(ids: BookId[]) {
    const early = this.earlyStatistics;
    this.earlyStatistics = undefined;
    return early && String(early.ids) === String(ids) ? early.asked : this.loadStatistics(ids);
  }

  private async loadStatistics(ids: BookId[]): Statistics {
    if (!ids.length) return [];
    return this.partners.server.getFeedData(ids).catch(error => {
      log.warn('[FEED] The statistics are not known.', error);
      return undefined;
    });
  }

  private get areCountsOld() {
    return (
      !this._lastStatCountFetch || Date.now() - this._lastStatCountFetch > CACHED_STAT_COUNT_REFRESH_TIME
    );
  }

  /**
   * Null for a book that is gone, nothing for one that stays silent while others come. Throws when none comes. The
   * wanted book is asked for once more instead, and has a request's whole time.
   */
  private async findBooks(ids: (BookId | undefined)[], hasCompany = false, wanted?: BookId) {
    const asked = ids.map(async id => (id ? this.findStory(id) : null));
    const company = hasCompany ? Promise.resolve() : Promise.any(asked);
    const tooLate = company.then(() => sleep(STRAGGLER_PATIENCE)).then(() => undefined);
    tooLate.catch(() => undefined);
    const find = async (book: Promise<BookRecord | null>, place: number) => {
      const answer = await Promise.race([book, tooLate]);
      const isMissed = answer === undefined && wanted && ids[place] === wanted;
      return isMissed ? Promise.race([book, this.findStory(wanted).catch(() => book)]) : answer;
    };
    const found = await Promise.allSettled(asked.map(find));
    const failures = found.flatMap(one => (one.status === 'rejected' ? [one.reason] : []));
    // A server that answers for the only book has had its say.
    const isOneRefused = ids.length === 1 && failures[0]?.status > 0;
    if (failures.length > 0 && failures.length === ids.length && !hasCompany && !isOneRefused)
      throw failures[0];
    return found.map(one => {
      if (one.status === 'fulfilled') return one.value;
      return one.reason.status === 0 ? undefined : null;
    });
  }

  /** Entries of books that are missing leave the list, and those behind them fill the page. */
  private async collectPage(list: RecommenderFeedEntry[], start: number, wanted?: BookId) {
    const served = this._storiesListCache;
    const books: BookRecord[] = [];
    for (;;) {
      const entries = list.slice(start + books.length, start + RECOMMENDER_STORIES_TO_FETCH);
      if (!entries.length) return books;
      const found = await this.findBooks(
        entries.map(entry => entry?.book_uuid),
        books.length > 0,
        wanted,
      );
      entries.forEach((entry, place) => {
        const book = found[place];
        if (book?.id) {
          setStoryTimeLabel(book);
          served.set(entry.book_uuid, book);
          books.push(book);
        } else if (list.includes(entry)) {
          list.splice(list.indexOf(entry), 1);
          if (book === undefined) void this.listLater(list, entry);
        }
      });
    }
  }

  /** Once the silent book comes, it follows the page that may be on its way: no card moves that is already there. */
  private async listLater(list: RecommenderFeedEntry[], entry: RecommenderFeedEntry) {
    const ask = async () => (list === this._bookUuidList ? this.findStory(entry.book_uuid) : null);
    const book = await askUntilAnswered(new Scope(), ask).catch(() => null);
    if (book) list.splice(this._storiesListCache.size + RECOMMENDER_STORIES_TO_FETCH, 0, entry);
  }
}

/** Books whose statistics aren't there in time show without them, and each card asks for its own. */
async function mergeStatistics(books: BookRecord[], asked: Statistics) {
  const statistics = await waitAtMost(asked, STATISTICS_PATIENCE);
  if (!statistics) return;
  for (const book of books) {
    const entry = statistics.find(({ storyUuid }) => storyUuid === book.id);
    book.stats = {
      commentCount: Number(entry?.comments ?? 0),
      likeCount: Number(entry?.likes ?? 0),
      shareCount: Number(entry?.shares ?? 0),
      favoriteCount: Number(entry?.favorites ?? 0),
    };
    if (entry)
      Object.assign(book.author, { playerId: entry.authorPlayerId, avatarUrl: entry.authorAvatarUrl });
  }
}
