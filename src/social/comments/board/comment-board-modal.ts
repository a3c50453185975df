/*
 * Runs the comment board, a single dialog that is reused for one episode after another. Binding an
 * episode only stores it; each opening then builds a new thread and view for the episode's own
 * comments and starts loading the title, the counts and the decisions separately, so that one
 * failure doesn't stop the others. The title and the decision rows remember the opening they were
 * requested for and are dropped if it has ended. Tapping a decision closes the board and passes
 * its thread to the story chat.
 */
import type { CountOption } from '../../../../contracts/comments';
import { app } from '../../../app/registry';
import type { EpisodeMetadata } from '../../../catalog/episode-metadata';
import type { AnyEpisodeId } from '../../../catalog/episodes';
import { CLIENT_CONFIG } from '../../../config/client-config';
import { log } from '../../../core/log';
import { createElement, setMarkup } from '../../../core/markup';
import { Scope } from '../../../core/scope';
import { formatForThousands } from '../../../core/text/formats';
import { Modal } from '../../../core/ui/dialogs/modal';
import { icon } from '../../../core/ui/icons';
import { emptyState, failureState, loadingShapes } from '../../../core/ui/load-states';
import { OVERLAY_LEVEL } from '../../../core/ui/overlay';
import { stayUnderNewPages } from '../../../core/ui/pages/stay-under-new-pages';
import { INTRO, Thread } from '../thread/thread';
import { ThreadView } from '../thread/thread-view';
import { type DecisionRow, decisionRows, titleLine } from './board-rules';
import { commentBoard, decisionRow } from './comment-board.template';
import { seeMore } from './see-more';
import './comment-board.css';

export interface BoardOptions {
  /** Opens on the decisions, as on the way back from one of their threads. */
  onDecisions?: boolean;
  /** Opened from a cover or a story: "SEE MORE" may lead on to the book. */
  fromFeed?: boolean;
}

/**
 * These names are also the values of the tab buttons and the endings of the area and counter
 * classes in the template, so they must change together.
 */
type Tab = 'story' | 'decisions';

/** The dialog with all threads of one episode: its own in place, and a row for the thread of each choice. */
export class CommentBoardModal extends Modal<never> {
  // A page that is opened from a comment must answer the back button before the board does.
  protected override level = OVERLAY_LEVEL.page;
  private chapterId!: AnyEpisodeId;
  private options: BoardOptions = {};
  /**
   * Replaced at each opening. The header, the counts and the way back all read it, so none of them
   * may run before the first `open`.
   */
  private story!: ThreadView;

  constructor(chapterId: AnyEpisodeId, options?: BoardOptions) {
    super('comment-board');
    this.refresh(chapterId, options);
  }

  /** Binds the next opening to an episode. */
  refresh(chapterId: AnyEpisodeId, options: BoardOptions = {}) {
    // Nothing is drawn here: a board that is already open keeps the thread it was opened with.
    this.chapterId = chapterId;
    this.options = options;
  }

  override createModalView() {
    return commentBoard();
  }

  override open() {
    // Must come first, since the lines below use this opening's scope and the dialog's elements.
    // The promise is handed to the caller at the end.
    const closing = super.open();
    const { chapterId, opening } = this;
    this.$modal.dataset.id = String(chapterId);
    this.$container.classList.add('expects-text-input', 'comment-board-container');
    stayUnderNewPages(this.$container, opening);

    const thread = new Thread({
      chapterId,
      branchId: INTRO,
      location: 'commentboard',
      isChapterComment: true,
    });
    // The view outlives the opening by the exit's animation.
    this.story = new ThreadView(this.scopeUntilGone(), thread, {
      showsTopic: false,
      onSwitch: () => {
        this.drawHeader();
        this.$modal.focus({ preventScroll: true });
      },
    });
    this.part('.comment-board__story').append(this.story.el);
    // Needs `story` to be set, because the header depends on whether the view shows replies.
    this.drawHeader();
    this.showTab(this.options.onDecisions ? 'decisions' : 'story');
    void this.describeEpisode();
    this.loadCounts();
    void this.loadDecisions();
    // A new comment changes the numbers on the tabs. The listener belongs to the opening, so
    // reopening doesn't add up listeners.
    opening.listen(window, 'comment_posted', () => this.loadCounts());

    // The location stands after the spread and so wins over one in the thread's analytics.
    const report = (event: string) =>
      app.Managers.analytics.logEvent(event, { ...thread.analytics, location: 'home' });
    report('commentboard_opened');
    void this.whenClosed().then(() => report('commentboard_closed'));
    return closing;
  }

  override handleEvent(event: Event) {
    super.handleEvent(event);
    // A tap may land on the icon inside a button, hence `closest`. Decision rows match neither
    // case and have listeners of their own.
    const button = (event.target as Element).closest('button');
    if (button?.role === 'tab') this.showTab(button.value as Tab);
    else if (button?.matches('.comment-board__back')) this.dismiss();
  }

  /** Replies first, then the board. */
  protected override dismiss() {
    // `returnToComments` tells whether there were replies to leave; only if not does the board
    // close.
    if (!this.story.returnToComments()) this.leave();
    return true;
  }

  /** The board's own controls work during its entrance, too; only the backdrop waits for its end. */
  private leave() {
    if (this.isOpen()) this.close(undefined, true);
  }

  private scopeUntilGone() {
    const scope = new Scope();
    void this.whenClosed().then(() => scope.end());
    return scope;
  }

