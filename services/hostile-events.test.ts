/*
 * Sends malformed payloads to the live, video and chat sockets of one in-memory server. A test
 * fails when console.error is called, or when a message gets no answer before the timeout. Valid
 * payloads serve as patterns: each is spoiled field by field, at every depth, and sent while a
 * real room or chat message exists for it to act on. Further tests check what a guest may do to a
 * host, how fast one player may write, and which handshakes are refused.
 */
import { io, type Socket } from 'socket.io-client';
import { afterAll, beforeEach, expect, onTestFinished, test, vi } from 'vitest';
import type { GroupChatApi } from '../contracts/group-chat';
import type { HostedChatApi } from '../contracts/hosted-chat';
import type { RoomCommands } from '../contracts/live/room-events';
import { CHAT_SOCKET_PATH } from './chat/chat-servers';
import { regulars } from './community/people';
import { LIVE_SOCKET_PATH } from './live/live';
import { BEGINNING, FIRST_EPISODE, LivePlayer } from './live/testing/live-player';
import { VIDEO_SOCKET_PATH } from './live/video-signalling';
import { startServices } from './plumbing/start';

/**
 * All tests share this server, so they make their own rooms and use different players where counts
 * could mix.
 */
const services = await startServices({ state: 'memory', community: true });
afterAll(() => services.stop());
vi.setConfig({ testTimeout: 60_000 });

// The servers log whatever they did not refuse on purpose.
const failures = vi.spyOn(console, 'error');
// The spy lives as long as the file, so without clearing, one failure would fail the later tests
// too.
beforeEach(() => void failures.mockClear());

/**
 * Valid JSON, 500 arrays deep, for code that walks a value by recursion.
 */
const nested = JSON.parse(`${'['.repeat(500)}${']'.repeat(500)}`);
const ODD = [
  null,
  -1,
  1e300,
  '',
  'constructor',
  'x'.repeat(5000),
  [null],
  { toString: 1 },
  Buffer.of(1),
  nested,
];

/** Odd values in place of the whole payload, and of each of its fields in turn. */
const spoil = (payload: unknown): unknown[] => [
  ...ODD,
  ...Object.entries(typeof payload === 'object' && payload ? payload : {}).flatMap(([name, value]) =>
    [undefined, ...spoil(value)].map(odd => ({ ...(payload as object), [name]: odd })),
  ),
];

/**
 * The payloads go out together, and each must be acknowledged. A payload with one plain field,
 * such as { cid }, gives 21 messages: ten odd wholes, then the field as undefined and as the ten
 * odd values.
 */
const bombard = (socket: Socket, name: string, payload: object) =>
  Promise.all(spoil(payload).map(odd => socket.emitWithAck(name, odd)));

/**
 * Each call opens a connection of its own, where socket.io would otherwise share one per address.
 * Without reconnection, a refusal is final and a closed socket stays closed. Call it only inside a
 * running test, as it registers its own cleanup.
 */
function connect(path: string, auth: unknown) {
  const socket = io(services.address, {
    path,
    auth: answer => answer(auth as object),
    transports: ['websocket'],
    forceNew: true,
    reconnection: false,
  });
  onTestFinished(() => void socket.disconnect());
  return socket;
}

/**
 * The order matters: the host's join yields the room id that the guest needs, and the timing is
 * set before the story starts. The room is the servers' own object, as they run in this process,
 * so a change to it takes effect at once.
 */
async function runningRoom(isTimed = false) {
  const [host, guest] = [
    await LivePlayer.connect(services.address),
    await LivePlayer.connect(services.address),
  ];
  onTestFinished(() => void [host, guest].map(({ socket }) => socket.disconnect()));
  const room = services.rooms.get((await host.join())!)!;
  await guest.join(room.id);
  room.timed = isTimed;
  await host.ask('startMultiplayer', BEGINNING);
  return { host, guest, room };
}

const decision = { choice: 'intro', decision: 1 };
const standing = { storyId: FIRST_EPISODE, hasCameraPermission: 1 };
/**
 * The type demands an entry for each command, so a new one does not compile until it has a payload
 * here.
 */
