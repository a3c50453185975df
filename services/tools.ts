/*
 * Groups the shared objects into one type, from which a service destructures what it needs, as
 * pushService does with state and rehearsal.
 */
import type { Chat } from './chat/chat';
import type { Rooms } from './live/rooms';
import type { Rehearsal } from './plumbing/rehearsal';
import type { Sockets } from './plumbing/sockets';
import type { State } from './plumbing/state';
import type { Timers } from './plumbing/timers';

/** What a server is handed. */
export interface ServiceTools {
  rehearsal: Rehearsal;
  state: State;
  timers: Timers;
  sockets: Sockets;
  rooms: Rooms;
  chat: Chat;
}
