import type { LiveApi } from '../../contracts/live/live-api';
import type { RoomCommands } from '../../contracts/live/room-events';
import { roomMutes } from '../chat/moderation';
import { streamReports } from '../comments/reports';
import { eventRooms } from '../events/event-rooms';
import { callerOf } from '../game-server/players';
import { type IfComplete, type Service, serve } from '../plumbing/framework';
import type { ServiceTools } from '../tools';
import { cheers } from './cheers';
import { type Command, refuse } from './commands';
import { competition } from './competition';
import { directory } from './directory';
import { hostControls } from './host-controls';
import { hostTransfer } from './host-transfer';
import { leaderboard } from './leaderboard';
import { loseSocket, membership } from './membership';
import { playing } from './playing';
import { rehearseRooms } from './rehearse-rooms';
import { videoSignalling } from './video-signalling';
import { votes } from './votes';

export const LIVE_VERSION = 'v5';
export const LIVE_SOCKET_PATH = '/live/socket.io';

/** A command that several parts name reaches each of them, in this order. */
const PARTS = [
  // The others build on who is in a room.
  membership,
  hostControls,
  hostTransfer,
  playing,
  // It turns a spectator's vote away before it is counted.
  competition,
  votes,
  leaderboard,
  cheers,
  directory,
  eventRooms,
] as const;

type Part = ReturnType<(typeof PARTS)[number]>;

// The compiler holds the parts to a handler for every command that the app can send.
true satisfies IfComplete<RoomCommands, Extract<Part, { commands: object }>['commands'], true>;

/** The live-session server: its socket, and its paths. */
export function live(tools: ServiceTools): Service[] {
  const { rooms, sockets, state } = tools;
  const parts: Part[] = PARTS.map(part => part(tools));
  const families = parts.flatMap(part => ('commands' in part ? [part.commands] : []));
  const commands = new Map<string, Command[]>();
  for (const [name, command] of families.flatMap(family => Object.entries(family))) {
    const event = `${LIVE_VERSION}/${name}`;
    commands.set(event, [...(commands.get(event) ?? []), command]);
  }
  rooms.io = sockets.attach(LIVE_SOCKET_PATH, {
    admit: auth => callerOf({ state, uncheckedBody: auth }).ownId,
    onEvent(socket, playerId, name, payload) {
      const handlers = commands.get(name);
      if (!handlers) throw refuse('There is no such command', 404);
      for (const handle of handlers) handle({ socket, playerId, rooms }, payload);
    },
    onDisconnect: (socket, playerId, isDeliberate) => loseSocket(tools, socket, playerId, isDeliberate),
  });
  videoSignalling(tools);
  const paths = parts.flatMap(part => ('paths' in part ? [part.paths] : []));
  return [
    serve<LiveApi>(`/live/${LIVE_VERSION}`)(streamReports(tools), roomMutes(tools), ...paths),
    rehearseRooms(rooms),
  ];
}
