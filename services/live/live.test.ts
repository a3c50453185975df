/*
 * Runs the live rooms of a whole server over real connections and checks who may do what, who
 * keeps a place, and how the host's role passes on. One server with its state in memory serves all
 * tests, so they open rooms and players of their own. They send commands and look at the status
 * that comes back, at the events that a player has heard, or straight at the server's room object.
 */
import { afterAll, beforeAll, describe, expect, it, vi } from 'vitest';
import type { RoomCommands } from '../../contracts/live/room-events';
import { accountOf, accountsOf, knownDevice } from '../accounts';
import { signOutDevices } from '../game-server/players';
import { followsOf } from '../game-server/preferences';
import { linkDevice } from '../link-device';
import { type RunningServices, startServices } from '../plumbing/start';
import { sampleEpisodes } from '../sample-library';
import { wirePlayer } from '../testing/wire-player';
import { LiveClient } from './live-client';
import { holdTimers } from './testing/held-timers';
import { BEGINNING, FIRST_EPISODE, LivePlayer } from './testing/live-player';

let services: RunningServices;
beforeAll(async () => {
  services = await startServices({ state: 'memory' });
});
afterAll(() => services.stop());

/**
 * Without an argument this makes a new player; with one, a further connection under the same
 * identity, as another window or a returning phone.
 */
const connect = (known?: LivePlayer) => LivePlayer.connect(services.address, known?.identity);
const accountOfPlayer = ({ identity }: LivePlayer) =>
  accountOf(services.state, knownDevice(services.state, identity.serverId)!);

/** A waiting room with a host and two guests. */
async function openRoom() {
  const [host, guest, other] = await Promise.all([connect(), connect(), connect()]);
  // A join without an id opens a room of one's own. The guests join one after the other, so the
  // order of members is host, guest, other, on which some tests rely.
  const id = (await host.join())!;
  await guest.join(id);
  await other.join(id);
  return { host, guest, other, id, room: services.rooms.get(id)! };
}

/**
 * Bends a room from outside through a development path, for instance to cap its size or to cut a
 * player's connection.
 */
const rehearse = (wish: object) =>
  fetch(`${services.address}/dev/rooms`, {
    method: 'POST',
    headers: { 'content-type': 'application/json' },
    body: JSON.stringify(wish),
  });

it('names the shares of all authors of a spin-off', async () => {
  const { storyId } = sampleEpisodes().find(({ entry }) => entry.title === 'The Strawberry')!;
  const host = await connect();
  await host.join(0, { storyId: Number(storyId) });
  expect(await host.heard('connectedToRoom')).toMatchObject([{ streamShare: 0.3, spinOffShare: 0.15 }]);
});

