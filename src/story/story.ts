/*
 * Runs the screen on which episodes are played, from the loading cover to the way back to the main
 * screen. `update` ends the previous play, creates a new one and starts its download; `render`
 * then opens that play, building the stage, the player and the ending around it. Opening takes
 * several waits, and the reader may leave during any of them, so the code looks at `play.isOver`
 * before it goes on to build more. A failed opening is reported, cleaned up and answered with a
 * notice on the main screen. The play, its live session and the renderer are shared by all these
 * stages.
 */
import { LoadingScreenManager } from '../app/loaders/loading-screen-manager';
import { app } from '../app/registry';
import { reportError } from '../app/report-error';
import type { ShownScreen } from '../app/root-view/screens';
import { GENERIC_FAILURE } from '../config/texts';
import { REQUEST_PATIENCE } from '../config/timers';
import { log } from '../core/log';
import { setMarkup } from '../core/markup';
import { catchUp } from '../core/timing/afterwards';
import { addTimeout } from '../core/timing/waits';
import { AlertModal } from '../core/ui/dialogs/alert-modal';
import { closeAllModals } from '../core/ui/dialogs/close-all-modals';
import { openModals } from '../core/ui/dialogs/modal';
import { viewManager } from '../core/ui/pages/view-manager';
import { Toast } from '../core/ui/toast';
import { createAnswerPurchases } from '../memory/create-choice-memory';
import { GameplayRenderer } from '../renderer/gameplay-renderer';
import { createStoryPlayer, type StoryPlayer } from './create-story-player';
import { prepareEditButton } from './editing/edit-button';
import { EpisodeEnding } from './ending/episode-ending';
import type { EpisodePlay } from './episode-play';
import { StoryExits } from './leaving/story-exits';
import { type LiveSession, playingSession, readingAlone } from './live/live-session';
import { attachRoomButtons } from './live/room-buttons';
import { afterFirstWords } from './opening/after-first-words';
import {
  beginEpisode,
  firstScene,
  introduceGoal,
  loadEpisode,
  prepareFirstScene,
} from './opening/begin-episode';
import { createPlay, type StoryScreenOptions } from './opening/create-play';
import { loadPromptData } from './opening/load-content';
import { loadLook, loadTypefaces, openStage } from './opening/open-stage';
import { addBreadcrumb, setBugTrackingContexts } from './reading-reports';
import { universalRewardModal } from './reward-dialog/universal-reward-modal';
import { story } from './story.template';
import type { StoryPartners } from './story-partners';
import { createTopPanel, startTopPanel } from './top-panel/create-top-panel';
import { whenReadingQuietly } from './when-reading-quietly';
import './story.css';

/**
 * Declaration merging: it gives the `story` entry of the registry's views its type and adds
 * nothing at run time.
 */
declare module '../app/registry' {
  interface Views {
    story: Story;
  }
}

const NOT_LOADED = 'The story was unable to load. Please try again.';

/** The one screen that plays episodes. Each opening is a play of its own. */
export class Story implements ShownScreen {
  /**
   * Looked up once, at construction, so the container must already be in the page. The `!` only
   * quiets the compiler.
   */
  readonly el = document.querySelector<HTMLElement>('#fullscreen-container > .story')!;
  play: EpisodePlay | undefined;
  /** Through it a room steers the story. */
  player: StoryPlayer | undefined;
  /** Every way out of the play. */
  exits: StoryExits | undefined;
  /**
   * Set by `update` in the same run as `play`, with no wait in between; `open` relies on that when
   * it reads this field with `!`.
   */
  private loading: Promise<void> | undefined;
  readonly renderer = GameplayRenderer.getInstance();
  private readonly purchases = createAnswerPurchases(isBought =>
    addBreadcrumb(`IAP purchase ${isBought ? 'success' : 'failure'}`),
  );
  /**
   * Has a value from the start, so `pause`, `resume` or `offline` can call it even before the
   * first `update` puts a playing session here.
   */
  private live: LiveSession = readingAlone;

