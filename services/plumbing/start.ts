/*
 * Builds one Fastify server that answers for the given services, serves the web page and carries
 * the socket servers, all on a single port over one shared State. A request to a service first
 * meets an answer queued in the Rehearsal; without one, its handler runs in a state transaction,
 * and the result is sent as a file, a Reply or JSON. Errors end in one error handler, and a hook
 * logs what the services' paths were answered. Plugins, hooks and routes have to be registered
 * before the server listens, and stopping closes the state last.
 */
import { existsSync } from 'node:fs';
import type { AddressInfo } from 'node:net';
import { join, resolve, sep } from 'node:path';
import { setTimeout as wait } from 'node:timers/promises';
import compress from '@fastify/compress';
import files from '@fastify/static';
import fastify, { type FastifyInstance, type FastifyReply, type FastifyRequest } from 'fastify';
import { Chat } from '../chat/chat';
import type { Community } from '../community/community';
import { startCommunity } from '../community/subjects';
import { moveGameData } from '../game-server/players';
import { addMailbox } from '../identity/mailbox';
import { services as allServices } from '../index';
import { Rooms } from '../live/rooms';
import type { ServiceTools } from '../tools';
import { type Call, FileReply, type Handler, Refusal, Reply, type Service } from './framework';
import { addGuards, MOST_BODY_BYTES } from './guards';
import { addMultipart } from './multipart';
import { type NextAnswer, Rehearsal } from './rehearsal';
import { addRehearsal } from './rehearsal-routes';
import { Sockets } from './sockets';
import { State } from './state';
import { Timers } from './timers';
import { HTML, webPage } from './web-page';

const NO_DEVELOPMENT_INDEX = webPage(
  'Development index',
  '<p>It belongs to the sources: stop this server, and start the app with <b>npm run dev</b>.</p>',
);

export interface ServicesOptions {
  port?: number;
  /** The folder that keeps the state, or "memory". */
  state?: string;
  /** Fills the database with the sample people and lets them act. */
  community?: boolean;
  /** The folder of the built page; absent: the servers alone. */
  page?: string;
  /** Serves the page from its sources, with reload on change. */
  development?: boolean;
  services?: readonly Service[];
  /** Says what each request was answered. */
  verbose?: boolean;
}

export interface RunningServices {
  address: string;
  rehearsal: Rehearsal;
  state: State;
  rooms: Rooms;
  chat: Chat;
  /** Present when it was asked for. */
  community?: Community;
  stop(): Promise<void>;
}

/** Plays an answer that was asked for; false: the real one shall follow. */
async function playNext(next: NextAnswer, reply: FastifyReply): Promise<boolean> {
  // Stall and `until` add up, and both come before `fail` or `status`: a stall of 500 with status
  // 503 refuses after half a second.
  if (next.stall) await wait(next.stall);
  await next.until;
  if (next.fail) {
    // Fastify must let go of the reply first, or it would still try to answer on the destroyed
    // connection.
    reply.hijack();
    reply.raw.destroy();
    return true;
  }
  if (next.status === undefined) return false;
  reply.code(next.status).send(next.body ?? {});
  return true;
}

type Tools = ServiceTools & { community?: Community };

function addService(server: FastifyInstance, own: Service, tools: Tools) {
  const { state, rehearsal } = tools;
  const answer = (handler: Handler) => async (request: FastifyRequest, reply: FastifyReply) => {
    const path = request.url.split('?')[0] ?? '';
    // Taking uses up one of the answer's `times`, even when it only stalls and the handler still
    // runs.
    const next = rehearsal.take(path);
    if (next && (await playNext(next, reply))) return reply;
    // A stalled request can outlast the stand-in.
    if (!state.isOpen) throw new Refusal(503);
    const call = {
      body: undefined,
      uncheckedBody: request.body,
      params: request.params,
      query: request.query,
      headers: request.headers,
      ip: request.ip,
      state,
      address: `${request.protocol}://${request.headers.host}`,
    } as Call;
    // The transaction covers only what the handler does before its first `await`. A throw in that
    // part undoes its changes and skips the lines below.
    const result = await state.transaction(() => handler(call));
    tools.community?.overhear(path, call, result);
    if (result instanceof FileReply) {
      return reply.header('access-control-allow-origin', '*').sendFile(result.path);
    }
    if (result instanceof Reply) {
      reply.code(result.status).headers(result.headers);
      return reply.send(result.body ?? null);
    }
    // Fastify would send a string as plain text; here 'ok' arrives as JSON, in double quotes, and
    // undefined as null.
    return reply.type('application/json').send(JSON.stringify(result ?? null));
  };
  for (const { method, path, handler } of own.routes) {
    server.route({ method: method as 'GET', url: own.prefix + path, handler: answer(handler) });
  }
}

