import { afterAll, expect, test } from 'vitest';
import { publishedBooksOf } from '../services/catalogue';
import { LONELY } from '../services/community/rooms/sample-rooms';
import { friendshipStatus } from '../services/game-server/friendships';
import { playersOf } from '../services/game-server/players';
import { holdTimers } from '../services/live/testing/held-timers';
import { lastMail } from './driver/account';
import { chatOn } from './driver/chat';
import { commentsOn } from './driver/comments';
import { chooseCover, copyTemplate, editorOf, registerAsAuthor } from './driver/editor';
import { acceptFriend, findPlayer, openFriends } from './driver/friends';
import { findCover, leaveCoverPage, suggestions, turnPage } from './driver/landing';
import type { Phone } from './driver/phone';
import { dismissAlert, hostRoom, joinRoom, playerIdOf, reach, roomPhone, vote } from './driver/room-phones';
import { see } from './driver/screen';
import { shortenEpisodes, WITH_ALERT } from './driver/short-episodes';
import { tapFirstPack } from './driver/store';
import { openStandIn } from './journey';

const BOOK = 'Saffron After Midnight';

// shortenEpisodes runs right here, while the module loads, and so before the test; what it returns
// is what afterAll calls when the test is over.
afterAll(shortenEpisodes(WITH_ALERT));

const playerOf = async (phone: Phone) => playersOf(phone.services.state).get(await playerIdOf(phone))!;

/** Opens the app anew on its landing screen, as a reader does between two sittings. */
async function comeBack(phone: Phone) {
  await phone.kill();
  await phone.goto();
  await phone.waitForLanding();
}

async function firstRun(nia: Phone) {
  await nia.tap(suggestions(nia).filter({ hasText: BOOK }));
  await nia.reader.waitForStory();
  await nia.reader.giveName('Nia');
}

async function readAnEpisode(nia: Phone) {
  const { reader } = nia;
  for (const answer of ['Take the chalk', 'Ask Kavi', 'Sell the cold ones', 'Push them together'])
    await reader.answer(answer);
  await reader.readToText('burned a hole');
  await reader.tapOn();
  await reader.tapAtEnd('Exit');
  await nia.waitForLanding();
  // The final save may arrive after the landing screen is back, and the next stage kills the app.
  await expect.poll(() => nia.standIn.lastBody('/save')).toMatchObject({ isFinal: true });
}

async function buyHearts(nia: Phone) {
  // The number is taken out before the purchase, so it keeps the old balance for the comparison:
  // 100 hearts must become 150.
  const { hearts } = await playerOf(nia);
  await nia.tap(nia.page.locator('.hearts_button'));
  await tapFirstPack(nia);
  await nia.tap('Buy');
  await see(nia, '+50');
  await nia.closeDialog('OK');
  expect((await playerOf(nia)).hearts).toBe(hearts + 50);
  await nia.tap('Back');
  await nia.page.locator('.iap-view').waitFor({ state: 'detached' });
}

async function comment(nia: Phone) {
  const words = 'I could smell the saffron.';
  await commentsOn(nia).openBoard(await findCover(nia.page, BOOK));
  await commentsOn(nia).post(words);
  await commentsOn(nia).row(words).waitFor();
  // An array is matched with its length, so this also proves that the comment was posted exactly
  // once.
  expect(nia.standIn.requests('/postStoryMessage')).toMatchObject([{ status: 200 }]);
  await nia.fire('backbutton');
}

async function befriend(nia: Phone, ben: Phone) {
  const [{ playerId, name }, benId] = [await playerOf(nia), await playerIdOf(ben)];
  await openFriends(nia);
  await nia.tap(await findPlayer(nia, 'Benedict'));
  await see(nia, 'Waiting for responses from');
  // Two sample readers ask every newcomer.
  await acceptFriend(ben, name, 3);
  expect(friendshipStatus(nia.services.state, playerId, benId)).toBe('friends');
}

