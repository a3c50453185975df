/*
 * Plays votes and cheers through a live server: how a winner is found, how a decision runs from
 * its opening to its result, and who may pay for a cheer. Players come from connect, and startRoom
 * gives a started room with a host and a guest. Vote timers are held, so a vote ends when the test
 * says so and not by the clock. The server is shared, which is why each test opens its own room
 * and drops its connections at the end.
 */
import { afterAll, beforeAll, expect, it, onTestFinished } from 'vitest';
import { type RunningServices, startServices } from '../plumbing/start';
import { sampleEpisodes } from '../sample-library';
import { holdTimers } from './testing/held-timers';
import { BEGINNING, FIRST_EPISODE, LivePlayer } from './testing/live-player';
import { findWinner } from './votes';

let services: RunningServices;
beforeAll(async () => {
  services = await startServices({ state: 'memory' });
});
afterAll(() => services.stop());

/**
 * Takes the first branch of the first sample episode that has a choice in it, so the tests do not
 * depend on that branch's name or on where the choice stands.
 */
const [branch, { steps }] = Object.entries(sampleEpisodes()[0]!.content.branches).find(([, one]) =>
  one.steps.some(step => step.type === 'Choice'),
)!;
const choice = { branch, branchId: 0, index: steps.findIndex(step => step.type === 'Choice') };
const first = { choice: branch, decision: 1 };

async function connect() {
  const player = await LivePlayer.connect(services.address);
  onTestFinished(() => void player.socket.disconnect());
  return player;
}

async function startRoom(timed = false) {
  const [host, guest] = await Promise.all([connect(), connect()]);
  const multiplayerId = (await host.join())!;
  await guest.join(multiplayerId);
  // Set on the Room object itself, before the start, so that the whole run is timed or not.
  services.rooms.get(multiplayerId)!.timed = timed;
  await host.ask('startMultiplayer', BEGINNING);
  const advance = (data: object) =>
    host.post('/broadcastToRoomFromClient', { room: multiplayerId, event: 'advance', data });
  return { host, guest, multiplayerId, advance };
}

/**
 * Answer 0 carries a requirement while 1 and 2 have none. That is why the last case, without
 * votes, expects 1. In the third case 1 and 2 tie with two votes each, the host's 0 is not among
 * them, and the lower one wins.
 */
const locked = { requirement: { check: { operator: 'equal' } } } as never;
it.each([
  ['the most votes', [0, 2, 2], 0, 2],
  ['a tie with the host in it', [1, 2], 2, 2],
  ['a tie without the host', [0, 1, 1, 2, 2], 0, 1],
  ['no votes', [], undefined, 1],
])('the winner of %s', (_, votes, hosts, winner) => {
  expect(findWinner([locked, {}, {}], votes, hosts)).toBe(winner);
});

