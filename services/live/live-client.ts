/*
 * Wraps a socket.io connection so that code can play a phone: it connects with the player's
 * identity, sends versioned commands, and listens to room events.
 */
import { io, type Socket } from 'socket.io-client';
import type { LiveIdentity } from '../../contracts/live/records';
import type { RoomCommands, RoomEvents } from '../../contracts/live/room-events';
import { LIVE_SOCKET_PATH, LIVE_VERSION } from './live';

const PATIENCE = 5000;

/** A player's room socket outside a browser: for sample players, tests and benches. */
export class LiveClient {
  readonly socket: Socket;

  constructor(
    address: string,
    readonly identity: LiveIdentity,
  ) {
    // Each client has a connection of its own, and a broken one stays broken until somebody
    // connects anew.
    const options = {
      path: LIVE_SOCKET_PATH,
      transports: ['websocket'],
      forceNew: true,
      reconnection: false,
    };
    this.socket = io(address, { ...options, auth: { ...identity, source: 'mobile' } });
  }

  send<Name extends keyof RoomCommands>(name: Name, fields: Partial<RoomCommands[Name]> = {}) {
    // Given fields win over the identity, so a caller can name another player in the payload.
    this.socket.emit(`${LIVE_VERSION}/${name}` as string, { ...this.identity, ...fields });
  }

  /** Like `send`; resolves with the status that the server gave the command. */
  async ask<Name extends keyof RoomCommands>(name: Name, fields: Partial<RoomCommands[Name]> = {}) {
    const payload = { ...this.identity, ...fields };
    const answer = await this.socket.timeout(PATIENCE).emitWithAck(`${LIVE_VERSION}/${name}`, payload);
    // No error in the answer means 200; silence for 5000 ms rejects before this line.
    return (answer?.error?.status ?? 200) as number;
  }

  on<Name extends keyof RoomEvents>(name: Name, listener: (data: RoomEvents[Name]) => void) {
    this.socket.on(name as string, listener);
  }
}