describe('rights', () => {
  it('turns away a handshake with the id of another player', async () => {
    const [victim, thief] = await Promise.all([connect(), connect()]);
    const { socket } = new LiveClient(services.address, { ...thief.identity, playerId: victim.id });
    // An accepted handshake wouldn't settle this promise, and the test would fail by its time
    // limit.
    expect(await new Promise(resolve => socket.on('connect_error', resolve))).toBeInstanceOf(Error);
  });

  it.each<[keyof RoomCommands, object]>([
    ['startMultiplayer', BEGINNING],
    ['changeRole', { role: 1 }],
    ['hostMutePlayer', { mute: true }],
    ['hostSetMuteAll', { muted: true }],
    ['hostKickPlayer', {}],
    ['makePlayerHost', {}],
    ['setLargeVideo', { largeVideo: true }],
    ['requestVideoPermission', {}],
    ['enterLeaderboard', {}],
    ['multiplayerShutDown', {}],
  ])('takes "%s" from the host alone, whoever the payload names', async (command, fields) => {
    const { host, guest, other, id } = await openRoom();
    const stranger = await connect();
    // The stranger hosts another room, so being a host somewhere must not be enough for a command
    // that names this one.
    await stranger.join();
    // The payload carries the host's identity, so a server that took the sender from it would let
    // the guest through.
    const payload = {
      ...host.identity,
      multiplayerId: id,
      targetPlayerId: other.id,
      otherPlayerId: other.id,
      ...fields,
    };
    const statuses = [];
    // The host comes last, because an accepted command may change or end the room.
    for (const sender of [guest, stranger, host]) statuses.push(await sender.ask(command, payload));
    expect(statuses).toEqual([403, 403, 200]);
  });

  it('takes whom an administrator bans off the air, in every window', async () => {
    const { host, id, room } = await openRoom();
    const window = await connect(host);
    await window.join(id, { isSpectatorOnly: true });
    const { ask, accountId } = await wirePlayer(services, 'administrator');
    services.state.transaction(() =>
      Object.assign(accountsOf(services.state).get(accountId)!, { adminKey: 'key' }),
    );
    const setBan = (value: boolean) =>
      ask('/game/v2/toggleGlobalStreamsBan', { profilePlayerId: host.id, value, adminKey: 'key' });
    // Lifting a ban that isn't there must change nothing, so the loss of host and window below is
    // the ban's own doing.
    await setBan(false);
    expect([room.hostId, room.spectators.size]).toEqual([host.id, 1]);
    await setBan(true);
    await vi.waitUntil(() => room.hostId === '' && room.spectators.size === 0);
  });

  it('lets an administrator shut a room down', async () => {
    const { host, id } = await openRoom();
    const administrator = await connect();
    services.state.transaction(() => Object.assign(accountOfPlayer(administrator), { adminKey: 'key' }));
    // An ordinary member here, not the host: the right comes from the account, which is marked
    // before the join.
    await administrator.join(id);
    await administrator.ask('multiplayerShutDown', { multiplayerId: id });
    expect(await host.heard('shutDown')).toHaveLength(1);
    expect((await host.post('/getMultiplayerState', { multiplayerId: id })).body).toEqual({ active: 0 });
  });

  it('relays the listed events of members, and those that lead the story from the host alone', async () => {
    const { host, guest, other, id, room } = await openRoom();
    await host.ask('startMultiplayer', BEGINNING);
    const advance = { branch: 'intro', branchId: 1, index: 3, variables: { trust: 2 } };
    // Sender, event, data and expected status. Among the refusals are a stranger to the room, an
    // event that clients may not relay at all (400 even for the host), a branch of the wrong type,
    // and variables of 70,000 characters, which are too large.
    const cases: [LivePlayer, string, unknown, number][] = [
      [guest, 'advance', advance, 403],
      [guest, 'showChoiceMemoryAlertModal', {}, 403],
      [await connect(), 'emoji_v2', { key: 'fire' }, 403],
      [host, 'kicked', { player: other.id }, 400],
      [host, 'advance', { branch: 7 }, 400],
      [host, 'advance', { ...advance, variables: { long: 'x'.repeat(70_000) } }, 413],
      [host, 'advance', advance, 200],
      [guest, 'update_audience_list', { playerId: other.id, isFollowing: true }, 200],
    ];
    for (const [sender, event, data, status] of cases)
      expect((await sender.post('/broadcastToRoomFromClient', { room: id, event, data })).status, event).toBe(
        status,
      );
    // Four "advance" events were tried, and only the accepted one arrived.
    expect(await host.heard('advance')).toEqual([advance]);
    // The guest named another player, yet the event arrives with the guest's own id.
    expect(await other.heard('update_audience_list')).toEqual([{ playerId: guest.id, isFollowing: true }]);

    const latecomer = await connect();
    await latecomer.join(id);
    const revision = room.story.episode.entry.version;
    expect(await latecomer.heard('multiplayerStarted')).toMatchObject([{ lastAdvance: advance, revision }]);
    // The server finds a device by this id, so the other players must not see it in any event.
    expect(JSON.stringify([other.events, latecomer.events])).not.toContain(host.identity.serverId);
  });

  it('refuses malformed input and goes on', async () => {
    const { host } = await openRoom();
    // Sent without waiting for an answer; the valid command below shows that the connection and
    // the server survived them.
    for (const payload of [undefined, null, 7, [], { muted: 'yes' }])
      host.socket.emit('v5/hostSetMuteAll', payload);
    host.socket.emit('v5/unknown', {});
    await host.ask('hostSetMuteAll', { muted: true });
    expect(await host.heard('setMuteAll')).toEqual([{ muted: false }, { muted: true }]);
  });

  it('gives a broadcaster’s place only with the permission, and while one is free', async () => {
    const { host, guest, other, room } = await openRoom();
    // The host takes one of the two places, which leaves exactly one to give.
    room.maxBroadcasters = 2;
    // Upper case, because ids in a payload are lowered before they are compared.
    const promote = ({ id }: LivePlayer) =>
      host.ask('changeRole', { otherPlayerId: id.toUpperCase(), role: 1 });
    await guest.ask('setVideoPermissionStatus', { hasCameraPermission: 0 });
    expect(await promote(guest)).toBe(403);
    await guest.ask('setVideoPermissionStatus', { hasCameraPermission: 1 });
    // The guest fills the last place, so the other is refused.
    expect([await promote(guest), await promote(other)]).toEqual([200, 403]);
    expect(await other.heard('changeBroadcastersSet')).toEqual([{ broadcasters: [host.id, guest.id] }]);
    await host.ask('hostSetMuteAll', { muted: true });
    // Muting all spares the host, but not a guest who broadcasts.
    expect([host, guest].map(({ id }) => room.mayBeHeard(id))).toEqual([true, false]);
  });

  it('lets a moderator in the room remove a guest, but not the host', async () => {
    const { host, guest, other, id } = await openRoom();
    services.rooms.get(id)!.members.get(other.id)!.isChatModerator = true;
    const kick = ({ id: targetPlayerId }: LivePlayer) => other.ask('hostKickPlayer', { targetPlayerId });
    expect([await kick(host), await kick(guest)]).toEqual([403, 200]);
    expect(await guest.heard('kicked')).toEqual([{ player: guest.id }]);
  });

  it('removes a guest with all their phones and windows', async () => {
    const { host, guest, other, id, room } = await openRoom();
    const { state } = services;
    // A phone that a new password has signed out goes by its former player's id.
    state.transaction(() => signOutDevices(state, accountOfPlayer(guest)));
    await guest.join(id);
    // Puts the other player's phone on the guest's account, so that one account has two members in
    // the room, and later a watching window too.
    state.transaction(() =>
      linkDevice(state, knownDevice(state, other.identity.serverId)!, accountOfPlayer(guest)),
    );
    await other.join(id);
    const window = await connect(other);
    await window.join(id, { isSpectatorOnly: true });
    // Windows that only watch are counted apart from the members: the host and two phones make 3.
    expect([room.members.size, room.spectators.size]).toEqual([3, 1]);
    await host.ask('hostKickPlayer', { targetPlayerId: guest.id });
    expect([[...room.members.keys()], room.spectators.size]).toEqual([[host.id], 0]);
  });

  it('keeps a removed guest out of all rooms of that host', async () => {
    const { host, guest, id } = await openRoom();
    await host.ask('hostKickPlayer', { targetPlayerId: guest.id });
    expect(await guest.heard('kicked')).toEqual([{ player: guest.id }]);
    // A resync by somebody removed is answered as if the room had ended.
    await guest.ask('resync', { multiplayerId: id });
    expect(await guest.heard('resyncedToRoom')).toMatchObject([
      { statusData: { errorCode: 'session_ended' } },
    ]);
    // A second room of the same host, to show that the removal reaches beyond the room where it
    // was made.
    const next = await host.join();
    expect([await guest.join(id), await guest.join(next)]).toEqual([undefined, undefined]);
    expect(JSON.stringify(await guest.heard('socket_error'))).not.toContain('does not exist');
    const { body } = await guest.post('/getStoryMultiplayerLobbies', { episodeId: FIRST_EPISODE });
    expect(body.lobbies.map(lobby => lobby.sessionId)).not.toContain(next);
  });
});

