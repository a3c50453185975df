/*
 * Runs one book's cover, from its first display to what its buttons do. `setState` takes a book,
 * draws what is already known, and then starts the slower details, which arrive in any order.
 * Those details hold the scope of their own showing, and once the item moves on to another book
 * they must leave the view alone. Clicks are caught on the root and routed by `data-action`. The
 * static methods reach the items now in the document, so a change made elsewhere shows on cards
 * already drawn.
 */
import type { BookAuthor, BookEpisodeEntry, BookId, BookRecord } from '../../../contracts/story-content';
import { mayLeaveRoom } from '../../app/may-leave-room';
import { app } from '../../app/registry';
import { authorsOf } from '../../catalog/books/author-line';
import { filterCompleteEpisodeList, getFirstEpisode } from '../../catalog/books/book-episodes';
import { isRestrictedForReader } from '../../catalog/books/restricted-games';
import { setStoryTimeLabel } from '../../catalog/books/story-labels';
import { viewAuthor } from '../../catalog/books/view-author';
import {
  showFilteredStoriesScreenForSimilar,
  showFilteredStoriesScreenForTag,
  showStoryComments,
} from '../../catalog/story-shortcuts';
import { SCREEN_TYPE } from '../../config/enumerations';
import { runtime } from '../../config/runtime';
import { GENERIC_FAILURE } from '../../config/texts';
import { isUUID } from '../../core/data/is-uuid';
import { sameId } from '../../core/data/same-id';
import { log } from '../../core/log';
import { calculateStreamerRevenuePercent, getStreamsRevShareText } from '../../core/rules/revenue-share';
import { Scope } from '../../core/scope';
import { LongtapHelper } from '../../core/touch/longtap-helper';
import { disableButtonToPreventDoubleClick } from '../../core/touch/taps';
import { closeAllModals } from '../../core/ui/dialogs/close-all-modals';
import { showNotice } from '../../core/ui/dialogs/notification-modal';
import type { PageView } from '../../core/ui/pages/page-view';
import { viewManager } from '../../core/ui/pages/view-manager';
import { whileLocked } from '../../core/ui/while-locked';
import { GAMEPLAY_TYPE } from '../episodes/episode-selection-state';
import { openEpisodes } from '../episodes/open-episodes';
import { logFeedEvent } from '../log-feed-event';
import { coverButtons, episodePosition } from './cover-rules';
import { changeFavorite, isFavorite, refreshStatistics } from './cover-statistics';
import { CoverView } from './cover-view';

/**
 * Only on these screens does a template's cover show its terms.
 */
const TEMPLATE_SCREENS = ['discovery', 'promptSearch', 'filteredStories'];
/**
 * Counted from the tap: the check mark stands until 1500 ms and then has 1000 ms to fade before
 * the button is reset.
 */
const FOLLOW_FADE_MS = 1500;
const FOLLOW_HIDE_MS = 2500;

/**
 * Leads from an element back to its item; being weak, it does not keep a discarded card alive.
 */
const items = new WeakMap<Element, ShowcaseStoryItem>();
let shared: ShowcaseStoryItem | undefined;

const hasPages = () => viewManager._getChildren().length > 0;
const screenName = () => app.getInstance().screenClassName;

/** One book with its counts and buttons: a recycled card of the feed, or the cover page. */
export class ShowcaseStoryItem implements PageView<BookRecord> {
  readonly hideCloseButton = true;
  readonly headerClassName = 'page-header--over-cover';
  /**
   * Has to stay above `el` and `longtap`, whose initial values read it.
   */
  readonly view = new CoverView();
  readonly el = this.view.el;
  /**
   * Unset until the first `setState`, which is why clicks, the menu and launching test for it.
   */
  private info!: BookRecord;
  private currentEpisode: BookEpisodeEntry | undefined;
  /**
   * Null until the statistics give a share; a launch passes on whatever is known by then.
   */
  private streamerShare: number | null = null;
  /** Ends when the item gets its next book: whatever waited for this one stops. */
  private showing = new Scope();
  /**
   * Covers the animations after a favourite is added, apart from `showing`, because they can be
   * called off while the book stays.
   */
  private spotlight = new Scope();
  /** Runs while the follow button shows its check mark. */
  private following: Scope | undefined;
  /**
   * A long press opens the same menu as the More button.
   */
  private readonly longtap = new LongtapHelper(this.view.part('.cover__book'), () => this.openMenu());