async function addPage(server: FastifyInstance, options: ServicesOptions) {
  if (options.development) {
    const { createServer } = await import('vite');
    // Vite opens no port of its own: it is called as middleware, and its reload messages travel
    // over this server.
    const vite = await createServer({
      mode: 'development',
      appType: 'mpa',
      server: { middlewareMode: true, hmr: { server: server.server } },
    });
    server.addHook('preClose', () => vite.close());
    // Whatever no route claims goes to Vite, so the services' routes win over the page.
    server.setNotFoundHandler((request, reply) => {
      reply.hijack();
      vite.middlewares(request.raw, reply.raw, () => {
        reply.raw.statusCode = 404;
        reply.raw.end('Not found');
      });
    });
  } else if (options.page && existsSync(options.page)) {
    const root = resolve(options.page);
    if (!existsSync(join(root, 'dev'))) {
      server.get('/dev/', (_request, reply) => reply.code(404).type(HTML).send(NO_DEVELOPMENT_INDEX));
    }
    // `sendFile` already comes from the first registration, and Fastify refuses to decorate
    // replies with the same name twice, hence `decorateReply: false`.
    await server.register(files, {
      root,
      decorateReply: false,
      setHeaders(reply, path) {
        // Built code carries its digest in its name, so it never changes.
        const lasting = path.startsWith(join(root, 'code') + sep);
        // The separator after `code` matters: `code/main.js` is kept for a year, while a sibling
        // such as `codes.js` is asked for anew.
        reply.header('cache-control', lasting ? 'public, max-age=31536000, immutable' : 'no-cache');
      },
    });
  }
}

/** Starts the stand-in for all servers, and the page when there is one, on one port. */
export async function startServices(options: ServicesOptions = {}): Promise<RunningServices> {
  // A state option left out counts as memory too, since both hand over undefined.
  const state = new State(options.state === 'memory' ? undefined : options.state);
  moveGameData(state);
  const rehearsal = new Rehearsal();
  const timers = new Timers(state);
  const server = fastify({ bodyLimit: MOST_BODY_BYTES, forceCloseConnections: true });
  addGuards(server);
  // Awaited before the services' routes are added, because the plugin sets itself up on routes as
  // they are registered.
  await server.register(compress, { threshold: 1024 });
  // The library may lie below a folder whose name begins with a dot.
  await server.register(files, { serve: false, index: false, maxAge: '1h', dotfiles: 'allow' });
  // A field given twice keeps its last value: `a=1&a=2` becomes { a: '2' }.
  server.addContentTypeParser('application/x-www-form-urlencoded', { parseAs: 'string' }, (_, body, done) =>
    done(null, Object.fromEntries(new URLSearchParams(body as string))),
  );
  addMultipart(server);
  server.setErrorHandler((error, request, reply) => {
    if (error instanceof Refusal) return reply.code(error.status).send(error.body);
    // An error without a status counts as 500. Messages below 500 go to the client; from 500 on
    // they stay in the console.
    const { statusCode = 500, message } = error as { statusCode?: number; message: string };
    if (statusCode < 500) return reply.code(statusCode).send({ error: message });
    console.error(`[SERVICES] ${request.method} ${request.url.split('?')[0]}`, error);
    return reply.code(statusCode).send({ error: 'The server failed.' });
  });

  const sockets = new Sockets(server.server, { rehearsal, state, timers });
  const rooms = new Rooms(state);
  const chat = new Chat(state, rooms);
  const tools = { rehearsal, state, timers, sockets, rooms, chat };
  const all = options.services ?? allServices(tools);
  const community = options.community ? startCommunity(tools, all) : undefined;
  const prefixes = all.map(own => own.prefix);
  server.addHook('onResponse', async (request, reply) => {
    const path = request.url.split('?')[0] ?? '';
    // The slash keeps a prefix `/game` from matching `/gamepad/x`.
    if (!prefixes.some(prefix => path.startsWith(`${prefix}/`))) return;
    const { method, query, body } = request;
    rehearsal.log({ method, path, query, body, status: reply.statusCode });
    if (options.verbose || [400, 404].includes(reply.statusCode)) {
      console.log(`[SERVICES] ${method} ${path} ${reply.statusCode}`);
    }
  });
  for (const own of all) addService(server, own, { ...tools, community });
  addRehearsal(server, rehearsal);
  addMailbox(server, rehearsal);
  await addPage(server, options);

  // Port 0 lets the system pick a free one, so the real number is read back afterwards.
  await server.listen({ port: options.port ?? 0, host: 'localhost' });
  const { port } = server.server.address() as AddressInfo;
  return {
    address: `http://localhost:${port}`,
    rehearsal,
    state,
    rooms,
    chat,
    community,
    async stop() {
      // The order counts: timers stop starting work, sockets are broken because closing would wait
      // for them, and the state closes last, since requests may use it until the server has
      // closed.
      timers.stop();
      sockets.stop();
      await server.close();
      state.close();
    },
  };
}