describe('places', () => {
  it('opens another room when one is full, and ends a room that is empty', async () => {
    const { id } = await openRoom();
    // The three members fill the room once its limit is 3, so the next one to come gets a room of
    // their own.
    await rehearse({ room: id, max: 3 });
    const late = await connect();
    const own = (await late.join(id))!;
    expect(await late.heard('connectedToRoom')).toMatchObject([{ overflow: true, host: true }]);
    await late.ask('leave', { multiplayerId: own });
    expect(await late.heard('disconnectedFromRoom')).toEqual([{ multiplayerId: own }]);
    expect((await late.post('/getMultiplayerStatusV2', { multiplayerId: own })).body.errorCode).toBeDefined();
  });

  it('describes who is there, who follows the host and who has left', async () => {
    const { host, guest, other, id } = await openRoom();
    const creatorId = accountOfPlayer(host).authorId;
    followsOf(services.state).set(`${guest.id} ${creatorId}`, { playerId: guest.id, creatorId, time: 0 });
    await other.ask('leave', { multiplayerId: id });
    expect((await guest.post('/getRoomParticipantsV2Web', { multiplayerId: id })).body).toMatchObject({
      participants: [
        { playerId: host.id, host: true, audienceType: 'broadcaster' },
        { playerId: guest.id, host: false, audienceType: 'follower' },
      ],
      oldParticipants: [{ playerId: other.id, audienceType: 'guest' }],
    });
  });

  it('keeps the place and role of a broken connection for 30 seconds', async () => {
    // Held timers let the 30 seconds pass at once.
    const timers = holdTimers();
    const { host, guest, other, id, room } = await openRoom();
    await Promise.all([rehearse({ drop: host.id }), rehearse({ drop: guest.id })]);
    // Both losses must have been noticed, one timer each, before time moves on.
    await vi.waitUntil(() => timers.pending.size === 2);
    const back = await connect(host);
    // Only the host returns before the time is up, and so keeps both the role and the first place
    // among the members.
    await back.ask('resync', { multiplayerId: id });
    await timers.elapse(30_000);
    expect([room.hostId, [...room.members.keys()]]).toEqual([host.id, [host.id, other.id]]);
    expect(await other.heard('someoneReconnectedToRoom')).toEqual([{ playerId: host.id }]);
    expect(await back.heard('leaving')).toMatchObject([{ playerId: guest.id }]);
  });
});