  /** Fails when there is no such episode; the reader is on the main screen then. */
  static async create(options: StoryScreenOptions, partners: StoryPartners): Promise<Story> {
    const screen = new Story(partners);
    await screen.update(options);
    return screen;
  }

  constructor(private readonly partners: StoryPartners) {}

  /**
   * Must finish before `render`, which does nothing without a play. When no play can be made, the
   * reader is sent to the main screen and the error still reaches the caller.
   */
  async update(options: StoryScreenOptions) {
    const loading = LoadingScreenManager.getInstance();
    loading.setAutoProgress(true);
    loading.showLoadingScreen();
    // A room may go on to its next story without leaving the screen.
    this.play?.scope.end();
    this.live = playingSession();
    this.live.screen.open();
    const play = await createPlay(options, this.live, this.partners);
    this.play = play;
    if (!play) {
      log.error('story data missing 2');
      this.live.room.leaveRoom(this.live.room.playing);
      void this.showMainScreen(NOT_LOADED);
      throw new Error(`There is no episode ${options.index}.`);
    }
    setBugTrackingContexts(play);
    play.state.showLoadingCover = true;
    // Start the download now; `open` awaits this promise and handles its failure. Its requests share one time limit.
    this.loading = addTimeout(loadEpisode(play, this.purchases), REQUEST_PATIENCE);
    // Keeps the browser from reporting an unhandled rejection if the download fails before `open`
    // gets to wait for it. The stored promise still rejects for `open`.
    this.loading.catch(() => undefined);
  }

  /**
   * Returns at once and lets the opening run on. The play is held in a local variable, so a late
   * failure is charged to the play it belongs to, even if `this.play` is another one by then.
   */
  render() {
    const { play } = this;
    if (play) this.open(play).catch(error => this.fail(play, error));
  }

  /** Also before the next episode opens. */
  cleanup() {
    const { play } = this;
    // Nothing to undo without a play, and one that is over is not taken down a second time.
    if (!play || play.isOver) return;
    catchUp();
    // Nobody else lifts it from whoever leaves before the first step.
    if (play.state.showLoadingCover) LoadingScreenManager.getInstance().hideLoadingScreen();
    play.scope.end();
    this.live.screen.cleanup();
    universalRewardModal.makeWay();
    this.renderer.release(this);
    app.Managers.startRoute.removeState();
    app.Managers.choiceMemoryManager.uninit();
    app.Managers.storyChat.close(true);
    app.Managers.storyChat.empty();
    app.footer.remove(false);
    setBugTrackingContexts();
  }

  pause() {
    // The phone may end the app from here on.
    catchUp();
    void app.Managers.choiceMemoryManager.saveMissedPlace();
    this.renderer.mainScene?.sound.pause();
    this.live.screen.pause();
  }

  resume() {
    this.renderer.mainScene?.sound.resume();
    return this.live.screen.resume();
  }

  offline() {
    this.showOffline(true);
  }

  online() {
    // Must come before `showOffline(false)`, which resets the very flag that is tested here.
    // Coming online without having been offline resets nothing in the room.
    if (this.play?.state.isOffline) this.live.room.resetWaitingForOwnAdvance();
    this.showOffline(false);
  }

