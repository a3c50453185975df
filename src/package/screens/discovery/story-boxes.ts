/*
 * Turns book records into the data of cards and result rows, with counts that may come later than
 * the cards. The tables of counts are loaded once per visit and kept here by book; a card built
 * before they are complete carries a promise, `later`, that delivers its counts again. Known
 * counts are also written into the book's record. Settings that switch counts on or off are read
 * once, when the object is made.
 */
import type { BookId, BookRecord, BookStats, EpisodeId } from '../../../../contracts/story-content';
import { app } from '../../../app/registry';
import { getPrintableAuthorName, isVerifiedAuthor } from '../../../catalog/books/author-line';
import { thumbnailAddress } from '../../../catalog/books/cover-address';
import { CLIENT_CONFIG } from '../../../config/client-config';
import { PORTRAIT_RATIO_HEIGHT } from '../../../config/limits';
import type { Scope } from '../../../core/scope';
import { formatForThousands } from '../../../core/text/formats';
import { askUntilKnown } from '../../../core/timing/ask-until-answered';
import { shareRunning } from '../../../core/timing/share-running';
import { ABTestEpisodes } from '../../../device/flags/ab-test-episodes';
import type { StoryBoxData } from '../../search/search-types';

const IMAGE_WIDTH = 'calc(28 * var(--space))';

function readSettings() {
  const { clientConfig } = app;
  const shellGames = clientConfig.getValue(CLIENT_CONFIG.DiscoverConfig, 'shellGames');
  return {
    showComments: Boolean(clientConfig.getValue(CLIENT_CONFIG.DiscoverStoryCounts, 'showComments')),
    showLikes: Boolean(clientConfig.getValue(CLIENT_CONFIG.DiscoverStoryCounts, 'showLikes')),
    showFavorites: Boolean(clientConfig.getValue(CLIENT_CONFIG.DiscoverStoryCounts, 'showFavorites') ?? true),
    shellGames: { isHidden: shellGames?.isHidden ?? false, nodeCount: shellGames?.nodeCount ?? 10 },
  };
}

/** A count that isn't known isn't shown. */
const textOf = (count?: number) => (count === undefined ? undefined : formatForThousands(count));

/** The records behind the cards and result rows of books. */
export class StoryBoxes {
  private readonly getEpisodes = shareRunning((bookId: BookId) =>
    app.storyManager.getPublishedEpisodes(bookId),
  );
  private readonly settings = readSettings();
  /** By book. A table that is switched off, or has yet to come, is missing. */
  private counts: Map<BookId, { comments: number; likes: number }> | undefined;
  private favorites: Map<BookId, number> | undefined;
  /** Ends once every table that is switched on has come. */
  private counting: Promise<void> | undefined;

  loadCounts(visit: Scope) {
    // The error tells askUntilKnown that a table is still missing. A table that did come is kept
    // meanwhile, so cards can already show its counts.
    this.counting = askUntilKnown(visit, async () => {
      if (!(await this.askCounts())) throw new Error('The counts are not known yet.');
    }).then(() => {
      // From here on, new cards read complete tables at once and carry no `later`.
      this.counting = undefined;
    });
    return this.counting;
  }

  /** Whether all of them are known now. */
  private async askCounts() {
    const { storyManager } = app;
    const { showComments, showLikes, showFavorites } = this.settings;
    const isCounted = showComments || showLikes;
    const [counts, favorites] = await Promise.all([
      isCounted ? storyManager.getShowcaseCounts() : null,
      showFavorites ? storyManager.getFavoriteCounts() : null,
    ]);
    // An answer without data leaves the former table in place instead of emptying it.
    if (counts) this.counts = new Map(counts.map(entry => [entry.bookId, entry]));
    // Favorites come in two shapes: a list with { bookId: 'a', favorites: 12 } and an object { a:
    // 12 } both end as 'a' mapped to 12.
    if (favorites)
      this.favorites = new Map(
        Array.isArray(favorites)
          ? favorites.map(entry => [entry.bookId, entry.favorites])
          : Object.entries(favorites),
      );
    // A table that is switched off counts as known. With comments and likes off and favorites on,
    // the result depends on the favorites alone.
    return (this.counts || !isCounted) && (this.favorites || !showFavorites);
  }

