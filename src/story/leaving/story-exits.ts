import type { BookId, EpisodeId } from '../../../contracts/story-content';
import { reportError } from '../../app/report-error';
import { CLIENT_CONFIG } from '../../config/client-config';
import { STORY_STATE } from '../../config/enumerations';
import type { Scope } from '../../core/scope';
import { takeBackButton } from '../../core/ui/back-button';
import { ConfirmModal } from '../../core/ui/dialogs/confirm-modal';
import type { ReplayPoint } from '../../memory/progress/save-point';
import type { EpisodePlay } from '../episode-play';
import { FollowHooks } from '../follow-prompt/follow-hooks';
import { ChoiceMemoryMyProgress } from '../my-progress/choice-memory-my-progress';
import { addBreadcrumb, logAnalyticWithCommonReadingDetails, logReading } from '../reading-reports';
import { universalRewardModal } from '../reward-dialog/universal-reward-modal';
import { MoreStoryChoicesModalSliding } from '../suggestions/more-story-choices-modal-sliding';
import { forgetNaming } from '../text/player-naming';
import { replayFrom } from './replay-from';
import { type Destination, openStory, routeAfterEpisode, routeFromMiddle } from './routes-out';

const READ_STORIES_COUNT = 10;

/** The story screen, as its ways out need it. */
export interface LeftScreen {
  readonly el: HTMLElement;
  cleanup(): void;
}

/**
 * The ways out of one play, of which only the first is taken. The story stays in view until the next screen
 * replaces it; the root view then cleans it up, which ends the play's scope.
 */
export class StoryExits {
  /** Ends when the reader has chosen a way out: sheets and prompts belong to it. */
  readonly staying: Scope;
  readonly follow: FollowHooks;
  /** What the back button does at the end of an episode. */
  pressExit: (() => void) | undefined;
  private readonly moreStories: MoreStoryChoicesModalSliding;
  private readonly confirm = new ConfirmModal();
  private isResetting = false;

  constructor(
    private readonly play: EpisodePlay,
    private readonly screen: LeftScreen,
  ) {
    this.staying = play.scope.inner();
    this.follow = new FollowHooks(play, this.staying);
    this.moreStories = new MoreStoryChoicesModalSliding({
      scope: this.staying,
      partners: play.partners,
      activeStoryBookUuid: play.state.bookId,
      onExitCallback: () => this.onExit(),
      onStorySelectCallback: (bookId, episodeId) => this.exitStoryIntoNewStory(bookId, episodeId),
    });
    this.staying.add(() => {
      this.moreStories.close();
      if (this.confirm.isOpen()) this.confirm.close(false, true);
    });
    play.scope.add(takeBackButton(() => this.onBackButtonClick()));
  }

  /** For a quiet moment while the reader reads. */
  prefetch() {
    if (!this.play.state.isMultiplayer && this.isNewReader) void this.moreStories.prefetch();
  }

  async onBackButtonClick() {
    const { state, live } = this.play;
    if (this.staying.isEnded) return;
    addBreadcrumb('Back button clicked');
    if (live.room.playing) return this.askToLeaveSession();
    if (this.pressExit) return this.pressExit();
    if (!this.isNewReader || state.showLoadingCover || this.moreStories.isOpen) return this.onExit();
    await this.moreStories.open();
  }

  /** Leaves in the middle of the episode. */
  async onExit() {
    const { play } = this;
    if (!this.begin()) return;
    const { room, screen } = play.live;
    const name = room.playing ? 'story_back_pressed' : 'story_exit_confirm';
    logAnalyticWithCommonReadingDetails(play, name);
    addBreadcrumb(name);
    this.follow.endOfPlaying(true);
    if (room.playing) await screen.promptExit();
    play.partners.user.pushPlayerUpdate();
    await this.leave(() => routeFromMiddle(play));
  }

  async exitStoryIntoNewStory(bookId: BookId, episodeId: EpisodeId) {
    if (!this.begin()) return;
    addBreadcrumb('Exit story into new story');
    this.follow.endOfPlaying(true);
    await this.leave(() => openStory(this.play, bookId, episodeId));
  }

  /** Leaves from the end of the episode; `before` is awaited first, with every other way out closed. */
  async exitStory(destination: Destination = {}, before?: () => unknown) {
    const { play } = this;
    if (!this.begin()) return;
    await before?.();
    addBreadcrumb('Exit story');
    play.state.previousState = STORY_STATE.None;
    play.live.room.currentPath = {};
    this.follow.endOfPlaying(Boolean(destination.episodeId));
    logReading(play, 'story_exit');
    void play.partners.notificationManager.sendTag('story_ended', 'increment');
    const source = { location: 'story_end', ftue: false, story_uuid: play.state.storyUUID };
    await play.partners.notificationPrompt.tryOpen('ep_complete', source);
    await this.leave(() => routeAfterEpisode(play, destination));
  }

  /** Leaves from the end of the episode, after the follow sheet where one is due. */
  async handleStoryLeave(destination: Destination = {}, isFollowCreatorsActive = false) {
    const exit = () => this.exitStory(destination);
    if (!isFollowCreatorsActive || !(await this.follow.offer(exit))) await exit();
  }

  async resetStoryToSavePoint(savePoint: ReplayPoint) {
    if (this.staying.isEnded || this.isResetting) return;
    this.isResetting = true;
    await replayFrom(this.play, savePoint, () => this.begin());
    this.isResetting = false;
  }

  private get isNewReader() {
    const { clientConfig, user } = this.play.partners;
    const limit = clientConfig.getValue(CLIENT_CONFIG.MoreChoicesModal, 'readStoriesCount');
    return user.userData.history.stories <= (limit ?? READ_STORIES_COUNT);
  }

  private async askToLeaveSession() {
    if (this.confirm.isOpen()) return;
    const options = { backButtonAction: ConfirmModal.backButtonActions.OK };
    if (!(await this.confirm.open('Are you sure you want to leave this session?', options))) return;
    universalRewardModal.makeWay();
    ChoiceMemoryMyProgress.sharedInstance.close();
    await this.onExit();
  }

  /** False when the reader is on their way out already. */
  private begin() {
    if (this.staying.isEnded) return false;
    this.staying.end();
    return true;
  }

  private async leave(route: () => unknown) {
    const { play, screen } = this;
    const { getInstance, streamsFeedManager } = play.partners;
    if (play.isOver) return;
    screen.el.inert = true;
    forgetNaming();
    streamsFeedManager.start(false);
    try {
      await route();
    } catch (error) {
      reportError('[Story] The way out led nowhere.', error);
    }
    if (play.isOver) return;
    screen.cleanup();
    await getInstance().showMainScreenSimple();
  }
}
