/*
 * Runs the services with the sample community and checks its live rooms from outside, through a
 * connected player. Held timers are moved on by hand, while waitUntil covers the socket traffic
 * that still takes real time. The services are shared, so each test ends by waiting until its room
 * has gone.
 */
import { afterAll, beforeAll, expect, it, vi } from 'vitest';
import { holdTimers } from '../../live/testing/held-timers';
import { LivePlayer } from '../../live/testing/live-player';
import { type RunningServices, startServices } from '../../plumbing/start';

let services: RunningServices;
beforeAll(async () => {
  services = await startServices({ state: 'memory', community: true });
});
afterAll(() => services.stop());

it('keeps two rooms while somebody looks, starts the waiting one for a real player, and then sleeps', async () => {
  const timers = holdTimers();
  const player = await LivePlayer.connect(services.address);
  const list = async () => (await player.post('/getMultiplayerLobbiesForStrip')).body.lobbies;
  const lobbies = await list();
  // False sorts before true: one room is waiting and one is running.
  expect(lobbies.map(lobby => lobby.started).sort()).toEqual([false, true]);

  const waiting = lobbies.find(lobby => !lobby.started)!.sessionId;
  await player.join(waiting);
  // The delay before a sample host starts a regular room.
  await timers.elapse(10_000);
  await vi.waitUntil(async () => (await player.heard('multiplayerStarted')).length);
  // The started lobby no longer counts as the waiting one, so a new one opens in its place.
  await vi.waitUntil(async () => (await list()).some(lobby => !lobby.started));

  player.socket.disconnect();
  await vi.waitUntil(() => !services.rooms.get(waiting));
  // The kept rooms close after this idle time, which takes their sockets and timers along.
  await timers.elapse(60_000);
  await vi.waitUntil(() => services.rooms.io.sockets.sockets.size === 0);
  expect([services.rooms.all, timers.pending.size]).toEqual([[], 0]);
});

it('keeps a lonely host company, and agrees to the camera and to the host’s role', async () => {
  const timers = holdTimers();
  const host = await LivePlayer.connect(services.address);
  const room = services.rooms.get((await host.join())!)!;
  // The host and two companions, who come after five seconds alone.
  await timers.elapse(5000);
  await vi.waitUntil(() => room.members.size === 3);
  // Guests alternate in allowing the camera, so one of the two hasn't yet.
  const shy = [...room.members.values()].find(member => member.cameraPermission === 0)!;

  await host.ask('requestVideoPermission', { targetPlayerId: shy.playerId });
  await timers.elapse(1500);
  await vi.waitUntil(() => shy.cameraPermission === 1);
  await host.ask('makePlayerHost', { targetPlayerId: shy.playerId });
  await timers.elapse(1500);
  await vi.waitUntil(() => room.hostId === shy.playerId);

  host.socket.disconnect();
  // This room isn't a kept one, so the companions leave without the idle minute.
  await vi.waitUntil(() => !services.rooms.get(room.id));
});
