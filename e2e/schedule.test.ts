/*
 * Follows scheduled streams and competitions from their making to their end, on phones and on the
 * server that keeps them. Events are either entered through the form or put straight into the
 * server's state when the form isn't the point. Refused requests are staged just before the tap
 * that sends them, and the same tap is then repeated to show that nothing was lost or doubled.
 * Results are read from the screen and from the stored events, rooms and players.
 */
import { expect, onTestFinished, test } from 'vitest';
import { addEvent, attendanceOf, eventsOf } from '../services/events/events';
import { accountOfPlayer, playersOf, signOutDevices } from '../services/game-server/players';
import { LivePlayer } from '../services/live/testing/live-player';
import { competitionBook, eventFields, makeCreator } from '../services/testing/scheduling';
import { signInWithProvider } from './driver/account';
import { becomeCreator } from './driver/creator';
import { ALLOWS_NOTIFICATIONS } from './driver/first-run';
import type { Phone } from './driver/phone';
import {
  followRoomLink,
  leaveLobby,
  lobbyStatus,
  playerIdOf,
  roomOf,
  roomPhone,
  tapToLeaderboard,
  vote,
} from './driver/room-phones';
import { see } from './driver/screen';
import type { StandIn } from './driver/stand-in';
import { until } from './driver/until';
import { openPhone, openStandIn } from './journey';

/**
 * A fixed time zone makes the times predictable: 19:30 on these phones is 14:00 UTC.
 */
const context = { deviceScaleFactor: 1, timezoneId: 'Asia/Kolkata' };
const PRIZE = { title: '', amount: 30, type: 'hearts', shortDescription: '30 hearts' };

/**
 * Without a filter, the list holds all stored events, so comparing it with one entry also proves
 * that there is no second.
 */
const events = ({ services }: StandIn) => eventsOf(services.state).find();

/**
 * The promotion of cheers would come before a lobby, so it is turned off.
 */
async function openServers() {
  const standIn = await openStandIn();
  await standIn.configure('sections', 'hearts_for_cheers', { active: false });
  return standIn;
}

/**
 * Stores a competition that starts in five minutes. Later spreads win, so the given host and the
 * fields in rest replace the sample's own. The sample's startTime is dropped in favour of start,
 * which is in milliseconds.
 */
function addCompetition({ services: { state } }: StandIn, host: { playerId: string; creatorId: number }) {
  const { startTime: _, ...fields } = eventFields(0);
  const rest = {
    description: 'Listen.',
    start: Date.now() + 300_000,
    rewardData: PRIZE,
    rulesName: 'survival',
  };
  return state.transaction(() =>
    addEvent(state, { ...fields, ...host, ...rest, storyType: 'competitive', pinned: 0, hidden: 0 }),
  );
}

