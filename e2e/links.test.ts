import { expect, test } from 'vitest';
import { playersOf } from '../services/game-server/players';
import { loggedEvents } from './driver/account';
import { findCover, titleInView } from './driver/landing';
import type { Phone } from './driver/phone';
import { until } from './driver/until';
import { openPhone } from './journey';

const DARK = 'Nine Minutes of Dark';

const sharedPath = async ({ page }: Phone) =>
  new URL(await page.getByRole('textbox', { name: 'Link' }).inputValue()).pathname;

test('a shared book opens for a second reader, once; without a link no sheet opens', async () => {
  const phone = await openPhone();
  const { standIn, page } = phone;
  const share = (await findCover(page, DARK)).getByRole('button', { name: 'Share' });
  standIn.answerNext('/l/', { status: 500 });
  await phone.tap(share);
  await page.getByText('Something went wrong. Please try again!').waitFor();
  expect(await page.getByRole('dialog', { name: 'Share' }).count()).toBe(0);

  await phone.tap(share);
  const path = await sharedPath(phone);
  await phone.screenshot('share-sheet');
  // The start opens its own address only after this answer, and must not lead away from the book then.
  standIn.answerNext('/getTestValues', { stall: 3000 });
  const answered = standIn.requests('/getTestValues').length;
  // No other book comes first, however long the link takes to be known.
  standIn.answerNext('/l/open', { stall: 1500 });
  const friend = await standIn.phone({ path });
  expect(await until('the first book', () => titleInView(friend.page))).toBe(DARK);
  await standIn.waitForRequest('/getTestValues', answered + 1);
  await standIn.waitForRequest('/addFriend');
  // Events that still wait for a connection end with the page.
  await expect.poll(() => loggedEvents(standIn, 'shared_episode_link_clicked')).toHaveLength(1);
  expect(await titleInView(friend.page)).toBe(DARK);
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
  await expect.poll(coins).toEqual([before! + 100, before! + 100]);
});
