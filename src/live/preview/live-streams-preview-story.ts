/*
 * Follows a running room as a spectator and draws its story, videos and votes behind a card.
 * Starting loads the episode and the socket library together and then connects. From then on the
 * room's events set what is due: a new stage, an advance or a vote result. One drawing loop works
 * these off, a step at a time, and waits while an episode loads. The size of the video decides
 * whether the stage sleeps and the page's backgrounds show. Cancelling silences the events, and
 * only a full stop also closes the connection and removes what was drawn.
 */
import type { Advance, NextStory, RoomId, VideoConfig, VoteEnd } from '../../../contracts/live/records';
import type { RoomEvents } from '../../../contracts/live/room-events';
import type { EpisodeNumber } from '../../../contracts/story-content';
import { El } from '../../core/elements';
import { log } from '../../core/log';
import { Scope } from '../../core/scope';
import { Toast } from '../../core/ui/toast';
import { multiplayerManager } from '../../multiplayer/multiplayer-manager';
import { LiveStreamsPreviewMultiplayer } from './live-streams-preview-multiplayer';
import {
  LiveStreamsPreviewStoryController,
  type PreviewPartners,
  RESULT_TYPE,
} from './live-streams-preview-story-controller';
import { type PreviewFeed, SCREEN_TYPE } from './preview-feed';
import { PreviewStage } from './preview-stage';
import { PreviewVideo } from './preview-video';
import { VoteCountdown } from './vote-countdown';
import './preview.css';

/**
 * Screens listed here show their text in place of the stage. The others have no text and leave the
 * stage to their callers.
 */
const TEXTS: Partial<Record<SCREEN_TYPE, string>> = {
  [SCREEN_TYPE.LOBBY]: 'Waiting for others to join',
  [SCREEN_TYPE.CHOOSING_EPISODE]: 'Choosing another episode',
};

/** Plays a running room behind its card: its story, its videos and its votes. Started once and stopped once. */
export class LiveStreamsPreviewStory {
  static readonly SCREEN_TYPE = SCREEN_TYPE;
  multiplayerId: RoomId = 0;
  screenType: SCREEN_TYPE = SCREEN_TYPE.NONE;
  private readonly scope = new Scope();
  private readonly storyController: LiveStreamsPreviewStoryController;
  private readonly extraInfo = El('p', { className: 'streams-preview-story-extra-info', role: 'status' });
  private readonly countdown: VoteCountdown;
  private multiplayerService: LiveStreamsPreviewMultiplayer | undefined;
  private video: PreviewVideo | undefined;
  private stage: PreviewStage | undefined;
  /**
   * Set by the first started record and never reset. It keeps the slower status reply in init from
   * putting the lobby text over a story that has begun meanwhile.
   */
  private hasStarted = false;
  /** A started record has come, and its stage isn't set up yet. */
  private isStageDue = false;
  /**
   * The lock of renderStep. While it is set, new advances and vote results are only stored, and
   * the running drawing picks them up at its end.
   */
  private isRenderingInProgress = false;
  /** The newest advance that waits for a drawing to end, or for its episode to load. */
  private toRenderData: Advance | undefined;
  /** The result of the vote on the room's present step. */
  private voteResult: VoteEnd | undefined;

  constructor(
    private readonly feed: PreviewFeed,
    private readonly storyContainer: HTMLElement,
    partners: PreviewPartners,
  ) {
    this.storyController = new LiveStreamsPreviewStoryController(partners);
    this.countdown = new VoteCountdown(storyContainer);
  }

  /** Rejects when the episode or the room's status can't be had. */
  async init(multiplayerId: RoomId, episodeNumber: EpisodeNumber) {
    this.multiplayerId = multiplayerId;
    this.show(SCREEN_TYPE.LOADING);
    await Promise.all([
      this.storyController.init(episodeNumber),
      multiplayerManager.server.loadSocketClient(),
    ]);
    // The preview may have been stopped during the load. Going on would open a socket after uninit
    // has already done its clearing up.
    if (this.scope.isEnded) return;
    // The room that was left last would otherwise close the socket and the video channel under the preview.
    multiplayerManager.completeLeave();
    // Must exist before the room is watched: the handlers reach it with an optional call, so a
    // connection that came earlier would leave the videos out without an error.
    this.video = new PreviewVideo(this.storyContainer);
    this.watchRoom(episodeNumber);
    this.scope.listen(window, 'resize', () => this.video?.measure());
    const status = await multiplayerManager.getMultiplayerStatus(multiplayerId);
    if (this.scope.isEnded) return;
    // Both are asked because the status may describe a moment before the started record arrived.
    if (!status.started && !this.hasStarted) this.show(SCREEN_TYPE.LOBBY);
    this.updateUIForLargeVideo();
  }

