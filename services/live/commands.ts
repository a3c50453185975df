import type { Socket } from 'socket.io';
import { z } from 'zod';
import type { LiveApi } from '../../contracts/live/live-api';
import type { RoomCommands } from '../../contracts/live/room-events';
import { id, parse } from '../plumbing/checks';
import { type Handlers, Refusal } from '../plumbing/framework';
import type { ServiceTools } from '../tools';
import type { Member, Room } from './room';
import type { Rooms } from './rooms';

/** A command's sender is the player of the socket's handshake, whatever the payload says. */
export interface Sender {
  socket: Socket;
  playerId: string;
  rooms: Rooms;
}

export type Command = (sender: Sender, payload: unknown) => void;

/** One side of the live-session server, in a file of its own. */
export type LivePart = (tools: ServiceTools) => {
  commands?: Partial<Record<keyof RoomCommands, Command>>;
  paths?: Handlers<LiveApi>;
};

type Body<Shape extends z.ZodRawShape> = z.output<z.ZodObject<Shape>>;

interface InRoom<Fields> extends Sender {
  room: Room;
  member: Member;
  body: Fields;
}

export const playerId = id.toLowerCase();
export const refuse = (message: string, status = 403) => new Refusal(status, { message });

const namedRoom = z.object({ multiplayerId: z.int().optional() });

/** A command of anybody. A refusal is silent: "socket_error" would end the sender's session. */
export const fromAnybody =
  <Shape extends z.ZodRawShape>(shape: Shape, run: (call: Sender & { body: Body<Shape> }) => void): Command =>
  (sender, payload) =>
    run({ ...sender, body: parse(z.object(shape), payload) });

/** A command about the room that the sender is in. */
export const fromMember =
  <Shape extends z.ZodRawShape>(shape: Shape, run: (call: InRoom<Body<Shape>>) => void): Command =>
  (sender, payload) => {
    const room = sender.rooms.of(sender.playerId);
    const member = room?.members.get(sender.playerId);
    const { multiplayerId = room?.id } = parse(namedRoom, payload);
    if (!room || !member || room.id !== multiplayerId) throw refuse('The player is not in that room');
    run({ ...sender, room, member, body: parse(z.object(shape), payload) });
  };

export const fromHost = <Shape extends z.ZodRawShape>(
  shape: Shape,
  run: (call: InRoom<Body<Shape>>) => void,
) =>
  fromMember(shape, call => {
    requireHost(call.room, call.playerId);
    run(call);
  });

export function requireHost(room: Room, sender: string) {
  if (room.hostId !== sender) throw refuse('Only the host may do that');
}

/** A member other than the host. */
export function guestOf(room: Room, target: string | undefined): Member {
  const member = target === room.hostId ? undefined : room.members.get(target ?? '');
  if (!member) throw refuse('There is no such guest', 404);
  return member;
}
