/*
 * Takes a tap on an episode through whatever warning or choice it calls for, then opens the story
 * or a multiplayer room. The single-player choices meet in launchSinglePlayer, which closes the
 * open pages and goes on to playStory, by way of the avatar screen when the book has no style yet.
 * A replay may first take its thread back to a chosen save point, and the story opens after that
 * reset has succeeded. The steps work from the LaunchPlace given to the constructor, so a launch
 * keeps to its own book when the page moves on.
 */
import type { WarningSheet } from '../../../contracts/game-server/configuration';
import { app } from '../../app/registry';
import { CLIENT_CONFIG } from '../../config/client-config';
import { RESET_PROGRESS_LOCATION } from '../../config/enumerations';
import { GENERIC_FAILURE } from '../../config/texts';
import { isUUID } from '../../core/data/is-uuid';
import { log } from '../../core/log';
import { sleep } from '../../core/timing/waits';
import { disableScreenTouchEventsTimeout } from '../../core/touch/taps';
import { closeAllModals } from '../../core/ui/dialogs/close-all-modals';
import { showNotice } from '../../core/ui/dialogs/notification-modal';
import { viewManager } from '../../core/ui/pages/view-manager';
import { AlertModalSliding } from '../../core/ui/sheets/alert-modal-sliding';
import { whileLocked } from '../../core/ui/while-locked';
import type { ReplayPoint } from '../../memory/progress/save-point';
import { AvailableThreads, type Thread, type ThreadDefinition } from '../../memory/progress/threads';
import type { ThreadOptions } from '../../story/episode-play';
import { resetThread } from '../../story/replay/reset-thread';
import { RestartGameConfirmationModal } from '../../story/replay/restart-game-confirmation-modal';
import { SavePointsReplayPointsMenu } from '../../story/replay/save-points-replay-points-menu';
import { StoryModeChoiceModalSliding } from '../../story/replay/story-mode-choice-modal-sliding';
import type { EpisodeSelectionState } from './episode-selection-state';
import { actionFor, type EpisodeRow, EpisodeState } from './episode-states';
import { launchMultiplayer } from './launch-multiplayer';

/** The episode page as one of its loads left it. A launch outlives the page, which may show another book by then. */
export interface LaunchPlace {
  info: EpisodeSelectionState;
  page: HTMLElement;
  /** Whether the reader is still there, with the same book and mode. */
  isOnPage(): boolean;
  isStream: boolean;
  mayStream: boolean;
  currentChapter: number;
  /**
   * Empty when no thread data was found for the book; spreading it into the thread options then
   * adds nothing.
   */
  serverThreadData: Pick<ThreadOptions, 'availableEpisodes' | 'furthestThreadId'>;
}

interface Launch {
  episode: EpisodeRow;
  thread: ThreadDefinition;
  /**
   * Resume makes the story continue where it was. Replay without a reset leads from the avatar
   * screen to the mode choice. Launches for fun leave the state out, so they do neither.
   */
  state?: EpisodeState;
  /** Takes the thread back to this point, or to the episode's start, before the story opens. */
  reset?: { thread: Thread; savePoint: ReplayPoint };
  /**
   * Keeps the furthestThreadId from the server data; without it playStory overwrites that id with
   * null.
   */
  useFurthestThread?: boolean;
}

/** For a configuration that has no texts for them. */
const PLAIN_WARNINGS = {
  funModeWarningModal: { title: 'Play for fun?', description: 'Your own story stays as it is.' },
  streamDataWarningModal: { title: 'Stream this episode?', description: 'Your own story stays as it is.' },
} satisfies Record<string, WarningSheet>;

/**
 * The fallback works per warning: a configuration that has one text but lacks the other still
 * shows the one it has. Nothing is launched unless the reader confirms.
 */