it('counts last votes once a decision, brings latecomers up to date, and ranks also those who left', async () => {
  // Must come before the vote starts, since only timers that are set after this call are held.
  const timers = holdTimers();
  const { host, guest, multiplayerId, advance } = await startRoom();
  await advance(choice);
  // The same choice again must not count as another decision, so a vote for decision 2 is refused
  // with 409 below.
  await advance(choice);
  expect(await guest.ask('vote_v2', { ...first, decision: 2, answer: 0 })).toBe(409);
  expect(await guest.ask('vote_v2', { ...first, answer: 9 })).toBe(404);
  expect(await guest.ask('startVoteTimer_v2', first)).toBe(403);
  // The guest's second vote replaces the first. With the host on 0 and the latecomer on 1, the
  // tally is one vote for answer 0 and two for answer 1.
  for (const answer of [0, 1]) await guest.ask('vote_v2', { ...first, answer });
  await host.ask('vote_v2', { ...first, answer: 0 });
  expect([await host.ask('startVoteTimer_v2', first), await host.ask('startVoteTimer_v2', first)]).toEqual([
    200, 409,
  ]);

  const late = await connect();
  await late.join(multiplayerId);
  await late.ask('confirmJoin');
  expect(await late.heard('voteTimerInProgress')).toMatchObject([{ currentPath: choice, playerId: late.id }]);
  await late.ask('vote_v2', { ...first, answer: 1 });
  // Matches the delay exactly: a vote timer of any other length would leave this waiting until it
  // fails.
  await timers.elapse(10_000);
  // Both results carry the same key, made of branch and decision number, so an answer is known
  // only by its position in the list.
  const key = `${branch}_1`;
  const result = {
    winningAnswer: 1,
    decisionCount: 1,
    votingResults: [
      { choice: key, votes: 1 },
      { choice: key, votes: 2 },
    ],
  };
  expect(await host.heard('voteEnd')).toMatchObject([result]);
  expect(await guest.ask('vote_v2', { ...first, answer: 0 })).toBe(409);

  const resync = async () => {
    await guest.ask('resync', { multiplayerId });
    return (await guest.heard('resyncedToRoom')).at(-1)!.progressData;
  };
  // The decision counts as made only when the room moves on. Until then a resync gives 0 along
  // with the results; after the advance it gives 1 without them.
  expect(await resync()).toMatchObject({ decisionCount: 0, choiceResults: result });
  await advance({ branch: 'intro', branchId: 0, index: 1 });
  expect(await resync()).toSatisfy(
    ({ decisionCount, choiceResults }) => decisionCount === 1 && !choiceResults,
  );

  // Leaves before the standings are read, to show that their winning vote is still ranked.
  await late.ask('leave', { multiplayerId });
  const next = { nextStoryInfo: { storyIdInt: FIRST_EPISODE + 1, image: 'url(elsewhere)' } as never };
  expect([await guest.ask('setNextEpisode', next), await host.ask('setNextEpisode', next)]).toEqual([
    403, 200,
  ]);
  // The image that the host sent is not passed on; the guest gets one from the covers instead.
  expect(await guest.heard('setNextEpisode')).toMatchObject([
    { episodeNumber: 2, image: expect.stringContaining('/covers/') },
  ]);
  const standings = async () => (await guest.post('/getMultiplayerLeaderboard', { multiplayerId })).body;
  const { leaderboard, nextStoryId } = await standings();
  expect(Object.fromEntries(leaderboard.votes.map(one => [one.playerId, one.winningChoices]))).toEqual({
    [host.id]: 0,
    [guest.id]: 1,
    [late.id]: 1,
  });
  await host.ask('startMultiplayer', BEGINNING);
  expect(services.rooms.get(multiplayerId)!.storyId).toBe(nextStoryId);
  // The new episode starts the count afresh, and the two entries show that the player who left is
  // no longer listed.
  expect((await standings()).leaderboard.votes.map(one => one.totalChoices)).toEqual([0, 0]);
});

it('opens a timed room’s vote with the first decision point, and tells a slower phone its result', async () => {
  const timers = holdTimers();
  const { host, guest } = await startRoom(true);
  await host.ask('addDecisionPoint', { branch });
  await host.ask('vote_v2', { ...first, answer: 1 });
  await timers.elapse(10_000);
  // The guest reaches the decision point after the vote has ended. They are told the result, and
  // no second vote opens, so voteStart is heard just once.
  await guest.ask('addDecisionPoint', { branch });
  expect(await guest.heard('voteStart')).toHaveLength(1);
  expect((await guest.heard('voteEnd')).at(-1)).toMatchObject({ winningAnswer: 1, decisionCount: 1 });
});

it('takes a cheer’s price for a host who is a creator, and refuses all other cheers', async () => {
  const { host, guest, multiplayerId } = await startRoom();
  const cheer = (from: LivePlayer, to: LivePlayer, cheerId = 2) =>
    from.post('/multiplayerCheer', { multiplayerId, cheeredPlayerId: to.id, cheerId, attempt: 'first' });
  // Refused because the host is not yet a creator; the loop below changes that for both members.
  expect((await cheer(guest, host)).status).toBe(403);
  for (const member of services.rooms.get(multiplayerId)!.members.values()) member.isCreator = true;
  // In order: somebody outside the room, the host cheering themselves, a creator who is not the
  // host, a cheer that the guest cannot pay for, and one that does not exist.
  const refused = [
    cheer(await connect(), host),
    cheer(host, host),
    cheer(host, guest),
    cheer(guest, host, 4),
    cheer(guest, host, 9),
  ];
  expect((await Promise.all(refused)).map(({ status }) => status)).toEqual([403, 403, 403, 402, 404]);

  // The guest is offered a host to cheer, while the host is not offered themselves.
  const offered = [guest, host].map(player => player.post('/getHostData', { multiplayerId }));
  expect((await Promise.all(offered)).map(({ body }) => body.hostExists)).toEqual([true, false]);

  // The second one repeats the first, whose answer was lost.
  for (const _ of 'ab') expect((await cheer(guest, host)).body).toEqual({ balance: 70 });
  // Two requests with the same attempt, yet one event and an unchanged balance of 70: the repeat
  // is answered but not charged. The refused cheers used that attempt too and did not use it up.
  expect(await host.heard('roomCheeringHeartsCollected')).toEqual([
    [{ playerId: host.id, cheeringHeartsCollected: 50 }],
  ]);
  const { participants } = (await host.post('/getRoomParticipantsV2Web', { multiplayerId })).body;
  // Members are listed in the order in which they joined, host first, so it is the guest who
  // became a patron.
  expect(participants.map(({ isPatron }) => isPatron)).toEqual([false, true]);
});
