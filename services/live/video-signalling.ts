import type { Socket } from 'socket.io';
import { z } from 'zod';
import type { ChannelState } from '../../contracts/video-signalling';
import { callerOf } from '../game-server/players';
import { parse } from '../plumbing/checks';
import type { ServiceTools } from '../tools';
import { refuse } from './commands';
import type { Room } from './room';

export const VIDEO_SOCKET_PATH = '/video/socket.io';

/** A phone encodes its video once for each receiver; whoever comes later sees its portrait. */
const MOST_RECEIVERS = 12;

const presence = z.object({ channel: z.string().max(40), isSending: z.boolean(), videoMuted: z.boolean() });
const signal = z.object({
  peer: z.string().max(40),
  fromSender: z.boolean(),
  description: z.object({ type: z.enum(['offer', 'answer']), sdp: z.string().max(64_000) }).optional(),
  candidate: z
    .object({
      candidate: z.string().max(1000),
      sdpMid: z.string().max(40).nullish(),
      sdpMLineIndex: z.int().nullish(),
    })
    .optional(),
});

interface Peer {
  socket: Socket;
  playerId: string;
  channel: string;
  isSending: boolean;
  videoMuted: boolean;
  /** What the phone was told last. */
  state?: ChannelState;
}

const watchersOf = (room: Room) => new Set([...room.spectators.values()].map(({ playerId }) => playerId));

/** Tells the phones of a room who sends to whom, and passes on what they need to connect. No media comes here. */
export function videoSignalling({ sockets, rooms, state }: ServiceTools) {
  /** By their connections. */
  const peers = new Map<string, Peer>();

  function tell(peer: Peer, channel: ChannelState) {
    if (JSON.stringify(channel) === JSON.stringify(peer.state)) return;
    peer.state = channel;
    peer.socket.emit('channel', channel);
  }

  function announce(room: Room | undefined) {
    if (!room) return;
    const listening = [...peers.values()].filter(peer => peer.channel === room.channel);
    // The newest connection of a player counts, unless it only watches their own broadcast from a second window.
    const watchers = watchersOf(room);
    const ownBroadcasts = listening.filter(({ playerId, isSending }) => isSending && watchers.has(playerId));
    const byPlayer = new Map([...listening, ...ownBroadcasts].map(peer => [peer.playerId, peer]));
    const broadcasterIds = room.broadcasters
      .map(({ playerId }) => playerId)
      .sort((a, b) => Number(b === room.hostId) - Number(a === room.hostId));
    // Spectators come last: they never take a member's video.
    const admitted = new Set([...broadcasterIds, ...room.members.keys(), ...watchers]);
    const inRoom = [...admitted].flatMap(id => byPlayer.get(id) ?? []);
    const senders = broadcasterIds.map(playerId => {
      const sender = byPlayer.get(playerId);
      const receivers = sender?.isSending
        ? inRoom.filter(peer => peer !== sender).slice(0, MOST_RECEIVERS)
        : [];
      return { playerId, sender, receivers };
    });

    for (const peer of listening) {
      const seen = inRoom.includes(peer) ? senders : [];
      tell(peer, {
        broadcasters: seen.map(({ playerId, sender, receivers }) => ({
          playerId,
          peer: receivers.includes(peer) ? sender?.socket.id : undefined,
          videoMuted: sender?.videoMuted ?? true,
          silenced: !room.mayBeHeard(playerId),
        })),
        receivers: seen.find(({ sender }) => sender === peer)?.receivers.map(({ socket }) => socket.id) ?? [],
      });
    }
  }

  const roomAt = (channel: string | undefined) => rooms.all.find(room => room.channel === channel);

  rooms.on('change', announce);
  rooms.on('unwatch', announce);
  sockets.attach(VIDEO_SOCKET_PATH, {
    isQuiet: true,
    admit: auth => callerOf({ state, uncheckedBody: auth }).ownId,
    onEvent(socket, playerId, name, payload) {
      if (name === 'present') {
        const told = parse(presence, payload);
        // Kept even when refused: after a break the room's socket may come back later than this one.
        peers.set(socket.id, { ...peers.get(socket.id), socket, playerId, ...told });
        const room = roomAt(told.channel);
        const isAdmitted = room && (room.members.has(playerId) || watchersOf(room).has(playerId));
        if (!isAdmitted) throw refuse('Only those in the room get in', 403);
        return announce(room);
      }
      const { peer, ...step } = parse(signal, payload);
      const [sender, receiver] = step.fromSender ? [socket.id, peer] : [peer, socket.id];
      if (!peers.get(sender)?.state?.receivers.includes(receiver)) throw refuse('There is no such link', 403);
      peers.get(peer)?.socket.emit('signal', { ...step, peer: socket.id });
    },
    onDisconnect(socket) {
      const room = roomAt(peers.get(socket.id)?.channel);
      peers.delete(socket.id);
      announce(room);
    },
  });
}
