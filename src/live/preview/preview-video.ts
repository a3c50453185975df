import type { Participant, RoomId, VideoConfig } from '../../../contracts/live/records';
import { El } from '../../core/elements';
import { multiplayerManager } from '../../multiplayer/multiplayer-manager';
import { measureAppView } from '../../platform/ports/video-grid';

/** The height of the schedule's tabs and the card's host row, under which the videos lie. */
const HEADER_HEIGHT = 112;

/** The previewed room's video channel, joined as a viewer. */
export class PreviewVideo {
  private readonly videoContainer = El('div', 'live-streams-preview-video-container');
  private readonly videoBroadcaster = multiplayerManager.video;
  private readonly usualTop = this.videoBroadcaster.config.STARTING_Y;

  constructor(container: HTMLElement) {
    container.append(this.videoContainer);
    this.measure();
    this.videoBroadcaster.showVideoChatPreview(this.videoContainer, true);
  }

  get isLarge() {
    return this.videoBroadcaster.isShowingLargeVideo();
  }

  measure() {
    const top = HEADER_HEIGHT + this.videoBroadcaster.calculateVideoSize().safeTop;
    this.videoBroadcaster.setConfig({ STARTING_Y: (top / measureAppView().height).toFixed(3) });
  }

  join(multiplayerId: RoomId, videoConfig?: VideoConfig) {
    const { id } = multiplayerManager.partners.user;
    this.videoBroadcaster.joinChannel(`room${multiplayerId}`, id, false, null, videoConfig);
  }

  /** A broadcaster whose camera is off shows as a portrait. */
  addPortrait(participant: Participant) {
    this.videoBroadcaster.setPlayerData(participant);
  }

  setLarge(playerId: string, isLarge: boolean, videoConfig?: VideoConfig) {
    this.videoBroadcaster.setLargeVideo(playerId, isLarge, videoConfig);
  }

  leave() {
    this.videoBroadcaster.showVideoChatPreview(this.videoContainer, false);
    this.videoBroadcaster.leaveChannel();
    this.videoBroadcaster.setConfig({ STARTING_Y: this.usualTop });
    this.videoContainer.remove();
  }
}