  private async open(play: EpisodePlay) {
    const { el, renderer, live } = this;
    const { state } = play;
    const loading = LoadingScreenManager.getInstance();
    loading.updateProgress(60);
    app.Managers.streamsFeedManager.stop();
    closeAllModals();
    // An address can open a story while a page is in front.
    viewManager._popAll();
    Toast.hide();
    // The fresh markup has to stand before the lines below: `openStage` is given the
    // `.story-section` from it.
    setMarkup(el, story());
    app.header.show(false);
    app.footer.remove(true);
    el.inert = false;
    const exits = new StoryExits(play, this);
    this.exits = exits;
    const topPanel = createTopPanel(play, el, exits);
    const ending = new EpisodeEnding(play, { screen: el, renderer, topPanel, exits });
    loadTypefaces();
    // Started here but awaited only after `beginEpisode`, so the introduction and the loading
    // overlap.
    const whenIntroduced = introduceGoal(play);

    const look = await loadLook(play, renderer, this.loading!);
    if (play.isOver) return;
    try {
      await openStage(play, this, el.querySelector<HTMLElement>('.story-section')!, look);
    } catch (error) {
      log.error('GameplayRenderer error ', error);
      // A stage that can't be built gets the generic notice; errors thrown elsewhere in `open`
      // reach the catch in `render` and get `NOT_LOADED`.
      return this.fail(play, error, GENERIC_FAILURE);
    }
    if (play.isOver) return;
    if (live.video.isShowingLargeVideo) renderer.sleep();
    loading.updateProgress(80);
    const player = createStoryPlayer(play, {
      screen: el,
      renderer,
      topPanel,
      endEpisode: () => ending.begin(),
      fail: error => this.fail(play, error),
    });
    this.player = player;
    live.screen.build({ play, player, el, renderer, topPanel });

    // A head start that nobody waits for. Its failure is dropped here and doesn't stop the
    // opening.
    prepareFirstScene(play).catch(() => undefined);
    // A failed or timed-out download throws here at the latest and ends the opening through
    // `fail`.
    await this.loading;
    if (play.isOver) return;
    await beginEpisode(play);
    await whenIntroduced();
    if (play.isOver) return;
    // Only a main thread is noted as the start route; `cleanup` removes the note again.
    if (play.threadDefinition.isMain) {
      const { requestedId, storyRevision } = state;
      app.Managers.startRoute.saveState('story', {
        storyId: String(requestedId),
        version: Number(storyRevision),
      });
    }
    play.isTournament = live.screen.enterEpisode(play.content);
    renderer.isTournament = play.isTournament;
    state.currentScene = firstScene(play);
    startTopPanel(play, topPanel);
    player.steps.loadState();
    // A sleeping stage can't finish a step, and the loading screen would hide the video.
    if (live.video.isShowingLargeVideo) state.showLoadingCover = false;
    attachRoomButtons(play, el);
    live.screen.start();
    app.Managers.analytics.logFacebookAppEvent('EVENT_NAME_VIEWED_CONTENT', { screen: 'story' });
    void exits.follow.saveCreatorDataInStorage();
    whenReadingQuietly(play, () => {
      ending.prefetch();
      exits.prefetch();
    });
    afterFirstWords(play, () => void this.offerEditing(play));
  }

  /**
   * Checked twice because the play may end while the prompt data is loading, and the button would
   * then land on a screen that is no longer this play's.
   */
  private async offerEditing(play: EpisodePlay) {
    if (!play.isOver) await loadPromptData(play);
    if (!play.isOver) prepareEditButton(play, this.el);
  }

  /** The story can't go on. */
  private fail(play: EpisodePlay, error: unknown, notice = NOT_LOADED) {
    // Errors that arrive after the reader has left are dropped, without a report or a notice.
    if (play.isOver) return;
    reportError(`Book data missing for ${play.state.bookId}`, error);
    this.cleanup();
    this.live.room.leaveRoom(play.state.multiplayerSession);
    void this.showMainScreen(notice);
  }

  private async showMainScreen(notice?: string) {
    // Read before the first wait, while the dialogs that were open at the failure still count. If
    // there is one, the notice is left out, so the reader doesn't get two messages.
    const isExplained = openModals.size > 0;
    app.Managers.streamsFeedManager.start(false);
    await app.getInstance().showMainScreen();
    LoadingScreenManager.getInstance().hideLoadingScreen();
    if (notice && !isExplained) await new AlertModal().open(notice);
  }

  private showOffline(isOffline: boolean) {
    if (!this.play) return;
    this.play.state.isOffline = isOffline;
    // An open leaderboard shows the lost connection through the live screen; otherwise the sign in
    // the story markup is toggled. The `?.` covers the time before that markup is set.
    if (this.live.room.leaderboardOpen) this.live.screen.setOffline(isOffline);
    else this.el.querySelector('.network-offline')?.classList.toggle('removed', !isOffline);
  }
}
