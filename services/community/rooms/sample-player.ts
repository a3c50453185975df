import type { LiveApi } from '../../../contracts/live/live-api';
import type { Join, RelayedEvents } from '../../../contracts/live/room-events';
import { LIVE_VERSION } from '../../live/live';
import { LiveClient } from '../../live/live-client';
import type { Community } from '../community';
import type { Person } from '../people';

/** A sample person in a live room: a client of the server like any phone. Its timers end when it leaves. */
export class SamplePlayer extends LiveClient {
  /** 0 until the server has confirmed the room. */
  roomId = 0;
  isHost = false;
  hasLeft = false;
  private readonly pending = new Set<() => void>();

  constructor(
    readonly community: Community,
    readonly person: Person,
    private readonly onLeft: () => void,
  ) {
    super(community.tools.sockets.address, community.credentialsOf(person));
    this.on('connectedToRoom', ({ multiplayerId, host }) => {
      this.roomId = multiplayerId;
      this.isHost = host;
    });
    this.on('newHost', ({ playerId }) => {
      this.isHost = playerId === person.playerId;
    });
    this.on('kicked', ({ player }) => player === person.playerId && this.leave());
    for (const end of ['shutDown', 'socket_error', 'disconnect', 'connect_error'])
      this.socket.on(end, () => this.leave());
  }

  get room() {
    return this.community.tools.rooms.get(this.roomId);
  }

  get pace() {
    return this.community.tools.rooms.pace;
  }

  /** Resolves once the player is in a room, or has given up. */
  async join(wish: Partial<Join>) {
    const status = await this.ask('join', { multiplayerId: 0, newRoom: true, ...wish }).catch(() => 0);
    if (status !== 200) this.leave();
  }

  /** Asks one of the server's paths. A refusal, as from a room that has just ended, is no answer. */
  post<Path extends keyof LiveApi>(path: Path, fields: Partial<LiveApi[Path]['request']>) {
    try {
      return this.community.as(this.person).server<LiveApi>(`/live/${LIVE_VERSION}`)(path, fields as never);
    } catch {
      return undefined;
    }
  }

  relay<Name extends keyof RelayedEvents>(event: Name, data: RelayedEvents[Name]) {
    this.post('/broadcastToRoomFromClient', { room: this.roomId, event, data });
  }

  /** Returns what cancels it. */
  after(milliseconds: number, work: () => void): () => void {
    if (this.hasLeft) return () => {};
    const cancel = () => {
      this.pending.delete(cancel);
      stop();
    };
    const stop = this.community.timers.after(milliseconds, () => {
      cancel();
      work();
    });
    this.pending.add(cancel);
    return cancel;
  }

  /** The server takes a deliberate disconnection for a leave. */
  leave() {
    if (this.hasLeft) return;
    this.hasLeft = true;
    for (const cancel of this.pending) cancel();
    this.socket.disconnect();
    this.onLeft();
  }
}

/** Something that every sample player does in a room. It begins before the join. */
export type Habit = (player: SamplePlayer) => void;