async function voteInARoom(nia: Phone, ben: Phone) {
  // Sample players would come to keep the host company, and outvote the two.
  holdTimers(delay => delay === LONELY);
  const room = await hostRoom(nia, WITH_ALERT);
  await joinRoom(ben, room.id);
  await nia.tap('Start Now');
  // Both phones have to show the line before the host taps on, or the guest could still be behind
  // when the story moves.
  await reach([nia, ben], 'The lights go out.');
  await nia.reader.tapOn();
  await dismissAlert(nia);
  await reach([nia, ben], 'You have 1 proof.');
  await nia.reader.readToChoice();
  for (const phone of [ben, nia]) await vote(phone, 'Take the lift');
  // Set after both votes are in, so the earlier part of the session keeps the usual pace.
  nia.services.rooms.pace = 0.2;
  await nia.tap('Start Vote Timer');
  await nia.tap('CONTINUE');
  await reach([nia, ben], 'The lift hums 2 times.');
  for (const phone of [ben, nia]) {
    await phone.tap('Leave the session');
    await phone.closeDialog('OK');
    await leaveCoverPage(phone);
  }
}

async function chat(nia: Phone, ben: Phone) {
  // Both have the room open before anything is sent, so Ben sees the message arrive without
  // opening the room again.
  for (const phone of [nia, ben]) {
    await phone.tap('Chat');
    await chatOn(phone).open('The Lounge');
  }
  await chatOn(nia).send('I am writing a book tonight');
  await chatOn(ben).message('I am writing a book tonight').waitFor();
}

async function publishAndRead(nia: Phone, ben: Phone) {
  const [title, line] = ['Calling Mars', 'Tonight the dish points at Mars.'];
  const { text, press, confirm } = editorOf(nia);
  await copyTemplate(nia);
  await text.fill(line);
  await confirm();
  await press('Publish');
  await nia.page.getByLabel('Story Title').fill(title);
  await chooseCover(nia);
  await nia.page.getByLabel('Comedy').check();
  await press('Release your game!');
  await press('Confirm');
  await press('Release your game!');
  await registerAsAuthor(nia, 'Nia', 'Marsh');
  // The code is read only now, because it is the registration just before that sends the mail.
  await nia.page.getByLabel('Verification Code').fill(lastMail(nia.standIn).code);
  await press('Submit');
  // The book has to appear on Nia's screen first; the server's list, read next, might not have it
  // yet.
  await nia.page.getByRole('article', { name: title }).last().waitFor();

  const book = publishedBooksOf(nia.services.state)
    .find()
    .find(({ record }) => record.title === title);
  await ben.kill();
  await ben.goto(`/#showcase/${book?.record.id}`);
  await ben.reader.open(title);
  await ben.reader.readToText(line);
}

test('a newcomer goes from the first run to a book that a friend reads', async () => {
  const standIn = await openStandIn({ community: true });
  const nia = await roomPhone(standIn, '', { firstRun: true, open: false });
  const ben = await roomPhone(standIn, 'Benedict', { open: false });
  // The console has the page's errors, policy reports and 404s, but nothing of a worker's requests.
  const missing: string[] = [];
  for (const phone of [nia, ben]) {
    // The listener is attached before the first goto, for which both phones were created with
    // open: false, so requests of the launch are covered too.
    phone.context.on('response', response => response.status() === 404 && missing.push(response.url()));
    await phone.goto();
  }

  await firstRun(nia);
  await readAnEpisode(nia);
  await comeBack(nia);
  await turnPage(nia);
  await buyHearts(nia);
  await comment(nia);
  await befriend(nia, ben);
  await voteInARoom(nia, ben);
  await chat(nia, ben);
  await comeBack(nia);
  await publishAndRead(nia, ben);
  // The engine asks for a template's terms by refusing the first copy, and a browser logs every refusal.
  const askedForTerms = expect.stringMatching(/status of 403 .*\/engine\/v1\/books\)$/);
  // The whole list is compared, so an additional error fails the test, and so does the absence of
  // the one expected refusal.
  expect([...nia.errors, ...ben.errors, ...missing]).toEqual([askedForTerms]);
});