function warn(name: keyof typeof PLAIN_WARNINGS, onOkButtonClick: () => unknown) {
  const content = app.clientConfig.getValue(CLIENT_CONFIG.SavePointsV2, name) ?? PLAIN_WARNINGS[name];
  void new AlertModalSliding({ isButtonsHidden: false, shouldShowOnTop: true, onOkButtonClick }).open(
    content,
  );
}

function tellFailure(error: unknown) {
  log.warn('[SaveLoad] The episode could not be launched.', error);
  showNotice(GENERIC_FAILURE);
}

/** The ways from a tap on an episode to its story. */
export class EpisodeLaunch {
  constructor(private readonly place: LaunchPlace) {}

  onActionButtonClicked(episode: EpisodeRow) {
    const { currentChapter, isStream, mayStream, page, isOnPage } = this.place;
    const { Main, FunMode } = AvailableThreads;
    switch (actionFor(episode, currentChapter, isStream)) {
      case 'stream warning':
        // The lock starts with the OK tap, not with the warning. isOnPage goes along as a function
        // because its answer can change while the room is being set up.
        return warn('streamDataWarningModal', () =>
          whileLocked(page, () => launchMultiplayer(episode.id, mayStream, isOnPage)),
        );
      case 'mode choice':
        return this.showStoryModeChoiceModal(episode);
      case 'fun warning':
        return warn('funModeWarningModal', () =>
          this.launchSinglePlayer({ episode, thread: FunMode, useFurthestThread: true }),
        );
      case 'play':
        return this.launchSinglePlayer({ episode, thread: Main, state: episode.state });
    }
  }

  /** The settings button. */
  changeAvatar(episode: EpisodeRow) {
    // Goes to the avatar screen even if the book has a style, which launchSinglePlayer would take
    // as a reason to skip it.
    closeAllModals();
    viewManager._popAll();
    this.displayAvatarSelectPopup({ episode, thread: AvailableThreads.Main, state: episode.state });
  }

  launchSinglePlayer(launch: Launch) {
    const { isPrompt, bookId } = this.place.info;
    const screen = app.getInstance().previousScreen?.el;
    // Or a second tap would open another cover through the pages that slide away.
    if (screen) disableScreenTouchEventsTimeout(screen);
    viewManager._popAll();
    closeAllModals();
    const hasStyle = app.storyAvatarManager.getAvatarStyleForStoryUuid(bookId);
    // Prompt books never stop at the avatar screen here; other books do so until a style is stored
    // for them.
    if (isPrompt || hasStyle) void this.playStory(launch);
    else this.displayAvatarSelectPopup(launch);
  }

  private displayAvatarSelectPopup(launch: Launch) {
    const view = app.getInstance();
    const { bookId, bookData } = this.place.info;
    // Read before the avatar screen opens, because screenClassName then names that screen and
    // onClose could not tell where the reader came from.
    const cameFrom = view.screenClassName;
    void view.showSelectStoryAvatarScreen({
      bookId,
      authorsName: bookData.author?.fullname,
      // Whoever comes with a moment to go back to has chosen how to replay.
      onPlay: () =>
        launch.state === EpisodeState.Replay && !launch.reset
          ? this.showStoryModeChoiceModal(launch.episode)
          : this.playStory(launch),
      async onClose() {
        if (cameFrom !== 'discovery') {
          return view.showShowcaseScreen({ episodeId: null, storyId: bookId, version: null });
        }
        // The cover is started but not awaited; the pause gives it 100 ms before the discovery
        // screen is asked for.
        void app.storyCover.show(bookData);
        await sleep(100);
        await view.showDiscoveryNewScreen();
      },
    });
  }

