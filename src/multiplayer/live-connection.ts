import type { LiveApi } from '../../contracts/live/live-api';
import type { LiveIdentity, ParticipantsReply } from '../../contracts/live/records';
import type { LiveAuth, RoomCommands } from '../../contracts/live/room-events';
import { baseAddress } from '../config/environments';
import { runtime } from '../config/runtime';
import { log } from '../core/log';
import { Scope } from '../core/scope';
import { contentOf, type HttpReply } from '../net/http-client';
import { ServerError } from '../net/server-error';
import type { createLiveSocket, LiveSocket } from './live-socket';

/** Hears of the connection: the player's room, or the live feed's preview while that borrows the socket. */
export interface LiveReceiver {
  onConnect(): void;
  resyncToLivestream(): void;
  onDisconnect(): void;
  onParticipantsChange(reply: ParticipantsReply): unknown;
}

export interface LiveConnectionOptions {
  url: string;
  port: string;
  apiVersion: string;
  socketVersion: string;
  /** The phone's platform in lower case. */
  platform: string;
  player(): { id: string; serverId: string };
  /** Posts JSON and acts on the statuses that concern the whole app. */
  send(url: string, body: object): Promise<HttpReply>;
  store: { set(key: 'debug', value: string): unknown };
  showMaintenanceScreen(): void;
}

/** The line to the live-session server: the app's one room socket, and requests in the player's name. */
export class LiveConnection {
  readonly socketVersion: string;
  readonly socketHost: string;
  readonly host: string;
  /** Made once, and reconnected for each room. */
  socket: LiveSocket | null = null;
  /** The room's code loads with the first room, and names itself here. */
  protected receiver: LiveReceiver | undefined;
  /** The last request for participants; an answer for a room that was left reaches nobody. */
  protected participants = new Scope();
  private createSocket: typeof createLiveSocket | undefined;
  private initializedCallback: ((state: { ready: true }) => void) | undefined;
  private isSocketListeners = false;

  constructor(protected readonly options: LiveConnectionOptions) {
    const { url, port, apiVersion, socketVersion } = options;
    this.socketVersion = socketVersion && `${socketVersion}/`;
    this.socketHost = baseAddress(url, port);
    this.host = baseAddress(url, port, apiVersion);
  }

  get isConnected() {
    return this.socket?.connected ?? false;
  }

  /** Downloads the socket's library. Await this before the first `getSocket`. */
  async loadSocketClient() {
    this.createSocket ??= (await import('./live-socket')).createLiveSocket;
  }

  initialize(callback?: (state: { ready: true }) => void) {
    if (!this.createSocket) throw new Error('The socket client is not loaded.');
    this.initializedCallback = callback;
    this.socket ??= this.createSocket(this.socketHost);
    this.socket.auth = { ...this.identity, source: 'mobile' } satisfies LiveAuth;
    this.connect();
    return this.socket;
  }

  /** The socket, connected or on its way; what is sent meanwhile goes out once the connection stands. */
  getSocket(): LiveSocket {
    this.options.store.set('debug', '');
    return this.initialize();
  }

  connect() {
    if (!this.socket) return log.error('ServerMultiplayer.connect MISSING socket');
    this.initializeSocketListeners();
    // A second call during the handshake would make the server refuse the connection.
    if (!this.socket.active) this.socket.connect();
  }

  disconnect() {
    if (!this.socket) return log.error('ServerMultiplayer.disconnect MISSING socket');
    this.isSocketListeners = false;
    this.participants.end();
    this.socket.removeAllListeners().disconnect();
    // Commands that still wait for a connection would go out with the next room's.
    this.socket.sendBuffer = [];
  }

  initializeSocketListeners() {
    const { socket } = this;
    if (!socket || this.isSocketListeners) return;
    this.isSocketListeners = true;
    socket.on('connect', () => {
      log.info(`connect socket = ${socket.id}`);
      this.callInitializedCallback();
      this.receiver?.onConnect();
      this.receiver?.resyncToLivestream();
    });
    socket.on('reconned', () => log.info('reconnect'));
    socket.on('disconnect', () => {
      log.error('disconnect');
      this.receiver?.onDisconnect();
    });
    // Once turned away the socket gives up without a word. The answer to a request tells the whole app why.
    socket.on('connect_error', () => {
      if (!socket.active) void this.post('/getHostData', this.build).catch(() => undefined);
    });
    socket.on(`${this.socketVersion}maintenance`, () => this.options.showMaintenanceScreen());
  }

  /** For whoever has just removed all listeners of the socket. */
  restartSocketListeners() {
    this.isSocketListeners = false;
    this.initializeSocketListeners();
  }

  setMultiplayerManager(receiver: LiveReceiver) {
    this.receiver = receiver;
  }

  callInitializedCallback() {
    this.initializedCallback?.({ ready: true });
  }

  /** Resolves with the answer's content whatever its status: an `errorCode` in it tells of a refusal. */
  async _postJSON<Path extends keyof LiveApi>(path: Path, fields: Omit<LiveApi[Path]['request'], 'build'>) {
    if (!runtime.useNorvanServer)
      throw new ServerError(0, { errorCode: 'no_server', originalMessage: 'No server' });
    const reply = await this.options.send(this.host + path, { ...fields, ...this.identity, ...this.build });
    if (typeof reply.body !== 'object' || reply.body === null)
      throw new ServerError(reply.status, { errorCode: 'unreadable' });
    return reply.body as LiveApi[Path]['answer'];
  }

  protected get build() {
    return { build: runtime.BUILD_VERSION };
  }

  protected emit<Name extends keyof RoomCommands>(name: Name, fields: RoomCommands[Name]) {
    // A socket that was closed on purpose would keep the command for the next room.
    if (this.socket?.active) this.socket.emit(this.socketVersion + name, { ...this.identity, ...fields });
  }

  /** Resolves with the answer or throws `ServerError`. */
  protected async post<Path extends keyof LiveApi>(path: Path, fields: LiveApi[Path]['request']) {
    const reply = await this.options.send(this.host + path, { ...this.identity, ...fields });
    return contentOf<LiveApi[Path]['answer']>(reply);
  }

  private get identity(): LiveIdentity {
    const { id, serverId } = this.options.player();
    return { playerId: id, serverId };
  }
}
