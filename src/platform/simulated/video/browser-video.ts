/*
 * Joins the player's devices, the peer links, the speaker and the views to one signalling socket.
 * Changes of the role end in publish, which opens or closes devices, passes tracks to the links
 * and tells the server. The server's channel state comes in through follow, which sets the links.
 * Both ways end in draw, which renders from the current state. Without a socket no device is
 * wanted and nothing is sent, so a role set before join is merely stored.
 */
import { io, type Socket } from 'socket.io-client';
import type {
  ChannelState,
  VideoClientEvents,
  VideoServerEvents,
} from '../../../../contracts/video-signalling';
import { multiplayerUrl } from '../../../config/environments';
import { DEFAULT_VIDEO_LAYOUT, type VideoLayoutConfig } from '../../ports/video-grid';
import { AUDIO_FLOWS, type VideoEntry, VideoMode, type VideoPort } from '../../ports/video-port';
import { getPermissionStatus, requestPermissions } from './media-devices';
import { OwnMedia } from './own-media';
import { PeerLinks } from './peer-links';
import { Speaker } from './speaker';
import { VideoViews } from './video-views';

const NOBODY: ChannelState = { broadcasters: [], receivers: [] };

/** Voice and video over the browser's WebRTC, straight from each broadcaster to each receiver. */
export class BrowserVideo implements VideoPort {
  readonly getPermissionStatus = getPermissionStatus;
  readonly requestPermissions = requestPermissions;

  private socket: Socket<VideoServerEvents, VideoClientEvents> | undefined;
  private channel = '';
  private playerId = '';
  private state = NOBODY;
  private role = { isBroadcaster: false, audioMuted: true, videoMuted: true };
  private config = DEFAULT_VIDEO_LAYOUT;
  private readonly large: { playerId?: string; mode: number } = { mode: VideoMode.Lobby };
  private ownPicture: MediaStream | undefined;
  private layoutListener = (_order: VideoEntry[]) => {};
  private audioListener = (_status: number) => {};

  private readonly views = new VideoViews();
  private readonly speaker = new Speaker();
  /**
   * Publishing again sends a track that has just opened, and asks anew for a device that the
   * system has ended.
   */
  private readonly own = new OwnMedia((kind, isWorking) => {
    if (kind === 'audio') this.audioListener(isWorking ? AUDIO_FLOWS : 0);
    this.publish();
  });
  /**
   * The links hold the very object that OwnMedia writes its tracks to, so they see each change.
   * sendTracks must still run to put a new track into existing connections.
   */
  private readonly links = new PeerLinks(
    this.own.tracks,
    signal => this.socket?.emit('signal', signal),
    () => this.draw(),
  );

  constructor(private readonly serverId: string) {}

  setConfig(config: VideoLayoutConfig) {
    this.config = { ...config };
    if (this.socket) this.draw();
  }

  onLayout(listener: (order: VideoEntry[]) => void) {
    this.layoutListener = listener;
  }

  onAudioStatus(listener: (status: number) => void) {
    this.audioListener = listener;
  }

  /** Signals on a connection of its own: the room's socket loses its listeners at every join. */
  join(channel: string, playerId: string, broadcast: boolean) {
    this.hangUp();
    this.channel = channel;
    // Ids are compared in lower case, here for the player's own entry and in setLargeVideo for the
    // enlarged one. The server gets the id as it was given.
    this.playerId = playerId.toLowerCase();
    this.socket = io(new URL(multiplayerUrl).origin, {
      path: '/video/socket.io',
      transports: ['websocket'],
      forceNew: true,
      auth: { playerId, serverId: this.serverId },
    });
    // publish emits only while connected, so the role is announced here, and again after every
    // reconnection.
    this.socket.on('connect', () => this.publish());
    this.socket.on('channel', state => this.follow(state));
    this.socket.on('signal', signal => this.links.receive(signal));
    // The others know this phone by its connection, so a new connection needs new links.
    this.socket.on('disconnect', () => {
      // The channel state is kept, so the layout still lists the same players, the others without
      // a stream, until the server sends a new one.
      this.links.follow(NOBODY);
      this.draw();
    });
    window.addEventListener('resize', this.draw);
    this.setBroadcaster(broadcast, this.role.audioMuted, this.role.videoMuted);
  }

