import { app } from '../../app/registry';
import { norvanStorage } from '../../storage/norvan-storage';
import { RoomActions } from './room-actions';

const SEEN_TOOLTIP = 'mpSeenTooltip';

/** The host's switch between "Game Mode" and "Full Screen", and its one-time tooltip. */
export class RoomVideoSwitch extends RoomActions {
  get video() {
    return app.Managers.videoBroadcaster;
  }

  get seenTooltip() {
    return Number(norvanStorage.get(SEEN_TOOLTIP)) ? 1 : 0;
  }

  enableLargeVideoSwitch(canBroadcast: boolean, reset = false) {
    const isShown = canBroadcast && this.host;
    if (isShown && reset) this.video.hostSwitch.set(false);
    this.video.hostSwitch.show(isShown);
  }

  readonly onToggleClick = () => {
    if (!this.host) return;
    const isLarge = !this.video.hostSwitch.isLarge;
    // The switch moves first: turning the camera on asks `forceToggle`, which must leave it alone.
    this.setSwitch(isLarge);
    if (isLarge && this.video.isVideoMuted()) this.video.muteVideo();
  };

  /** Back to "Game Mode" when the host's video may no longer be large. */
  forceToggle(mayBeLarge = false) {
    if (this.host && !mayBeLarge && this.video.hostSwitch.isLarge) this.setSwitch(false);
  }

  displayVideoTooltip(show = false) {
    const isDue = show && this.host && !this.seenTooltip;
    const tooltip = document.querySelector('.host-video-tooltip');
    tooltip?.classList.toggle('removed', !isDue);
    if (isDue && tooltip) norvanStorage.set(SEEN_TOOLTIP, '1');
  }

  private setSwitch(isLarge: boolean) {
    this.video.hostSwitch.set(isLarge);
    if (app.getInstance().screenClassName === 'story') this.displayVideoTooltip(isLarge);
    this.server.setLargeVideo(this.room, isLarge);
  }
}