const commands = (targetPlayerId: string): Record<keyof RoomCommands, object> => ({
  join: { ...standing, newRoom: false },
  confirmJoin: {},
  rejoin: standing,
  resync: standing,
  leave: {},
  changeRole: { otherPlayerId: targetPlayerId, role: 1 },
  vote_v2: { ...decision, answer: 0 },
  startMultiplayer: BEGINNING,
  startVoteTimer_v2: decision,
  addDecisionPoint: { branch: 'intro' },
  setNextEpisode: { nextStoryInfo: { storyIdInt: FIRST_EPISODE, updating: true } },
  hostMutePlayer: { targetPlayerId, mute: true },
  hostSetMuteAll: { muted: true },
  hostKickPlayer: { targetPlayerId },
  multiplayerShutDown: {},
  makePlayerHost: { targetPlayerId, repair: false },
  makeSelfHost: {},
  rejectHostTransfer: {},
  setLargeVideo: { largeVideo: true },
  requestVideoPermission: { targetPlayerId },
  setVideoPermissionStatus: { hasCameraPermission: 1 },
  enterLeaderboard: {},
  heartbeat: {},
  heartbeatStop: {},
});

test.each([false, true])('no command of a room fails on an odd payload (timed: %s)', async isTimed => {
  // Only the names are needed here, so the target is left blank until a guest exists.
  for (const name of Object.keys(commands('')) as (keyof RoomCommands)[]) {
    // Each command gets a fresh room, since one before it may have removed the guest or closed the
    // room.
    const { host, guest, room } = await runningRoom(isTimed);
    // A story starts again only from its leaderboard.
    room.leaderboardActive = name === 'startMultiplayer';
    // The payload is valid apart from the one value that is spoiled, so the odd value gets past
    // checks of the other fields.
    const payload = { ...commands(guest.id)[name], multiplayerId: room.id };
    for (const { socket } of [host, guest]) await bombard(socket, `v5/${name}`, payload);
    // The name is the message of the assertion, and so tells which command failed.
    expect(failures.mock.calls, name).toEqual([]);
  }
});

test.each([
  [
    'moves no other phone',
    '/broadcastToRoomFromClient',
    { event: 'voteTimerInProgress', data: { currentPath: BEGINNING, voteTimer: 1 } },
    200,
  ],
  ['invites no stranger', '/inviteToGroup', {}, 403],
] as const)('a guest %s', async (_, path, fields, status) => {
  const { host, guest, room } = await runningRoom();
  // The guest claims the host's id here. A case without data gives false, which is sent as its
  // data.
  const data = 'data' in fields && { ...fields.data, playerId: host.id };
  const inRoom = { room: room.id, multiplayerId: room.id, friendPlayerId: host.id };
  expect((await guest.post(path, { ...inRoom, ...fields, data })).status).toBe(status);
  // The broadcast is answered with 200, so only the host's silence shows that it had no effect.
  expect(await host.heard('voteTimerInProgress')).toEqual([]);
});

test('no video signal fails on an odd payload', async () => {
  const { host, guest, room } = await runningRoom();
  const [sender, receiver] = [
    connect(VIDEO_SOCKET_PATH, host.identity),
    connect(VIDEO_SOCKET_PATH, guest.identity),
  ];
  const presence = { channel: room.channel, isSending: true, videoMuted: false };
  await bombard(sender, 'present', presence);
  // Both sockets announce themselves with a valid presence after the odd ones, so that the signals
  // below have a peer to go to. Waiting for the answers also ensures that receiver.id is set.
  for (const socket of [sender, receiver]) await socket.emitWithAck('present', presence);
  const signal = {
    peer: receiver.id,
    fromSender: true,
    description: { type: 'offer', sdp: 'v=0' },
    candidate: { candidate: 'c', sdpMid: '0', sdpMLineIndex: 0 },
  };
  await bombard(sender, 'signal', signal);
  // The unspoiled signal must pass without an error in its answer, which shows that the pattern
  // itself is valid.
  expect(await sender.emitWithAck('signal', signal)).toBeFalsy();
  expect(failures.mock.calls).toEqual([]);
});

