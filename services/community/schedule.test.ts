/*
 * Starts a sample community on in-memory state and checks that its competition loses one
 * competitor per vote, from five down to one.
 */
import { expect, it, onTestFinished } from 'vitest';
import { competitorsOf } from '../live/competition';
import { startServices } from '../plumbing/start';
import { wirePlayer } from '../testing/wire-player';

it('has a competition about to begin, whose sample players drop out one by one', async () => {
  const services = await startServices({ state: 'memory', community: true });
  onTestFinished(() => services.stop());
  const { rooms } = services;
  const reader = await wirePlayer(services, 'reader');
  const { events } = (await reader.ask('/game/v2/getEventScheduleV2')).body;
  const live = events.filter((event: { status: number }) => event.status === 1);
  expect(live).toMatchObject([{ storyType: 'regular' }, { storyType: 'competitive' }]);

  // The expectation above has fixed both the number and the order of the live events, so index 1
  // is surely the competition.
  const room = rooms.get(live[1].multiplayerId)!;
  const counts: number[] = [];
  rooms.on('voteEnd', one => one === room && counts.push(competitorsOf(room).length));
  rooms.pace = 0.03;
  // In place of the 15 s after a real player's arrival.
  services.state.transaction(() => {
    Object.assign(room, { started: true, lastAdvance: { branch: 'boats', branchId: 0, index: 0 } });
    rooms.emit('start', room);
    room.emit('advance', room.lastAdvance!);
  });
  // Polling repeats the comparison until it holds or the time is up. Cutting the list to five
  // keeps later votes from spoiling a match.
  await expect.poll(() => counts.slice(0, 5), { timeout: 50_000 }).toEqual([5, 4, 3, 2, 1]);
});