test('a creator schedules a stream and goes live; a reader attends, is told, and joins', async () => {
  const standIn = await openServers();
  const [host, reader] = await Promise.all([
    roomPhone(standIn, 'Hana', { clock: true, context }),
    roomPhone(standIn, 'Rui', { clock: true, context, stored: ALLOWS_NOTIFICATIONS }),
  ]);
  await becomeCreator(host);
  // The first request for the schedule gets an error, which has to leave the reader a way to try
  // again.
  standIn.answerNext('/getEventScheduleV2', { status: 500 });
  await host.goto('/#event_schedule');
  await host.tap('Try again');
  await see(host, 'There are currently no events scheduled.');

  await host.tap(host.page.getByRole('tab', { name: 'Upcoming' }));
  // The back button closes the filters that the tab has opened, and the schedule stays.
  await host.fire('backbutton');
  await host.page.locator('.schedule-filters').waitFor({ state: 'hidden' });

  // Two days ahead, cut to the form YYYY-MM-DD that a date field takes.
  const day = new Date(Date.now() + 2 * 86_400_000).toISOString().slice(0, 10);
  await host.tap('Create Stream');
  await host.page.getByPlaceholder('Event Name').fill('  Supper');
  await host.page.locator('.create-event-date').fill(day);
  await host.page.locator('.create-event-time').selectOption('19:30');
  await host.tap('Select a story');
  await host.page.getByPlaceholder('Search for story by title').fill('saffron');
  await host.tap('SELECT');
  // The first save gets an error. The second has to find the form still filled in, and the list
  // checked below must hold a single event, with the spaces before its name gone.
  standIn.answerNext('/addScheduledEvent', { status: 500 });
  await host.tap('SAVE');
  await see(host, 'there was a problem saving your event');
  await host.tap('SAVE');
  await see(host, 'successfully added');
  expect(events(standIn)).toMatchObject([{ eventTitle: 'Supper', start: Date.parse(`${day}T14:00Z`) }]);

  await host.tap('EDIT');
  // Backing out of the question has to keep the event, which is then renamed.
  await host.tap('DELETE');
  await see(host, 'Are you sure you want to delete');
  await host.backOutOfDialog();
  await host.page.getByPlaceholder('Event Name').fill('Late supper');
  await host.screenshot('editor');
  await host.tap('SAVE');
  await see(host, 'successfully updated');
  await host.tap('GO LIVE');
  await see(host, '7:30 PM. You can start your event 15 minutes before');

  await reader.goto('/#event_schedule');
  await see(reader, 'Late supper');
  // The tab that is showing opens the choice of lists, and the tap after it picks another. The
  // reader goes to an empty list and back again.
  for (const [from, to, shows] of [
    ['Upcoming', 'Attending', 'You attend no event yet.'],
    ['Attending', 'Upcoming', 'Late supper'],
  ] as const) {
    await reader.tap(reader.page.getByRole('tab', { name: from }));
    await reader.tap(to);
    await see(reader, shows);
  }
  standIn.answerNext('/addScheduledEventAttendee', { status: 500 });
  await reader.tap('Remind Me');
  await see(reader, 'Something went wrong');
  await reader.tap('Remind Me');
  await see(reader, 'You will be notified');
  await reader.tap('FOLLOW');
  await see(reader, 'You are now following!');

  // Moves time to ten minutes before the start, inside the fifteen that the message allows. For a
  // start at 19:30, that is 19:20.
  await standIn.skip(events(standIn)[0]!.start - Date.now() - 600_000);
  await host.page.locator('.event-item:not(.is-early)').waitFor();
  await host.tap('GO LIVE');
  await lobbyStatus(host, 'Waiting for Friends');
  await see(reader, 'Hana is live');
  await reader.tap('Join');
  await lobbyStatus(reader, 'Waiting for Host');
  const room = await roomOf(host);
  expect(await roomOf(reader)).toBe(room);
  await leaveLobby(reader);
  // The server may hear of the leaving a little later, and joining again proves something only
  // after that.
  await until('the reader to have left', () => room.members.size === 1);
  await reader.goto('/#event_schedule');
  // With a stream on air, the schedule opens at the live ones by itself.
  await reader.page.getByRole('tab', { name: 'Live streams', selected: true }).waitFor();
  await reader.setOffline(true);
  await reader.setOffline(false);
  // After the phone has been offline, changing the tab has to fetch the schedule again. The wait
  // is set up before the tap so that it can't miss the request.
  const refreshed = reader.page.waitForRequest('**/getEventScheduleV2');
  await reader.tap(reader.page.getByRole('tab', { name: 'Upcoming' }));
  await refreshed;
  await reader.tap('JOIN NOW');
  expect(await roomOf(reader)).toBe(room);
});

test('a new reader who picks the suggested stream attends it and follows its host', async () => {
  const phone = await openPhone({ firstRun: true, services: { community: true } });
  await phone.tap(phone.page.locator('.suggested-item', { hasText: 'Live stream' }));
  await phone.page.locator('.is-pinned .is-attending').waitFor();
  // Following is a request of its own and may finish after the event is shown as attended.
  await phone.standIn.waitForRequest('/subscribeToCreator');
  expect(attendanceOf(phone.services.state).count({ playerId: await playerIdOf(phone) })).toBe(1);
});

