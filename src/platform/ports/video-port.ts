import type { VideoLayoutConfig } from './video-grid';

/** One of the videos on screen. */
export interface VideoEntry {
  playerId: string;
  videoMuted?: boolean;
}

export interface VideoPermissions {
  hasPermission?: boolean;
  permissions?: { camera?: boolean; microphone?: boolean };
}

/** The audio status that means "the microphone's sound flows". */
export const AUDIO_FLOWS = 1;

/** The kind of screen in front. */
export const VideoMode = { Lobby: 1, Story: 2 } as const;

/** The voice and video channel of a room. The port draws the videos itself, over the page or behind it. */
export interface VideoPort {
  setConfig(config: VideoLayoutConfig): void;
  /** One listener, which hears the display order whenever it changes. */
  onLayout(listener: (order: VideoEntry[]) => void): void;
  /** One listener. */
  onAudioStatus(listener: (status: number) => void): void;
  join(channel: string, playerId: string, broadcast: boolean, mode: number | null, config: unknown): void;
  /** Opens camera and microphone anew, after a permission that came late. */
  rejoin(isBroadcaster: boolean, audioMuted: boolean, videoMuted: boolean): void;
  setBroadcaster(isBroadcaster: boolean, audioMuted: boolean, videoMuted: boolean): void;
  leave(): void;
  muteAudio(muted: boolean): void;
  muteVideo(muted: boolean): void;
  /** Of what is received, in percent: 100 is normal. */
  setVolume(level: number): void;
  resetAudio(): void;
  setLargeVideo(
    isSelf: boolean,
    playerId: string,
    large: boolean,
    config: unknown,
    onlyRemove: boolean,
  ): void;
  setVideoMode(mode: number, playerId: string | undefined, onlyRemove: boolean): void;
  /** Never asks the user. */
  getPermissionStatus(): Promise<VideoPermissions>;
  requestPermissions(): Promise<VideoPermissions>;
}
