import type { Locator } from 'playwright-core';
import { expect, test } from 'vitest';
import { accountsOf, devicesOf } from '../services/accounts';
import { messagesOf } from '../services/comments/messages';
import { authors } from '../services/community/people';
import { playersOf } from '../services/game-server/players';
import { commentsOn } from './driver/comments';
import { pastFirstRun } from './driver/first-run';
import { findCover } from './driver/landing';
import { messagesOn } from './driver/messages';
import type { Phone } from './driver/phone';
import { playerIdOf } from './driver/room-phones';
import { see } from './driver/screen';
import { until } from './driver/until';
import { openPhone, openStandIn } from './journey';

const OOPS = 'Oops! Something went wrong.';
/**
 * Holds for one request: `answerNext` is called again for each failure, and the repeated step then
 * gets the real answer.
 */
const REFUSED = { status: 500 };

/** The browser drops a tap that follows a quick stroke, so this taps until the row goes. */
async function deleteRow(phone: Phone, row: Locator) {
  // Until the row stands still and nothing covers it.
  await row.tap({ trial: true });
  // The place is read after the trial tap, since a row that still moves would leave the stroke
  // beside it. The stroke runs 180 px to the left and drifts 4 px down, as a finger does.
  const { x, y } = (await row.boundingBox())!;
  await phone.swipe([x + 300, y + 20], [x + 120, y + 24]);
  // A handle stays with this very button, so `isConnected` turns false when its row goes. A
  // locator would search again and could find the button of another row.
  const button = (await row.locator('.activity__delete').elementHandle())!;
  await phone.tapUntil('the row to go', button, () => button.evaluate(element => !element.isConnected), 500);
}

test('a reply and a star reach the bell, and the answer goes back', async () => {
  const standIn = await openStandIn();
  const [ann, ben] = [await standIn.phone({ name: 'Ann' }), await standIn.phone({ name: 'Ben', wide: true })];
  const [anns, bens] = [messagesOn(ann), messagesOn(ben)];
  await commentsOn(ann).openBoard();
  await commentsOn(ann).post('Who has the key?');
  await commentsOn(ann).row('Who has the key?').waitFor();
  const board = commentsOn(ben);
  // Ben's landing has many covers, so the title that Ann's board shows leads him to the same
  // story.
  const title = await commentsOn(ann).cover.locator('.cover__title').textContent();
  await board.openBoard(await findCover(ben.page, title!));
  await ben.tap(board.row('Who has the key?').locator('.comment-star'));
  await ben.tap(board.row('Who has the key?').locator('.comment__reply'));
  // The parent comment shows once the board is set to answer it. Posting earlier could start a new
  // comment in place of a reply.
  await board.pane.locator('.comment--parent').waitFor();
  // The tags must come out as plain text. Were they taken as markup, the text would read "The
  // ferryman." and the later waits for the text with its tags would time out.
  await board.post('The <b>ferryman</b>.');
  // Ann starts anew only after the reply has reached the server, because the bell should count
  // both the star and the reply.
  await standIn.waitForRequest('/postStoryReply');

  await ann.restart();
  await expect.poll(() => anns.bell.textContent()).toBe('2');
  // Set before the screen opens, so that its first load fails and offers "Try again".
  standIn.answerNext('/getMessageCenterData', REFUSED);
  await anns.open();
  await ann.tap('Try again');
  await ann.tap(anns.row('Ben liked your comment on'));
  await anns.screen.locator('.liker', { hasText: 'Ben' }).waitFor();
  await ann.screenshot('likes');
  await ann.tap('SHOW MORE');
  await commentsOn(ann).row('The <b>ferryman</b>.').waitFor();
  await ann.fire('backbutton');
  // The two ways back, the phone's button and the browser's history, are used one after the other.
  // The pane has to be gone first, or the second step could act on the board and not on the list
  // of likers.
  await commentsOn(ann).pane.waitFor({ state: 'detached' });
  await ann.page.evaluate(() => history.back());
  await ann.tap(anns.row('Ben replied to your comment on').locator('.activity__open'));
  await anns.screen.locator('.is-target', { hasText: 'The <b>ferryman</b>.' }).waitFor();
  const field = anns.screen.locator('textarea');
  await field.fill('I doubt it.');
  // With a draft in the field, Back asks first. The dialog's own BACK returns to the chain, where
  // the same field is still in use below.
  await ann.tap('Back');
  await ann.closeDialog('BACK');
  standIn.answerNext('/postReplyToReply', REFUSED);
  await field.focus();
  await ann.tap('REPLY');
  await see(ann, 'An error occurred');
  // The refused reply leaves the draft alone, so the next tap on REPLY sends it without typing it
  // again.
  expect(await field.inputValue()).toBe('I doubt it.');
  await ann.tap('REPLY');
  await see(ann, 'Message sent.');
  await ann.goto('/#showcase');
  // The wait for the response begins together with the restart, as the count may arrive before the
  // restart is done. Having it also means that a hidden bell isn't just one whose count is still
  // on its way.
  await Promise.all([ann.restart(), ann.page.waitForResponse(/getMessageCenterQueueCount/)]);
  await anns.open();
  await expect.poll(() => anns.bell.isHidden()).toBe(true);

  // A mouse swipes too, and the keyboard reaches the delete button.
  await ben.restart();
  await bens.open();
  const answer = bens.row('I doubt it.');
  await answer.hover();
  const { x, y } = (await answer.boundingBox())!;
  await ben.page.mouse.move(x + 250, y + 20);
  await ben.page.mouse.down();
  // Three steps make the mouse pass x + 200 and x + 150 before it ends at x + 100, so the page
  // sees a drag and not one jump.
  await ben.page.mouse.move(x + 100, y + 20, { steps: 3 });
  await ben.page.mouse.up();
  expect(await answer.getAttribute('class')).toContain('is-swiped');
  // `press` focuses the button first, so no pointer is involved. The reply was Ben's sole message,
  // which is why the empty screen follows.
  await answer.locator('.activity__delete').press('Enter');
  await see(ben, 'Start a conversation in your favorite story.');
  await ben.screenshot('empty');
  await ben.page.goBack();
  await bens.screen.waitFor({ state: 'hidden' });
});