test("an administrator pins another's competition, and its prize stays", async () => {
  const standIn = await openServers();
  const [admin, { id: playerId, socket }] = await Promise.all([
    standIn.phone({ context }),
    LivePlayer.connect(standIn.address),
  ]);
  // Only the player's id is needed as the owner of the event, so the owner is offline while the
  // administrator edits it.
  socket.disconnect();
  await becomeCreator(admin, true);
  const { eventId } = addCompetition(standIn, {
    playerId,
    creatorId: makeCreator(standIn.services, playerId),
  });
  await admin.goto(`/#event_schedule/${eventId}`);
  await admin.tap('EDIT');
  await admin.page.getByLabel('Pinned').check();
  await admin.screenshot('admin');
  await admin.tap('SAVE');
  await see(admin, 'FEATURED');
  // Saving as somebody else changes the pin and nothing else looked at here: the owner, the
  // description and the prize are as before.
  expect(events(standIn)).toMatchObject([{ playerId, pinned: 1, description: 'Listen.', rewardData: PRIZE }]);

  await admin.goto('/#rewards');
  await admin.tap(admin.page.locator('.page-tab[data-id="events"]'));
  await admin.tap('Lamp night');
  // A refused request must not count the administrator in, so the number stays at 0 until the
  // second tap.
  standIn.answerNext('/addScheduledEventAttendee', { status: 500 });
  await admin.tap('Attend this event');
  await see(admin, 'Something went wrong');
  await see(admin, '0 attending');
  await admin.tap('Attend this event');
  await expect.poll(() => admin.page.locator('.attending-event').count()).toBe(2);
  await see(admin, '1 attending');
});

test('a creator who signs in from "Create Stream" finds their event, until a new password signs them out', async () => {
  const standIn = await openServers();
  const { state } = standIn.services;
  const { id: playerId, socket } = await LivePlayer.connect(standIn.address);
  socket.disconnect();
  // The event's owner is a player whose account the phone signs in to later. Until then, the phone
  // sees it as a stranger and is offered a reminder and no editing.
  addCompetition(standIn, { playerId, creatorId: makeCreator(standIn.services, playerId) });
  const phone = await standIn.phone({ context });
  await phone.goto('/#event_schedule');
  await see(phone, 'Remind Me');
  await phone.tap('Create Stream');
  await signInWithProvider(phone, `${playerId}@example.com`);
  await phone.button('EDIT').waitFor();

  // Ends the account's sessions on the server alone. The phone learns of it with the reload and
  // falls back to a user without an author.
  state.transaction(() => signOutDevices(state, accountOfPlayer(state, playerId)!));
  await phone.page.reload();
  await expect.poll(() => phone.stored('user')).toMatchObject({ authorId: 0 });
});

