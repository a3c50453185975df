/** How the phones of a room find each other for voice and video. The media itself goes from phone to phone. */

export interface Broadcaster {
  playerId: string;
  /** The connection that sends to this phone; absent when only the portrait shows. */
  peer?: string;
  videoMuted: boolean;
  /** The host has muted them. */
  silenced: boolean;
}

/** A room's channel as one phone sees it. */
export interface ChannelState {
  /** In display order, the host first. */
  broadcasters: Broadcaster[];
  /** The connections that this phone sends to. */
  receivers: string[];
}

/** One step of setting up a link from a broadcaster to a receiver. */
export interface Signal {
  /** On the way out the addressee, on the way in the author. */
  peer: string;
  /** The author is the link's broadcasting end. */
  fromSender: boolean;
  description?: { type: 'offer' | 'answer'; sdp?: string };
  candidate?: { candidate?: string; sdpMid?: string | null; sdpMLineIndex?: number | null };
}

export interface VideoClientEvents {
  /** Enters the channel ("room" and the room's number), and tells every change of what the phone sends. */
  present(presence: { channel: string; isSending: boolean; videoMuted: boolean }): void;
  signal(signal: Signal): void;
}

export interface VideoServerEvents {
  channel(state: ChannelState): void;
  signal(signal: Signal): void;
}
