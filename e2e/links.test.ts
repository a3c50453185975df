import { expect, test } from 'vitest';
import { playersOf } from '../services/game-server/players';
import { FIRST_EPISODE } from '../services/live/testing/live-player';
import { loggedEvents } from './driver/account';
import { findCover, suggestions, titleInView } from './driver/landing';
import type { Phone, PhoneOptions } from './driver/phone';
import { followRoomLink, hostRoom, lobbyStatus, roomOf, roomPhone } from './driver/room-phones';
import { see } from './driver/screen';
import type { StandIn } from './driver/stand-in';
import { until } from './driver/until';
import { openPhone, openStandIn } from './journey';

const DARK = 'Nine Minutes of Dark';

/**
 * Only the path is kept, since a phone is opened with a path and not with a whole address.
 */
const sharedPath = async ({ page }: Phone) =>
  new URL(await page.getByRole('textbox', { name: 'Link' }).inputValue()).pathname;

async function shareBook(phone: Phone) {
  await phone.tap((await findCover(phone.page, DARK)).getByRole('button', { name: 'Share' }));
  const path = await sharedPath(phone);
  await phone.tap('Cancel');
  return path;
}

test('a shared book opens for a second reader, once; without a link no sheet opens', async () => {
  const phone = await openPhone();
  const { standIn, page } = phone;
  const share = (await findCover(page, DARK)).getByRole('button', { name: 'Share' });
  standIn.answerNext('/l/', { status: 500 });
  await phone.tap(share);
  await page.getByText('Something went wrong. Please try again!').waitFor();
  // The notice is awaited first, so a count of zero means that the refused request opened no
  // sheet, not that its answer is still on the way.
  expect(await page.getByRole('dialog', { name: 'Share' }).count()).toBe(0);

  await phone.tap(share);
  const path = await sharedPath(phone);
  await phone.screenshot('share-sheet');
  // The start opens its own address only after this answer, and must not lead away from the book then.
  standIn.answerNext('/getTestValues', { stall: 3000 });
  // Counted before the second phone opens, because the sharer's requests are in the same log.
  // `answered + 1` is then the request that the friend's start adds.
  const answered = standIn.requests('/getTestValues').length;
  // No other book comes first, however long the link takes to be known.
  standIn.answerNext('/l/open', { stall: 1500 });
  const friend = await standIn.phone({ path });
  // Takes the first title that comes into view, so another book seen before the shared one fails
  // here.
  expect(await until('the first book', () => titleInView(friend.page))).toBe(DARK);
  await standIn.waitForRequest('/getTestValues', answered + 1);
  await standIn.waitForRequest('/addFriend');
  // Events that still wait for a connection end with the page.
  await expect.poll(() => loggedEvents(standIn, 'shared_episode_link_clicked')).toHaveLength(1);
  expect(await titleInView(friend.page)).toBe(DARK);
  // Neither coming back to the app nor a new start may follow the link again. The request and the
  // event are both still counted once afterwards.
  await friend.fire('resume');
  await friend.restart();
  expect(standIn.requests('/l/open')).toHaveLength(1);
  await expect.poll(() => loggedEvents(standIn, 'shared_episode_link_clicked')).toHaveLength(1);
  expect(friend.errors).toEqual([]);
});

test('a newcomer comes by an invitation, and both get their reward', async () => {
  const phone = await openPhone();
  const { standIn, page } = phone;
  const coins = () =>
    playersOf(standIn.services.state)
      .find()
      .map(player => player.coins);
  // Only the sharer has an account so far, so the first entry is their balance.
  const [before] = coins();
  await phone.tap('Rewards');
  await phone.tap(page.getByRole('tab', { name: 'Giveaways' }));
  await phone.tap(page.getByText('Invite a Friend').first());
  await phone.tapUntil('the share sheet', phone.button('Share your invitation'), () =>
    phone.button('Copy').isVisible(),
  );
  const newcomer = await standIn.phone({ firstRun: true, path: await sharedPath(phone) });
  await phone.tap('Cancel');
  await phone.button('Share your invitation').waitFor({ state: 'detached' });
  await standIn.waitForRequest('/updatePendingInvite');
  await newcomer.waitForLoadingScreen();
  // Both balances are measured against the sharer's old one, which works because the newcomer
  // starts with the same amount. From 200 coins, for example, both must reach 300.
  await expect.poll(coins).toEqual([before! + 100, before! + 100]);
});

