/*
 * Runs the scheduled events against started services held in memory, with connected players who
 * use both the game's HTTP paths and their live rooms. One set of services serves the whole run,
 * so events and rooms of one test stay in the state for the next, and each test connects players
 * of its own. Time isn't faked: a test moves the stored start of an event around the real clock
 * instead. The tests go from refused input and rights, through the room an event gets, to
 * notifications and the reward of a competition.
 */
import { afterAll, beforeAll, expect, it, onTestFinished } from 'vitest';
import { accountOfPlayer, playersOf, signOutDevices } from '../game-server/players';
import { BEGINNING, FIRST_EPISODE, LivePlayer } from '../live/testing/live-player';
import { type RunningServices, startServices } from '../plumbing/start';
import { ADMIN_KEY, competitionBook, eventFields, makeCreator } from '../testing/scheduling';
import { blockedTimesOf, eventsOf } from './events';

let services: RunningServices;
beforeAll(async () => {
  services = await startServices({ state: 'memory' });
  services.rooms.pace = 0.05;
  // The blocked hour lies 600 to 660 minutes ahead, so that the start at 630 falls in its middle,
  // while the other tests schedule at most 70 minutes ahead and stay clear of it.
  const from = Date.now() + 600 * 60_000;
  services.state.transaction(() =>
    blockedTimesOf(services.state).set('test', { from, to: from + 3_600_000 }),
  );
});
afterAll(() => services.stop());

const { storyId, content } = competitionBook().episodes[0]!;
const episode = { storyId: Number(storyId) };

/**
 * Connects a fresh player, who is disconnected when the running test ends, so it has to be called
 * inside a test. With a kind the player becomes a creator too, or an administrator.
 */
async function connect(kind?: 'creator' | 'admin') {
  const player = await LivePlayer.connect(services.address);
  onTestFinished(() => void player.socket.disconnect());
  if (kind) makeCreator(services, player.id, kind === 'admin');
  async function game(path: string, fields = {}) {
    const reply = await fetch(`${services.address}/game/v2${path}`, {
      method: 'POST',
      headers: { 'content-type': 'application/json' },
      body: JSON.stringify({ ...player.identity, ...fields }),
    });
    // A refusal comes back as its bare status number, which lets the tests compare it with 403. A
    // successful reply whose body isn't JSON counts as null.
    return reply.ok ? reply.json().catch(() => null) : reply.status;
  }
  return Object.assign(player, { game });
}

/**
 * The later fields win over the ordinary ones. The key can be replaced to try a wrong one, and the
 * 30 hearts are what the competition test expects to see paid.
 */
const asAdmin = (hostPlayerId: string, adminKey = ADMIN_KEY) => ({
  ...eventFields(5),
  ...{ hostPlayerId, adminKey, pinned: 1, hidden: 0, description: '' },
  rewardData: { title: '', amount: 30, type: 'hearts' },
});

// Each change is laid over fields that would be accepted, so only the named fault can cause the
// refusal. The title of 61 characters is meant to be just too long.
it.each([
  ['an empty title', { eventTitle: ' ' }],
  ['an overlong title', { eventTitle: 'x'.repeat(61) }],
  ['a past start', eventFields(-1)],
  ['a blocked start', eventFields(630)],
  ['no date', { startTime: 'soon' }],
  ['an unknown episode', { episodeId: 'none' }],
])('refuses to save %s', async (_, change) => {
  const host = await connect('creator');
  // Bad fields are answered with a successful status and a body that says no, unlike missing
  // rights, which give a 403.
  expect(await host.game('/addScheduledEvent', { ...eventFields(5), ...change })).toEqual({ success: false });
});