  /**
   * Stops the loading and the reactions to the room but leaves the socket, the stage and the
   * videos in place. Those wait for uninit.
   */
  cancel() {
    this.scope.end();
    this.storyController.cancel();
    this.multiplayerService?.removeAllHandelers();
  }

  uninit() {
    this.cancel();
    this.multiplayerService?.uninitSocket();
    this.countdown.remove();
    this.extraInfo.remove();
    this.video?.leave();
    // The stage holds the controller, whose getters throw once the episode is gone, so the stage
    // goes first.
    this.removeStage();
    this.multiplayerService = this.video = this.toRenderData = undefined;
    this.storyController.uninit();
    // With the video unset isLarge is false, so this call gives the page its backgrounds back and
    // makes the card visible again.
    this.updateUIForLargeVideo();
    document.body.classList.remove('hides-videos');
  }

  /** The preview keeps its size while hidden: the stage is measured by it. */
  toggleVisibility(isVisible: boolean) {
    this.storyContainer.classList.toggle('is-hidden', !isVisible);
    document.body.classList.toggle('hides-videos', !isVisible);
    this.updateCover();
  }

  private watchRoom(episodeNumber: EpisodeNumber) {
    const room = new LiveStreamsPreviewMultiplayer(this.multiplayerId, episodeNumber);
    this.multiplayerService = room;
    room.addHandler('multiplayerStarted', ({ lastAdvance }) => this.setMultiplayerStartedData(lastAdvance));
    room.addHandler('advance', advance => this.setCurrentAdvanceData(advance));
    room.addHandler('connectedToRoom', ({ videoConfig }) => this.setConnectedToRoom(videoConfig));
    room.addHandler('someoneConnectedToRoom', arrival => this.setSomeoneConnectedToRoom(arrival));
    room.addHandler('voteStart', () => this.countdown.start());
    room.addHandler('voteEnd', result => this.setVoteEnd(result));
    room.addHandler('setLargeVideo', change => this.setLargeVideo(change));
    room.addHandler('participants', list => this.setParticipants(list));
    room.addHandler('setNextEpisode', story => void this.setNextEpisode(story));
    room.initSocket();
  }

  private setMultiplayerStartedData(lastAdvance: Advance | null | undefined) {
    // The stage is only marked as due, since its episode may still be loading. renderStep builds
    // it as soon as it can.
    this.hasStarted = this.isStageDue = true;
    this.removeStage();
    this.show(SCREEN_TYPE.LOADING);
    // A room that has started without any advance passes undefined. The stage is then set up, but
    // no step is drawn.
    this.setCurrentAdvanceData(lastAdvance ?? undefined);
  }

  private setCurrentAdvanceData(advance: Advance | undefined) {
    this.toRenderData = advance;
    // Without this the result of the former vote would appear on the new step, because each
    // drawing ends by showing the stored result.
    this.voteResult = undefined;
    // A vote that the host has moved on from gets no result.
    this.countdown.remove();
    void this.renderStep();
  }

  private setConnectedToRoom(videoConfig?: VideoConfig) {
    this.video?.join(this.multiplayerId, videoConfig);
    void multiplayerManager.server.fetchParticipants(this.multiplayerId);
  }

  private setSomeoneConnectedToRoom({
    profile,
    totalAppCount,
    totalWebCount,
  }: RoomEvents['someoneConnectedToRoom']) {
    // An arrival without a profile adds no portrait but still brings new viewer counts.
    if (profile) this.video?.addPortrait(profile);
    this.feed.updateCurrentStreamData(this.multiplayerId, { totalAppCount, totalWebCount });
  }

  private setVoteEnd(result: VoteEnd) {
    this.countdown.remove();
    this.voteResult = result;
    // During a drawing the result just waits in its field, and renderStep shows it once the step
    // is there.
    if (!this.isRenderingInProgress) this.showVotes();
  }

  private showVotes() {
    if (this.voteResult) this.stage?.showVotes(this.storyController.prepareVotingResults(this.voteResult));
  }

  private setParticipants({ participants }: RoomEvents['participants']) {
    for (const participant of participants) this.video?.addPortrait(participant);
    const enlarged = participants.find(({ largeVideo }) => largeVideo);
    // If nobody in the list is enlarged, the 0 switches off a large video that was shown before.
    this.setLargeVideo({ playerId: enlarged?.playerId ?? '', largeVideo: enlarged ? 1 : 0 });
  }