test('no operation of the chat fails on an odd payload', async () => {
  const { community } = services;
  const { token } = community!.as(regulars.amara).server<GroupChatApi>('/group-chat')('/api/getToken');
  const socket = connect(CHAT_SOCKET_PATH, { token });
  const [cid, id] = ['public:pictures', 'mine'];
  const filters = { $or: [{ id: { $in: ['general'], $ne: 'x' } }], members: { $in: ['x'] } };
  const words = { text: 'Hi @Kofi', mentioned_users: [regulars.kofi.accountId] };
  // As with the room commands, the type demands a payload for each operation.
  const operations: Record<keyof HostedChatApi, object> = {
    queryChannels: { filters, options: { watch: true, limit: 1, offset: 0 } },
    watch: { cid },
    stopWatching: { cid },
    markRead: { cid },
    queryMessages: {
      cid,
      limit: 5,
      offset: 0,
      parent_id: id,
      id_lt: id,
      id_gt: id,
      id_gte: id,
      id_around: id,
    },
    search: { id, channels: filters },
    queryMembers: { cid, name: 'a' },
    queryUsers: { role: 'user' },
    sendMessage: {
      cid,
      message: { id: 'next', ...words, parent_id: id, quoted_message_id: id, attachments: [] },
    },
    updateMessage: { id, ...words },
    setPinned: { id, pinned: true },
    setReaction: { id, type: 'love', isOn: true },
    flagMessage: { id },
    setMuted: { cid, userId: regulars.kofi.accountId, isMuted: true },
    sendImage: { cid, picture: 'data:image/png;base64,AAAA' },
    setTyping: { cid, isTyping: true },
    deleteMessage: { id },
  };
  // This message must exist first, because the payloads above refer to its id as parent, quote or
  // target.
  expect(await socket.emitWithAck('sendMessage', { cid, message: { id, text: 'Hi' } })).toHaveProperty(
    'message.id',
    id,
  );
  // "constructor" is no operation, but a plain object inherits a property of that name, so a
  // careless lookup would find a function.
  for (const [name, payload] of Object.entries({ ...operations, constructor: {} })) {
    await bombard(socket, name, payload);
    expect(failures.mock.calls, name).toEqual([]);
  }
});

test('the chat takes twenty messages at once from one player, and says when the next may follow', async () => {
  // The flood uses another player than the odd payloads do, so that neither uses up the other's
  // allowance.
  const { token } = services.community!.as(regulars.priya).server<GroupChatApi>('/group-chat')(
    '/api/getToken',
  );
  const socket = connect(CHAT_SOCKET_PATH, { token });
  // The first answer is made up, so that the loop starts. It then runs until an answer has no
  // message, or until 41 have been sent.
  let [count, answer] = [0, { message: {}, error: {} }];
  // The time for which they count may end in between.
  while (answer.message && count <= 40) {
    const message = { id: `flood-${count++}`, text: 'Hi' };
    answer = await socket.emitWithAck('sendMessage', { cid: 'public:pictures', message });
  }
  // The refused message is counted too: twenty accepted and one refused give 21.
  expect(count).toBeGreaterThan(20);
  expect(answer.error).toEqual({ status: 429, message: expect.stringMatching(/in \d+ seconds/) });
});

test.each([LIVE_SOCKET_PATH, VIDEO_SOCKET_PATH, CHAT_SOCKET_PATH])(
  '%s turns odd handshakes away',
  async path => {
    // The same odd value stands in all three fields, so it meets the check whichever of them the
    // server reads.
    const attempts = ODD.map(odd => connect(path, { playerId: odd, serverId: odd, token: odd }));
    // The listeners are attached before control returns to the event loop, so no refusal can come
    // too early to be heard.
    const refusals = await Promise.all(
      attempts.map(socket => new Promise(resolve => socket.on('connect_error', resolve))),
    );
    // The 4 begins a status from 400 to 499, so a handshake that failed with a 500 would not pass.
    for (const refusal of refusals) expect(String(refusal)).toMatch(/Refused with 4/);
  },
);
