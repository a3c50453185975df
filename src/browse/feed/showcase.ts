/*
 * Runs the main feed screen, which fills one of two lists at a time and moves between loading,
 * books and a notice. An opening starts a visit, waits for the app, loads "For you" and may then
 * switch to "Following". Two guards cover the waits: the visit tells whether this opening still
 * lasts, and a load's run tells whether a newer load has replaced it. Both loads begin with
 * showLoading and, unless stale, pass through endLoading, which also drives whenFilled.
 */
import type { BookId, EpisodeId } from '../../../contracts/story-content';
import { viewUserHashtagsIfNecessary } from '../../account/hashtags/view-user-hashtags';
import { redirect } from '../../app/opening-link';
import { app } from '../../app/registry';
import { ACTIONS, INFINITE_SCROLLER_TYPE } from '../../config/enumerations';
import { PLAY_SCREEN_TAB } from '../../config/flags';
import { StatsigVariables } from '../../config/statsig-variables';
import { FYP_SCROLL_INDICATOR_TIMER } from '../../config/timers';
import { isUUID } from '../../core/data/is-uuid';
import { sameId } from '../../core/data/same-id';
import { Latest, type Run } from '../../core/latest';
import { log } from '../../core/log';
import { Scope } from '../../core/scope';
import { Waiters } from '../../core/timing/waiters';
import { sleep } from '../../core/timing/waits';
import { openModals } from '../../core/ui/dialogs/modal';
import { emptyState, failureState } from '../../core/ui/load-states';
import { Screen } from '../../core/ui/screen';
import { LiveSessionView } from '../../live/feed/live-session-view';
import { MAIN_PLAYER_SYNCED } from '../../net/recommender-manager';
import { norvanStorage } from '../../storage/norvan-storage';
import type { LaunchOptions } from '../episodes/episode-selection-state';
import { openEpisodes } from '../episodes/open-episodes';
import { logFeedEvent } from '../log-feed-event';
import { FeedList } from './feed-list';
import { followingPages, forYouPages, leadWith } from './feed-pages';
import { showcase } from './showcase.template';
import './showcase.css';

const NOBODY_FOLLOWED = {
  title: "You're not following any creators",
  text: 'Follow your favorite creators and see their latest releases here!',
};
const NOTHING_RELEASED = {
  title: 'Nothing from your creators yet',
  text: 'Their latest releases show here as soon as they are out.',
};

declare module '../../app/registry' {
  interface Views {
    showcase: Showcase;
  }
}

export interface ShowcaseOptions {
  /** The book that the feed leads with, and an episode of it. */
  storyId?: BookId | null;
  episodeId?: EpisodeId | null;
  version?: string | number | null;
  action?: ACTIONS | null;
  /** No tag picker, pending link, promotion or scroll hint. */
  skipModalCheck?: boolean;
}

/** Before a load looks again whether the catalogue has finished another one's list. */
const BUSY_RETRY_MS = 1000;
const HINT_RETRY_MS = 500;

/**
 * Without an id until a first book is set, which loadStories takes as its cue to set one.
 */
const bookInView = () => app.storyManager._nextStory.id;

/** The main feed: one book at a time, under the tabs "Following" and "For you". */
export class Showcase extends Screen {
  /**
   * Holds the promise across visits, so later openings await the first answer instead of asking
   * again.
   */
  private defaultTab: Promise<unknown> | undefined;
  private params: ShowcaseOptions = {};
  private isOpeningStory = false;
  /** From an opening to the close. */
  private visit = new Scope();
  /** Of either feed: a newer load, or the close, ends the one before. */
  private readonly loads = new Latest();
  private readonly filled = new Waiters();
  /**
   * Starts as a function that does nothing, so showScrollGesture can call it without a check.
   */
  private cancelHint = () => {};
  private forYou!: FeedList;
  private following!: FeedList;
  private liveSessionStrip: LiveSessionView | undefined;

  override get className() {
    return 'showcase-screen';
  }

  protected override get template() {
    return showcase;
  }

  protected override didLoad() {
    this.forYou = new FeedList(this.part('.showcase-story-list'), INFINITE_SCROLLER_TYPE.STORY);
    this.following = new FeedList(
      this.part('.subscription-story-list'),
      INFINITE_SCROLLER_TYPE.SUBSCRIPTIONS,
    );
    this.liveSessionStrip = new LiveSessionView(this.el);
    // One listener on the root serves the retry button and both tabs, as their clicks bubble up to
    // it.
    this.el.addEventListener('click', event => void this.handleEvent(event.target as Element));
  }

  override didOpen(options?: ShowcaseOptions) {
    // A retry opens the screen again without a close, so the former visit ends here; otherwise its
    // listeners and timers would run beside the new ones.
    this.visit.end();
    this.visit = new Scope();
    this.params = options ?? {};
    this.open(this.visit).catch(error => log.error('[FEED] The opening broke off.', error));
  }

  override didClose() {
    this.visit.end();
    // Makes a load under way stale, so that a late answer doesn't fill the lists cleared below.
    this.loads.cancel();
    this.forYou.clear();
    this.following.clear();
    this.params = {};
    logFeedEvent('feed_closed', bookInView());
  }

