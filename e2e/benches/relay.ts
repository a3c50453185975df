/*
 * Compares the time in which an advance reaches 200 players through the room's relay with a plain
 * Socket.IO broadcast to as many clients. Both sides send the same data and are timed by the same
 * function, which stops at the last arrival. The rounds of the two alternate, so that other load
 * on the machine falls on both. The room has to be joined and started before the first advance is
 * relayed.
 */
import { createServer } from 'node:http';
import type { AddressInfo } from 'node:net';
import { Server } from 'socket.io';
import { io, type Socket } from 'socket.io-client';
import { BEGINNING, LivePlayer } from '../../services/live/testing/live-player';
import { type Bench, median } from '../measures/bench';

const CLIENTS = 200;
const ROUNDS = 60;
const variables = Object.fromEntries(Array.from({ length: 20 }, (_, number) => [`memory_${number}`, number]));

/** Milliseconds from `send` until the last of the sockets has the advance. */
async function timeAdvance(sockets: Socket[], send: () => unknown) {
  // The listeners must be there before anything is sent: an advance that came earlier would be
  // missed, and its promise would never settle.
  const arrivals = sockets.map(socket => new Promise(resolve => socket.once('advance', resolve)));
  const start = performance.now();
  // Not awaited until the clock has stopped, so that the answer to the sender does not count. A
  // plain value, as the bare server's emit returns, passes through the later await unchanged.
  const sent = send();
  await Promise.all(arrivals);
  const time = performance.now() - start;
  await sent;
  return time;
}

/** A Socket.IO server that does nothing but broadcast, with as many clients. */
async function startBareServer() {
  const http = createServer();
  const server = new Server(http);
  // Port 0 lets the system choose a free one, which can be read only once the server listens.
  await new Promise<void>(resolve => http.listen(0, 'localhost', resolve));
  const address = `http://localhost:${(http.address() as AddressInfo).port}`;
  // Without forceNew the client library would share one connection between sockets to the same
  // address.
  const sockets = Array.from({ length: CLIENTS }, () =>
    io(address, { transports: ['websocket'], forceNew: true }),
  );
  await Promise.all(sockets.map(socket => new Promise<void>(resolve => socket.once('connect', resolve))));
  return { server, sockets };
}

export const bench: Bench = {
  async run(standIn) {
    const players = await Promise.all(
      Array.from({ length: CLIENTS }, () => LivePlayer.connect(standIn.address)),
    );
    const host = players[0]!;
    const room = await host.join();
    for (const guest of players.slice(1)) await guest.join(room);
    await host.ask('startMultiplayer', BEGINNING);
    // Without an argument this removes all catch-all listeners and returns the socket, so their
    // work on each event stays out of the timing.
    const sockets = players.map(({ socket }) => socket.offAny());
    const bare = await startBareServer();

    const relayed: number[] = [];
    const broadcast: number[] = [];
    for (let index = 0; index < ROUNDS; index++) {
      const data = { branch: 'intro', branchId: 1, index, variables };
      const relay = () => host.post('/broadcastToRoomFromClient', { room, event: 'advance', data });
      relayed.push(await timeAdvance(sockets, relay));
      broadcast.push(await timeAdvance(bare.sockets, () => bare.server.emit('advance', data)));
    }
    for (const socket of [...sockets, ...bare.sockets]) socket.disconnect();
    await bare.server.close();
    return [
      { name: `Room: an advance reaches ${CLIENTS} players, in ms`, value: median(relayed) },
      { name: 'Room: the same, in bare broadcasts', value: median(relayed) / median(broadcast), limit: 1.5 },
    ];
  },
};
