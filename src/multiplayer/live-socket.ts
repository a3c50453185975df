import { io, type Socket } from 'socket.io-client';
import type { RoomListeners } from '../../contracts/live/room-events';

/** Commands and "maintenance" carry the protocol's version in their names, which is a setting. */
type Versioned = Record<`${string}maintenance`, () => void>;
export type LiveSocket = Socket<RoomListeners & Versioned, Record<string, (payload: object) => void>>;

/** A socket that isn't connected yet. Socket.IO would take the address's path for a namespace. */
export function createLiveSocket(address: string): LiveSocket {
  const { origin, pathname } = new URL(address);
  const socket: LiveSocket = io(origin, {
    path: `${pathname.replace(/\/$/, '')}/socket.io`,
    transports: ['websocket', 'polling'],
    upgrade: false,
    autoConnect: false,
    forceNew: true,
  });
  // Whether there still is a line shows when it connects again. For "localhost" Socket.IO doesn't do so itself.
  window.addEventListener('offline', () => socket.io.engine?.close());
  return socket;
}