  /** By the controls' `data-action`: the name of the double-tap guard, and the effect. */
  private readonly controls: Record<string, [guard: string, run: (button: HTMLElement) => unknown]> = {
    shares: ['share', button => whileLocked(button, () => this.share())],
    more: ['flag', () => this.openMenu()],
    tag: ['tags', button => this.showTag(button.dataset.tag!)],
    avatar: ['author_avatar', () => this.showAuthor('_avatar_btn', 0)],
    author: ['author_list', button => this.showAuthor('_author_btn', Number(button.dataset.place))],
    follow: ['author_add', () => this.follow()],
    disc: ['derivative', () => this.showSimilar()],
    comments: ['comments', button => whileLocked(button, () => this.showComments())],
    favorites: ['favorites', button => whileLocked(button, () => this.toggleFavorite())],
    stream: [
      'multiplayer_button',
      button => whileLocked(button, () => this.launch(GAMEPLAY_TYPE.MULTIPLAYER)),
    ],
    play: ['play', button => whileLocked(button, () => this.onPlayClick())],
  };

  /**
   * The one item used as the cover page, made on first use; `isCover` recognises it by identity.
   */
  static get sharedInstance() {
    shared ??= new ShowcaseStoryItem();
    return shared;
  }

  static getInstance(element: Element) {
    return items.get(element);
  }

  /** Brings the follow button of every book by this creator, or of all books, up to date. */
  static showFollow(creatorId?: number, isFollowing = true) {
    for (const item of itemsOnPage()) {
      const isMeant = creatorId === undefined || sameId(item.info.author?.id, creatorId);
      // After a new follow, a button still showing its check mark is left to finish and resets
      // itself. After an unfollow it is reset at once.
      if (isMeant && !(isFollowing && item.following)) item.resetFollow();
    }
  }

  /** The cards can be there before the reader's favourites are known. */
  static showFavorites() {
    for (const item of itemsOnPage()) item.showFavorite(item.info);
  }

  /** Asks again for the counts of the book that the reader has commented on. */
  static recount(bookId: BookId | undefined) {
    for (const item of itemsOnPage()) {
      // The item's current scope goes along, so an answer for a book since replaced is not drawn.
      // A failure leaves the old counts in place.
      if (sameId(item.info?.id, bookId)) item.addStatistics(item.info, item.showing).catch(() => undefined);
    }
  }

  static endSpotlights() {
    for (const item of itemsOnPage()) item.endSpotlight();
  }

  constructor() {
    items.set(this.el, this);
    // One listener on the root also serves the author and tag buttons, which are rebuilt for each
    // book.
    this.el.addEventListener('click', event => this.onClick(event.target as Element));
  }

  getElement() {
    return this.el;
  }

  getState() {
    return this.info;
  }

  /** The feed below may show the same book, with the favourite as it was. */
  disconnected() {
    for (const item of itemsOnPage()) {
      // Cards with other books keep their state; for the same book the favourite mark and the
      // counts are drawn again.
      if (item.info.id !== this.info.id) continue;
      // Or its next change would start from the old count.
      item.info.stats = this.info.stats ?? item.info.stats;
      item.showFavorite(item.info);
    }
  }

  setState(book: BookRecord) {
    const { view } = this;
    // Set first, because the steps below, such as `resetFollow`, read the book from here.
    this.info = book;
    // Ending the old scope comes before any drawing, so no late answer for the last book can write
    // over this one. A new scope is needed because the old one stays ended.
    this.showing.end();
    this.showing = new Scope();
    this.streamerShare = null;
    // A press begun on the previous book must not open the menu for this one.
    this.longtap.clearMouseData();
    this.endSpotlight();

    const isTest = runtime.IS_COMPETITIVE_MODE_TEST;
    const isTournament = isTest || Boolean(book.tournament?.isTournament);
    // The cover works out the time label afresh, clearing the old one first. A card in the feed
    // keeps the label its record came with.
    if (this.isCover) {
      book.data = Object.assign(book.data ?? {}, { timeLabel: null });
      setStoryTimeLabel(book);
    }
    // Comes after the label above so that a tournament wins over "new" or "updated". The view
    // turns this value into the survival badge.
    if (isTournament) book.data = Object.assign(book.data ?? {}, { timeLabel: 'challenge' as const });

    // The same filtered list gives the total, the position and whether there is anything to play,
    // so the three agree.
    const episodes = isUUID(book.id) ? filterCompleteEpisodeList(book.episodes ?? []) : (book.episodes ?? []);
    const { user } = app;
    const { count, current } = episodePosition(episodes, {
      begun: user.getEpisodeIdsForStory(book.id),
      currentId: user.getStoryCurrentEpisodeId(book.id),
      isFinished: id => app.episodes.isEpisodeComplete(id) && !user.isEpisodeInProgress(id, book.id),
    });
    // Kept for the comments button, which opens the comments of this episode.
    this.currentEpisode = current;
    const buttons = coverButtons({
      hasEpisodes: episodes.length > 0,
      canStream: Boolean(book.liveSessionStreaming || book.isNorvanOriginal),
      isRestricted: isRestrictedForReader(book.id),
      isAuthor: app.follows.isOwn(book.author?.id),
      isTournament,
      isTournamentAllowedByNoneCreators: isTest || Boolean(book.tournament?.isAllowedToStreamByNonCreators),
    });

    view.showImage(book);
    view.showTexts(book, episodes.length ? `Episode ${count} of ${episodes.length}` : '');
    // A feed card just notes the avatar's address, while a cover page loads it now.
    view.showAvatar(book.author?.avatarUrl, { isLazy: !this.isCover });
    view.showBadges(book);
    // Hidden until `addDisc` learns that this book has one.
    view.showDisc(false);
    view.showButtons(buttons, user.hasStoryProgress(book.id) ? 'Resume' : 'Play', isTournament);
    this.showFavorite(book);
    // Also stops a check mark still running from the previous book.
    this.resetFollow();
    // The three run side by side, and a failure in one is logged without holding up the others.
    // They receive the scope as an argument because `this.showing` may belong to the next book by
    // the time they resume. `call` is needed since the methods are taken off the instance.
    for (const step of [this.addDisc, this.addPromptTags, this.addStatistics]) {
      step.call(this, book, this.showing).catch(error => log.warn('[COVER] A detail is missing.', error));
    }
  }

