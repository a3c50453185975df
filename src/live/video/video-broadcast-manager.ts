import { CameraPermission } from '../../config/enumerations';
import { IGNORE_VIDEO_PERMISSION } from '../../config/flags';
import { DEFAULT_VOLUME_LEVEL } from '../../config/limits';
import { MULTIPLAYER_AUDIO_MUTE_COOLDOWN } from '../../config/timers';
import { sameId } from '../../core/data/same-id';
import { Latest } from '../../core/latest';
import { raise } from '../../core/raise';
import { showNotice } from '../../core/ui/dialogs/notification-modal';
import type { VideoLayoutConfig } from '../../platform/ports/video-grid';
import { AUDIO_FLOWS, type VideoPermissions, type VideoPort } from '../../platform/ports/video-port';
import { OwnDevices } from './own-devices';
import { VideoTiles } from './video-tiles';

declare global {
  interface WindowEventMap {
    audio_status_update: CustomEvent<number>;
    videobroadcast_change: Event;
  }
}

declare module '../../app/registry' {
  interface Managers {
    videoBroadcaster: VideoBroadcastManager;
  }
}

/** What the channel needs of the room that it serves. */
export interface ChannelRoom {
  readonly hostId: string | null;
  readonly isMutedByHost: boolean;
  volumeLevel: number;
  getRoomId(): number | null;
  forceToggle(large: boolean): void;
  displayVideoTooltip(show: boolean): void;
}

export interface VideoPartners {
  /** Missing on a device without voice and video. */
  port: VideoPort | undefined;
  /** Nothing until the code of rooms has loaded. */
  room(): ChannelRoom | undefined;
  playerId(): string;
  /** The story's stage, once a story was opened. */
  renderer(): { sleep(): void; wake(): void } | undefined;
  logEvent(name: string, parameters: Record<string, unknown>): unknown;
}

const CANNOT_BROADCAST = 'Please enable the microphone and camera to broadcast in this stream';

/** The app's front to the voice and video channel of the room that the player is in. */
export class VideoBroadcastManager extends VideoTiles {
  /** The microphone state that was asked for last; the delayed mute applies it. */
  audioMutedNext = true;
  joined = false;
  audioBroadcastingStarted = false;
  /** When the channel was joined or its audio reset. */
  audioBroadcastingTime = 0;
  private permissionsGranted = false;
  private largeVideo = false;
  private audioMutedTimer: ReturnType<typeof setTimeout> | undefined;
  private lastAudioMutedTime = 0;
  /** The player may lose their role, or leave, while the phone asks them for the permission. */
  private readonly role = new Latest();
  private readonly devices = new OwnDevices();
  private readonly port: VideoPort | undefined;

  constructor(private readonly partners: VideoPartners) {
    super();
    this.port = partners.port;
  }

  get audioMuted() {
    return this.devices.audioMuted;
  }

  get videoMuted() {
    return this.devices.videoMuted;
  }

  /** The reader has entered a room, or opened it by "Go live". */
  beginStay(isGoingLive: boolean) {
    this.devices.beginStay(isGoingLive);
  }

  joinChannel(
    channel: string,
    playerId: string,
    broadcast = true,
    mode: number | null = 2,
    videoConfig: unknown = null,
  ) {
    const { port } = this;
    if (!port) return;
    port.onLayout(order => {
      if (this.joined) this.updateVideoData(order);
    });
    this.broadcastStarted = false;
    this.audioBroadcastingStarted = false;
    this.audioBroadcastingTime = Date.now();
    port.onAudioStatus(status => this.audioStatusEvent(status));
    this.joined = true;
    this.takeRole(broadcast);
    port.muteAudio(this.audioMuted);
    port.muteVideo(this.videoMuted);
    port.join(channel, playerId, broadcast, mode, videoConfig);
    this.dispatchChangeEvent();
  }

  leaveChannel() {
    const room = this.partners.room();
    this.playerData.clear();
    this.order = undefined;
    this.role.cancel();
    this.takeRole(false);
    if (this.port) {
      this.port.leave();
      this.joined = false;
      this.broadcastStarted = false;
      this.audioBroadcastingStarted = false;
      this.dispatchChangeEvent();
    }
    this.setVolume(DEFAULT_VOLUME_LEVEL);
    this.setLargeVideo(room?.hostId, false, null, true);
    this.hostSwitch.set(false);
    room?.displayVideoTooltip(false);
  }

  /** Starts or stops publishing. A player without the permission is asked for it afterwards. */
  async setBroadcaster(isBroadcaster: boolean) {
    const { port } = this;
    if (!port) return;
    this.takeRole(isBroadcaster);
    port.setBroadcaster(isBroadcaster, this.audioMuted, this.videoMuted);
    const run = this.role.start();
    if (!isBroadcaster || this.permissionsGranted) return;
    const isGranted = await this.requestPermissions();
    if (run.isStale) return;
    if (isGranted) port.rejoin(isBroadcaster, this.audioMuted, this.videoMuted);
    else showNotice(CANNOT_BROADCAST);
  }

  /** A host's mute stands above the reader's own tap. */
  muteAudio(wantsMute = !this.audioMuted) {
    if (!this.port) return this.audioMuted;
    const mute = wantsMute || !this.devices.isOnAir || (this.partners.room()?.isMutedByHost ?? false);
    this.devices.audioMuted = mute;
    this.audioMutedNext = mute;
    this.port.muteAudio(mute);
    this.dispatchChangeEvent();
    this.logMute('video_chat_audio_muted', mute);
    return mute;
  }