test('an author deletes a row and misses nothing, reads a long chain and marks all comments read', async () => {
  const author = authors[0]!;
  const user = { ...(pastFirstRun('Ines').user as object), authorId: author.authorId };
  const phone = await openPhone({ stored: { user }, services: { community: true } });
  const { standIn, page } = phone;
  const { state, community } = standIn.services;
  const playerId = await playerIdOf(phone);
  // The phone has a player of its own by now. Its device is moved to the author's account, and
  // that account takes the phone's player as its active one while the author's stays the main one.
  // Both halves are needed for the phone to act as the author.
  state.transaction(() => {
    devicesOf(state).first({ playerId })!.accountId = author.accountId;
    Object.assign(accountsOf(state).get(author.accountId)!, {
      mainPlayerId: author.playerId,
      activePlayerId: playerId,
    });
  });
  const ask = community!.as(author).game;
  // Asks the server directly, before anything is deleted. A page of one row is enough, since just
  // the total matters here.
  const { totalLength } = ask('/getMessageCenterData', { page: 0, pageSize: 1 });
  const messages = messagesOn(phone);
  await messages.open();

  const newest = messages.row('Fair. Then I will see you');
  await newest.getByText('Episode 2.').waitFor();
  await phone.screenshot('activity');
  await phone.tap(newest.locator('.activity__open'));
  await messages.screen.locator('.is-target').waitFor();
  await phone.screenshot('chain');
  const entries = messages.panel.locator('.comment');
  // Measures how far the reader's comment jumps when earlier ones are put in above it. It all
  // happens inside the page, because a round trip to the test would miss the frame in which they
  // arrive.
  const shift = await messages.panel.evaluate(async panel => {
    const first = panel.querySelector('.comment')!;
    await new Promise(done => setTimeout(done, 600));
    panel.scrollTop = 10;
    const before = first.getBoundingClientRect().top;
    // Compares elements, not texts: the loop ends at the frame where another comment has become
    // the first. `first` must stay in the document, as its new place is measured next.
    while (panel.querySelector('.comment') === first) await new Promise(requestAnimationFrame);
    return first.getBoundingClientRect().top - before;
  });
  // Leaves room for rounding to whole pixels. Without a correction of the scroll position, the
  // shift would be the height of what was inserted.
  expect(Math.abs(shift)).toBeLessThan(1.5);
  await until('the comment', async () => {
    // Goes to the top, or 200 px away from it when already there, so that the panel arrives at the
    // top again and again. From 340 it goes to 0, then to 200, then to 0.
    await messages.panel.evaluate(panel => panel.scrollTo(0, panel.scrollTop ? 0 : 200));
    return entries.getByText('Ask me anything').count();
  });
  // An exact number, so a page of the chain that is missing or shown twice would be noticed.
  expect(await entries.count()).toBe(24);
  await page.keyboard.press('Escape');

  // The row leaves at the tap and comes back when the server refuses, which is why the same
  // locator can be used for a second deletion.
  standIn.answerNext('/removeFromMessageQueue', REFUSED);
  await deleteRow(phone, newest);
  await see(phone, OOPS);
  await deleteRow(phone, newest);
  await standIn.waitForRequest('/removeFromMessageQueue', 2);
  // Makes a later page of the feed fail. The loop below presses the button in the notice and goes
  // on.
  standIn.answerNext('/getMessageCenterData', REFUSED);
  // Successive looks overlap, and a set counts a row once however often it is seen.
  const listed = new Set<string>();
  await until('the end of the feed', async () => {
    const { keys, isAtEnd } = await messages.panel.evaluate(async panel => {
      panel.querySelector<HTMLElement>('.load-notice button')?.click();
      const isLoading = Boolean(panel.querySelector('.tombstone:not(.removed), .load-notice'));
      // The end is judged before the panel scrolls on, and in the same look that gathers the keys,
      // so the last rows are included. One pixel of slack allows for fractions: 1200 + 800 reaches
      // the end of 2001.
      const isAtEnd = !isLoading && panel.scrollTop + panel.clientHeight >= panel.scrollHeight - 1;
      const keys = [...panel.querySelectorAll<HTMLElement>('.activity')].map(row => row.dataset.id!);
      if (!isLoading) panel.scrollTop += 500;
      return { keys, isAtEnd };
    });
    for (const key of keys) listed.add(key);
    return isAtEnd;
  });
  // The total from before, less the one deleted row: neither the refused page nor the refused
  // deletion may cost or repeat a row.
  expect(listed.size).toBe(totalLength - 1);
  await until('the patrons', async () => {
    await messages.panel.evaluate(panel => panel.scrollBy(0, -300));
    return messages.row('became your patron!').count();
  });
  await phone.tap(messages.row('became your patron!').getByRole('button', { name: 'View' }));
  await page.locator('.person-row:not(.tombstone)').first().waitFor();
  await phone.screenshot('patrons');
  await phone.fire('backbutton');

  await messages.choose('Game Comments');
  await messages.screen.locator('.writer-comment__episode', { hasText: 'EP.' }).first().waitFor();
  await phone.screenshot('creator');
  const withUnread = messages.screen.locator('.comment__reply:not([data-unread="0"])');
  await until('unread replies', async () => {
    await messages.panel.evaluate(panel => panel.scrollBy(0, 300));
    return withUnread.count();
  });
  await withUnread.first().scrollIntoViewIfNeeded();
  // `withUnread` stops matching this button once its replies are read, and would then move on to
  // another comment. The id keeps hold of the same one.
  const id = await withUnread.first().evaluate(button => button.closest<HTMLElement>('.comment')!.dataset.id);
  const replies = messages.panel.locator(`[data-id="${id}"] .comment__reply`);
  const unread = async () => Number(await replies.getAttribute('data-unread'));
  const scrollTop = () => messages.panel.evaluate(panel => panel.scrollTop);
  // Both are read before the tap, to compare with after the return: fewer unread replies, at the
  // same scroll position.
  const [before, place] = [await unread(), await scrollTop()];
  await phone.tap(withUnread.first());
  await commentsOn(phone).pane.locator('.comment--reply').first().waitFor();
  await phone.fire('backbutton');
  await expect.poll(unread).toBeLessThan(before);
  expect(await scrollTop()).toBe(place);
  await phone.tap('Mark all as read');
  // Looks at the server's own records, as the page could clear its marks without them.
  await expect.poll(() => messagesOf(state).count({ unreadBy: author.authorId })).toBe(0);
  await expect.poll(() => messages.bell.isHidden()).toBe(true);
  expect(await phone.button('Mark all as read').count()).toBe(0);
});

