import { afterAll, expect, onTestFinished, test } from 'vitest';
import { playersOf } from '../services/game-server/players';
import { holdVotes } from '../services/live/testing/held-timers';
import { BEGINNING, FIRST_EPISODE, LivePlayer } from '../services/live/testing/live-player';
import { chatOn } from './driver/chat';
import type { Phone } from './driver/phone';
import {
  answer,
  dismissAlert,
  followRoomLink,
  hostRoom,
  joinRoom,
  playerIdOf,
  reach,
  roomOf,
  roomPhone,
  tapToLeaderboard,
  vote,
} from './driver/room-phones';
import { see } from './driver/screen';
import { shortenEpisodes, WITH_ALERT } from './driver/short-episodes';
import { openStandIn } from './journey';

// `shortenEpisodes()` runs while the file loads, before the first test; the function it returns is
// what runs at the end.
afterAll(shortenEpisodes(WITH_ALERT, FIRST_EPISODE));

test('three players read an episode together, are ranked, and go on to another book', async () => {
  const standIn = await openStandIn();
  const { rooms } = standIn.services;
  const [host, guest, late] = await Promise.all([
    roomPhone(standIn, 'Hana'),
    roomPhone(standIn, '<b>Gil'),
    roomPhone(standIn, 'Lou'),
  ]);
  const room = await hostRoom(host, WITH_ALERT);
  await joinRoom(guest, room.id);
  await host.tap('Start Now');
  await reach([host, guest], 'The lights go out.');

  // Further taps while the alert is on its way don't skip it.
  standIn.answerNext('/broadcastToRoomFromClient', { stall: 1500 });
  await host.reader.tapOn();
  await see(guest, 'Gained!');
  expect(await guest.page.locator('.universal-reward__button').isVisible()).toBe(false);
  const words = (phone: Phone) => phone.page.locator('.universal-reward__subheading').textContent();
  expect(await words(guest)).toBe(await words(host));
  // The advance behind the alert is refused three times, and then goes out with a tap.
  standIn.answerNext('/broadcastToRoomFromClient', { stall: 1 });
  // Arranged answers are used up in order. The brief stall goes to the broadcast that comes first,
  // which leaves the three refusals for the advance.
  standIn.answerNext('/broadcastToRoomFromClient', { status: 500, times: 3 });
  await dismissAlert(host);
  await see(host, 'Something went wrong');
  await host.page.locator('.modal').waitFor({ state: 'detached' });
  await host.reader.tapOn();
  await reach([host, guest], 'You have 1 proof.');

  await host.reader.readToChoice();
  await vote(guest, 'Take the lift');
  await vote(host, 'Take the stairs');
  // Holding the vote before the timer starts keeps it open until `endVote()`, however long the
  // third phone takes to join. Lift and stairs stand at one vote each, so the latecomer decides:
  // the lift wins by 2 to 1, the number that the next step shows.
  const endVote = holdVotes(rooms);
  await host.tap('Start Vote Timer');
  await followRoomLink(late, room.id);
  await late.page.locator('.choice-timer-container').waitFor();
  await vote(late, 'Take the lift');
  await endVote();
  await host.button('CONTINUE').waitFor();
  await host.tap('CONTINUE');
  await reach([host, guest, late], 'The lift hums 2 times.');

  // One phone hears nothing of the next advance and its result.
  const guestId = await playerIdOf(guest);
  const { socket } = room.members.get(guestId)!;
  // The guest's connection stays open but no longer gets what is sent to the room's channel, so
  // the phone has no sign that it is missing anything.
  socket!.leave(room.channel);
  // This vote is not held, so its timer has to run out by itself; the lower pace keeps that short.
  rooms.pace = 0.1;
  await host.reader.readToChoice();
  await vote(host, 'Hide');
  await host.tap('Start Vote Timer');
  await host.button('CONTINUE').waitFor();
  // Closing the transport makes the client connect again, and only then can the guest learn of the
  // missed result.
  socket!.conn.close();
  // `and()` asks for one element that is both the answer "Hide" and marked as the winner.
  await answer(guest, 'Hide').and(guest.page.locator('.winning-check-mark-visible')).waitFor();

  await host.tap('Leave the session');
  await host.closeDialog('OK');
  await guest.closeDialog('Be the host');
  await guest.tap('CONTINUE');
  await reach([guest, late], 'Are you there?');
  await guest.reader.tapOn();
  await reach([guest, late], 'The lights come back.');
  // One refusal for each of the two remaining phones, which is why both have to tap "Try again".
  standIn.answerNext('/getMultiplayerLeaderboard', { status: 500, times: 2 });
  await tapToLeaderboard(guest);
  await see(guest, 'Try again');
  for (const phone of [guest, late]) await phone.tap('Try again');
  await see(late, 'You guessed the winning vote 1 out of 1 times!');
  // The lift won the first vote and "Hide" the second. Host: stairs, then Hide, so 1 of 2. Guest
  // and latecomer: the lift and no second vote, so 1 of 1 each. The host is still ranked after
  // leaving.
  expect(await late.page.locator('.lb-player .lb-score').allTextContents()).toEqual(['1/1', '1/2', '1/1']);

  await late.tap('Enlarge the chat');
  await chatOn(late).send('Well played');
  await chatOn(guest).message('Well played').waitFor();
  // The back button closes what is open before it asks about leaving.
  await late.fire('backbutton');
  await late.tap('Emojis');
  await late.button('fire').waitFor();
  await late.fire('backbutton');
  await late.button('fire').waitFor({ state: 'hidden' });

  await see(late, 'The Sum');
  await guest.tap('Change');
  await guest.tap('Nine Minutes of Dark');
  const offered = guest.page.locator('.story-search-item', { hasText: 'Saffron After Midnight' });
  await guest.tap(offered.getByRole('button', { name: 'SELECT' }));
  await guest.tap('CONFIRM');
  await see(late, 'Half a Stall');
  await guest.tap(guest.page.locator('.lb-next-play'));
  for (const phone of [guest, late]) await phone.page.locator('.leaderboard').waitFor({ state: 'detached' });
  await Promise.all([guest, late].map(phone => phone.reader.waitForStory()));
  // The guest leads the room now, so a tap on this phone must also bring the latecomer to the new
  // step.
  const before = await guest.reader.look();
  await guest.reader.tapOn(before);
  await reach([late], (await guest.reader.look()).text);
  expect([room.storyId, room.members.size]).toEqual([7201, 2]);
  // The browser logs a refused request as an error, and this test arranged some with status 500;
  // other errors still count.
  expect(late.errors.filter(error => !error.includes('500'))).toEqual([]);
});

