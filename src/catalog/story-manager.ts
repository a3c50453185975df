import type { BookId, BookRecord, CoverPaths, EpisodeId, EpisodeNumber } from '../../contracts/story-content';
import { reportError } from '../app/report-error';
import { SCREEN_TYPE } from '../config/enumerations';
import { GENERIC_FAILURE } from '../config/texts';
import { log } from '../core/log';
import { shareRunning } from '../core/timing/share-running';
import { FetchFailure } from '../core/web/fetch-json';
import type { ServerGateway } from '../net/server-gateway';
import { isWrittenBy } from './books/author-line';
import { getFirstEpisode } from './books/book-episodes';
import { updateStoryLabelIfNone } from './books/story-labels';
import { bookOfRecord } from './episode-metadata';
import type { ChosenEpisodes, Episodes } from './episodes';
import { FeedLists, STRAGGLER_PATIENCE } from './feed/feed-lists';
import type { FeedPartners } from './feed/feed-partners';

export interface StoryManagerPartners extends FeedPartners {
  episodes: Pick<Episodes, 'choose' | 'findEpisodeNumber' | 'getFromStoriesById' | 'register'>;
  server: FeedPartners['server'] & Pick<ServerGateway, 'getMainAccountPlayerId'>;
  /** Tells the recommender which player this one belongs to. */
  associateMainPlayerId(): Promise<unknown>;
  /** Tells the reader, unless a release has taken the code away: then it offers the update. */
  noticeFailure(text: string): unknown;
}

const COVER_SIZES = ['thumbnail', 'small', 'medium', '512x512', '1024x1024', 'large'] as const;

/** The books of the story engine. Their records are shared: what one screen writes into them all others see. */
export class StoryManager extends FeedLists {
  mainAccountPlayerId: string | null | undefined;
  /** Never emptied. */
  private readonly _stories = new Map<BookId, BookRecord>();
  private readonly fetchStory = shareRunning(
    (bookId: BookId) => this.getSingleStory(bookId),
    STRAGGLER_PATIENCE,
  );

  constructor(protected override readonly partners: StoryManagerPartners) {
    super(partners);
  }

  /** Null when it can't be had. */
  async getStoryById(bookId: BookId): Promise<BookRecord | null> {
    try {
      return await this.loadStory(bookId);
    } catch (error) {
      reportError(`ERROR getStoryById > getSingleStory: ${bookId}`, error);
      return null;
    }
  }

  async findStory(bookId: BookId): Promise<BookRecord | null> {
    try {
      return await this.loadStory(bookId).catch(error => {
        const isWorthAnother = error instanceof FetchFailure && error.status && error.status !== 404;
        return isWorthAnother ? this.loadStory(bookId) : Promise.reject(error);
      });
    } catch (error) {
      if (error instanceof FetchFailure && error.status === 404) return null;
      throw error;
    }
  }

  private async loadStory(bookId: BookId): Promise<BookRecord> {
    const key = bookId.toLowerCase();
    const book = this._stories.get(key) ?? (await this.fetchStory(bookId));
    // A record that was stored during the wait holds: screens may have written into it.
    const known = this._stories.get(key);
    if (known) return known;
    if (!book?.id) throw new FetchFailure(200, `The record of the book ${bookId} is empty.`);
    updateStoryLabelIfNone(book);
    this.updateStory(book.id, book);
    return book;
  }

  /** Shares the book through its first episode. */
  shareStory(book: BookRecord, screen?: string, isPrompt = false) {
    const first = getFirstEpisode(book);
    const revision = first?.revision ?? this._storiesListCache.get(book.id)?.version;
    return this.shareEpisode(book.id, first?.uuid ?? '', revision, screen, false, '', isPrompt);
  }

  /** Resolves once the share sheet is open. On failure it tells the reader, and rejects. */
  async shareEpisode(
    bookId: BookId | null | undefined,
    episodeId: EpisodeId,
    revision?: number | null,
    screen: string = SCREEN_TYPE.Unknown,
    isCurated = false,
    multiplayerId = '',
    isPrompt = false,
  ) {
    try {
      const { shareLink } = await import('./sharing/share-links');
      await shareLink({ bookId, episodeId, revision, screen, isCurated, multiplayerId, isPrompt });
    } catch (error) {
      log.warn('[SHARE] The link could not be shared.', error);
      this.partners.noticeFailure(GENERIC_FAILURE);
      throw error;
    }
  }

  /** Puts a fresher record in the place of the one that is known. */
  updateStory(bookId: BookId, book: BookRecord) {
    this._stories.set(bookId.toLowerCase(), book);
  }

  /** The servers sign an author's books anew with their new name; so do the records that are here already. */
  renameAuthor(authorId: number | undefined, name: string) {
    for (const { author } of this._stories.values())
      if (author?.id && author.id === authorId)
        Object.assign(author, { name, fullname: name, username: name });
  }

  /**
   * Loads the book's episodes anew. Null before `getStoryById` has brought the book itself. A caller that is still
   * loading the book or the reader's test cohorts passes that as `ready`, and the request goes out beside it.
   */
  async getEpisodeList(bookId: BookId, ready?: Promise<unknown>): Promise<ChosenEpisodes | null> {
    const { episodes } = this.partners;
    const [published] = await Promise.all([this.getPublishedEpisodes(bookId), ready]);
    const chosen = await episodes.choose(published);
    const book = this._stories.get(bookId.toLowerCase());
    if (!book?.title) return null;
    episodes.register(bookId, bookOfRecord(book), chosen);
    return chosen;
  }

  /** As `findEpisodeNumber`, but only of an episode that the catalogue knows. */
  async getIntegerId(episodeId: EpisodeId): Promise<EpisodeNumber | undefined> {
    const { episodes } = this.partners;
    if (episodes.getFromStoriesById(episodeId)) return episodes.findEpisodeNumber(episodeId);
    log.error(`[CATALOGUE] getIntegerId: the episode ${episodeId} is not known.`);
  }

  /** Whether the player has written the book, alone or with others. */
  async isAuthorOrCoauthor(bookId: BookId): Promise<boolean> {
    const authorId = Number(this.partners.player().userData.authorId);
    const book = authorId ? await this.getStoryById(bookId) : null;
    return book !== null && isWrittenBy(book, authorId);
  }

  /** The address of the template's cover from which a book was spun off. */
  getOriginalBook(bookId: BookId, cover?: CoverPaths | null): string | null {
    const paths = cover ?? this._stories.get(bookId.toLowerCase())?.originalBookCover;
    const size = COVER_SIZES.find(name => paths?.[name]);
    return size ? this.imageHost + paths![size] : null;
  }

  /** Null when it can't be had; the next call then asks again. */
  async getMainAccountPlayerId(): Promise<string | null> {
    if (this.mainAccountPlayerId) return this.mainAccountPlayerId;
    try {
      const { mainAccountPlayerId } = await this.partners.server.getMainAccountPlayerId();
      this.mainAccountPlayerId = mainAccountPlayerId;
    } catch (error) {
      reportError(`Error getting main account player id for ${this.partners.player().userData.id}`, error);
    }
    this.mainAccountPlayerId ??= null;
    return this.mainAccountPlayerId;
  }

  async onMainAccountPlayerIdChanged() {
    this.mainAccountPlayerId = null;
    await this.getMainAccountPlayerId();
    await this.partners.associateMainPlayerId();
  }
}