it('lets only the host or an administrator change an event', async () => {
  const [host, other, reader, admin] = await Promise.all([
    connect('creator'),
    connect('creator'),
    connect(),
    connect('admin'),
  ]);
  const { eventId } = await host.game('/addScheduledEvent', eventFields(60));
  // Neither half of an administrator's rights is enough: the other creator sends the right key
  // without the role, and the administrator sends a wrong key. The replies are gathered in a set,
  // so a single differing status would show up as a second member.
  const refused = await Promise.all([
    reader.game('/addScheduledEvent', eventFields(60)),
    other.game('/updateScheduledEvent', { eventId, ...eventFields(70) }),
    other.game('/deleteScheduledEvent', { eventId }),
    other.game('/updateScheduledEventAsAdmin', { eventId, ...asAdmin(other.id) }),
    admin.game('/addScheduledEventAsAdmin', asAdmin(host.id, 'wrong')),
    other.game('/validateHostByEmail', { adminKey: ADMIN_KEY, email: `${host.id}@example.com` }),
  ]);
  expect(new Set(refused)).toEqual(new Set([403]));
  expect(await other.game('/validateAdminKey', { adminKey: ADMIN_KEY, hostPlayerId: host.id })).toEqual({
    isAdmin: false,
  });
  // An administrator may use the ordinary path on somebody else's event, without sending a key.
  await admin.game('/deleteScheduledEvent', { eventId });
  expect(await host.game('/getScheduledEventV2', { eventId })).toBeNull();
});

it("follows an event's room and the clock", async () => {
  const [host, reader, guest] = await Promise.all([connect('creator'), connect(), connect()]);
  // The host misses the first one, which their rooms could belong to as well.
  const { eventId: missed } = await host.game('/addScheduledEvent', eventFields(5));
  const { eventId } = await host.game('/addScheduledEvent', eventFields(20));
  // Rewrites the stored start directly, which avoids waiting and also allows starts in the past
  // that the service would refuse to save.
  const moveTo = (minutes: number, id = eventId) =>
    services.state.transaction(() => {
      eventsOf(services.state).get(id)!.start = Date.now() + minutes * 60_000;
    });
  // At 40 minutes past its start this event is still within the hour in which a room can belong to
  // it, so it competes with the other event for the host's rooms.
  moveTo(-40, missed);
  const read = () => reader.game('/getScheduledEventV2', { eventId });
  const leave = (multiplayerId?: number) => host.ask('leave', { multiplayerId });
  // Attending twice must count once, as the expected number of attendees below shows.
  for (const _ of [1, 2]) await reader.game('/addScheduledEventAttendee', { eventId });

  // The event is still 20 minutes away, so the room opened now isn't taken for its room and the
  // status stays 0.
  const early = await host.join(0, episode);
  expect(await read()).toMatchObject({ status: 0, attendees: 1, storyType: 'competitive' });
  await leave(early);
  // One minute beyond the hour after the start, an event without a room is over.
  moveTo(-61);
  expect((await read()).status).toBe(2);
  moveTo(10);
  const multiplayerId = await host.join(0, episode);
  expect(await read()).toMatchObject({ status: 1, multiplayerId });
  expect(await host.join(0, episode)).toBe(multiplayerId);
  await leave(multiplayerId);
  // The story was never begun in this room, so leaving it puts the event back to waiting instead
  // of ending it.
  expect(await read()).toMatchObject({ status: 0, multiplayerId: 0 });
  const played = await host.join(0, episode);
  // The reader keeps the room alive after the host has left, which the return to it further down
  // depends on.
  await reader.join(played);
  await host.ask('startMultiplayer', BEGINNING);
  // Moves the room on to an episode of another book, so that its present story no longer matches
  // the one the host asks for.
  await host.ask('setNextEpisode', { nextStoryInfo: { storyIdInt: FIRST_EPISODE } as never });
  await host.ask('startMultiplayer', BEGINNING);
  await leave(played);
  // The room plays another book by now.
  for (const wish of [episode, {}]) expect(await host.join(0, wish)).toBe(played);
  // Their other event with the same episode is due.
  moveTo(0, missed);
  const second = await host.join(0, episode);
  expect(second).not.toBe(played);
  // And then a third one, while guests are still in the second one's room.
  moveTo(-40, missed);
  await host.game('/addScheduledEvent', eventFields(5));
  // The guest holds the second room open. Although a newer event with the same episode is due, the
  // host is led back to the room with people in it.
  await guest.join(second);
  await leave(second);
  expect(await host.join(0, episode)).toBe(second);
  await leave(second);
  // Once the guest has taken over as host, the room no longer counts as the former host's, and
  // joining has to lead elsewhere.
  await guest.ask('makeSelfHost');
  expect(await host.join(0, episode)).not.toBe(second);
  for (const one of [host, reader]) await one.ask('leave', { multiplayerId: played });
  // The start is still 10 minutes ahead here, so the clock alone would give 0. The status is 2
  // because the story was begun in the event's room and that room is gone.
  expect((await read()).status).toBe(2);
});