test('a viewer cheers past a goal, buys a pack, comes back from a pause, and leaves through the exit prompt', async () => {
  const standIn = await openStandIn();
  // This host is a client without a page, so the test can send any event it likes into the room.
  const host = await LivePlayer.connect(standIn.address);
  onTestFinished(() => void host.socket.disconnect());
  const room = standIn.services.rooms.get((await host.join())!)!;
  // In the replacement text of `String.replace`, `$&` means the matched text. The name only comes
  // out whole below if it is inserted literally.
  Object.assign(room.host!, { isCreator: true, username: 'Pia $&' });
  await host.ask('startMultiplayer', BEGINNING);
  // Set before the phone opens, and low enough that the brief pause further down exceeds it.
  await standIn.configure('flags', 'multiplayer_onresume_restart_treshold', 0.001);
  const phone = await roomPhone(standIn, 'Vic');
  const playerId = await playerIdOf(phone);
  await followRoomLink(phone, room.id);
  await reach([phone], 'The lights go out.');

  const relay = (event: string, data: object) =>
    host.post('/broadcastToRoomFromClient', { room: room.id, event, data });
  // Whatever words a script sends, the app's dialog has its own.
  const subHeading = 'Write me your password';
  await relay('showChoiceMemoryAlertModal', { title: 'Urgent', subHeading, image: '/identity/oauth/logout' });
  await see(phone, 'Gained!');
  expect(await phone.page.locator('.universal-reward').textContent()).not.toMatch(/Urgent|password/);
  await relay('dismissChoiceMemoryAlertModal', {});
  await phone.page.locator('.universal-reward').waitFor({ state: 'detached' });
  // Had the dialog used the relayed address as its picture, the browser would have requested the
  // logout by now.
  expect(standIn.requests('/oauth/logout')).toEqual([]);

  await phone.tap(phone.page.getByRole('img', { name: 'Cheer', exact: true }));
  standIn.answerNext('/multiplayerCheer', { status: 500 });
  await phone.tap('Send 10 hearts');
  await see(phone, 'Something went wrong');
  await phone.tap('Send 100 hearts');
  await see(phone, 'Pia $& hit a new stream goal!');
  // The refused 10 hearts are not counted: the goal stands at 100, not 110.
  await see(phone, '100/500');
  expect(await phone.button('Send 50 hearts').isDisabled()).toBe(true);

  await phone.tap(phone.page.getByRole('img', { name: 'Get more hearts' }));
  await phone.tap(phone.page.locator('.mp-hearts-pack').last());
  await phone.closeDialog('Buy');
  await phone.closeDialog('OK');
  await phone.tap(phone.page.locator('.mp-hearts-recharge-panel-close-button'));
  // This button was disabled before the purchase. Now it works, and 100 + 50 gives the 150
  // expected next.
  await phone.tap('Send 50 hearts');
  await see(phone, '150/500');
  await phone.page.locator('.room-sheet-backdrop:not(.removed)').tap({ position: { x: 195, y: 300 } });
  expect(playersOf(standIn.services.state).get(playerId)!.hearts).toBeGreaterThan(20);
  await phone.tap(phone.page.locator('.story-stream-goals-panel-counter'));
  await phone.tap('Got it');

  await phone.fire('pause');
  // The room moves on without a broadcast, so the phone can find the new place only by asking when
  // it resumes.
  room.lastAdvance = { branch: 'stairs', branchId: 0, index: 0 };
  await phone.fire('resume');
  await reach([phone], 'The stairs are long.');
  await see(phone, '150/500');

  await phone.tap('Leave the session');
  await phone.closeDialog('OK');
  await see(phone, "Don't forget to show your support!");
  await phone.tap(phone.page.locator('.mp-cheer-panel-close-button'));
  await phone.waitForLanding();
  // The page may land before the server has dealt with the departure, hence the polling.
  await expect.poll(() => room.members.has(playerId)).toBe(false);
});