  onPlayClick() {
    return this.launch(GAMEPLAY_TYPE.SINGLE_PLAYER);
  }

  /** The page stack hands the cover its book before it counts the page, hence the first test. */
  private get isCover() {
    // Any open page, or any screen other than the feed, counts as a cover. This decides the time
    // label, the lazy avatar and the prefix of logged events.
    return this === shared || hasPages() || screenName() !== 'showcase';
  }

  private async addDisc(book: BookRecord, showing: Scope) {
    const { storyManager } = app;
    const isVisible = await storyManager.isSpinningButtonVisible(book.canGetContestEntries, book.id);
    // The scope is tested after the wait, since the card may have a new book by now.
    if (showing.isEnded || !isVisible) return;
    // A template was made from no other book: its disc shows its own cover.
    this.view.showDisc(true, storyManager.getOriginalBook(book.id, book.originalBookCover ?? book.imageAlt));
  }

  private async addPromptTags(book: BookRecord, showing: Scope) {
    if (!book.isPrompt || !TEMPLATE_SCREENS.includes(screenName())) return;
    // The code for the tags is loaded when the first template needs it.
    await (await import('./show-template-tags')).showTemplateTags(this.view, book, showing);
  }

  private async addStatistics(book: BookRecord, showing: Scope) {
    const entry = await refreshStatistics(book);
    // The record has its new counts even if the card has moved on; just the drawing is skipped.
    if (showing.isEnded || !entry) return;
    const { avatarUrlOverride, authorAvatarUrl, revenueShare, revenueSpinOffShare } = entry;
    const picture = avatarUrlOverride || authorAvatarUrl;
    // A picture in the book's own record wins. The answer's picture fills a gap, with the override
    // before the author's usual one.
    if (!book.author?.avatarUrl && picture) {
      this.view.showAvatar(picture, { isTransparent: Boolean(avatarUrlOverride) });
    }
    // Reads the record and not the answer: if the favourite changed during the request, the record
    // kept its own counts.
    this.view.showCounts(book.stats);
    // Revenue is shown to readers who are authors themselves, and when at least one share is not
    // zero.
    if (app.user.userData.authorId && (revenueShare || revenueSpinOffShare)) {
      this.streamerShare = calculateStreamerRevenuePercent(revenueShare, revenueSpinOffShare);
      this.view.showRevenue(getStreamsRevShareText(this.streamerShare));
    }
  }

  private onClick(target: Element) {
    const button = target.closest<HTMLElement>('[data-action]');
    // A click outside the controls, or on an action without an entry, leaves `run` undefined and
    // does nothing.
    const [guard, run] = this.controls[button?.dataset.action ?? ''] ?? [];
    // The guard is asked last, so a click without effect never reaches it. Its name holds no book,
    // so the same control on two cards shares one guard.
    if (button && this.info && run && disableButtonToPreventDoubleClick(`showcase_on_${guard}_click`))
      run(button);
  }

  private log(suffix: string, data?: Record<string, unknown>) {
    logFeedEvent((this.isCover ? 'storycover' : 'feed') + suffix, this.info.id, data);
  }

  private async share() {
    this.log('_share_btn');
    this.endSpotlight();
    // The reader has been told of a failure.
    await app.storyManager.shareStory(this.info, SCREEN_TYPE.Feed).catch(() => undefined);
  }

  private openMenu() {
    if (this.info) void app.reportMenus.openStoryMenu({ bookUuid: this.info.id, title: this.info.title });
  }

