import type { Server as HttpServer } from 'node:http';
import type { AddressInfo } from 'node:net';
import type { Duplex } from 'node:stream';
import { Server, type Socket } from 'socket.io';
import { Refusal } from './framework';
import type { Rehearsal } from './rehearsal';
import type { State } from './state';
import type { Timers } from './timers';

export interface SocketService<Who> {
  /** Whom a handshake's `auth` proves; a `Refusal` turns the connection away. The result is `socket.data`. */
  admit(auth: unknown): Who;
  /** Runs as a transaction. What it returns, or `{ error }` after a `Refusal`, answers a client that asks for it. */
  onEvent(socket: Socket, who: Who, name: string, payload: unknown): unknown;
  /** `isDeliberate`: the client said goodbye; else its connection broke. */
  onDisconnect?(socket: Socket, who: Who, isDeliberate: boolean): void;
  /** Keeps its events out of /dev/requests. */
  isQuiet?: boolean;
  /** The largest event; 1 MB unless given. */
  mostBytes?: number;
}

/** The Socket.IO servers of the stand-in, each under a path of its own on the one port. */
export class Sockets {
  private readonly servers: Server[] = [];
  private readonly upgraded = new Set<Duplex>();
  private isStopped = false;

  constructor(
    private readonly http: HttpServer,
    private readonly tools: { state: State; rehearsal: Rehearsal; timers: Timers },
  ) {
    http.on('upgrade', (_, connection) => {
      this.upgraded.add(connection);
      connection.once('close', () => this.upgraded.delete(connection));
    });
  }

  /** For clients in this process, once the stand-in listens. */
  get address() {
    return `http://localhost:${(this.http.address() as AddressInfo).port}`;
  }

  /** Serves a path such as "/live/socket.io". Its events show in /dev/requests and obey /dev/next. */
  attach<Who>(path: string, service: SocketService<Who>): Server {
    const io = new Server(this.http, {
      path,
      serveClient: false,
      maxHttpBufferSize: service.mostBytes ?? 1e6,
    });
    this.servers.push(io);
    io.use((socket, next) => {
      const { status } = this.attempt(path, () => {
        socket.data = service.admit(socket.handshake.auth);
      });
      next(status === 200 ? undefined : new Error(`Refused with ${status}`));
    });
    io.on('connection', socket => {
      // Unlike named listeners, this one also gets what a client sent just before it disconnected.
      socket.onAny((name, payload, answer) => {
        const event = `${path}/${String(name).slice(0, 100)}`;
        const next = this.tools.rehearsal.take(event);
        const handle = () => {
          const { status, result } = this.attempt(event, () => {
            if (next?.status || next?.fail) throw new Refusal(next.status ?? 500, next.body);
            return service.onEvent(socket, socket.data, String(name), payload);
          });
          if (!service.isQuiet)
            this.tools.rehearsal.log({ method: 'SOCKET', path: event, query: {}, body: payload, status });
          if (typeof answer === 'function') answer(result);
        };
        if (next?.stall) this.tools.timers.after(next.stall, () => socket.connected && handle());
        else handle();
      });
      socket.on('disconnect', reason => {
        const isDeliberate = reason === 'client namespace disconnect';
        this.attempt(path, () => service.onDisconnect?.(socket, socket.data, isDeliberate));
      });
    });
    return io;
  }

  /** Breaks every connection: the HTTP server would wait for them for ever. */
  stop() {
    this.isStopped = true;
    for (const io of this.servers) io.engine.close();
    for (const connection of this.upgraded) connection.destroy();
  }

  /** No input stops the server. */
  private attempt(what: string, work: () => unknown): { status: number; result?: unknown } {
    if (this.isStopped) return { status: 503 };
    try {
      return { status: 200, result: this.tools.state.transaction(work) };
    } catch (error) {
      if (error instanceof Refusal)
        return {
          status: error.status,
          result: { error: { status: error.status, ...(error.body as object) } },
        };
      console.error(`[SERVICES] ${what}`, error);
      return { status: 500, result: { error: { status: 500 } } };
    }
  }
}
