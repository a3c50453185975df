import { randomUUID } from 'node:crypto';
import { io } from 'socket.io-client';
import type { LiveApi } from '../../../contracts/live/live-api';
import type { Join, RoomEvents } from '../../../contracts/live/room-events';
import { sampleEpisodes } from '../../sample-library';
import { LiveClient } from '../live-client';
import { VIDEO_SOCKET_PATH } from '../video-signalling';

export const FIRST_EPISODE = Number(sampleEpisodes()[0]!.storyId);
export const BEGINNING = { branch: 'intro', step: 0, variables: {}, clearInactiveUser: false };

const send = (address: string, method: string, body: object) =>
  fetch(address, { method, headers: { 'content-type': 'application/json' }, body: JSON.stringify(body) });

/** A real player without a browser, who remembers what the server has told them. */
export class LivePlayer extends LiveClient {
  readonly id = this.identity.playerId;
  readonly events: [name: string, data: unknown][] = [];

  /** A new player, unless an identity is given: then it is their next connection. */
  static async connect(
    address: string,
    identity = { playerId: randomUUID() as string, serverId: randomUUID() as string },
  ) {
    await send(`${address}/game/v2/authenticate`, 'PUT', identity);
    return new LivePlayer(address, identity);
  }

  private constructor(
    private readonly address: string,
    identity: LiveClient['identity'],
  ) {
    super(address, identity);
    this.socket.onAny((name, data) => this.events.push([name, data]));
  }

  /** Resolves with the room's number; nothing when the join was refused. */
  async join(multiplayerId = 0, more: Partial<Join> = {}) {
    const wish = {
      multiplayerId,
      storyId: FIRST_EPISODE,
      newRoom: true,
      hasCameraPermission: 1,
      ...more,
    } as const;
    const status = await this.ask('join', wish);
    return status === 200 ? (await this.heard('connectedToRoom')).at(-1)?.multiplayerId : undefined;
  }

  /** The events of that name, including all that the server had sent when this was called. */
  async heard<Name extends keyof RoomEvents>(name: Name) {
    await this.ask('heartbeat');
    return this.events.filter(([one]) => one === name).map(([, data]) => data as RoomEvents[Name]);
  }

  /** The connection on which their phone would signal for voice and video. */
  openVideo() {
    const options = { transports: ['websocket'], forceNew: true, reconnection: false };
    return io(this.address, { ...options, path: VIDEO_SOCKET_PATH, auth: this.identity });
  }

  async post<Path extends keyof LiveApi>(path: Path, fields: object = {}) {
    const reply = await send(`${this.address}/live/v5${path}`, 'POST', { ...this.identity, ...fields });
    return { status: reply.status, body: (await reply.json()) as LiveApi[Path]['answer'] };
  }
}