  /**
   * Order matters here: reset, then clear the local save points, then open the story. A failed
   * reset shows the failure notice and returns, so the local save points stay and no story opens
   * on a thread that was not taken back.
   */
  private async playStory({ episode, thread, state, reset, useFurthestThread }: Launch) {
    const view = app.getInstance();
    const { info, serverThreadData } = this.place;
    // Counts a submitted choice only if the reader came through the avatar screen; a book with a
    // stored style passes without the event.
    if (view.screenClassName === 'selectStoryAvatarScreen')
      app.Managers.analytics.logEvent('avatar_selection_submit');
    try {
      if (reset) await resetProgress(episode, reset);
    } catch (error) {
      return tellFailure(error);
    }
    // A replay for fun begins with what the reader brings, however they left the one before.
    app.Managers.choiceMemoryManager.clearLocalSavePointRepository();
    // The later spread wins over serverThreadData. With a furthestThreadId of 7 from the server, a
    // launch with useFurthestThread passes 7, and one without it passes null.
    const threadOptions: ThreadOptions = {
      ...serverThreadData,
      isEpisodeMenuReset: Boolean(reset),
      ...(!useFurthestThread && { furthestThreadId: null }),
    };
    await view.showStoryScreen(episode.id, {
      fromTutorial: false,
      loaded: false,
      resume: state === EpisodeState.Resume,
      version: episode.version,
      promptRequireLegal: info.promptRequireLegal,
      backToScreenType: null,
      thread,
      threadOptions,
    });
  }

  /**
   * OK replays for fun and leaves the main thread alone. Cancel is the way to a real restart,
   * which needs a second confirmation and then a save point from the menu.
   */
  private showStoryModeChoiceModal(episode: EpisodeRow) {
    void new StoryModeChoiceModalSliding({
      shouldShowOnTop: true,
      isButtonsHidden: false,
      closeOnXButtonClick: true,
      xButtonPosition: 'right',
      onOkButtonClick: () => this.launchSinglePlayer({ episode, thread: AvailableThreads.FunMode }),
      onCancelButtonClick: async () => {
        if (!(await new RestartGameConfirmationModal().open())) return;
        // Catches a failure to fetch the thread or to fill the menu. A reset that fails after a
        // save point is picked is reported by playStory instead.
        await this.showSavePointsReplayModal(AvailableThreads.Main, episode).catch(tellFailure);
      },
    }).open(app.clientConfig.getValue(CLIENT_CONFIG.SavePointsV2, 'modeChoiceModal'));
  }

  private async showSavePointsReplayModal(definition: ThreadDefinition, episode: EpisodeRow) {
    const { bookId } = this.place.info;
    const { id: episodeId, chapter: episodeNum, title: episodeTitle } = episode;
    // The same thread object fills the menu and goes into the reset, so the chosen save point is
    // applied to the thread it was listed for.
    const thread = await app.Managers.choiceMemoryManager.getThreadForBook(definition, bookId);
    const menu = new SavePointsReplayPointsMenu({ bookId, episodeId, episodeNum, episodeTitle, thread });
    // Set before init, so that the items have their callback by the time the menu is filled. The
    // launch carries a reset, which keeps the avatar screen from asking for the mode a second
    // time.
    menu.setItemClickSelectCallback(({ savePoint }) =>
      this.launchSinglePlayer({
        episode,
        thread: definition,
        state: EpisodeState.Replay,
        reset: { thread, savePoint },
      }),
    );
    await menu.init();
  }
}

/**
 * resetThread does the reset and resolves to the name of the event to log. As the first argument
 * it is awaited before the others are read, so the playthrough count is taken after the reset, and
 * a rejected reset logs nothing and passes its error to playStory.
 */
async function resetProgress(episode: EpisodeRow, { thread, savePoint }: NonNullable<Launch['reset']>) {
  app.Managers.analytics.logEvent(
    await resetThread(thread, savePoint),
    {
      story_key: episode.id,
      play_through: app.user.loadStoryPlaythroughs(episode.id),
      branch: null,
      step: null,
    },
    {
      story_uuid: episode.id,
      story_revision: episode.version,
      instant: isUUID(episode.id),
      thread: thread.threadDefinition.id,
      thread_id: thread.id ?? null,
      save_point_branch: savePoint.branchName,
      save_point_step: savePoint.stepIndex,
      location: RESET_PROGRESS_LOCATION.EpisodeMenu,
    },
  );
}
