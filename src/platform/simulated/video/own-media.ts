import { type MediaKind, openTrack } from './media-devices';

/** The player's own camera and microphone. */
export class OwnMedia {
  readonly tracks: Partial<Record<MediaKind, MediaStreamTrack>> = {};
  /** The request behind each open or opening device. */
  private readonly requests: Partial<Record<MediaKind, object>> = {};

  /** `onOpened` hears how each request ended; a machine without the device counts as working. */
  constructor(private readonly onOpened: (kind: MediaKind, isWorking: boolean) => void) {}

  want(kind: MediaKind, isWanted: boolean) {
    if (!isWanted) this.close(kind);
    else if (!this.requests[kind]) void this.open(kind);
  }

  close(kind: MediaKind) {
    this.tracks[kind]?.stop();
    this.tracks[kind] = undefined;
    this.requests[kind] = undefined;
  }

  private async open(kind: MediaKind) {
    const request = {};
    this.requests[kind] = request;
    const track = await openTrack(kind).catch(() => null);
    // The player may have stopped broadcasting while the device was opening.
    if (this.requests[kind] !== request) return track?.stop();
    this.tracks[kind] = track ?? undefined;
    this.onOpened(kind, track !== null);
  }
}
