import { app } from '../../app/registry';
import type { EpisodeMetadata } from '../../catalog/episode-metadata';
import { log } from '../../core/log';
import { closeWithAllModals } from '../../core/ui/dialogs/close-all-modals';
import { ConfirmModal } from '../../core/ui/dialogs/confirm-modal';
import { Modal } from '../../core/ui/dialogs/modal';
import { StyleUpdater } from '../../core/ui/keyboard-style-updater';
import { OVERLAY_LEVEL } from '../../core/ui/overlay';
import { viewManager } from '../../core/ui/pages/view-manager';
import { setShown } from '../../core/ui/parts';
import { multiplayerManager as room } from '../../multiplayer/multiplayer-manager';
import { countdownModal } from '../../multiplayer/widgets/countdown-modal';
import { leaderboard } from './leaderboard.template';
import { LeaderboardView } from './leaderboard-view';
import './leaderboard.css';

declare module '../../app/registry' {
  interface App {
    /** Absent until a room has finished an episode. */
    leaderboard?: LeaderboardModal;
  }
}

async function reportStats(isCompleted: boolean) {
  const { serverGateway } = app.Managers;
  try {
    if (!isCompleted) return void (await serverGateway.updateUserStats({ stream_full_episode: 1 }));
    const stats = { stream_full_episode: 1, streams_completed: 1 };
    const { request } = await serverGateway.updateUserStats(stats, 'rateAppStream');
    if (request) await app.nativeUtils.requestAppReview('stream');
  } catch (error) {
    log.warn('[Leaderboard] The stream was not counted.', error);
  }
}

/** Closes a room's episode for everybody in it, until they leave or the next one starts. */
export class LeaderboardModal extends Modal {
  /** The next episode is starting: nothing leaves the room or its video. */
  goToNextStory = false;
  /** Its own sheets and the page stack lie over it. */
  protected override level = OVERLAY_LEVEL.sheet;
  override readonly holdsRoom = true;
  private storyInfo!: EpisodeMetadata;
  private view: LeaderboardView | undefined;
  /** The player was in the room when the episode started. */
  private streamFullEpisode = false;
  private isLeaving = false;
  private readonly confirm = new ConfirmModal();

  constructor() {
    super('modal-leaderboard');
    closeWithAllModals('leaderboard', () => this.close());
  }

  get nextStory() {
    return this.view?.next.nextStory ?? null;
  }

  override open(episode: EpisodeMetadata) {
    this.storyInfo = episode;
    const closed = super.open();
    // Inside the app's frame, where the videos and the countdown lie over it.
    document.getElementById('app-view')?.append(this.$container);
    this.$modal.focus({ preventScroll: true });
    room.phase = 'results';
    this.streamFullEpisode = room.wasInLobby;
    room.wasInLobby = false;
    app.Managers.competitiveModeManager.screenType = 'leaderboard';
    StyleUpdater.enableKeyboardHeight(false);
    this.view = new LeaderboardView(this.opening, this.$modal, episode, () => this.onLeaveButtonClick());
    return closed;
  }

  override createModalView() {
    return leaderboard(this.storyInfo.book.bookTitle, this.storyInfo.number);
  }

  /** A tap beside the dialog doesn't close it. */
  override handleEvent() {}

  /** Leaves the room, unless its story goes on. */
  override close() {
    if (!this.isOpen()) return;
    const isStaying = this.goToNextStory || room.phase === 'opening';
    this.goToNextStory = false;
    if (room.phase === 'results') room.phase = 'story';
    this.view = undefined;
    countdownModal.remove();
    viewManager._popAll();
    if (this.confirm.isOpen()) this.confirm.close(false, true);
    if (!isStaying) {
      room.leaveRoom(room.playing);
      room.phase = 'outside';
    }
    StyleUpdater.enableKeyboardHeight(true);
    if (this.streamFullEpisode) void reportStats(!isStaying);
    super.close(undefined, true);
  }

  setOffline(isOffline: boolean) {
    if (this.isOpen()) setShown(this.part('.network-offline'), isOffline);
  }

  /** The room has announced the start of its next episode. */
  startMultiplayerTimer(multiplayerId: number) {
    if (this.goToNextStory) return;
    this.goToNextStory = true;
    countdownModal.create();
    countdownModal.startCountdown(multiplayerId);
  }

  async onLeaveButtonClick() {
    if (this.isLeaving) return;
    this.isLeaving = true;
    const { opening, view } = this;
    const backButtonAction = ConfirmModal.backButtonActions.OK;
    const isSure = await this.confirm.open('Exit multiplayer session?', { backButtonAction });
    if (isSure && !opening.isEnded) {
      this.goToNextStory = false;
      room.isLeavingSoon = true;
      countdownModal.remove();
      app.Managers.competitiveModeManager.uninit();
      if (room.cheerHost?.isCreator && !room.isSelf(room.cheerHost.id))
        await view?.chrome.cheers.promptExit();
      if (!opening.isEnded) {
        room.video.leaveChannel();
        this.close();
      }
    }
    this.isLeaving = false;
  }

  protected override dismiss() {
    void this.onLeaveButtonClick();
    return true;
  }
}

export function leaderboardModalInstance() {
  app.leaderboard ??= new LeaderboardModal();
  return app.leaderboard;
}
