/*
 * Shows a book's episodes with the next one on top, and turns taps on them into launches, comments
 * or the author's other books. One shared page serves every book: setState starts a run, shows the
 * cover and a spinner, and load then works out the episode states and draws the list. Each wait
 * can be overtaken by a newer run, so results are checked for staleness before they touch the
 * page. Until a load has finished, only the back button responds. What is prepared for the next
 * story lives in a scope that ends with the page, or some time later if a launch closed it.
 */
import type { BookId, BookRecord, EpisodeListEntry } from '../../../contracts/story-content';
import { mayLeaveRoom } from '../../app/may-leave-room';
import { app } from '../../app/registry';
import { getPrintableAuthorName, isWrittenBy } from '../../catalog/books/author-line';
import { coverAddress, largeCover } from '../../catalog/books/cover-address';
import { isRestrictedForReader } from '../../catalog/books/restricted-games';
import { FILTER_TYPE } from '../../config/enumerations';
import { runtime } from '../../config/runtime';
import { sameId } from '../../core/data/same-id';
import { Latest, type Run } from '../../core/latest';
import { log } from '../../core/log';
import { createElement, setMarkup } from '../../core/markup';
import { isAllowedToStreamTournamentByNonCreators } from '../../core/rules/is-allowed-to-stream-tournament-by-non-creators';
import { getStreamsRevShareText } from '../../core/rules/revenue-share';
import { Scope } from '../../core/scope';
import { formatForThousands } from '../../core/text/formats';
import { disableButtonToPreventDoubleClick } from '../../core/touch/taps';
import { closeAllModals } from '../../core/ui/dialogs/close-all-modals';
import { emptyState, failureState } from '../../core/ui/load-states';
import type { PageView } from '../../core/ui/pages/page-view';
import { viewManager } from '../../core/ui/pages/view-manager';
import { ABTestEpisodes } from '../../device/flags/ab-test-episodes';
import type { Thread } from '../../memory/progress/threads';
import { prepareOpening } from '../../story/prepare-opening';
import { EpisodeLaunch } from './episode-launch';
import { episodeList, episodePage, episodesLoading } from './episode-selection.template';
import { type EpisodeSelectionState, GAMEPLAY_TYPE } from './episode-selection-state';
import { type EpisodeRow, setEpisodeStates } from './episode-states';
import './episode-selection.css';

/** What a finished load has found. */
interface Loaded {
  rows: EpisodeRow[];
  current: EpisodeRow;
  launch: EpisodeLaunch;
}

/** Time for the choice of a look, which comes before a book's first episode. */
const LAUNCH_MS = 30_000;

let shared: EpisodeSelectionView | undefined;

/**
 * The mode counts as well as the book, so the streaming page and the single-player page of one
 * book differ. Before the first setState there is no other page, and the answer is false.
 */
const isSamePage = (one: EpisodeSelectionState, other?: EpisodeSelectionState) =>
  one.bookId === other?.bookId && one.gameplayType === other.gameplayType;

const isAuthor = (book: BookRecord) => isWrittenBy(book, app.user.userData.authorId);

/** The page of a book's episodes, from which the reader starts, resumes, replays or streams one. */
export class EpisodeSelectionView implements PageView<EpisodeSelectionState> {
  readonly usesCustomHeader = true;
  private readonly el = createElement(episodePage);
  /**
   * Relies on el being initialised first, since class fields are set in the order they are
   * written.
   */
  private readonly content = this.el.querySelector('.episode-page__content') as HTMLElement;
  /**
   * Shared by page loads and comment refreshes: starting either makes the earlier run stale.
   */
  private readonly loads = new Latest();
  /** What the next episode's story will need. */
  private prepared = new Scope();
  /**
   * Tells disconnected whether the page closes for a launch or because the reader left.
   */
  private isLaunching = false;
  private info!: EpisodeSelectionState;
  /** Nothing while the page loads. */
  private loaded: Loaded | undefined;

  static get sharedInstance() {
    shared ??= new EpisodeSelectionView();
    return shared;
  }

  constructor() {
    // One listener on the root is enough, and it outlasts the content, which is replaced with each
    // load.
    this.el.addEventListener('click', event => this.onClick(event.target as Element));
    window.addEventListener('comment_posted', () => {
      // Waits for a finished load because start() makes the run before it stale; during a load
      // that would stop the list from being drawn at all.
      if (this.loaded && this.el.isConnected)
        void this.showCommentCounts(this.info.bookId, this.loads.start());
    });
  }

  getElement() {
    return this.el;
  }

  getState() {
    return this.info;
  }