  /**
   * One button serves as both Back and Close. Its look follows the same state that decides what
   * `dismiss` does.
   */
  private drawHeader() {
    const { showsReplies } = this.story;
    const back = this.part('.comment-board__back');
    setMarkup(back, icon(showsReplies ? 'back' : 'close'));
    back.ariaLabel = showsReplies ? 'Back' : 'Close';
    this.part('h2').textContent = showsReplies ? 'Replies' : 'Comment Board';
    this.$modal.classList.toggle('shows-replies', showsReplies);
  }

  /**
   * Both areas stay in the document, and the one not shown is made inert: after
   * `showTab('decisions')` the story area takes neither taps nor focus.
   */
  private showTab(shown: Tab) {
    for (const tab of this.$modal.querySelectorAll<HTMLButtonElement>('[role=tab]')) {
      tab.ariaSelected = String(tab.value === shown);
      this.part(`.comment-board__${tab.value}`).inert = tab.value !== shown;
    }
  }

  private async describeEpisode() {
    // Kept from before the wait, as `this.opening` may belong to a later opening by the time the
    // answer arrives.
    const { opening } = this;
    // A failed lookup counts as an unknown episode: the title stays blank and "SEE MORE" hidden.
    const episode = await app.episodes.getStoryInfo(this.chapterId).catch(() => undefined);
    if (!episode || opening.isEnded) return;
    this.part('.comment-board__title').textContent = titleLine(episode);
    const more = this.part('.comment-board__more');
    more.hidden = !(this.options.fromFeed && canPlayAlone(episode));
    opening.listen(more, 'click', () => {
      this.leave();
      void seeMore(episode);
    });
  }

  /** A count that fails stays empty. */
  private loadCounts() {
    const { thread } = this.story;
    const write = async (tab: Tab, branch: string | null, option: CountOption) => {
      const counter = this.part(`.comment-board__count--${tab}`);
      try {
        const episodeNumber = await thread.findEpisodeNumber();
        const { messageCount } = await app.Managers.serverChat.getStoryMessagesCount(
          episodeNumber,
          branch,
          true,
          option,
        );
        // Written only on success, so a failed recount after a new comment leaves the earlier
        // number standing.
        counter.textContent = formatForThousands(messageCount);
      } catch (error) {
        log.warn('[COMMENTS] A count of the board could not be loaded.', error);
      }
    };
    void write('story', INTRO, 1);
    void write('decisions', null, 3);
  }

  private async loadDecisions() {
    const { opening } = this;
    const area = this.part('.comment-board__decisions');
    // Clears what was there, so the retry from the failure state can simply call this method
    // again.
    area.replaceChildren(loadingShapes('rows', 4));
    try {
      const rows = await findDecisionRows(this.story.thread);
      if (opening.isEnded) return;
      area.replaceChildren(...rows.map(row => this.createDecisionRow(row)));
      if (rows.length === 0)
        area.append(emptyState({ drawing: 'play', text: 'This episode has no decisions.' }));
    } catch (error) {
      log.warn('[COMMENTS] The decisions of the board could not be loaded.', error);
      area.replaceChildren(failureState(() => this.loadDecisions()));
    }
  }

  private createDecisionRow(row: DecisionRow) {
    const element = createElement(decisionRow(row));
    this.opening.listen(element, 'click', () => this.loadBoardComments(row));
    return element;
  }

  /**
   * Opens the thread of a choice in the story chat, with the choice's question as its topic.
   */
  private loadBoardComments({ branch: branchId, prompt }: DecisionRow) {
    // A choice at the very start shares its thread with the episode, which the board shows itself.
    if (branchId === INTRO) return this.showTab('story');
    const { storyChat } = app.Managers;
    this.leave();
    const { fromFeed } = this.options;
    // The branch and the prompt replace those of the episode's thread, while the rest of the
    // request carries over. That includes the location "commentboard", by which the comment panel
    // knows that it may lead back here.
    storyChat.initialize({ ...this.story.thread.request, branchId, prompt, fromFeed });
    storyChat.showComments();
  }
}

/**
 * Either a restriction listed for the book or a tournament is enough to rule it out.
 */
const canPlayAlone = ({ bookId, book }: EpisodeMetadata) =>
  !app.clientConfig.getValue(CLIENT_CONFIG.RestrictedGames, bookId) && !book.tournament?.isTournament;

async function findDecisionRows(thread: Thread) {
  const episode = await app.episodes.getStoryInfo(thread.request.chapterId);
  // Thrown rather than returned as no rows, which would read as an episode without decisions;
  // `loadDecisions` shows its failure state instead.
  if (!episode) throw new Error(`The episode ${thread.request.chapterId} is not known.`);
  // The three requests run side by side once the episode is known, and a single failure fails them
  // all.
  const [content, { commentBoardData }, isAuthor] = await Promise.all([
    app.episodeFiles.getStoryData(episode.id, episode.version),
    thread.findEpisodeNumber().then(number => app.Managers.serverChat.getCommentBoardData(number)),
    app.storyManager.isAuthorOrCoauthor(episode.bookId),
  ]);
  return decisionRows(content, commentBoardData, isAuthor);
}

let shared: CommentBoardModal | undefined;

/** The one board, bound to the episode; without an episode the board as it is, if there is one. */
export function commentBoardModalInstance(chapterId?: AnyEpisodeId, options?: BoardOptions) {
  // Lets a caller ask for the board without creating one.
  if (chapterId === undefined) return shared;
  shared?.refresh(chapterId, options);
  // Only the first call constructs, and the constructor binds the episode itself; later calls rely
  // on the refresh above.
  shared ??= new CommentBoardModal(chapterId, options);
  return shared;
}
