/*
 * Checks the rules of a live session that can be worked out without a page: ranking, heart goals,
 * the queue of pop-ups and the drawing of a vote's result. Most cases are tables whose rows hold
 * the input and the expected outcome. The goal cases replay messages in a given order against a
 * clock that the test sets itself.
 */
import { expect, it, vi } from 'vitest';
import type { Cheer, LeaderboardEntry } from '../../contracts/live/records';
import { CHEER_POPUPS_TYPE } from '../config/enumerations';
import { type CheerPopup, CheerQueue } from './cheers/cheer-queue';
import { DEFAULT_GOALS, formatHeartsNum, GoalLadder } from './goals/goal-ladder';
import { rank } from './leaderboard/ranking';
import { toVotesData } from './story/to-votes-data';

// Places are listed in ranked order, not input order: 3, 5, 1, 5, 3 sorts to 5, 5, 3, 3, 1 and
// takes 1, 1, 2, 2, 3.
it.each([
  [
    [3, 5, 1, 5, 3],
    [1, 1, 2, 2, 3],
  ],
  [
    [4, 4, 4],
    [1, 1, 1],
  ],
  [
    [7, 5, 5, 2],
    [1, 2, 2, 3],
  ],
])('the counts %j take the places %j', (counts, places) => {
  const entries = counts.map(winningChoices => ({ winningChoices }) as LeaderboardEntry);
  expect(rank(entries).map(({ place }) => place)).toEqual(places);
});

// After the name come the starting total, the messages, the levels announced and the hearts
// missing to the next goal. In the third row the total of 80 already holds the cheer of 30;
// counted twice it would make 110 and pass the goal at 100, so no level is expected and 20 hearts
// are missing.
it.each([
  ['the cheer first', 50, ['cheer 60', 'total 110'], [2], 390],
  ['the total first', 50, ['total 110', 'cheer 60'], [2], 390],
  ['a total that a doubled count would take past the goal', 50, ['total 80', 'cheer 30'], [], 20],
  ['two cheers before their totals', 0, ['cheer 50', 'cheer 50', 'total 50', 'total 100'], [2], 400],
  ['two totals before their cheers', 0, ['total 50', 'total 100', 'cheer 50', 'cheer 50'], [2], 400],
  ['a latecomer', 0, ['total 500', 'wait', 'cheer 500', 'total 1000'], [4], 1500],
  ['one cheer past all goals', 0, ['cheer 10000'], [2, 3, 4, 5, 6, 7], 0],
])('goals with %s', (_, start, messages, levels, missing) => {
  const now = vi.spyOn(Date, 'now').mockReturnValue(0);
  const ladder = new GoalLadder(DEFAULT_GOALS, start);
  const announced = messages.flatMap(message => {
    const [kind, hearts] = message.split(' ');
    // After this wait the cheer of 500 is expected to count on top of the total of 500, which
    // reaches 1000 and level 4.
    if (kind === 'wait') now.mockReturnValue(5000);
    if (kind === 'total') ladder.takeTotal(Number(hearts));
    return kind === 'cheer' ? ladder.takeCheer(Number(hearts)) : [];
  });
  // Restored before the assertion, so a failing row doesn't leave the clock frozen for the next.
  now.mockRestore();
  expect([announced, ladder.missing]).toEqual([levels, missing]);
});

// 4002 of 5000 is 80.04 percent, expected as 80. Beyond the last goal of 10,000 the meter stays at
// 100.
it.each([
  [0, 1, '0', 100, 0],
  [4002, 5, '4,002', 5000, 80],
  [10_500, 7, '10.5k', 10_000, 100],
  [150_500, 7, '151k', 10_000, 100],
])('the meter at %i hearts', (total, level, text, heartsGoal, percent) => {
  expect(new GoalLadder(DEFAULT_GOALS, total)).toMatchObject({ level, heartsGoal, percent });
  expect(formatHeartsNum(total)).toBe(text);
});

it('shows three pop-ups at most, and nothing new while a goal shows', () => {
  const cheer: CheerPopup = { type: CHEER_POPUPS_TYPE.HEART_DONATION, data: {} as Cheer };
  const goal = (data: number): CheerPopup => ({ type: CHEER_POPUPS_TYPE.STREAM_GOAL, data });
  const queue = new CheerQueue();
  for (const popup of [cheer, goal(2), goal(3), ...Array(100).fill(cheer)]) queue.add(popup);
  const shown: CheerPopup[] = [];
  const columns = Array.from({ length: 3 }, () => {
    // Each round drops the oldest pop-up, then takes from the queue until it gives nothing more.
    shown.shift();
    for (let next = queue.take(shown); next; next = queue.take(shown)) shown.push(next);
    return [...shown];
  });
  // The flood has pushed out the oldest cheers, and no goal.
  expect(columns).toEqual([[goal(2)], [goal(3)], [cheer, cheer, cheer]]);
});

it.each([
  ['somebody else', -1, ['a', 'b'], 3],
  ['D', 1, ['a', 'b', 'd'], 2],
])('draws a result for %s', (ownId, ownAnswer, pictures, count) => {
  const players = [...'abcde'].map((id, place) => ({
    playerId: id,
    deviceId: id,
    avatar_url: id,
    isBroadcaster: place < 2,
  }));
  const votingResults = [
    { choice: 'intro_1', answer: 0, votes: 5, players },
    { choice: 'intro_2', answer: 1, votes: 5, players },
  ];
  // Both answers have 5 votes, so `winningAnswer` tells which one is drawn. The count is the votes
  // without a picture: 5 - 2 = 3 for a stranger, and 5 - 3 = 2 once `D` is matched with `d`.
  expect(toVotesData({ winningAnswer: 1, votingResults }, 'intro_2', ownId)).toEqual({
    ownAnswer,
    votesData: {
      winningAnswer: 1,
      votersAvatarsArr: [undefined, pictures],
      votesCountsArr: [undefined, { count, broadcasterPlayersCount: pictures.length }],
    },
  });
});