it('fills no screen with the video of a host without a line', async () => {
  const { host, guest, id, room } = await openRoom();
  const sizes = async () => (await guest.heard('setLargeVideo')).map(({ largeVideo }) => largeVideo);
  const drop = async () => {
    await rehearse({ drop: host.id });
    await vi.waitUntil(() => !room.host?.socket);
  };
  await host.ask('setLargeVideo', { largeVideo: true });
  await drop();
  expect(await sizes()).toEqual([1, 0]);
  const back = await connect(host);
  await back.ask('resync', { multiplayerId: id });
  // An app that comes back from the background joins again.
  await back.join(id);
  // The resync brings the large video back, and the join after it adds no further event.
  expect(await sizes()).toEqual([1, 0, 1]);
  // After a reload the camera is off.
  await drop();
  // This time a new connection joins without a resync, and the large video stays off.
  await (await connect(host)).join(id);
  expect((await sizes()).at(-1)).toBe(0);
  expect(room.largeVideo).toBe(false);
});

describe('the host’s role', () => {
  it('passes only to whom it was offered, and who hasn’t declined', async () => {
    const { host, guest, other } = await openRoom();
    await host.ask('makePlayerHost', { targetPlayerId: guest.id });
    await guest.ask('rejectHostTransfer');
    expect(await guest.ask('makeSelfHost')).toBe(403);
    // A new offer replaces the declined one, so the guest may accept after all.
    await host.ask('makePlayerHost', { targetPlayerId: guest.id });
    expect([await other.ask('makeSelfHost'), await guest.ask('makeSelfHost')]).toEqual([403, 200]);
    expect(await other.heard('newHost')).toMatchObject([{ playerId: guest.id, method: 'manual' }]);
    expect(await host.ask('hostSetMuteAll', { muted: true })).toBe(403);
  });

  it('is offered to one after another when the host has left, broadcasters first', async () => {
    const timers = holdTimers();
    const { host, guest, other, id } = await openRoom();
    const offers = () =>
      Promise.all([guest, other].map(async one => (await one.heard('requestHostTransfer')).length));
    // The other joined after the guest, but as a broadcaster is asked first.
    await host.ask('changeRole', { otherPlayerId: other.id, role: 1 });
    await host.ask('leave', { multiplayerId: id });
    expect(await offers()).toEqual([0, 1]);
    await timers.elapse(15_000);
    expect(await offers()).toEqual([1, 1]);
    // With the guest's refusal nobody is left to ask, which gives the first "newHost"; the late
    // answer of the other still counts and gives the second.
    await guest.ask('rejectHostTransfer');
    await other.ask('makeSelfHost');
    expect(await guest.heard('newHost')).toMatchObject([
      { playerId: '' },
      { playerId: other.id, method: 'auto' },
    ]);
  });

  it('is offered again to whoever comes back without an answer', async () => {
    const { host, guest, id } = await openRoom();
    await host.ask('leave', { multiplayerId: id });
    // The connection is new but the player is the same, so the open offer is sent once more, and
    // this socket hears exactly one.
    const back = await connect(guest);
    await back.ask('resync', { multiplayerId: id });
    expect(await back.heard('requestHostTransfer')).toHaveLength(1);
  });
});