  /**
   * A load that failed or brought no books counts as filled too, because endLoading runs before
   * the books are examined.
   */
  whenFilled() {
    return this.filled.when();
  }

  pause() {
    this.liveSessionStrip?.pause();
  }

  resume() {
    this.liveSessionStrip?.resume();
  }

  online() {
    // Concerns only the failure of "For you"; "Following" puts its own into the other notice, with
    // its own way to retry.
    if (!this.part('.showcase-failure').hidden) this.retry();
  }

  /** Opens a book's episode page, one book at a time. */
  async launchStory(options: LaunchOptions) {
    if (this.isOpeningStory) return;
    this.isOpeningStory = true;
    // Keeps the visit of the tap. If the reader closes and reopens the feed during the wait,
    // this.visit is a new one, but the old one rightly counts as left.
    const { visit } = this;
    try {
      if (isUUID(options.bookId) && !(await openEpisodes(options, { isWanted: () => !visit.isEnded })))
        return;
      app.Managers.analytics.logEvent('showcase_book_clicked', { book_uuid: options.bookId });
    } finally {
      // Runs after the early return and after an error as well; otherwise no further book could be
      // opened.
      this.isOpeningStory = false;
    }
  }

  private async open(visit: Scope) {
    const { analytics, statsigManager, streamsFeedManager } = app.Managers;
    this.showLoading('for-you');
    // showLoading leaves the tabs' visibility alone, so an opening hides them here and endLoading
    // brings them back.
    this.part('.showcase-tabs').hidden = true;
    // An address may name the feed before the player has signed in.
    await app.getInstance().whenStarted();
    void streamsFeedManager.start(true);
    if (visit.isEnded) return;
    this.liveSessionStrip?.display();
    visit.add(() => this.liveSessionStrip?.dispose());
    // A sync reloads "For you" and thereby makes any load still running stale, of either feed. The
    // listener goes with the visit.
    visit.listen(window, MAIN_PLAYER_SYNCED, () => void this.loadStories());
    app.footer.unlockButtons(true, true);

    await this.loadStories();
    this.defaultTab ??= statsigManager.getNew(StatsigVariables.PlayScreenTab);
    const tab = (await this.defaultTab) || PLAY_SCREEN_TAB;
    // Who comes for a book finds it under "For you".
    const isForBook = Boolean(this.params.storyId);
    // loadStories has awaited its welcome by now, so the tag picker and a pending link come before
    // the switch of tabs.
    if (tab === 'following' && !isForBook && !visit.isEnded) await this.loadFollowingFeed();
    if (visit.isEnded) return;
    await app.rewardCodes.grantQueuedItems();
    const player_id = app.user.userData.id;
    analytics.logEvent('social_contacts_button_shown', { player_id, screen: 'showcase', icon_button: true });
    if (!visit.isEnded) await app.showSavedFollowPrompt(visit);
  }

  private async handleEvent(target: Element) {
    if (target.closest('.showcase-retry-button')) {
      this.retry();
    } else if (target.closest('.showcase-tab-for-you')) {
      // Both tab events are named after the feed that the reader leaves.
      logFeedEvent('feed_following_feed_tab', bookInView());
      await this.loadStories();
    } else if (target.closest('.showcase-tab-following')) {
      logFeedEvent('feed_main_feed_tab', bookInView());
      await this.loadFollowingFeed();
      if (!this.visit.isEnded) void app.notificationPrompt.openForAutoFollow({ location: 'following_feed' });
    }
  }

  private retry() {
    // The action and skipModalCheck are dropped, so a retry goes through the welcome even if the
    // first opening skipped it.
    const { episodeId, storyId, version } = this.params;
    this.didOpen({ episodeId, storyId, version });
  }

  /** Loads the tab in front anew after the reader has reported a book, which an address may have put at its head. */
  reloadWithout(bookId: BookId) {
    // Replaces the object instead of changing it, since it may be the one that the caller passed
    // in. A storyId left in place would put the book in front again at the next load.
    if (sameId(this.params.storyId, bookId)) this.params = { ...this.params, storyId: undefined };
    // The selected tab is kept only in the markup, where showLoading writes it.
    const isFollowing = this.part('.showcase-tab-following').ariaSelected === 'true';
    return isFollowing ? this.loadFollowingFeed() : this.loadStories();
  }

  async loadStories() {
    const run = this.loads.start();
    this.showLoading('for-you');
    const { books, isLed } = await this.loadFirstPage(run).catch(error => {
      log.warn('[FEED] The first page could not be loaded.', error);
      return { books: null, isLed: false };
    });
    // The page now belongs to a newer load or is closed, so even the spinner must stay untouched.
    if (run.isStale) return;
    app.Managers.analytics.logEvent('feed_show_feed', {
      story_uuid: bookInView(),
      player_id: app.user.userData.id,
      apiVersion: app.Managers.recommender.apiVersion,
      date_now: Date.now(),
    });
    this.endLoading();
    this.part('.showcase-failure').hidden = Boolean(books?.length);
    if (!books?.length) return;
    // Comes before the list is shown, because forYouPages reads its position from the same
    // _nextStory. A book that is already current is kept.
    if (!bookInView()) app.storyManager.setNextStory(books[0]!, false);
    this.forYou.show(books, forYouPages);
    if (!this.params.skipModalCheck) await this.welcome(isLed);
  }