  rejoin(isBroadcaster: boolean, audioMuted: boolean, videoMuted: boolean) {
    // Closing first makes publish request the devices afresh. It also forgets an open microphone,
    // so a player who rejoins muted isn't listened to.
    this.own.close('audio');
    this.own.close('video');
    this.setBroadcaster(isBroadcaster, audioMuted, videoMuted);
  }

  setBroadcaster(isBroadcaster: boolean, audioMuted: boolean, videoMuted: boolean) {
    this.role = { isBroadcaster, audioMuted, videoMuted };
    this.publish();
  }

  leave() {
    this.hangUp();
    this.large.playerId = undefined;
  }

  muteAudio(muted: boolean) {
    this.role.audioMuted = muted;
    this.publish();
  }

  muteVideo(muted: boolean) {
    this.role.videoMuted = muted;
    this.publish();
  }

  setVolume(level: number) {
    this.speaker.setVolume(level);
  }

  resetAudio() {
    this.own.close('audio');
    // The draw at the end of publish opens a new audio context as soon as there is a voice to
    // play.
    this.speaker.close();
    this.publish();
  }

  setLargeVideo(_isSelf: boolean, playerId: string, large: boolean) {
    this.large.playerId = large ? playerId.toLowerCase() : undefined;
    this.draw();
  }

  setVideoMode(mode: number) {
    this.large.mode = mode;
    this.draw();
  }

  private hangUp() {
    // The listeners go first, so the disconnect handler doesn't run for a hang-up.
    this.socket?.off().disconnect();
    // Cleared before publish below: that is how both devices get closed and the layout listener
    // stays uncalled.
    this.socket = undefined;
    window.removeEventListener('resize', this.draw);
    this.state = NOBODY;
    this.links.follow(NOBODY);
    this.publish();
    this.speaker.close();
  }

  private follow(state: ChannelState) {
    this.state = state;
    this.links.follow(state);
    this.draw();
  }

  /** Brings the devices, the links and the server in line with the player's role. */
  private publish() {
    const { own, role, socket, channel } = this;
    const isSending = role.isBroadcaster && socket !== undefined;
    // Whoever comes muted isn't listened to. Once open, the microphone stays so, and speaks again at once.
    const isListening = !role.audioMuted || own.tracks.audio !== undefined;
    own.want('audio', isSending && isListening);
    // No microphone is requested here, so no request will report back; the status is given at once
    // instead.
    if (isSending && !isListening) this.audioListener(AUDIO_FLOWS);
    own.want('video', isSending && !role.videoMuted);
    const { audio, video } = own.tracks;
    if (audio) audio.enabled = !role.audioMuted;
    // The stream is replaced only with its track, since the views compare streams by identity and
    // would restart an unchanged picture.
    if (this.ownPicture?.getTracks()[0] !== video) this.ownPicture = video && new MediaStream([video]);
    this.links.sendTracks();
    // Tells what the camera really gives, not what the role asks for: while it is still opening,
    // the others see videoMuted as true, and the callback of OwnMedia publishes again afterwards.
    if (socket?.connected) socket.emit('present', { channel, isSending, videoMuted: !video });
    this.draw();
  }

  /**
   * An arrow function in a field, so that adding and removing the resize listener use the same
   * bound reference.
   */
  private readonly draw = () => {
    const videos = this.state.broadcasters.map(({ playerId, peer = '', videoMuted, silenced }) => {
      const isSelf = playerId === this.playerId;
      const stream = isSelf ? this.ownPicture : this.links.streams.get(peer);
      return { playerId, isSelf, stream, videoMuted, isHeard: !isSelf && !silenced };
    });
    this.views.draw(videos, this.config, this.large);
    this.speaker.play(videos.flatMap(({ stream, isHeard }) => (stream && isHeard ? [stream] : [])));
    // Leaving is no layout: the app keeps the count of the last one for its heartbeat.
    if (this.socket)
      this.layoutListener(videos.map(({ playerId, videoMuted }) => ({ playerId, videoMuted })));
  };
}