  async setState(state: EpisodeSelectionState) {
    // Started before anything else changes, so an answer still due for the previous book is
    // already stale when it arrives.
    const run = this.loads.start();
    this.prepared.end();
    this.prepared = new Scope();
    this.isLaunching = false;
    // Must come before the comparison below, which looks at the mode. It changes the state object
    // itself, so getState and a retry see the multiplayer mode too.
    if (state.bookData.tournament?.isTournament) state.gameplayType = GAMEPLAY_TYPE.MULTIPLAYER;
    // A room that is still on its way locks only the page that it was asked for on.
    if (!isSamePage(state, this.info)) this.el.ariaBusy = null;
    this.info = state;
    this.loaded = undefined;
    this.showCover(state.bookData);
    setMarkup(this.content, episodesLoading);
    try {
      await this.load(state, run);
    } catch (error) {
      log.warn('[SaveLoad] The episodes could not be shown.', error);
      // A stale run keeps its failure to itself, as the content by now belongs to a newer load.
      // The retry goes through setState and so gets a run of its own.
      if (!run.isStale) this.content.replaceChildren(failureState(() => this.setState(state)));
    }
  }

  /** The page also closes for the story that opens from it, which then takes what is prepared. */
  disconnected() {
    // The timer has to end this very scope. Read from the field 30 seconds later, it could be the
    // scope of a book opened in between.
    const { prepared } = this;
    if (this.isLaunching) prepared.after(LAUNCH_MS, () => prepared.end());
    else prepared.end();
  }

  private get isStream() {
    return this.info.gameplayType === GAMEPLAY_TYPE.MULTIPLAYER;
  }

  private showCover(book: BookRecord) {
    const address = coverAddress(largeCover(book).path);
    const image = this.el.querySelector('img') as HTMLImageElement;
    // Leaves an unchanged cover alone, so that reloading the same book does not make it flicker.
    // For another book the old picture is removed at once instead of standing there until the new
    // one arrives.
    if (image.getAttribute('src') === address) return;
    image.removeAttribute('src');
    image.src = address;
  }

  private async load(state: EpisodeSelectionState, run: Run) {
    const { bookData: book, episodes, isPrompt, streamerShare = null } = state;
    const { user, Managers } = app;
    const thread = await Managers.choiceMemoryManager.getAvailableEpisodes(book.id, episodes);
    // Past this point this.info is the state being loaded, which is why isStream may be read from
    // it below.
    if (run.isStale) return;
    const { isStream } = this;
    const { authorId } = user.userData;
    // Only an explicit false turns streaming off; a book without the field can be streamed. In
    // single-player mode the flag does not restrict the book.
    const isStreamDisabled = book.liveSessionStreaming === false;
    const { rows, current, hasProgress } = setEpisodeStates(episodes, {
      thread,
      hasLocks: !runtime.DISABLE_LOCKS,
      isStream,
      isAuthor: isAuthor(book),
      isBookRestricted:
        isRestrictedForReader(state.bookId) ||
        (isStreamDisabled && isStream) ||
        !isAllowedToStreamTournamentByNonCreators(book, authorId),
      isRestricted: isRestrictedForReader,
      isComplete: id => app.episodes.isEpisodeComplete(id),
      isInProgress: id => user.isInProgress(id),
    });
    // Leaves loaded unset, so taps other than back and posted comments are ignored on an empty
    // page.
    if (!current)
      return this.content.replaceChildren(emptyState({ drawing: 'play', title: 'No episodes yet' }));
    log.info(`[SaveLoad] Episode states of ${book.id}: ${rows.map(row => row.state)}; next is ${current.id}`);

    const hasStyle = Boolean(app.storyAvatarManager.getAvatarStyleForStoryUuid(book.id));
    // The same conditions under which launchSinglePlayer would stop at the avatar screen; for
    // other launches the preparation would be wasted.
    if (!hasStyle && !isPrompt && !isStream) app.getInstance().prepareScreen('SelectStoryAvatarScreen');
    // Compared with null because a share of 0 is still a share to show. A missing share has become
    // null through the default above.
    const showsRevenue = isStream && authorId && streamerShare !== null;
    setMarkup(
      this.content,
      episodeList({
        bookTitle: book.title ?? '',
        authorLine: getPrintableAuthorName(book),
        rows,
        current,
        isStream,
        hasSettings: !isPrompt && !isStream && (hasProgress || hasStyle),
        revenueLine: showsRevenue ? getStreamsRevShareText(streamerShare) : '',
      }),
    );
    // Bound to this load's state rather than to this.info, so a launch under way does not switch
    // to a book that is shown later.
    const launch = new EpisodeLaunch({
      info: state,
      page: this.el,
      // A page that slides out is still in the document.
      isOnPage: () => isSamePage(state, this.info) && this.el.isConnected && !this.el.closest('[removed]'),
      isStream,
      mayStream: !isStreamDisabled || isAuthor(book),
      currentChapter: current.chapter,
      serverThreadData: thread
        ? { availableEpisodes: thread.availableEpisodes, furthestThreadId: thread.furthestThreadId }
        : {},
    });
    this.loaded = { rows, current, launch };
    // A failed preparation is ignored, since the list is already on screen and can be used without
    // it.
    if (!isStream && current.unlocked)
      prepareOpening(this.prepared, current.id, thread?.thread).catch(() => undefined);
    void this.showCommentCounts(state.bookId, run);
    if (!isStream)
      logAbTests(episodes, thread?.thread).catch(error => log.warn('[SaveLoad] A/B event', error));
    reportIntegrity(book, current).catch(() => undefined);
  }