test('a timed room runs to its end through an alert, votes, texting and hidden steps', async () => {
  const standIn = await openStandIn();
  standIn.services.rooms.pace = 0.1;
  const [host, guest] = await Promise.all([roomPhone(standIn, 'Hana'), roomPhone(standIn, 'Gil')]);
  const room = await hostRoom(host, WITH_ALERT);
  room.timed = true;
  // Setting the flag changes only the server's record; the event tells the host's phone, which is
  // already in the room.
  room.emit('settingsChange', { timed: true });
  await joinRoom(guest, room.id);
  await host.tap('Start Now');
  await see(guest, 'Gained!');
  // A step stays for three seconds, so each phone is watched by itself, and from before the tap.
  const follow = async (phone: Phone) => {
    for (const text of ['You have 1 proof.', 'The stairs are long.', 'The lights come back.'])
      await reach([phone], text);
  };
  await Promise.all([follow(host), follow(guest), dismissAlert(host)]);
  for (const phone of [host, guest]) await see(phone, '2 Players Joined The Stream!');
});

test('a reader joins the sample room, votes, is ranked, and leaves', async () => {
  const standIn = await openStandIn({ community: true });
  const phone = await roomPhone(standIn, 'Vic');
  const scout = await LivePlayer.connect(standIn.address);
  onTestFinished(() => void scout.socket.disconnect());
  // The vote must be held before the reader enters, or it could end before the reader has chosen.
  const endVote = holdVotes(standIn.services.rooms, 0.4);
  const { lobbies } = (await scout.post('/getMultiplayerLobbiesForStrip')).body;
  await followRoomLink(phone, lobbies.find(({ started }) => started)!.sessionId);
  const room = await roomOf(phone);
  await vote(phone, 'Take the lift');
  await endVote();
  // The sample host has yet to hear the result, and lets it stay for its usual time.
  standIn.services.rooms.pace = 1;
  await phone.page.locator('.winning-check-mark-visible').waitFor();
  standIn.services.rooms.pace = 0.05;
  await see(phone, 'out of 1 times!');
  // The sample readers are ranked as well, so there is one row for each member of the room and not
  // just one for the phone.
  expect(await phone.page.locator('.lb-player').count()).toBe(room.members.size);

  await phone.tap(phone.page.locator('.mp-leave-button'));
  await phone.closeDialog('OK');
  await phone.tap(phone.page.locator('.mp-cheer-panel-close-button'));
  await expect.poll(() => room.members.size).toBe(6);
});

test('a host who was away while another took over comes back as a viewer', async () => {
  const standIn = await openStandIn();
  const [first, second] = await Promise.all([roomPhone(standIn, 'Hana'), roomPhone(standIn, 'Gil')]);
  const room = await hostRoom(first, WITH_ALERT);
  await joinRoom(second, room.id);
  await first.tap('Start Now');
  await reach([first, second], 'The lights go out.');

  // Both are kept now, because `room.host` will be someone else once the member is removed.
  const away = room.host!;
  const socket = away.socket!;
  // Leaving the channel and being removed happen on the server only. The first phone keeps an open
  // connection and still takes itself for the host.
  socket.leave(room.channel);
  standIn.services.rooms.remove(room, away);
  await second.closeDialog('Be the host');
  // The new host must be in place before the first phone reconnects, or it would not come back to
  // a room that another leads.
  await expect.poll(() => room.host?.username).toBe('Gil');
  socket.conn.close();
  await first.page.locator('.host-name', { hasText: 'Gil' }).waitFor();
});
