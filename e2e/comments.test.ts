import type { Route } from 'playwright-core';
import { expect, test } from 'vitest';
import { sampleLibrary } from '../services/sample-library';
import { commentsOn } from './driver/comments';
import { becomeCreator } from './driver/creator';
import { findCover } from './driver/landing';
import type { Phone } from './driver/phone';
import { hostRoom, joinRoom, roomPhone } from './driver/room-phones';
import { openPhone, openStandIn } from './journey';

const FAILED = 'An error occurred. Please try again or contact support';
const MARROW = 'The Last Ferry to Marrow';

/**
 * This returns a function, so that `expect.poll` can read the text anew on each try.
 */
const textOf = (phone: Phone, selector: string) => () => phone.page.locator(selector).first().textContent();

/** Waits for the notice, and takes its text away, so that the next one is told from it. */
const expectNotice = (phone: Phone, text: string) =>
  commentsOn(phone)
    .notice(text)
    .locator('.modal-message')
    .evaluate(message => message.replaceChildren());

test('two readers talk on a board; one deletes, the other blocks', async () => {
  const standIn = await openStandIn();
  const [ann, ben] = [await roomPhone(standIn, 'Ann'), await roomPhone(standIn, 'Ben')];
  const [anns, bens] = [commentsOn(ann), commentsOn(ben)];
  // The cover is looked up each time, since a restart replaces the page's elements.
  const coverOf = ({ page }: Phone) => findCover(page, MARROW);

  await anns.openBoard(await coverOf(ann));
  await anns.pane.getByText('love your feedback').waitFor();
  // The 400 line breaks must not stretch the row, which stays below 200 pixels. The image tag
  // after them has to appear as plain text, which is why the row can be found by it.
  await anns.post(`First!${'\n'.repeat(400)}<img src=x onerror=alert(1)>`);
  await anns.row('<img src=x').waitFor();
  expect((await anns.row('First!').boundingBox())!.height).toBeLessThan(200);

  await bens.openBoard(await coverOf(ben));
  await ben.tap(bens.row('First!').locator('.comment-star'));
  await ben.tap(bens.row('First!').locator('.comment__reply'));
  await bens.post('Second');
  await bens.row('Second').waitFor();
  await ben.fire('backbutton');
  // The star and the reply both count 1, and the third button bears no text.
  await expect
    .poll(() => bens.row('First!').locator('footer button').allInnerTexts())
    .toEqual(['1', '1', '']);

  await ann.tap(anns.row('First!').locator('.comment__reply'));
  await ann.tap(anns.row('Second').locator('.comment__reply'));
  // An answer to a reply names the person answered, and goes to an endpoint of its own, which has
  // to be asked exactly once.
  await anns.pane.getByText('@Ben').waitFor();
  await anns.post('Third');
  await anns.row('Third').waitFor();
  expect(standIn.requests('/postReplyToReply')).toHaveLength(1);

  // After a restart the count can only come from the server. It is 3, for "First!", "Second" and
  // "Third", so replies count as well.
  await ann.restart();
  await expect
    .poll(async () => (await coverOf(ann)).locator('.showcase-story-comments').innerText())
    .toBe('3');
  await anns.openBoard(await coverOf(ann));
  await expect.poll(textOf(ann, '.comment-board__count--story')).toBe('3');
  await anns.choose('First!', 'Delete this Comment');
  await anns.row('This comment was deleted').waitFor();

  // Ben's board was loaded before the deletion, so he can still pick "First!" and block its
  // writer.
  await bens.choose('First!', 'Block this user');
  await ben.closeDialog('YES');
  await ben.tap(bens.row('user blocked').locator('.comment__menu'));
  await ben.button('Report this user').waitFor();
  // "Report this user" has appeared by now, so the menu is open and the missing entry is really
  // missing.
  expect(await ben.button('Block this user').count()).toBe(0);
  await ben.restart();
  await bens.openBoard(await coverOf(ben));
  await ben.tap(bens.row('user blocked').locator('.comment__reply'));
  // "First!" was deleted, "blocked" stands in the place of Ann's "Third", and Ben's own "Second"
  // comes after it.
  await expect
    .poll(() => bens.pane.locator('.comment__text').allTextContents())
    .toEqual(['This comment was deleted', 'blocked', 'Second']);
  expect([...ann.errors, ...ben.errors]).toEqual([]);
});

