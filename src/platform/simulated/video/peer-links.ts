import type { ChannelState, Signal } from '../../../../contracts/video-signalling';
import type { MediaKind } from './media-devices';

type Tracks = Partial<Record<MediaKind, MediaStreamTrack>>;

const KINDS = ['audio', 'video'] as const;

/** A link that can't be set up shows as a portrait; one that is closed midway rejects its pending steps. */
const giveUp = (error: unknown) => console.info('[VIDEO] A link was not completed.', error);

/** One peer connection to each receiver of this phone, and one from each broadcaster that it receives. */
export class PeerLinks {
  private readonly outgoing = new Map<string, RTCPeerConnection>();
  private readonly incoming = new Map<string, RTCPeerConnection>();
  /** What arrives, by the peer that sends it. */
  readonly streams = new Map<string, MediaStream>();
  private senders: (string | undefined)[] = [];

  constructor(
    private readonly tracks: Tracks,
    private readonly send: (signal: Signal) => void,
    private readonly onStream: () => void,
  ) {}

  /** Keeps exactly the links that the server names. */
  follow({ broadcasters, receivers }: ChannelState) {
    this.senders = broadcasters.map(({ peer }) => peer);
    for (const peer of this.incoming.keys()) if (!this.senders.includes(peer)) this.close(peer, false);
    for (const peer of this.outgoing.keys()) if (!receivers.includes(peer)) this.close(peer, true);
    for (const peer of receivers) if (!this.outgoing.has(peer)) this.offer(peer).catch(giveUp);
  }

  /** Both kinds have their place in every link from the start, so a change needs no new offer. */
  sendTracks() {
    for (const link of this.outgoing.values()) {
      for (const { sender, receiver } of link.getTransceivers()) {
        sender.replaceTrack(this.tracks[receiver.track.kind as MediaKind] ?? null).catch(giveUp);
      }
    }
  }

  receive({ peer, fromSender, description, candidate }: Signal) {
    const link = (fromSender ? this.incoming : this.outgoing).get(peer);
    if (candidate) link?.addIceCandidate(candidate).catch(giveUp);
    else if (description && !fromSender) link?.setRemoteDescription(description).catch(giveUp);
    else if (description && this.senders.includes(peer)) this.answer(peer, description).catch(giveUp);
  }

  private async offer(peer: string) {
    const link = this.open(peer, true);
    for (const kind of KINDS) link.addTransceiver(this.tracks[kind] ?? kind, { direction: 'sendonly' });
    link.onconnectionstatechange = () => {
      if (link.connectionState === 'failed') this.offer(peer).catch(giveUp);
    };
    await link.setLocalDescription();
    this.send({ peer, fromSender: true, description: { type: 'offer', sdp: link.localDescription?.sdp } });
  }

  private async answer(peer: string, offer: RTCSessionDescriptionInit) {
    const link = this.open(peer, false);
    await link.setRemoteDescription(offer);
    this.streams.set(peer, new MediaStream(link.getReceivers().map(({ track }) => track)));
    this.onStream();
    await link.setLocalDescription();
    this.send({ peer, fromSender: false, description: { type: 'answer', sdp: link.localDescription?.sdp } });
  }

  private open(peer: string, fromSender: boolean) {
    this.close(peer, fromSender);
    const link = new RTCPeerConnection();
    (fromSender ? this.outgoing : this.incoming).set(peer, link);
    link.onicecandidate = ({ candidate }) => {
      if (candidate) this.send({ peer, fromSender, candidate: candidate.toJSON() });
    };
    return link;
  }

  private close(peer: string, isOutgoing: boolean) {
    const links = isOutgoing ? this.outgoing : this.incoming;
    links.get(peer)?.close();
    links.delete(peer);
    if (!isOutgoing) this.streams.delete(peer);
  }
}
