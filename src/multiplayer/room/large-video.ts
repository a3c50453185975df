import { norvanStorage } from '../../storage/norvan-storage';
import type { Room } from './room';

const SEEN_TOOLTIP = 'mpSeenTooltip';

/** Whether the host's video is large ("Full Screen") or not ("Game Mode"), and the one-time tooltip about it. */
export class LargeVideo {
  constructor(private readonly room: Room) {}

  get seenTooltip() {
    return Number(norvanStorage.get(SEEN_TOOLTIP)) ? 1 : 0;
  }

  enableLargeVideoSwitch(canBroadcast: boolean, reset = false) {
    const { people, video } = this.room;
    const isShown = canBroadcast && people.host;
    if (isShown && reset) video.hostSwitch.set(false);
    video.hostSwitch.show(isShown);
  }

  readonly onToggleClick = () => {
    const { people, video } = this.room;
    if (!people.host) return;
    const isLarge = !video.hostSwitch.isLarge;
    // The switch moves first: turning the camera on asks `forceToggle`, which must leave it alone.
    this.setSwitch(isLarge);
    if (isLarge && video.isVideoMuted()) video.muteVideo();
  };

  /** Back to "Game Mode" when the host's video may no longer be large. */
  forceToggle(mayBeLarge = false) {
    const { people, video } = this.room;
    if (people.host && !mayBeLarge && video.hostSwitch.isLarge) this.setSwitch(false);
  }

  displayVideoTooltip(show = false) {
    const isDue = show && this.room.people.host && !this.seenTooltip;
    const tooltip = document.querySelector('.host-video-tooltip');
    tooltip?.classList.toggle('removed', !isDue);
    if (isDue && tooltip) norvanStorage.set(SEEN_TOOLTIP, '1');
  }

  private setSwitch(isLarge: boolean) {
    this.room.video.hostSwitch.set(isLarge);
    if (this.room.screenInFront === 'story') this.displayVideoTooltip(isLarge);
    this.room.server.setLargeVideo(this.room.multiplayerId ?? 0, isLarge);
  }
}