test('a decision opens on the board once the reader has made it', async () => {
  const phone = await openPhone();
  const { page, reader, standIn } = phone;
  const comments = commentsOn(phone);
  const question = 'Mind. It’s hot, and you never wait.';
  await comments.openBoard(await findCover(page, MARROW));
  await phone.tap(page.getByRole('tab', { name: 'DECISIONS' }));
  await page.locator('.decision-row:disabled', { hasText: 'Choice 1' }).waitFor();
  // The question must not be anywhere in the page, not even hidden, as it would give the story
  // away.
  expect(await page.content()).not.toContain(question);
  await phone.fire('backbutton');

  await page.locator('.comment-board').waitFor({ state: 'detached' });
  // A count of 1250 is shown as 1.2k, cut off rather than rounded up. The answer comes a second
  // late, so the label has to be filled in afterwards.
  standIn.answerNext('/getStoryMessagesCount', { stall: 1000, status: 200, body: { messageCount: 1250 } });
  await reader.open(MARROW);
  await reader.readToChoice();
  await phone.tap('Comments: 1.2k');
  await comments.post('Tea, obviously');
  await comments.row('Tea, obviously').waitFor();
  await phone.fire('backbutton');
  await page.locator('.comment-panel').waitFor({ state: 'detached' });
  await phone.button('Comments: 1').waitFor();
  await reader.answer('Drink it');
  // The board unlocks a decision once it is remembered, so the request has to be out before the
  // page changes.
  await standIn.waitForRequest('/rememberDecisions');

  await phone.goto('/#showcase');
  await comments.openBoard(await findCover(page, MARROW));
  await phone.tap(page.getByRole('tab', { name: 'DECISIONS' }));
  await phone.tap(page.locator('.decision-row--icon-comment-fill', { hasText: question }));
  await page.locator('.comment-panel .comment', { hasText: 'Tea, obviously' }).waitFor();
  // Escape closes the thread alone, and the board beneath is still on the tab it was opened from.
  await page.keyboard.press('Escape');
  await page.getByRole('tab', { name: 'DECISIONS', selected: true }).waitFor();
  await phone.button('SEE MORE').waitFor();
});

test('a refusing server loses nothing, and a late page stays out of the next list', async () => {
  const phone = await openPhone();
  const { standIn } = phone;
  const comments = commentsOn(phone);
  standIn.answerNext('/getStoryMessages', { status: 500 });
  await comments.openBoard();
  await phone.tap('Try again');

  await comments.field.fill('Keep me');
  await phone.tap('Close');
  await phone.restart();
  await comments.openBoard();
  // The unsent text has outlived both closing the board and restarting the app.
  expect(await comments.field.inputValue()).toBe('Keep me');
  // With `showMessage` the server's own words are shown. The failures below come without it and
  // show the general text.
  standIn.answerNext('/postStoryMessage', { status: 403, body: { message: 'Not today', showMessage: true } });
  await phone.tap('POST');
  await expectNotice(phone, 'Not today');
  // It arrives, and only its answer is lost.
  const loseAnswer = (route: Route) => route.fetch().then(() => route.abort());
  // The route lets the request reach the server and then aborts its answer, once. The next POST
  // therefore repeats a comment that is already stored, and the list at the end of the test holds
  // it a single time.
  await phone.page.route('**/postStoryMessage', loseAnswer, { times: 1 });
  await phone.tap('POST');
  await expectNotice(phone, FAILED);
  await phone.tap('POST');
  const row = comments.row('Keep me');
  await row.waitFor();

  standIn.answerNext('/starStoryMessage', { status: 500 });
  await phone.tap(row.locator('.comment-star'));
  await expectNotice(phone, FAILED);
  // A refused star has to fall back to unpressed.
  expect(await row.locator('.comment-star').getAttribute('aria-pressed')).toBe('false');

  standIn.answerNext('/deleteStoryMessage', { status: 500 });
  await comments.choose('Keep me', 'Delete this Comment');
  await expectNotice(phone, FAILED);
  standIn.answerNext('/reportStoryComment', { status: 500 });
  await comments.choose('Keep me', 'Report this Comment');
  await phone.closeDialog('YES');
  await expectNotice(phone, FAILED);
  expect(await phone.page.locator('.footer-overlay').isHidden()).toBe(true);

  const late = { messages: [{ id: 9, username: 'Late', message: 'Too late' }], messageCount: 1 };
  // Requests are counted from here: `asked + 1` is the one for NEW, whose answer is held, and
  // `asked + 2` is that of the reopened board.
  const asked = standIn.requests('/getStoryMessages').length;
  const answer = standIn.holdNext('/getStoryMessages', { status: 200, body: late });
  await phone.tap('NEW');
  await phone.tap('Close');
  await comments.openBoard();
  await standIn.waitForRequest('/getStoryMessages', asked + 1);
  // The old answer is released when its list has already been closed, so "Too late" must not show
  // up in the new one.
  answer();
  await standIn.waitForRequest('/getStoryMessages', asked + 2);
  await expect.poll(() => comments.pane.locator('.comment__text').allTextContents()).toEqual(['Keep me']);
});

