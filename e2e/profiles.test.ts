import type { Route } from 'playwright-core';
import { expect, test } from 'vitest';
import { authors } from '../services/community/people';
import { wirePlayer } from '../services/testing/wire-player';
import { answerDialog } from './driver/account';
import { commentsOn } from './driver/comments';
import { becomeCreator } from './driver/creator';
import { acceptFriend, findPlayer, openFriends } from './driver/friends';
import type { Phone } from './driver/phone';
import { playerIdOf } from './driver/room-phones';
import { see, shown, tapTab } from './driver/screen';
import { openPhone } from './journey';

const TRY_AGAIN = 'Something went wrong. Please try again!';
const INES = authors[0]!;

async function openProfile(phone: Phone, playerId: string, name: string) {
  await phone.goto(`/#player_profile/${playerId}`);
  // The name of the profile shown before may still be there at first, so this polls until the
  // right person has arrived.
  await expect.poll(() => shown(phone, '.profile-name').textContent()).toBe(name);
}

test('two readers become friends, after one refusal, and part again', async () => {
  const ann = await openPhone({ name: 'Annika' });
  const { standIn } = ann;
  const ben = await standIn.phone({ name: 'Benedict' });

  await openFriends(ann);
  // The search has to find Benedict from part of the name, in capitals and with spaces around it.
  const add = await findPlayer(ann, ' BENED ');
  standIn.answerNext('/createFriendRequest', { status: 409 });
  await ann.tap(add);
  await see(ann, TRY_AGAIN);
  await ann.tap(add);
  await see(ann, 'Waiting for responses from');

  // Annika thinks better of it while Benedict looks at her request.
  await openFriends(ben);
  await tapTab(ben, /REQUESTS/);
  const accept = shown(ben, '[data-id=accept]');
  await accept.waitFor();
  await ann.tap(shown(ann, '[data-id=cancel]'));
  // The cancellation must reach the server before Benedict accepts. His refusal is then the
  // server's real answer to a request that is gone, not an arranged one.
  await standIn.waitForRequest('/cancelFriendRequest');
  await ben.tap(accept);
  await see(ben, TRY_AGAIN);
  await see(ben, 'You have no pending requests');
  await ben.goto('/');

  await ann.tap(await findPlayer(ann, 'benedict'));
  await see(ann, 'Waiting for responses from');
  await acceptFriend(ben, 'Annika', 1);
  await see(ben, 'You have no pending requests');

  await tapTab(ann, 'FRIENDS');
  await ann.tap(shown(ann, '.friends-main .person-row__picture'));
  await shown(ann, '.profile-friend-label').waitFor();
  // A block that the server refused has ended nothing.
  standIn.answerNext('/blockUser', { status: 500 });
  const chooseInMenu = async (item: string) => {
    await ann.tap(shown(ann, '.profile-more'));
    await ann.tap(item);
  };
  const blocked = shown(ann, '.profile-blocked');
  await chooseInMenu('Block User');
  await ann.closeDialog('YES');
  // The page shows the block although the server refused it. The friendship there was never
  // touched, so unblocking brings the friend label back.
  await blocked.waitFor();
  await chooseInMenu('Unblock User');
  await shown(ann, '.profile-friend-label').waitFor();
  await chooseInMenu('Remove from Friend List');
  await ann.closeDialog('OK');
  await see(ann, 'Add As Friend');

  // The record that comes after an unblock knows nothing of the block that has followed.
  await chooseInMenu('Block User');
  await ann.closeDialog('YES');
  await blocked.waitFor();
  const answered = ann.page.waitForResponse('**/getPlayerProfile');
  // Fetches the record at once, while the server knows of no block, but hands it over only after
  // the next block. That is the third `/blockUser`: one was refused, one was undone, and one is
  // still to come.
  const delay = async (route: Route) => {
    const response = await route.fetch();
    await standIn.waitForRequest('/blockUser', 3);
    await blocked.waitFor();
    await route.fulfill({ response });
  };
  // The route and the wait for its response are both in place before the tap that causes the
  // request.
  await ann.page.route('**/getPlayerProfile', delay, { times: 1 });
  await chooseInMenu('Unblock User');
  await see(ann, 'Add As Friend');
  await chooseInMenu('Block User');
  await ann.closeDialog('YES');
  // Only when the old record has fully arrived does it mean anything that the page still shows the
  // block.
  await (await answered).finished();
  await blocked.waitFor();
  await tapTab(ben, 'FRIENDS');
  // The friendship is over on Benedict's side too, though he did nothing to end it.
  await see(ben, 'Invite your friends and play together!');
  await ben.fire('backbutton');
  await shown(ben, '.profile-edit').waitFor();
  // He had come from the feed.
  await ben.fire('backbutton');
  await ben.page.waitForURL(/#showcase/);
});

test('each page of the stack keeps its own person, and refusals change nothing', async () => {
  const phone = await openPhone({ services: { community: true } });
  const { standIn } = phone;
  await openProfile(phone, (await wirePlayer(standIn, 'nameless')).playerId, 'Guest');
  await openProfile(phone, INES.playerId, INES.name);
  // Kept for comparison: after the refused follow, neither the button nor the number may have
  // changed.
  const followers = await shown(phone, '.profile-followers').textContent();
  standIn.answerNext('/subscribeToCreator', { status: 409 });
  await phone.tap(shown(phone, '.profile-follow'));
  await see(phone, TRY_AGAIN);
  await phone.closeDialog('OK');
  expect(await shown(phone, '.profile-follow').innerText()).toBe('Follow');
  expect(await shown(phone, '.profile-followers').textContent()).toBe(followers);

  // Chosen here so that the end of the test can tell whether the author's page kept its tab while
  // others lay on top of it.
  await phone.tap(shown(phone, '[role=tab]:has-text("FAVORITES")'));
  standIn.answerNext('/getFollowersListForProfile', { status: 409 });
  await phone.tap(shown(phone, '.profile-followers'));
  await phone.tap('Try again');
  const row = phone.page.locator('.people-list .person-row:not(.tombstone)').first();
  // Any follower will do, so the name is read from the row and then expected on the pages that
  // follow.
  const name = await row.locator('.person-row__name').textContent();
  await phone.tap(row.locator('.person-row__picture'));
  await expect.poll(() => shown(phone, '.profile-name').textContent()).toBe(name);
  await phone.tap(shown(phone, '.profile-followers'));
  await expect.poll(() => shown(phone, '.people-list__title').textContent()).toBe(name);

  // The follower's profile is asked for again on the way back, and answers after the author's.
  const asked = standIn.requests('/getPlayerProfile').length;
  standIn.answerNext('/getPlayerProfile', { stall: 1500 });
  // Two quick taps on the arrow lead two pages back.
  const arrow = shown(phone, '.people-list__back');
  // The stack is the author, her followers, the follower, and that person's followers. Two steps
  // back from the last lead to the author's list. Waiting for the request starts together with the
  // taps, so it cannot be missed.
  await Promise.all([phone.page.waitForRequest(/getPlayerProfile/), phone.doubleTap(arrow, 300)]);
  await expect.poll(() => shown(phone, '.people-list__title').textContent()).toBe(INES.name);
  await phone.fire('backbutton');
  // Two requests more than before: the stalled one for the follower and one for the author. The
  // late answer must not put the follower's name on the author's page.
  await standIn.waitForRequest('/getPlayerProfile', asked + 2);
  await expect.poll(() => shown(phone, '.profile-name').textContent()).toBe(INES.name);
  await shown(phone, '[role=tab][aria-selected=true]:has-text("FAVORITES")').waitFor();
});

test('the administrator bans a reader from commenting and takes a new name', async () => {
  const admin = await openPhone();
  const { standIn } = admin;
  const reader = await standIn.phone({ name: 'Rowdy' });
  await becomeCreator(admin, true);

  await admin.tap('Your profile');
  await admin.tap(shown(admin, '.profile-name-button'));
  // The zero-width space makes this look just like the reader's name "Rowdy", so it has to count
  // as taken.
  await admin.page.getByPlaceholder('Name').fill('Row\u200bdy');
  await see(admin, 'Username unavailable');
  await admin.page.getByPlaceholder('Name').fill('Warden');
  await admin.page.locator('.field[data-status=available]').waitFor();
  // The answer is held until `answer()` is called, which lets the back button be pressed while the
  // name is being saved. The new name must still arrive and the dialog must close.
  const answer = standIn.holdNext('/updateUserV3');
  await admin.page.keyboard.press('Enter');
  await see(admin, 'Checking availability...');
  await admin.fire('backbutton');
  answer();
  await expect.poll(() => shown(admin, '.profile-name').textContent()).toBe('Warden');
  await admin.page.locator('.modal-container').waitFor({ state: 'detached' });
  expect(standIn.lastBody<{ username: string }>('/updateUserV3')?.username).toBe('Warden');

  await openProfile(admin, await playerIdOf(reader), 'Rowdy');
  await admin.tap(shown(admin, '.profile-more'));
  const ban = admin.page.getByRole('switch', { name: 'Comments Ban' });
  standIn.answerNext('/toggleGlobalCommentsBan', { status: 409 });
  await admin.tap(ban);
  await see(admin, 'An error occurred. Please try again or contact support');
  // The refused change must leave the switch off; the second tap then turns the ban on.
  expect(await ban.isChecked()).toBe(false);
  await admin.tap(ban);
  expect((await standIn.waitForRequest('/toggleGlobalCommentsBan', 2)).status).toBe(200);

  const comments = commentsOn(reader);
  await comments.openBoard();
  await comments.post('Let me in');
  await comments.notice('').waitFor();
  // The refused comment stays in the field, so the reader's words are not lost, and no row appears
  // for it.
  expect(await comments.field.inputValue()).toBe('Let me in');
  expect(await comments.row('Let me in').count()).toBe(0);
});

test('a contact is invited by a link that makes them a friend', async () => {
  const phone = await openPhone({ name: 'Annika' });
  const { standIn } = phone;
  await openFriends(phone);
  await phone.tap('CONNECT');
  await phone.tap(phone.page.locator('.contact-row', { hasText: 'Mina Hartwell' }));
  await see(phone, 'To: +15550101');
  const message = await phone.page.getByText('Hey Mina').textContent();
  await phone.tap('Send');

  // The link is the last word of the message. Only its path and query are passed on, since the new
  // phone opens them at its own address.
  const link = new URL(message!.trim().split(/\s/).at(-1)!);
  // With this answer 1.5 seconds late, the profile can be drawn before the friendship exists, and
  // the label still has to appear.
  standIn.answerNext('/addFriend', { stall: 1500 });
  const mina = await standIn.phone({ name: 'Mina', path: link.pathname + link.search });
  await standIn.waitForRequest('/addFriend');
  await shown(mina, '.profile-friend-label').waitFor();
});

test('a meme is captioned, saved after one refusal, shared and deleted', async () => {
  const phone = await openPhone();
  const { page, standIn } = phone;
  await phone.tap('Your profile');
  await tapTab(phone, 'Story Memes');
  await phone.tap(shown(phone, '[data-template=kitchenroadtrip]'));
  await phone.tap(page.getByText('Road trip to the kitchen?'));
  await shown(phone, '.snapshot-tools').waitFor({ state: 'hidden' });
  await answerDialog(phone, 'Are we there yet?');
  const stepBack = () => page.evaluate(() => history.back());
  // Opens the choice for each figure and steps back without finishing; the caption must survive
  // both times.
  for (const figure of ['Self', 'Friend']) {
    await phone.tap(figure);
    await phone.button('Finish').waitFor();
    await stepBack();
    await see(phone, 'Are we there yet?');
  }
  await stepBack();
  // Stepping back from an unsaved meme asks first, and "Cancel" stays with it, so it can still be
  // saved.
  await phone.closeDialog('Cancel');

  standIn.answerNext('/addUserMeme', { status: 409 });
  await phone.tap('Save');
  await see(phone, TRY_AGAIN);
  await phone.tap('Save');
  await page.locator('.memories-grid').waitFor();

  await stepBack();
  await shown(phone, '.profile-more').waitFor();
  await tapTab(phone, 'Story Memes');
  // A reload drops what the page held in memory, so the tile and its caption must come from what
  // was saved.
  await page.reload();
  await phone.tap(page.locator('.memories-grid .meme-tile'));
  await see(phone, 'Are we there yet?');
  await phone.tap('Share');
  await phone.tap('Cancel');
  // Sharing has to be over before the meme is deleted.
  await page.locator('.snapshot-share:not([aria-busy])').waitFor();
  await phone.tap('Delete');
  await phone.closeDialog('OK');
  await see(phone, "You haven't saved any story memes.");
  expect(standIn.requests('/deleteMeme').map(({ status }) => status)).toEqual([200]);
});
