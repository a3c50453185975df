/*
 * Drives a room's stay on the story screen, from opening to the delayed leave. After open() has
 * set up the listeners that end the stay, each episode goes through build(), enterEpisode() and
 * start() in that order: build() makes the shared `playing` record, enterEpisode() may add a
 * tournament to it, and start() hands that tournament to a new RoomStory. Calls for steps, choices
 * and alerts are then passed on to that RoomStory, and do nothing while there is none. The record
 * goes when its scope ends, at the latest in displayLeaderboard().
 */
import type { EpisodeContent } from '../../../contracts/story-content';
import { ChoiceType } from '../../config/enumerations';
import { StatsigVariables } from '../../config/statsig-variables';
import { START_CLEANUP_TIMEOUT_TIME_MS } from '../../config/timers';
import { Scope } from '../../core/scope';
import { showNotice } from '../../core/ui/dialogs/notification-modal';
import type { DecoratedAnswer } from '../../memory/answers/answer-look';
import { competitiveModeManager as competition } from '../../multiplayer/competition/competitive-mode-manager';
import { multiplayerManager as room } from '../../multiplayer/multiplayer-manager';
import { REMOVED_BY_HOST, SHUT_DOWN_NOTICE_MS } from '../../multiplayer/room/room-notices';
import { VideoMode } from '../../platform/ports/video-port';
import type { MemoryAlert, RoomScreen, StoryOnScreen } from '../../story/live/live-session';
import { addBreadcrumb } from '../../story/reading-reports';
import { isHostACreator } from '../cheers/is-host-a-creator';
import { leaderboardModalInstance } from '../leaderboard/leaderboard-modal';
import type { SessionChrome } from '../session-chrome';
import { RoomStory } from './room-story';
import { numberFlag, SessionRestore } from './session-restore';
import { createStoryChrome } from './story-chrome';
import { TournamentPlay } from './tournament-play';

/** What a room adds to one opened episode. It ends with the episode, or when the leaderboard takes over. */
interface Playing {
  scope: Scope;
  onScreen: StoryOnScreen;
  chrome: SessionChrome;
  story?: RoomStory;
  tournament?: TournamentPlay;
}

/** The room's side of the story screen. */
export class LiveStoryScreen implements RoomScreen {
  /** From the opening to the clean-up. */
  private shown = new Scope();
  /** The stay in the room that the screen shows: a late leave must end no other. */
  private visit = room.visit;
  private playing: Playing | undefined;
  private startCleanupTimeoutTime: number = START_CLEANUP_TIMEOUT_TIME_MS;
  private clearCleanupTimeout = () => {};
  private readonly restore = new SessionRestore();

  /**
   * Cancels the leave that an earlier cleanup() may have scheduled, so coming back in time keeps
   * the room. The old scope ends first, or its window listeners would run beside the new ones.
   */
  open() {
    this.clearCleanupTimeout();
    this.shown.end();
    this.shown = new Scope();
    this.visit = room.visit;
    room.phase = 'story';
    room.isLeavingSoon = false;
    // Not awaited: a clean-up before the flag arrives uses the time already held, at first the
    // built-in one.
    void numberFlag(StatsigVariables.StartCleanupTimeoutTimeMS, START_CLEANUP_TIMEOUT_TIME_MS).then(time => {
      this.startCleanupTimeoutTime = time;
    });
    const end = ({ type }: Event, notice?: string, timeout?: number) => {
      addBreadcrumb(type);
      // cleanup() stops early while the phase is 'opening', so a room that ends during an opening
      // goes back to 'story' before its screen closes.
      if (room.phase === 'opening') room.phase = 'story';
      room.closeRoomScreen();
      if (notice) showNotice(notice, timeout);
      room.partners.user.pushPlayerUpdate();
    };
    this.shown.listen(window, 'multiplayermanager_kicked', event => end(event, REMOVED_BY_HOST));
    this.shown.listen(window, 'multiplayer_shut_down', event =>
      end(event, event.detail.message, SHUT_DOWN_NOTICE_MS),
    );
    this.shown.listen(window, 'multiplayer_disconnected', event => end(event));
  }

  build(onScreen: StoryOnScreen) {
    // Ending the old scope clears `playing` through the callback below, so this has to come before
    // the new record is assigned.
    this.playing?.scope.end();
    const scope = onScreen.play.scope.inner();
    // The callback looks up the story when it runs, because start() creates it only later.
    const chrome = createStoryChrome(scope, onScreen, () => this.playing?.story?.newHost());
    this.playing = { scope, onScreen, chrome };
    scope.add(() => {
      this.playing = undefined;
    });
  }

