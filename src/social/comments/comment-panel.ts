import { app } from '../../app/registry';
import { El } from '../../core/elements';
import { createElement, html, setMarkup } from '../../core/markup';
import { Scope } from '../../core/scope';
import { icon } from '../../core/ui/icons';
import { enterOverlay, OVERLAY_LEVEL } from '../../core/ui/overlay';
import { stayUnderNewPages } from '../../core/ui/pages/stay-under-new-pages';
import { viewManager } from '../../core/ui/pages/view-manager';
import { INTRO, Thread, type ThreadRequest, topicOf } from './thread/thread';
import { ThreadView } from './thread/thread-view';
import './comment-panel.css';

const SLIDE_MS = 250;
const BOARD_RETURN_MS = 400;
/** The screens on which a decision's thread leads back to the board that it was opened from. */
const BOARD_SCREENS = new Set(['home', 'showcase', 'discovery', 'profile', 'filteredStories', 'search']);

const screenName = () => app.getInstance().screenClassName;

/** The full-height surface that shows a thread over any screen. */
class CommentPanel {
  private readonly el = createElement(html`
    <div class="comment-panel-layer">
      <section class="comment-panel above-keyboard" role="dialog" aria-modal="true" aria-labelledby="comment-panel-title">
        <header class="comments-header">
          <button type="button" class="icon-button comment-panel__dismiss"></button>
          <h2 id="comment-panel-title"></h2>
        </header>
        <p class="comment-panel__episode" hidden></p>
      </section>
    </div>`);
  private readonly surface = this.part('.comment-panel');
  private loaded: { view: ThreadView; scope: Scope } | undefined;
  private showing: Scope | undefined;
  /** A screen without a footer, such as the own profile, must not get one when the panel closes. */
  private hidesFooter = false;
  /** The slide out, and the board's return after it. */
  private leaving = new Scope();

  constructor() {
    this.part('.comment-panel__dismiss').addEventListener('click', () => this.commentBackButtonClicked());
  }

  get panelIsDown() {
    return this.showing !== undefined;
  }

  /** Loads a thread in place of the last one; doesn't show the panel. */
  initialize(request: ThreadRequest) {
    this.leaving.end();
    this.unload();
    const scope = new Scope();
    const view = new ThreadView(scope, new Thread(request), {
      showsTopic: true,
      onSwitch: () => {
        this.drawHeader(view);
        this.surface.focus({ preventScroll: true });
      },
    });
    this.loaded = { view, scope };
    this.surface.append(view.el);
    this.drawHeader(view);
    void this.writeEpisodeLine(request, scope);
  }

  showComments(skipTransition: boolean, analyticsData: Record<string, unknown>) {
    const thread = this.loaded?.view.thread;
    if (!thread) return;
    const slides = !skipTransition && !this.panelIsDown;
    this.leaving.end();
    this.showing?.end();
    const showing = new Scope();
    this.showing = showing;
    // Pages and dialogs share the panel's level: its place between them puts it above the one and below the other.
    if (!this.el.isConnected)
      document.body.insertBefore(this.el, viewManager.nextSibling ?? document.body.firstChild);
    this.el.classList.toggle('is-sliding-in', slides);
    stayUnderNewPages(this.el, showing);
    const dismiss = () => {
      this.commentBackButtonClicked();
      return true;
    };
    showing.add(enterOverlay({ element: this.surface, level: OVERLAY_LEVEL.page, dismiss }));
    if (thread.request.isChapterComment && app.footer.isShown) {
      this.hidesFooter = true;
      app.footer.show(false);
    }
    app.Managers.analytics.logEvent('comments_opened', { ...analyticsData, ...thread.analytics });
  }

  /** At once, and without a way back to the board. */
  close(ignoreFooterChange = false) {
    this.leaving.end();
    if (!this.panelIsDown) return;
    this.stopShowing(ignoreFooterChange);
    this.remove();
  }

  empty() {
    if (!this.el.isConnected) this.unload();
  }

  /** From the replies back to their comments; from there out of the panel. */
  private commentBackButtonClicked() {
    const view = this.loaded?.view;
    if (!view || !this.panelIsDown || view.returnToComments()) return;
    const { request, analytics } = view.thread;
    const returnsToBoard = request.location === 'commentboard' && BOARD_SCREENS.has(screenName());
    this.stopShowing();
    app.Managers.analytics.logEvent('comments_closed', {
      ...analytics,
      ...(returnsToBoard && { branch: INTRO }),
    });
    if (request.fromReplyChain || screenName() === 'messageCenter') return this.remove();

    const leaving = new Scope();
    this.leaving = leaving;
    // The layer stays for the slide and keeps taps from the screen beneath.
    this.el.classList.add('is-sliding-out');
    const endSlide = leaving.add(() => this.remove());
    leaving.after(SLIDE_MS, endSlide);
    leaving.listen(window, 'norvan_screenchange', () => leaving.end());
    leaving.after(BOARD_RETURN_MS, () => {
      leaving.end();
      if (returnsToBoard)
        void app.Managers.storyChat.showCommentBoard(request.chapterId, {
          onDecisions: true,
          fromFeed: request.fromFeed,
        });
    });
  }

  private stopShowing(ignoreFooterChange = false) {
    this.showing?.end();
    this.showing = undefined;
    if (this.hidesFooter && !ignoreFooterChange) app.footer.show(true);
    this.hidesFooter = false;
  }

  private remove() {
    this.el.remove();
    this.el.classList.remove('is-sliding-out');
    this.unload();
  }

  private unload() {
    this.loaded?.scope.end();
    this.loaded = undefined;
  }

  private drawHeader({ showsReplies, canReturn }: ThreadView) {
    const dismiss = this.part('.comment-panel__dismiss');
    setMarkup(dismiss, icon(canReturn ? 'back' : 'close'));
    dismiss.ariaLabel = canReturn ? 'Back' : 'Close';
    this.part('h2').textContent = showsReplies ? 'Replies' : 'Comments';
    this.part('.comment-panel__episode').hidden = !showsReplies;
  }

  /** Says above the replies which episode they are from; stays empty for one that nobody knows. */
  private async writeEpisodeLine(request: ThreadRequest, scope: Scope) {
    const line = this.part('.comment-panel__episode');
    line.replaceChildren();
    const [book, chapter] = await app.episodes.getChapterTitleFromId(request.chapterId).catch(() => []);
    if (scope.isEnded || !book) return;
    const isLink = request.location === 'writersmctab';
    const title = El(isLink ? 'button' : 'b', {}, `${book} Episode ${chapter}`);
    if (isLink) scope.listen(title, 'click', () => void this.openWholeThread(request, scope));
    line.append('From ', title);
  }

  private async openWholeThread({ chapterId, branchId, location }: ThreadRequest, scope: Scope) {
    const prompt = await topicOf(chapterId, branchId);
    if (scope.isEnded) return;
    this.initialize({ chapterId, branchId, location, prompt, isChapterComment: true });
    this.showComments(true, { source: 'reply-chain-story-title' });
  }

  private part(selector: string) {
    return this.el.querySelector<HTMLElement>(selector)!;
  }
}

export const commentPanel = new CommentPanel();