test('a decision’s thread gives the own profile no footer, and the board makes way for the cropper', async () => {
  const phone = await openPhone();
  const { page, standIn } = phone;
  const comments = commentsOn(phone);
  const topPage = page.locator('nrv-viewmanagerpage[active]');
  await becomeCreator(phone);
  const { id } = sampleLibrary()[0]!.record;
  // The start asks, too.
  const favorites = { status: 200, body: { stories: [id] }, times: Number.POSITIVE_INFINITY };
  standIn.answerNext('/getFavoriteStories', favorites);
  const { choice_indices } = sampleLibrary()[0]!.episodes[0]!.content;
  // Every choice of the first episode is marked as read, since the rows of unread decisions are
  // disabled.
  const commentBoardData = choice_indices.map(branch => ({ branch, hasUserRead: 1 }));
  standIn.answerNext('/getCommentBoardData', { status: 200, body: { commentBoardData } });
  await phone.tap('Your profile');
  await phone.tap(page.locator('.story-cell:not(:empty)'));
  await comments.openBoard(topPage);
  await phone.tap(page.getByRole('tab', { name: 'DECISIONS' }));
  await phone.tap(page.locator('.decision-row:enabled').last());
  await page.locator('.comment-panel').waitFor();
  await phone.fire('backbutton');
  await page.locator('.comment-panel').waitFor({ state: 'detached' });
  // Containers behind the open one are `inert`, so this picks the tab that can be tapped.
  await phone.tap(page.locator('.modal-container:not([inert])').getByRole('tab', { name: 'STORY' }));
  expect(await page.locator('#footer-container').isHidden()).toBe(true);

  await comments.post('Mine');
  // The way to the cropper leads from the own name on a comment to the own profile and its edit
  // button, with the board open until then.
  await phone.tap(comments.row('Mine').locator('.comment__name'));
  await phone.tap(topPage.locator('.profile-edit'));
  await page.locator('.comment-board').waitFor({ state: 'detached' });
});

test('a story that is reported through the copyright notice leaves the feed', async () => {
  const phone = await openPhone();
  const { page, standIn } = phone;
  const { cover } = commentsOn(phone);
  // The title is kept now, because the cover will be gone when the feed is checked.
  const title = (await cover.locator('.cover__title').textContent())!;
  await phone.tap(cover.locator('.cover__more'));
  await phone.tap('Report');
  await phone.tap('Intellectual property infringement');
  // Back leaves the notice for the list of reasons, from which it can be opened again.
  await phone.fire('backbutton');
  await phone.tap('Intellectual property infringement');

  // The first report is refused and the notice stays open, so the same button can be tapped again.
  standIn.answerNext('/reportBookWithReason', { status: 500 });
  await phone.tap('REPORT COPYRIGHT INFRINGEMENT');
  await expectNotice(phone, FAILED);
  await phone.tap('REPORT COPYRIGHT INFRINGEMENT');
  await page.getByText('Game Reported').waitFor();
  expect(standIn.lastBody('/reportBookWithReason')).toMatchObject({ reason: 'copyright' });
  await expect
    .poll(async () => {
      // An empty feed would lack the title, too, so the check also asks for at least one cover.
      const titles = await page.locator('.cover__title').allTextContents();
      return titles.length > 0 && !titles.includes(title);
    })
    .toBe(true);
});

test('a guest reports a stream, and is told when the host shuts it down', async () => {
  const standIn = await openStandIn();
  const [host, guest] = [await roomPhone(standIn, 'Hana'), await roomPhone(standIn, 'Gil')];
  await joinRoom(guest, (await hostRoom(host, 7101)).id);
  await guest.tap(guest.page.locator('.moderation-button'));
  await guest.tap('Report');
  await guest.tap('Spam');
  await guest.page.getByText('Livestream Reported').waitFor();

  // A toast about the new guest may lie over the button.
  await host.page.locator('.moderation-button').dispatchEvent('click');
  await host.tap('Shut down livestream');
  await host.closeDialog('SHUT DOWN');
  await guest.page.getByText('The host has ended this livestream.').waitFor();
});