  private async loadFirstPage(run: Run) {
    const { storyManager } = app;
    const nothing = { books: null, isLed: false };
    // The manager builds one list at a time. With checks 1000 ms apart, a list finished after 2.3
    // s is noticed at about 3 s; a stale run stops asking.
    while (storyManager.isFetchingBookUuidList() && !run.isStale) await sleep(BUSY_RETRY_MS);
    if (run.isStale) return nothing;
    if (!(await storyManager.getBookUuidList()) || run.isStale) return nothing;
    const { storyId } = this.params;
    // Reorders the shared list before its first page is read. False, for an unknown book or a list
    // replaced meanwhile, still lets the feed load, just without that book in front.
    const isLed = storyId ? await leadWith(storyId) : false;
    return { books: await storyManager.getShowcaseStoriesList(0, isLed), isLed };
  }

  private async loadFollowingFeed() {
    const run = this.loads.start();
    this.showLoading('following');
    const books = await app.storyManager.getFollowingFeedBooksList(0).catch(error => {
      log.warn('[FEED] The followed creators’ books could not be loaded.', error);
      // Null marks a failure and an empty array a feed without books; the notice below depends on
      // the difference.
      return null;
    });
    if (run.isStale) return;
    this.endLoading();
    // The length lets the message count start from the books already shown, which can be fewer
    // than a full page.
    if (books?.length) return this.following.show(books, followingPages(books.length));
    const notice = this.part('.showcase-following-notice');
    notice.hidden = false;
    const isFollowing = Boolean(app.user.creatorSubscriptions?.length);
    notice.replaceChildren(
      books
        ? emptyState({ drawing: 'person', ...(isFollowing ? NOTHING_RELEASED : NOBODY_FOLLOWED) })
        : failureState(() => this.loadFollowingFeed()),
    );
  }

  /** What a visit begins with: the first of the tag picker and a pending link, else promotions and the hint. */
  private async welcome(isLed: boolean) {
    const { visit, params } = this;
    if ((await viewUserHashtagsIfNecessary()) || visit.isEnded) return;
    if ((await redirect()) || visit.isEnded) return;
    // Promotions stay away when the book leads the feed and an episode of it was asked for, unless
    // the action is SkipCarousel.
    const isForEpisode = isLed && params.episodeId && params.action !== ACTIONS.SkipCarousel;
    if (!isForEpisode) void app.promotions.openEventPromosModal(false, true, { scope: visit });
    if (!app.getInstance().scrollGestureShown) this.showScrollGesture();
  }

  private showScrollGesture() {
    this.cancelHint();
    if (openModals.size > 0) {
      // Looks again every 500 ms while a dialog is open: one closed after 1.2 s lets the hint
      // appear at about 1.5 s. Cancelling first keeps a second call from leaving two timers.
      this.cancelHint = this.visit.after(HINT_RETRY_MS, () => this.showScrollGesture());
      return;
    }
    norvanStorage.set('scrollGestureShown', '1');
    // The stored mark alone would not do, as welcome reads this field before it shows the hint.
    app.getInstance().scrollGestureShown = true;
    const hint = this.part('.fyp-scroll-gesture');
    hint.hidden = false;
    // Belongs to the visit as well as to the timer below, so closing the feed early doesn't leave
    // the hint showing at the next opening.
    const hide = this.visit.add(() => {
      hint.hidden = true;
    });
    this.visit.after(FYP_SCROLL_INDICATOR_TIMER, hide);
    app.Managers.analytics.logEvent('show_fyp_scroll_animation', {
      feed_story_uuid: bookInView() ?? 'unknown',
    });
  }

  private showLoading(tab: 'for-you' | 'following') {
    // Both lists are cleared whichever tab loads, since they share the screen and the other may
    // still be showing.
    this.forYou.clear();
    this.following.clear();
    this.filled.close();
    for (const notice of this.el.querySelectorAll<HTMLElement>('.showcase-notice')) {
      notice.hidden = !notice.matches('.showcase-loading');
    }
    const tabs = this.part('.showcase-tabs');
    tabs.classList.add('noTouch');
    for (const button of tabs.querySelectorAll('button')) {
      const isCurrent = button.matches(`.showcase-tab-${tab}`);
      button.classList.toggle('inactive-feed-tab', !isCurrent);
      button.ariaSelected = String(isCurrent);
    }
  }

  /**
   * Call it only for a run that isn't stale, or it would hide the spinner of the load that
   * replaced it.
   */
  private endLoading() {
    this.part('.showcase-loading').hidden = true;
    const tabs = this.part('.showcase-tabs');
    tabs.hidden = false;
    tabs.classList.remove('noTouch');
    this.filled.open();
  }

  /**
   * The cast hides a null, so a selector that the template lacks fails only where the result is
   * used.
   */
  private part(selector: string) {
    return this.el.querySelector(selector) as HTMLElement;
  }
}
