import { multiplayerManager as room } from '../../multiplayer/multiplayer-manager';

/** Turns the player's microphone and camera on or off, for the room that they are about to enter too. */
export function switchMedia(isOn: boolean) {
  const { isMutedByHost, video } = room;
  if (!isOn || !isMutedByHost) video.muteAudio(!isOn);
  if (video.isVideoMuted() === isOn) video.muteVideo();
}