/** A phone on its way to the link, whose content becomes known with the call that this resolves with. */
async function openLate(standIn: StandIn, path: string, options?: PhoneOptions) {
  // The phone stays closed until the hold is in place. If it opened at once, its request for the
  // link could be answered before `holdNext` takes effect.
  const phone = await standIn.phone({ ...options, open: false });
  const tell = standIn.holdNext('/l/open');
  await phone.goto(path);
  return { phone, tell };
}

test('a newcomer gets the shared book, however slow its link is', async () => {
  const sharer = await openPhone();
  const { standIn } = sharer;
  const path = await shareBook(sharer);
  standIn.answerNext('/l/open', { stall: 2000 });
  const newcomer = await standIn.phone({ firstRun: true, path });
  // Two dialogs come one after the other and each needs its own OK. The words in the list only
  // name them and are not checked.
  for (const _ of ['heart', 'coins']) await newcomer.closeDialog('OK');
  await expect.poll(() => titleInView(newcomer.page)).toBe(DARK);
  // The link was known in time here, so the newcomer must not have been offered other books at
  // all.
  expect(standIn.requests('/getSuggestedContent')).toEqual([]);

  const { phone, tell } = await openLate(standIn, path, { firstRun: true });
  // Here the link is held until the suggestions are on screen. Once it is known they must give way
  // to the shared book.
  await suggestions(phone).first().waitFor();
  tell();
  await suggestions(phone).first().waitFor({ state: 'detached' });
  for (const _ of ['heart', 'coins']) await phone.closeDialog('OK');
  await expect.poll(() => titleInView(phone.page)).toBe(DARK);
  await phone.screenshot('newcomer-with-slow-link');
  expect([...newcomer.errors, ...phone.errors]).toEqual([]);
});

test('a link that is known late leaves a reader in their story, also when they come back to the app', async () => {
  const sharer = await openPhone();
  const { standIn } = sharer;
  const { phone, tell } = await openLate(standIn, await shareBook(sharer));
  await phone.waitForLanding();
  await phone.reader.open('Saffron After Midnight');
  tell();
  await standIn.waitForRequest('/addFriend');
  await phone.fire('pause');
  // Taken between pause and resume, so that the next such request is the one the resume causes.
  const count = standIn.requests('/updateUserUtcDiff').length;
  await phone.fire('resume');
  // It comes behind everything that a login leads to.
  await standIn.waitForRequest('/updateUserUtcDiff', count + 1);
  expect((await phone.reader.look()).text).not.toBe('');
  await phone.reader.leave();
  // The book of the late link is not lost: it is shown as soon as the reader leaves the story.
  await expect.poll(() => titleInView(phone.page)).toBe(DARK);
});

test('a link to a room that has ended or doesn’t tell, or to a lost book, leaves a host in their own', async () => {
  const standIn = await openStandIn();
  const host = await roomPhone(standIn, 'Hana');
  const room = await hostRoom(host, FIRST_EPISODE);
  // Remembered to compare identity at the end. A host who had left and come back would be a
  // different object, even under the same name.
  const own = room.host;
  await followRoomLink(host, 987654);
  await see(host, 'This stream is finished, start your own!');
  await host.backOutOfDialog();
  // This time the status request itself fails, so the phone can't know whether the room has ended
  // and must show a different message.
  standIn.answerNext('/getMultiplayerStatusV2', { status: 500 });
  await followRoomLink(host, 987655);
  await see(host, 'Something went wrong');
  await host.backOutOfDialog();
  await host.goto('/#showcase/00000000-0000-4000-8000-000000000000');
  await see(host, 'This could not be opened.');
  await host.screenshot('still-hosting');
  await lobbyStatus(host, 'Waiting for Friends');
  expect([(await roomOf(host)) === room, room.host === own]).toEqual([true, true]);
});