test('a gift arrives once although its answer is lost, and a refused daily reward stays', async () => {
  const phone = await openPhone({ services: { community: true } });
  const { standIn, page } = phone;
  const messages = messagesOn(phone);
  const playerId = await playerIdOf(phone);
  /** Mail buttons ignore a second tap for a moment, so this taps until one counts. */
  const claim = async (title: string, path: string) => {
    // Every call has its own flag, so an earlier request to the same path doesn't end a second
    // claim.
    let isSent = false;
    page.on('request', request => {
      isSent ||= request.url().endsWith(path);
    });
    await phone.tapUntil(`the claim of "${title}"`, messages.mail(title).getByRole('button'), () => isSent);
  };

  // The feed's answer comes 800 ms late, when the inbox is already open. The badge must still say
  // 3 after it. The wait is set up before the tap, so the response can't slip by.
  standIn.answerNext('/getMessageCenterData', { stall: 800 });
  const lateAnswer = page.waitForResponse(/getMessageCenterData/);
  await phone.tap('Messages');
  await messages.choose('Inbox');
  await messages.mail('A gift').waitFor();
  await lateAnswer;
  await expect.poll(() => messages.tab('Inbox').getAttribute('data-badge')).toBe('3');
  expect(await messages.screen.locator('.mail').count()).toBe(4);
  await phone.screenshot('inbox');

  standIn.answerNext('/dailyRewardReceivedV2', REFUSED);
  await claim('Your daily hearts', '/dailyRewardReceivedV2');
  await see(phone, OOPS);
  await claim('Your daily hearts', '/dailyRewardReceivedV2');
  await messages.mail('Your daily hearts').waitFor({ state: 'detached' });

  // The request reaches the server, which pays out, but its answer is dropped, so the page takes
  // the claim for failed. `times: 1` lets the second claim through untouched.
  await page.route('**/redeemRewardMailV2', route => route.fetch().then(() => route.abort()), { times: 1 });
  await claim('A gift', '/redeemRewardMailV2');
  await expect.poll(() => playersOf(standIn.services.state).get(playerId)!.hearts).toBe(145);
  // The server has paid already and says so. The page must still catch up with the hearts and the
  // flower that the lost answer would have brought.
  await claim('A gift', '/redeemRewardMailV2');
  await see(phone, 'Already claimed');
  await expect.poll(() => page.locator('.user-heart-amount').first().textContent()).toBe('145');
  await expect.poll(async () => JSON.stringify(await phone.stored('purchases'))).toContain('flower_white');
  // Reloading before this request has arrived could bring the claimed gift back into the inbox.
  await standIn.waitForRequest('/dismissSystemUserMail');

  await page.reload();
  await messages.mail('Welcome to Norvan').waitFor();
  expect(await messages.screen.locator('.mail').count()).toBe(2);
  // Still 145 hearts, so the second claim added nothing.
  expect(playersOf(standIn.services.state).get(playerId)).toMatchObject({ hearts: 145, coins: 650 });
});
