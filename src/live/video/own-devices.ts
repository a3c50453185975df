/**
 * Decides whether the reader is heard and seen. A stay in a room begins with microphone and camera off, and so does each
 * time on air: only the reader's own tap turns one on, and no role that a host or the server gives.
 */
export class OwnDevices {
  isOnAir = false;
  audioMuted = true;
  videoMuted = true;
  private isGoingLive = false;

  /** "Go live" is the tap for both devices, and counts for the first time on air in the room that it has opened. */
  beginStay(isGoingLive: boolean) {
    this.takeRole(false);
    this.isGoingLive = isGoingLive;
  }

  /** What the reader has turned on stays on for as long as they are on air. */
  takeRole(isOnAir: boolean) {
    if (isOnAir === this.isOnAir) return;
    this.isOnAir = isOnAir;
    const isOn = isOnAir && this.isGoingLive;
    this.audioMuted = !isOn;
    this.videoMuted = !isOn;
    this.isGoingLive = false;
  }
}
