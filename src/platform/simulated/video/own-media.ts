import { type MediaKind, onceAllowed, openTrack } from './media-devices';

/** In milliseconds: a device that ends sooner would do so again and again. */
const SHORTEST_USE = 2000;

/** The player's own camera and microphone. */
export class OwnMedia {
  readonly tracks: Partial<Record<MediaKind, MediaStreamTrack>> = {};
  /** The request behind each open or opening device. */
  private readonly requests: Partial<Record<MediaKind, object>> = {};

  /**
   * `onChange` hears how each request ended, and when the system ends the device, which is opened again if it is still
   * wanted. A machine without the device counts as working.
   */
  constructor(private readonly onChange: (kind: MediaKind, isWorking: boolean) => void) {}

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
    const openedAt = performance.now();
    // The system has taken the device away, such as for a call or with its permission.
    track?.addEventListener('ended', () => {
      if (this.requests[kind] !== request) return;
      this.tracks[kind] = undefined;
      if (performance.now() - openedAt >= SHORTEST_USE) this.requests[kind] = undefined;
      this.onChange(kind, false);
    });
    if (track === null) void onceAllowed(kind, () => this.requests[kind] === request && this.open(kind));
    this.onChange(kind, track !== null);
  }
}