  /** Changes the microphone at most once a cooldown; the latest request wins. */
  muteAudioWithDelay(mute: boolean) {
    this.audioMutedNext = mute;
    if (this.audioMutedTimer) return;
    const apply = () => {
      this.audioMutedTimer = undefined;
      this.lastAudioMutedTime = Date.now();
      this.muteAudio(this.audioMutedNext);
    };
    const left = MULTIPLAYER_AUDIO_MUTE_COOLDOWN - (Date.now() - this.lastAudioMutedTime);
    if (left < 0) apply();
    else this.audioMutedTimer = setTimeout(apply, left);
  }

  /** Turns the camera off when it is on, and on when it is off. */
  muteVideo() {
    if (!this.port) return this.videoMuted;
    this.devices.videoMuted = !this.videoMuted || !this.devices.isOnAir;
    this.port.muteVideo(this.videoMuted);
    this.dispatchChangeEvent();
    this.partners.room()?.forceToggle(!this.videoMuted);
    this.logMute('video_chat_video_muted', this.videoMuted);
    return this.videoMuted;
  }

  isAudioMuted() {
    return this.audioMuted;
  }

  isVideoMuted() {
    return this.videoMuted;
  }

  setVolume(level: number) {
    this.port?.setVolume(level);
    const room = this.partners.room();
    if (room) room.volumeLevel = level;
  }

  resetAudio() {
    if (!this.port) return;
    this.audioBroadcastingTime = Date.now();
    this.port.resetAudio();
  }

  /** Whether camera and microphone are granted, without asking the user. Never fails. */
  async getPermissionStatus(): Promise<boolean> {
    if (!this.port) return false;
    const status = await this.port.getPermissionStatus().catch(() => undefined);
    this.permissionsGranted = status?.hasPermission === true;
    return this.permissionsGranted;
  }

  /** Asks the user. A device without video never blocks a join. Never fails. */
  async requestPermissions(): Promise<boolean> {
    if (!this.port) return true;
    try {
      return this.takePermissions(await this.port.requestPermissions(), '');
    } catch (error) {
      this.takePermissions(
        {},
        error ? JSON.stringify(error instanceof Error ? `${error}` : error) : 'unknown',
      );
      return IGNORE_VIDEO_PERMISSION;
    }
  }

  hasPermission() {
    return this.permissionsGranted;
  }

  getCameraPermission() {
    return this.permissionsGranted ? CameraPermission.Enabled : CameraPermission.Disabled;
  }

  /** Overrides last for good. Those of the large and medium video are the port's alone. */
  setConfig(overrides: Partial<VideoLayoutConfig> = {}) {
    if (!this.port) return;
    const isOwn = (key: string) => key in this.config && !/^(LARGE|MEDIUM)_/.test(key);
    Object.assign(this.config, Object.fromEntries(Object.entries(overrides).filter(([key]) => isOwn(key))));
    this.port.setConfig(this.config);
  }

  /** Shows or ends one player's video over the whole screen; the story's stage sleeps meanwhile. */
  setLargeVideo(
    playerId: string | null | undefined,
    isLarge: boolean | number = false,
    videoConfig: unknown = null,
    onlyRemove = false,
  ) {
    if (!this.port) return;
    const large = Boolean(isLarge);
    this.partners.renderer()?.[large ? 'sleep' : 'wake']();
    if (large === this.largeVideo) return;
    const isSelf = sameId(playerId, this.partners.playerId());
    this.port.setLargeVideo(isSelf, playerId ?? '', large, videoConfig, onlyRemove);
    this.setUIForLargeVideo(large);
    this.largeVideo = large;
  }

  /** What turns transparent or hides under the large video stands in video-layer.css. */
  setUIForLargeVideo(large = false) {
    document.body.classList.toggle('is-big-video', large);
  }

  isShowingLargeVideo() {
    return this.largeVideo;
  }

  setVideoMode(mode: number, playerId?: string, onlyRemove = false) {
    this.port?.setVideoMode(mode, playerId, onlyRemove);
  }

  audioStatusEvent(status: number) {
    this.audioBroadcastingStarted = status === AUDIO_FLOWS;
    raise('audio_status_update', status);
  }

  /** The port keeps its channel through a pause by itself. */
  resume() {}

  dispatchChangeEvent() {
    raise('videobroadcast_change');
  }

  private takeRole(isOnAir: boolean) {
    this.devices.takeRole(isOnAir);
    this.audioMutedNext = this.audioMuted;
  }

  private takePermissions({ hasPermission, permissions }: VideoPermissions, error: string) {
    this.permissionsGranted = hasPermission === true;
    this.partners.logEvent('video_chat_permissions', {
      player_id: this.partners.playerId(),
      permissions_granted: this.permissionsGranted,
      permission_camera: permissions?.camera ?? false,
      permission_microphone: permissions?.microphone ?? false,
      error,
    });
    return this.permissionsGranted;
  }

  private logMute(name: string, muted: boolean) {
    const { logEvent, playerId, room } = this.partners;
    logEvent(name, { player_id: playerId(), multiplayer_room_id: room()?.getRoomId() ?? null, muted });
  }
}