  async loadProgressStory(bookId: BookId): Promise<StoryBoxData | null> {
    const book = await app.storyManager.findStory(bookId);
    // For a book that isn't found, the falsy value is returned at once and no episode file is
    // asked for.
    return book && { ...this.boxOf(book), isShellGame: await this.isShellGame(book) };
  }

  async loadEpisode(bookId: BookId, episodeId: EpisodeId): Promise<StoryBoxData | null> {
    const [book, all] = await Promise.all([app.storyManager.findStory(bookId), this.getEpisodes(bookId)]);
    const chosen = ABTestEpisodes.getEpisodesBasedOnABTest(all).finalEpisodesList;
    // If the test picks no episodes, all published ones are searched. An id found in neither case
    // gives an empty title, and the book's card is still returned.
    const episode = (chosen.length > 0 ? chosen : all).findLast(({ id }) => id === episodeId);
    return book && { ...this.boxOf(book), episodeTitle: episode?.title ?? '' };
  }

  /** A book of one episode with only a few branches. */
  private async isShellGame({ episodes }: BookRecord) {
    const { isHidden, nodeCount } = this.settings.shellGames;
    // The set drops repeated ids: episodes a, a count as one, while a, b leave b in `others`. An
    // empty list leaves `only` undefined, which also ends in false.
    const [only, ...others] = new Set(episodes.map(({ uuid }) => uuid));
    // Comes before the episode's content is asked for, so books that can't qualify cost no load.
    if (!isHidden || !only || others.length > 0) return false;
    const file = await app.storyManager.getEpisodeContent(only);
    // The limit itself is excluded: with a nodeCount of 10, a file of 9 branches qualifies and one
    // of 10 doesn't.
    return file !== undefined && Object.keys(file.branches).length < nodeCount;
  }

  /** Other screens share the record, so a count that isn't known here stays as it is. */
  private writeCounts(book: BookRecord): Partial<BookStats> {
    const { counts, favorites } = this;
    // A table that has come but lacks this book means zero, and 0 is written. A table that hasn't
    // come adds no key at all, so the card's text stays undefined unless the record already held a
    // count.
    const entry = counts?.get(book.id);
    const known = {
      ...(counts && {
        commentCount: Number(entry?.comments) || 0,
        likeCount: Number(entry?.likes) || 0,
      }),
      ...(favorites && { favoriteCount: Number(favorites.get(book.id)) || 0 }),
    };
    if (Object.keys(known).length > 0) book.stats = { ...book.stats, ...known } as BookStats;
    return book.stats ?? {};
  }

  /**
   * Runs when the card is built and again when `later` resolves; it reads the tables anew each
   * time, so the second call picks up what came in between.
   */
  private countsOf(book: BookRecord): Partial<StoryBoxData> {
    const { commentCount, likeCount, favoriteCount } = this.writeCounts(book);
    return {
      commentsCount: textOf(commentCount),
      likesCount: textOf(likeCount),
      favoritesCount: textOf(favoriteCount),
    };
  }

  private boxOf(book: BookRecord): StoryBoxData {
    return {
      id: book.id,
      image: thumbnailAddress(book),
      imageWidth: IMAGE_WIDTH,
      imageHeight: `calc(${IMAGE_WIDTH} * ${PORTRAIT_RATIO_HEIGHT})`,
      title: book.title,
      episodeTitle: '',
      author: getPrintableAuthorName(book),
      isVerified: isVerifiedAuthor(book.author),
      isResumeButtonVisible: app.user.hasStoryProgress(book.id),
      isCommentsVisible: this.settings.showComments,
      isLikesVisible: this.settings.showLikes,
      isFavoritesVisible: this.settings.showFavorites,
      ...this.countsOf(book),
      later: this.counting?.then(() => this.countsOf(book)),
      tags: book.tags,
      tournament: book.tournament,
      isShellGame: false,
    };
  }
}