  private setLargeVideo({ playerId, largeVideo, videoConfig }: RoomEvents['setLargeVideo']) {
    this.video?.setLarge(playerId, Boolean(largeVideo), videoConfig);
    this.updateUIForLargeVideo();
  }

  private async setNextEpisode({ storyIdInt: episodeNumber, episodeId }: NextStory) {
    // What still waits to be drawn is a place in the episode that has ended.
    if (this.isStageDue || this.toRenderData) this.show(SCREEN_TYPE.CHOOSING_EPISODE);
    this.isStageDue = false;
    // An advance that arrives during the coming load is stored here again, as renderStep refuses
    // to draw without an episode. The call after reinit then draws it.
    this.toRenderData = undefined;
    this.feed.updateCurrentStreamData(this.multiplayerId, { episodeNumber });
    // The event handler doesn't wait for this method, so a failed load has to be caught here.
    try {
      await this.storyController.reinit(episodeNumber, episodeId);
      await this.renderStep();
    } catch (error) {
      log.warn('[LiveStreams] The next episode could not be loaded.', error);
    }
  }

  /** Draws one step at a time. Of those that arrive meanwhile only the newest is drawn. */
  private async renderStep() {
    const story = this.storyController;
    if (this.isRenderingInProgress || !story.isInited) return;
    const advance = this.toRenderData;
    // Emptied before the drawing starts, so whatever is found here afterwards is new. If advances
    // 2 and 3 arrive while 1 is drawn, 3 replaces 2 and is drawn next.
    this.toRenderData = undefined;
    this.isRenderingInProgress = true;
    try {
      if (this.isStageDue) this.setUpStage();
      if (advance) await this.draw(advance);
    } catch (error) {
      log.warn('[LiveStreams] The step could not be drawn.', error);
    }
    // Reached after a failed drawing too, because the error was caught. Otherwise one bad step
    // would block all later ones.
    this.isRenderingInProgress = false;
    // A started record can arrive during a drawing without an advance, so the due stage is asked
    // for as well. Votes and preloading are left to the last round.
    if (this.toRenderData || this.isStageDue) return void this.renderStep();
    this.showVotes();
    this.stage?.preloadNextCharacter();
  }

  private async draw(advance: Advance) {
    // The advance's variables must be in the memory before the step is drawn, since texts take
    // their values from there.
    this.storyController.setAdvanceData(advance);
    const details = this.storyController.getStepDetails(advance.branch, advance.index);
    if (details.resultType === RESULT_TYPE.GOOD_RESULT) await this.stage?.draw(details);
    else if (details.resultType === RESULT_TYPE.MISSING_STEP) this.show(SCREEN_TYPE.CHOOSING_EPISODE);
    else
      void Toast.showError({
        title: 'Something went wrong',
        body: 'Please find another stream or try again.',
      });
  }

  private setUpStage() {
    this.isStageDue = false;
    this.removeStage();
    this.stage = new PreviewStage(this.storyContainer, this.storyController);
    // updateUIForLargeVideo reaches only the stage of its moment, so one that is built while a
    // video is large has to be told here.
    this.stage.setAsleep(this.isLarge);
    this.show(SCREEN_TYPE.PLAYING_GAME);
  }

  private removeStage() {
    this.stage?.destroy();
    this.stage = undefined;
  }

  private show(screenType: SCREEN_TYPE) {
    const text = TEXTS[screenType];
    this.screenType = screenType;
    this.extraInfo.textContent = text ?? '';
    if (text) {
      this.removeStage();
      this.storyContainer.append(this.extraInfo);
    } else this.extraInfo.remove();
    this.updateCover();
  }

  private get isLarge() {
    return this.video?.isLarge ?? false;
  }

  private updateCover() {
    this.feed.toggleCoverBackground(!this.isLarge && this.feed.isScreenWithBg());
  }

  /** The large video lies behind the page, so all that would hide it turns transparent. */
  private updateUIForLargeVideo() {
    const { isLarge } = this;
    this.stage?.setAsleep(isLarge);
    for (const el of document.querySelectorAll('.schedule-screen, #app-view, body'))
      el.classList.toggle('item-no-background', isLarge);
    // Hiding it this way keeps its place in the layout, and the empty value hands the decision
    // back to the stylesheet.
    this.feed.streamPreviewWrapper.style.visibility = isLarge ? 'hidden' : '';
    this.updateCover();
  }
}