test('one competitor is out and one wins the prize; in the replay all fail', async () => {
  const { storyId, content } = competitionBook().episodes[0]!;
  const { branches } = content;
  const [round] = branches.boats!.steps;
  // Shortens the story to one line, one vote and the last step of the ending. The narrator leads
  // to the boats, whose single round leads to the light.
  content.branches = {
    intro: { ...branches.intro!, steps: [{ type: 'Narrator', text: 'Listen.', goto: { branch: 'boats' } }] },
    boats: { ...branches.boats!, steps: [{ ...round!, goto: { branch: 'light' } }] },
    light: { ...branches.light!, steps: branches.light!.steps.slice(-1) },
  };
  // The sample's content is changed in place, so the old branches are put back for whoever uses it
  // next. They were never altered themselves, as the short ones are new objects.
  onTestFinished(() => void Object.assign(content, { branches }));

  const standIn = await openServers();
  const [host, guest, winner] = await Promise.all([
    roomPhone(standIn, 'Hana'),
    roomPhone(standIn, 'Gil'),
    LivePlayer.connect(standIn.address),
  ]);
  onTestFinished(() => void winner.socket.disconnect());
  const { state, rooms } = standIn.services;
  // Starting from 0 hearts, the winner's later total shows exactly what the prize has paid.
  state.transaction(() => Object.assign(playersOf(state).get(winner.id)!, { name: 'Wyn', hearts: 0 }));
  addCompetition(standIn, await becomeCreator(host));
  rooms.pace = 0.1;
  const badge = (phone: Phone, text: string) =>
    expect.poll(() => phone.page.locator('.competitive-mode-badge').last().textContent()).toContain(text);
  const endRound = async () => {
    await host.tap('Start Vote Timer');
    await host.button('CONTINUE').waitFor();
  };
  // Waits for the narrator's line first, as that is where the shortened story begins, also in the
  // replay. Then the host reads on to the vote.
  const toRound = async () => {
    await expect.poll(async () => (await host.reader.look()).text).toBe('Listen.');
    await host.waitForLoadingScreen();
    await host.reader.readToChoice();
  };

  await host.goto('/#rewards');
  await host.tap(host.page.locator('.page-tab[data-id="events"]'));
  await host.tap('Lamp night');
  await host.tap('Start my event');
  const room = await roomOf(host);
  // The winner and one other player join, neither with a browser. The host isn't counted, so the
  // lobby shows 2 competitors.
  await winner.join(room.id, { storyId: Number(storyId) });
  const other = await LivePlayer.connect(standIn.address);
  onTestFinished(() => void other.socket.disconnect());
  await other.join(room.id);
  await see(host, '2 Competitors Joined');
  await see(host, '30 hearts');
  await badge(host, '2 competitors');
  await host.screenshot('lobby');
  await host.tap('Start Now');
  await toRound();

  // The guest comes late, and only watches the first game.
  await followRoomLink(guest, room.id);
  await see(guest, 'Spectators can’t vote');
  await guest.waitForLoadingScreen();
  await guest.screenshot('spectator');
  // Only the winner votes. The other lets the time run out and is eliminated, which takes the
  // badge from 2 competitors to 1.
  await winner.ask('vote_v2', { choice: 'boats', decision: 1, answer: 1 });
  await endRound();
  await see(guest, "Time's Up!");
  for (const phone of [host, guest]) await badge(phone, '1 competitor');
  await guest.tap(guest.page.locator('.competitive-mode-badge'));
  await see(guest, '1 eliminated last round');
  await guest.screenshot('survival');
  await host.screenshot('result');
  await host.tap('CONTINUE');
  await tapToLeaderboard(host);
  for (const phone of [host, guest]) await see(phone, '1 Winner!');
  await host.screenshot('winners');

  await host.tap('Replay');
  await toRound();
  // The replay takes everybody in again, and the late guest now plays too: the winner, the other
  // and the guest make 3.
  await badge(guest, '3 competitors');
  await guest.waitForLoadingScreen();
  // The guest votes for the losing boat and the two others don't vote at all, so nobody is left to
  // win.
  await vote(guest, 'The red one');
  await endRound();
  await see(guest, 'The red boat fills politely');
  await guest.screenshot('eliminated');
  await host.tap('CONTINUE');
  for (const phone of [host, guest]) await see(phone, '0 Winners!');
  // Still the 30 hearts of the first game; the replay has neither paid again nor taken them back.
  expect(playersOf(state).get(winner.id)!.hearts).toBe(30);

  await host.tap(host.page.locator('.mp-leave-button').last());
  await host.closeDialog('OK');
  await host.page.locator('.leaderboard').waitFor({ state: 'detached' });
  // The host's leaving reaches the server in its own time, so the room is ended only after that.
  // The results then have to be found from the rewards page, without the room.
  await until('the host to be gone', () => !room.host);
  rooms.end(room);
  await host.goto('/#rewards');
  await host.tap(host.page.locator('.page-tab[data-id="events"]'));
  await host.tap('See results');
  await see(host, 'Wyn');
});
