import { tellNetworkFailure } from '../../app/tell-network-failure';
import type { AnyEpisodeId } from '../../catalog/episodes';
import { Latest } from '../../core/latest';
import { log } from '../../core/log';
import { closeWithAllModals } from '../../core/ui/dialogs/close-all-modals';
import type { BoardOptions } from './board/comment-board-modal';
import type { ThreadRequest } from './thread/thread';

declare module '../../app/registry' {
  interface Managers {
    storyChat: StoryChatManager;
  }
}

type Views = typeof import('./comment-views');

/** The way to the comment panel and the comment board, whose code is loaded with their first use. */
export class StoryChatManager {
  private views: Views | undefined;
  /** What the panel was asked for before its code had arrived. */
  private waiting: { request?: ThreadRequest; show?: [boolean, Record<string, unknown>] } = {};
  private readonly boardOpenings = new Latest();

  constructor() {
    closeWithAllModals('commentPanel', () => this.close());
    closeWithAllModals('commentBoard', () => this.closeCommentBoard());
  }

  /** Loads a thread into the panel, which `showComments` shows. */
  initialize(request: ThreadRequest) {
    if (this.views) return this.views.commentPanel.initialize(request);
    this.waiting.request = request;
    void this.prepare();
  }

  showComments(skipTransition = false, analyticsData: Record<string, unknown> = {}) {
    if (this.views) this.views.commentPanel.showComments(skipTransition, analyticsData);
    else this.waiting.show = [skipTransition, analyticsData];
  }

  isCommentsOpen() {
    return this.views?.commentPanel.panelIsDown ?? Boolean(this.waiting.show);
  }

  isBoardOpen() {
    return Boolean(this.views?.commentBoardModalInstance()?.isOpen());
  }

  /** Closes the panel at once. */
  close(ignoreFooterChange = false) {
    this.waiting = {};
    this.views?.commentPanel.close(ignoreFooterChange);
  }

  /** Drops the panel's thread with its lists and their listeners, unless the reader is looking at it. */
  empty() {
    if (!this.waiting.show) this.waiting = {};
    this.views?.commentPanel.empty();
  }

  /** Opens the board of an episode in place of any other board. Resolves once the board shows. */
  async showCommentBoard(chapterId: AnyEpisodeId, options: BoardOptions = {}) {
    this.closeCommentBoard();
    const run = this.boardOpenings.start();
    const views = this.views ?? (await this.prepare());
    if (!views) return tellNetworkFailure();
    await views.commentBoardModalInstance()?.whenClosed();
    if (!run.isStale) void views.commentBoardModalInstance(chapterId, options)?.open();
  }

  /** Also calls off a board that is about to open. */
  closeCommentBoard() {
    this.boardOpenings.cancel();
    const board = this.views?.commentBoardModalInstance();
    if (board?.isOpen()) board.close(undefined, true);
  }

  /** Downloads the views; resolves with nothing when that fails. */
  async prepare() {
    try {
      this.views = await import('./comment-views');
    } catch (error) {
      log.warn('[COMMENTS] The views could not be loaded.', error);
    }
    const { request, show } = this.waiting;
    this.waiting = {};
    if (request) this.views?.commentPanel.initialize(request);
    if (show && this.views) this.showComments(...show);
    else if (show) tellNetworkFailure();
    return this.views;
  }
}