  enterEpisode(episode: EpisodeContent) {
    const { playing } = this;
    competition.setStoryData(episode);
    competition.screenType = 'story';
    competition.setWinnersNorvanIds([]);
    if (playing && competition.isTournament)
      playing.tournament = new TournamentPlay(playing.scope, playing.onScreen);
    return competition.isTournament;
  }

  start() {
    const { playing } = this;
    if (!playing) return;
    const { video } = room;
    // Read before the video mode changes, so the layout and the tooltip below go by the same
    // answer.
    const isLarge = video.isShowingLargeVideo();
    playing.story = new RoomStory(playing.scope, playing.onScreen, playing.tournament);
    // By now the RoomStory constructor has registered its handlers for advances and votes.
    room.storyGate.open();
    video.setUIForLargeVideo(isLarge);
    video.setVideoMode(VideoMode.Story);
    room.enableLargeVideoSwitch(room.canBroadcast);
    if (!playing.onScreen.play.isTournament) playing.onScreen.topPanel.createVideoHostToolTip();
    room.displayVideoTooltip(isLarge);
  }

  closeOpenControl() {
    const microphone = this.playing?.chrome.controls.microphone;
    const wasOpen = microphone?.isOpen ?? false;
    if (wasOpen) microphone?.close();
    return wasOpen;
  }

  beginStep() {
    this.playing?.story?.beginStep();
  }

  multiplayerAdvance(text?: string) {
    this.playing?.story?.multiplayerAdvance(text);
    this.playing?.tournament?.showStep();
  }

  /**
   * Resolves with whether this phone goes on by itself: true for a host or in a timed room, false
   * for other viewers or without a story.
   */
  async showMemoryAlert(alert: MemoryAlert) {
    return (await this.playing?.story?.alerts.showMemoryAlert(alert)) ?? false;
  }

  showChoice() {
    this.playing?.story?.showChoice();
  }

  choiceSelectedMultiplayer(answer: DecoratedAnswer) {
    this.playing?.story?.vote?.choiceSelectedMultiplayer(answer);
  }

  onClickContinueButton() {
    this.playing?.story?.onClickContinueButton();
  }

  getChoiceType() {
    return this.playing?.story?.vote?.choiceType ?? ChoiceType.Regular;
  }

  showResults() {
    if (!this.playing || !room.playing) return;
    room.enterLeaderboard();
    this.playing.onScreen.play.state.showLeaderboard = true;
  }

  /**
   * Works on a local `playing`, since ending the scope clears the field. Modals close first, while
   * the story can still be reached.
   */
  displayLeaderboard() {
    const { playing } = this;
    if (!playing || !room.playing) return;
    const { playHistory, state, metadata } = playing.onScreen.play;
    playing.story?.checkIfShouldCloseModals();
    playing.scope.end();
    // After promptExit() the episode still ends here, but no leaderboard opens.
    if (room.isLeavingSoon) return;
    room.video.setVideoMode(VideoMode.Lobby);
    if (room.host) playHistory.last_story_finished = state.storyKey;
    void leaderboardModalInstance().open(metadata);
  }

  closeLeaderboard() {
    room.partners.leaderboard?.close();
  }

  setOffline(isOffline: boolean) {
    room.partners.leaderboard?.setOffline(isOffline);
  }

  async promptExit() {
    const { playing } = this;
    if (!playing || !room.playing) return;
    room.isLeavingSoon = true;
    playing.story?.checkIfShouldCloseModals();
    if (!room.host && isHostACreator()) await playing.chrome.cheers.promptExit();
  }

  pause() {
    this.restore.pause();
  }

  resume() {
    if (this.playing) this.playing.onScreen.play.state.resumed = true;
    return this.restore.resume();
  }

  cleanup() {
    if (this.shown.isEnded) return;
    this.shown.end();
    this.closeLeaderboard();
    if (room.phase === 'opening' || this.visit.isEnded) return;
    // Read before the phase changes, for the delayed leave to pass on.
    const wasPlaying = room.playing;
    room.phase = 'outside';
    room.isLeavingSoon = true;
    // The timer belongs to the visit because `shown` has already ended. It is dropped if the visit
    // ends first or open() cancels it.
    this.clearCleanupTimeout = this.visit.after(this.startCleanupTimeoutTime, () =>
      room.leaveRoom(wasPlaying),
    );
  }
}
