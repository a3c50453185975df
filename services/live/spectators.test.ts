/*
 * Checks what somebody who only watches a room is told, what they are refused, and how they fare
 * when members leave or episodes change. The tests share one in-memory server, but each gets a
 * room of its own from watchedRoom, along with the server's Room object. Players act through their
 * connections or over HTTP, and the results are read from the events that each LivePlayer has
 * recorded.
 */
import { afterAll, beforeAll, expect, it } from 'vitest';
import type { ChannelState } from '../../contracts/video-signalling';
import { type RunningServices, startServices } from '../plumbing/start';
import { BEGINNING, FIRST_EPISODE, LivePlayer } from './testing/live-player';

let services: RunningServices;
beforeAll(async () => {
  services = await startServices({ port: 0, state: 'memory' });
});
afterAll(() => services.stop());

const WATCH = { isSpectatorOnly: true, hasCameraPermission: false } as const;
const connect = () => LivePlayer.connect(services.address);

/**
 * The story starts before the spectator joins, so they have to be brought up to date instead of
 * hearing the start with the room. The host's join gives no number and thereby opens a new room.
 */
async function watchedRoom() {
  const [host, spectator] = await Promise.all([connect(), connect()]);
  const id = (await host.join())!;
  await host.ask('startMultiplayer', BEGINNING);
  await spectator.join(id, WATCH);
  return { host, spectator, id, room: services.rooms.get(id)! };
}

it('tells a spectator where the room stands, and the room nothing until they join', async () => {
  const { host, spectator, id, room } = await watchedRoom();
  const advance = { branch: 'intro', branchId: 0, index: 1 };
  await host.post('/broadcastToRoomFromClient', { room: id, event: 'advance', data: advance });
  expect(await spectator.heard('advance')).toEqual([advance]);
  const names = spectator.events.map(([name]) => name);
  expect(names).toEqual(['connectedToRoom', 'participants', 'multiplayerStarted', 'advance']);
  // This one event is the host's own arrival; a second would mean that watching is announced like
  // joining.
  expect(await host.heard('someoneConnectedToRoom')).toHaveLength(1);
  expect(room.members.size).toBe(1);

  // Rooms.seat calls unwatch before it gives the same connection a place, so the player moves from
  // spectators to members and is not kept in both.
  await spectator.join(id);
  expect((await host.heard('someoneConnectedToRoom')).at(-1)?.totalAppCount).toBe(2);
  expect(room.spectators.size).toBe(0);
});

it('refuses what only members may do', async () => {
  const { host, spectator, id: multiplayerId } = await watchedRoom();
  const relay = { room: multiplayerId, event: 'emoji_v2', data: { key: 'fire' } };
  const cheer = { multiplayerId, cheeredPlayerId: host.id, cheerId: 1 };
  expect({
    vote: await spectator.ask('vote_v2', { multiplayerId, choice: 'intro', decision: 1, answer: 0 }),
    takeOver: await spectator.ask('makeSelfHost', { multiplayerId, transferType: 'auto' }),
    shutDown: await spectator.ask('multiplayerShutDown', { multiplayerId }),
    relay: (await spectator.post('/broadcastToRoomFromClient', relay)).status,
    cheer: (await spectator.post('/multiplayerCheer', cheer)).status,
  }).toEqual({ vote: 403, takeOver: 403, shutDown: 403, relay: 403, cheer: 403 });
});

it('keeps no room alive, and keeps out whom the host has removed', async () => {
  const { host, spectator, id: multiplayerId } = await watchedRoom();
  const removed = await connect();
  await removed.join(multiplayerId);
  await host.ask('hostKickPlayer', { multiplayerId, targetPlayerId: removed.id });
  // LivePlayer.join gives undefined for any status but 200, so this is the refusal.
  expect(await removed.join(multiplayerId, WATCH)).toBeUndefined();
  // The host is the last member. Rooms.remove then ends the room at once, spectator or not, and
  // returns before it emits 'leave'.
  await host.ask('leave', { multiplayerId });
  expect(services.rooms.get(multiplayerId)).toBeUndefined();
  expect(await spectator.heard('requestHostTransfer')).toEqual([]);
});

it.each([
  ['spectator', WATCH],
  ['latecomer', {}],
])('tells a %s who expects another episode which one runs, then which one is next', async (_, rights) => {
  const { host, id } = await watchedRoom();
  // Set before the late phone arrives, so that the phone names an episode that is already chosen
  // but not running yet.
  await host.ask('setNextEpisode', { nextStoryInfo: { storyIdInt: FIRST_EPISODE + 1 } as never });
  const late = await connect();
  await late.join(id, { ...rights, storyId: FIRST_EPISODE + 1 });
  const [running, next] = await late.heard('setNextEpisode');
  expect([running?.storyIdInt, next?.storyIdInt]).toEqual([FIRST_EPISODE, FIRST_EPISODE + 1]);
  const names = late.events.map(([name]) => name).filter(name => /setNext|Started/.test(name));
  expect(names).toEqual(['setNextEpisode', 'multiplayerStarted', 'setNextEpisode']);
});

it("sends a spectator the host's video until they leave, and takes none from them", async () => {
  const { host, spectator, id } = await watchedRoom();
  const [hosts, spectators] = [host.openVideo(), spectator.openVideo()];
  let state: ChannelState | undefined;
  hosts.on('channel', told => (state = told));
  const presence = { channel: `room${id}`, isSending: true, videoMuted: false };
  // The server emits 'channel' before it acknowledges, so the state is current by then. When
  // nothing has changed no event comes, and the last state still holds.
  const hostsChannel = () => hosts.emitWithAck('present', presence).then(() => state);
  // The spectator claims to send as well, but senders are taken from room.broadcasters, so the
  // host stays the only one.
  await spectators.emitWithAck('present', presence);
  expect(await hostsChannel()).toMatchObject({
    broadcasters: [{ playerId: host.id }],
    receivers: [spectators.id],
  });
  await spectator.ask('leave', { multiplayerId: id });
  expect((await hostsChannel())?.receivers).toEqual([]);
});