  private async showTag(hashtag: string) {
    this.log('_hashtag_btn', { hashtag });
    // Nothing is closed until the reader has agreed to leave, so a refusal leaves the pages as
    // they were.
    if (!(await mayLeaveRoom())) return;
    viewManager._popAll();
    void showFilteredStoriesScreenForTag(this.info.id, hashtag);
  }

  private async showSimilar() {
    this.log('_spinning_btn');
    if (!(await mayLeaveRoom())) return;
    closeAllModals();
    void showFilteredStoriesScreenForSimilar(this.info.id, getFirstEpisode(this.info)?.uuid ?? '');
    viewManager._popAll();
  }

  private showAuthor(event: string, place: number) {
    // Place 0 is used by the avatar; a place with no author gives an empty object, which the next
    // check rejects.
    const author: Partial<BookAuthor> = authorsOf(this.info)[place] ?? {};
    if (!author.playerId && !author.id) throw new Error('No id');
    this.log(event, author.playerId ? { playerId: author.playerId } : { authorId: author.id });
    viewAuthor(author);
  }

  private follow() {
    const creatorId = this.info.author.id;
    logFeedEvent('creator_followed', this.info.id, {
      creator_id: creatorId,
      followed_from: screenName() || 'unknown',
    });
    // The tap is logged even if the creator is already followed, but the check mark and the
    // request are skipped.
    if (app.follows.isFollowing(creatorId)) return;
    // Set before the request starts, so that a call to the static `showFollow` finds the check
    // mark running and lets it finish.
    this.following = new Scope();
    this.following.after(FOLLOW_FADE_MS, () => this.view.showFollow('fading'));
    this.following.after(FOLLOW_HIDE_MS, () => this.resetFollow());
    this.view.showFollow('done');
    void app.follows.subscribeToCreator(creatorId);
  }

  private resetFollow() {
    // Cancels the pending fade and reset, which would otherwise change the button later, perhaps
    // under another book.
    this.following?.end();
    this.following = undefined;
    this.view.showFollow(app.follows.canFollow(this.info.author?.id) ? 'offered' : 'hidden');
  }

  private async showComments() {
    this.log('_comments_btn');
    // The failure ends here with a notice, so the caller's lock sees a finished promise.
    await showStoryComments(this.info.id, this.currentEpisode?.uuid ?? '').catch(error => {
      log.warn('[COVER] The comments could not be opened.', error);
      showNotice(GENERIC_FAILURE);
    });
  }

  private async toggleFavorite() {
    // Held on to across the wait, because `this.info` can change. The favourite then still goes to
    // the tapped book, and the view is touched only if it shows that book.
    const book = this.info;
    const isAdded = !isFavorite(book.id);
    this.log('_favorites_btn');
    if (!(await changeFavorite(book, isAdded)) || this.info.id !== book.id) return;
    this.showFavorite(book);
    // A quick second tap ends the first celebration. The fresh scope matters because
    // `endSpotlight` leaves an ended one behind.
    this.spotlight.end();
    this.spotlight = new Scope();
    if (isAdded) this.view.celebrateFavorite(this.spotlight);
  }

  private showFavorite({ id, stats }: BookRecord) {
    this.view.showFavorite(isFavorite(id));
    this.view.showCounts(stats);
  }

  /**
   * Stops what is scheduled and also removes the look that an earlier celebration already gave the
   * share button.
   */
  private endSpotlight() {
    this.spotlight.end();
    this.view.endSpotlight();
  }

  private async launch(gameplayType: GAMEPLAY_TYPE) {
    if (!this.info) return;
    const isStream = gameplayType === GAMEPLAY_TYPE.MULTIPLAYER;
    this.log(isStream ? '_multiplayer_btn' : '_play_btn');
    const { id: bookId, isPrompt, promptRequireLegal } = this.info;
    const options = { gameplayType, bookId, streamerShare: this.streamerShare, isPrompt, promptRequireLegal };
    // Without pages the reader is in the feed, and the showcase starts the book itself. Its result
    // is returned so that the button stays locked meanwhile.
    if (!hasPages()) return app.Views.showcase?.launchStory(options);
    if (isUUID(bookId))
      await openEpisodes(options, {
        isControlGroup: isStream,
        // Asked later, while the episodes open: the answer turns to no once the cover has another
        // book or another page lies in front of it.
        isWanted: () => this.info.id === bookId && viewManager.isInFront(this),
      });
  }
}

function itemsOnPage() {
  const elements = document.querySelectorAll('.showcase-story-item');
  // Elements that no item belongs to are dropped, as the empty array adds nothing to the list.
  return [...elements].flatMap(element => items.get(element) ?? []);
}
