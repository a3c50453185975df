import { z } from 'zod';
import { checked, count } from '../plumbing/checks';
import { type Service, service } from '../plumbing/framework';
import { playerId, refuse } from './commands';
import type { Rooms } from './rooms';

const wishes = {
  /** Breaks this player's connection; the phone connects again by itself. */
  drop: playerId.optional(),
  /** A waiting room, to be made timed or small. */
  room: count.optional(),
  timed: z.boolean().optional(),
  max: z.int().min(1).optional(),
  /** For all rooms: 0.2 lets votes and sample hosts take a fifth of their time. */
  pace: z.number().positive().optional(),
};

/** `POST /dev/rooms`: what a developer or a test can do to a room. */
export const rehearseRooms = (rooms: Rooms): Service =>
  service('/dev/rooms', {
    '': checked(wishes, ({ body: { drop, room: id, timed, max, pace } }) => {
      rooms.pace = pace ?? rooms.pace;
      if (drop) {
        const socket = rooms.of(drop)?.members.get(drop)?.socket;
        if (!socket) throw refuse('That player has no socket in a room', 404);
        setImmediate(() => socket.conn.close());
      }
      if (id === undefined) return {};
      const room = rooms.get(id);
      if (!room || room.started) throw refuse('No such room is waiting', 404);
      room.max = max ?? room.max;
      room.timed = timed ?? room.timed;
      room.emit('settingsChange', { timed: room.timed });
      return {};
    }),
  });