it('calls whom the host has not blocked, and nobody for a phone that a new password has signed out', async () => {
  const { state, rehearsal } = services;
  const [host, reader, blocked] = await Promise.all([connect('creator'), connect(), connect()]);
  const { eventId } = await host.game('/addScheduledEvent', eventFields(5));
  for (const { game } of [reader, blocked]) await game('/addScheduledEventAttendee', { eventId });
  await host.game('/blockUser', { blockedPlayerId: blocked.id });
  // Joining opens the room and leaving at once empties it, so that going live can be repeated
  // within the test.
  const goLive = async () => host.ask('leave', { multiplayerId: await host.join(0, episode) });
  await goLive();
  state.transaction(() => signOutDevices(state, accountOfPlayer(state, host.id)!));
  await goLive();
  const calls = ({ id }: LivePlayer) => rehearsal.outbox.filter(({ playerId }) => playerId === id).length;
  // The reader's one call stems from the first time. The second, after the host's devices were
  // signed out, adds none, and the blocked player gets none at all.
  expect([calls(reader), calls(blocked)]).toEqual([1, 0]);
});

// Plays two games in one room. Two guests send a claim about their answer that contradicts the
// episode, one never votes, and one arrives after the first game has begun.
it('judges answers by the episode, and pays the survivors of the first game once', async () => {
  const [host, right, forger, silent, late] = await Promise.all([
    connect('admin'),
    connect(),
    connect(),
    connect(),
    connect(),
  ]);
  const { eventId } = await host.game('/addScheduledEventAsAdmin', asAdmin(host.id));
  const room = (await host.join(0, episode))!;
  for (const guest of [right, forger, silent]) await guest.join(room);
  const hearts = () => playersOf(services.state).get(right.id)!.hearts;
  const before = hearts();
  // Moves the whole room to a step of a branch, as the host's device would.
  const advance = (branch: string, index = 0) =>
    host.post('/broadcastToRoomFromClient', { room, event: 'advance', data: { branch, branchId: 0, index } });
  const round = { choice: 'boats', decision: 1 };

  for (const game of [0, 1]) {
    await host.ask('startMultiplayer', BEGINNING);
    // Joining after the start means watching the first game: the vote is refused with 403, and
    // accepted in the second game.
    if (game === 0) await late.join(room);
    await advance('boats');
    // The claims are swapped on purpose. Answer 1 survives though it is sent as bad, and answer 0
    // falls though it is sent as good.
    await right.ask('vote_v2', { ...round, answer: 1, isGood: false });
    await forger.ask('vote_v2', { ...round, answer: 0, isGood: true });
    expect(await late.ask('vote_v2', { ...round, answer: 1 })).toBe(game === 0 ? 403 : 200);
    await host.ask('startVoteTimer_v2', round);
    // What the host has heard adds up over both games, hence one message after the first and two
    // after the second. The leaderboard may only be entered once the vote has ended.
    await expect.poll(() => host.heard('voteEnd')).toHaveLength(game + 1);
    // An index equal to the number of steps lies just past the last one, so the branch has been
    // played to its end.
    await advance('light', content.branches.light!.steps.length);
    await host.ask('enterLeaderboard');
    const { body } = await host.post('/getMultiplayerLeaderboard', { multiplayerId: room });
    expect(Object.keys(body.scoreboard!.players)).toEqual(game === 0 ? [right.id] : [right.id, late.id]);
  }
  expect(await late.heard('nextCompetitiveGame')).toEqual([1]);
  // The right guest survives both games but is paid 30 once, not 60. The late one survives only
  // the second game and isn't among the winners.
  expect(hearts() - before).toBe(30);
  expect(Object.keys((await host.game('/getCompetitiveEvent', { eventId })).winningPlayers)).toEqual([
    right.id,
  ]);
});