  /**
   * Fills in the counts after the list is drawn. If the request fails there is nothing to go
   * through, and the zeros from the template stay.
   */
  private async showCommentCounts(bookId: BookId, run: Run) {
    const { serverChat, serverGateway } = app.Managers;
    const counts = await serverChat.getAllCommentCountsForStory(bookId).catch(() => undefined);
    for (const { episodeId, storyId: episodeNumber, comments } of counts ?? []) {
      // Episodes that the app does not hold are skipped, for both the lookup and the page.
      if (!app.episodes.getFromStoriesById(episodeId)) continue;
      app.episodes.updateStoriesByIdParameter(episodeId, 'storyId', episodeNumber);
      serverGateway.storyLookup.storyIdToEpisodeId.set(String(episodeNumber).toLowerCase(), episodeId);
      // The lookups above are worth keeping for any book, so staleness is checked only now, before
      // the counters on the page are changed.
      if (run.isStale) continue;
      // Can match two counters: the current episode has one at the top and another in the list.
      const counters = `.episode-comments[data-episode="${CSS.escape(episodeId)}"] > span`;
      for (const counter of this.el.querySelectorAll(counters))
        counter.textContent = formatForThousands(comments);
    }
  }

  private async onClick(target: Element) {
    // Takes the nearest control, so a tap on the comments button inside an item counts as comments
    // and not as a tap on the item.
    const control = target.closest<HTMLElement>('[data-action]');
    const { action, episode: episodeId } = control?.dataset ?? {};
    if (action === 'back') return viewManager.pop();
    if (!action || !this.loaded) return;
    const { rows, current, launch } = this.loaded;
    // The settings, author and main buttons name no episode and so stand for the current one.
    const episode = rows.find(({ id }) => id === episodeId) ?? current;
    const isLaunch = action === 'action' || action === 'item';
    // A locked episode cannot be launched, but its comments still open. It is tested first so that
    // a refused tap does not set off the double-click guard.
    if ((isLaunch && !episode.unlocked) || !disableButtonToPreventDoubleClick('episode_select')) return;

    // Gives item_action for item and item_comments for item-comments; a plain action stays as it
    // is.
    const event = action === 'item' ? 'item_action' : action.replace('-', '_');
    app.Managers.analytics.logEvent(`episode_select_${event}`, {
      episode_id: episode.id,
      revision: episode.version,
      mode: this.isStream ? 'multiplayer' : 'single',
    });
    // Comments open without leaving the room, so they need no consent. Everything else stops here
    // if the reader chooses to stay.
    if (!action.endsWith('comments') && !(await mayLeaveRoom())) return;
    // Set before the launch closes the pages, because disconnected reads it to decide how long the
    // prepared story is kept.
    this.isLaunching = isLaunch || action === 'settings';
    if (isLaunch) launch.onActionButtonClicked(episode);
    else if (action === 'settings') launch.changeAvatar(episode);
    else if (action === 'author') this.showAuthorsBooks(episode);
    else void app.Managers.storyChat.showCommentBoard(episode.id);
  }

  private showAuthorsBooks({ id }: EpisodeRow) {
    const list = {
      filter: FILTER_TYPE.Author,
      episode: id,
      book: this.info.bookId,
      authorName: null,
      tag: null,
    };
    void app.getInstance().showFilteredStoriesScreen(list);
    viewManager._popAll();
    closeAllModals();
  }
}

/** Tells of each episode under test whether the reader had begun another of its variants. */
async function logAbTests(episodes: readonly EpisodeListEntry[], thread: Thread | undefined) {
  for (const { id, abTest } of episodes) {
    if (!abTest) continue;
    // Without a thread, or if its save points cannot be read, first is undefined and the event is
    // logged with pre_test_wip false.
    const [first] = (await thread?.getSavePoints(id).catch(() => undefined)) ?? [];
    // With a first save point of revision 3 and a cohort on revision 4 this is true; with both on
    // 4 it is false.
    const pre_test_wip = first !== undefined && first.revision !== abTest.cohort.payload.revision;
    ABTestEpisodes.logTestEvent(abTest, 'ab_test_episode_list_shown', { pre_test_wip });
  }
}

async function reportIntegrity({ id, title, author }: BookRecord, episode: EpisodeRow) {
  // An episode that belongs to another story is not reported, since the book's id and title would
  // not fit it.
  if (!sameId(id, episode.story)) return;
  await app.Managers.serverGateway.checkEpisodeIntegrity({
    storyUid: id,
    episodeUid: episode.id,
    chapter: episode.chapter,
    revision: episode.version,
    storyTitle: title,
    episodeTitle: episode.title,
    authorId: author.id,
    authorFullName: author.fullname ?? '',
    authorUsername: author.username ?? '',
  });
}
