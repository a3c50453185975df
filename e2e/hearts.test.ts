/*
 * Plays through what gives and takes a reader's hearts, and through an event that leads to a book.
 * Each test opens a phone with servers of its own, works the screen as a reader would, and where
 * an amount matters compares the page with the player's record in the servers' state. What would
 * take long to reach by reading is written straight into that state, and a restart or a `resume`
 * then brings it to the phone. Refusals are ordered with `standIn.answerNext` before the tap that
 * sends the request.
 */
import { expect, test } from 'vitest';
import { engineEventsOf } from '../services/engine/events';
import { playersOf } from '../services/game-server/players';
import { assignmentsOf } from '../services/game-server/rewards/daily-goals';
import type { Phone } from './driver/phone';
import { tapFirstPack } from './driver/store';
import { openPhone } from './journey';

const TITLE = 'Saffron After Midnight';

const shownHearts = ({ page }: Phone) => page.locator('.hearts_button .user-heart-amount').textContent();
/**
 * Takes the first player in the store for the phone's reader, so a test that adds players can't
 * rely on it.
 */
const serverHearts = ({ services }: Phone) => playersOf(services.state).find()[0]!.hearts;

async function openGiveaways(phone: Phone) {
  await phone.tap(phone.page.locator('#rewards'));
  await phone.tap(phone.page.getByRole('tab', { name: 'Giveaways' }));
}

async function collect(phone: Phone) {
  await phone.tap('Collect');
  await phone.tap('Claim reward');
}

test('a reader who runs short cancels one payment, buys a pack, and pays the answer', async () => {
  const phone = await openPhone();
  const { page, reader, standIn } = phone;
  const { state } = phone.services;
  // One heart is too few for the answer tapped below, so that tap leads to the store. The phone
  // has already started with its old balance, hence the restart.
  state.transaction(() => Object.assign(playersOf(state).find()[0]!, { hearts: 1 }));
  await phone.restart();
  await reader.open(TITLE);
  await reader.answer('Take the chalk');
  await reader.readToChoice();
  await phone.tap(page.locator('.story :not([inert]) > nrv-choice', { hasText: 'Ask Kavi' }));

  await tapFirstPack(phone);
  await phone.tap('Cancel');
  await page.getByText('Purchase Failed').waitFor();
  await phone.closeDialog('OK');
  // A cancelled payment must not leave an order on the server.
  expect(standIn.requests('/orders')).toEqual([]);

  await tapFirstPack(phone);
  await phone.tap('Buy');
  await page.getByText('+50').waitFor();
  await phone.closeDialog('OK');
  const balances = await page.locator('.user-heart-amount, norvan-itembalances .count').allTextContents();
  // 1 heart and the 50 bought make 51. The set folds equal texts into one, so a single place that
  // still shows the old balance adds a second entry and fails.
  expect(new Set(balances)).toEqual(new Set(['51']));
  await phone.tap('Back');
  await page.locator('.iap-view').waitFor({ state: 'detached' });
  await reader.answer('Ask Kavi');
  // The server learns of the payment some time after the tap, so this polls. It asks only for less
  // than 51 and thus doesn't depend on the answer's price.
  await expect.poll(() => serverHearts(phone)).toBeLessThan(51);
});

test('a paid pack that the server could not check arrives after a reload, once', async () => {
  const phone = await openPhone();
  const { page, standIn } = phone;
  // Only the next check fails. The one after the restart gets a normal answer and delivers the
  // hearts.
  standIn.answerNext('/verifyIAPV2', { status: 500 });
  await phone.tap(page.locator('.hearts_button'));
  await tapFirstPack(phone);
  await phone.tap('Buy');
  await page.getByText('Purchase Failed').waitFor();

  await phone.restart();
  await page.getByText('Purchase Complete').waitFor();
  expect(await shownHearts(phone)).toBe('170');
  // Another start must not deliver the pack again: there are still two checks, the refused and the
  // accepted one, and still 170 hearts.
  await phone.restart();
  await phone.tap(page.locator('.hearts_button'));
  await page.getByText('$0.99').waitFor();
  expect([standIn.requests('/verifyIAPV2').length, serverHearts(phone)]).toEqual([2, 170]);
});

test('a finished episode earns a goal’s reward, and the next goals arrive in their time', async () => {
  const phone = await openPhone({ clock: true });
  const { page, reader, standIn } = phone;
  const badge = page.locator('.daily-goals-hud-badge');
  await openGiveaways(phone);
  await badge.waitFor({ state: 'hidden' });
  await page.goBack();
  await reader.open(TITLE);
  for (const answer of ['Take the chalk', 'Custard buns', 'Borrow Desmond', 'Serve yours'])
    await reader.answer(answer);
  await reader.readToText('burned a hole');
  await reader.tapOn();
  await standIn.waitForRequest('/updateDailyGoalsProgress');
  await phone.goto('/#rewards');
  await badge.waitFor();

  await phone.tap(page.getByRole('tab', { name: 'Giveaways' }));
  // The first claim is refused, and the reward must stay there to be collected a second time.
  standIn.answerNext('/claimDailyGoalsRewardV2', { status: 500 });
  await collect(phone);
  await page.getByText('Something went wrong. Please try again!').waitFor();
  await phone.closeDialog('OK');
  await collect(phone);
  await phone.closeDialog('Let’s read');
  await page.locator('.goal-card', { hasText: '0/2' }).waitFor();
  expect([await shownHearts(phone), serverHearts(phone)]).toEqual(['140', 140]);

  const { state } = phone.services;
  // One hour ahead, the same 3,600,000 ms that are skipped at the end to bring the next goal.
  const nextGoalTime = new Date(Date.now() + 3_600_000).toISOString();
  state.transaction(() =>
    Object.assign(assignmentsOf(state).find().at(-1)!, { progress: 2, state: 2, nextGoalTime }),
  );
  await phone.fire('resume');
  await collect(phone);
  await page.getByText('Next streak starts in').waitFor();
  await standIn.skip(3_600_000);
  await page.locator('.goal-card', { hasText: '0/3' }).waitFor();
});

test('an event’s flyout opens its book, also after one that could not be read', async () => {
  const phone = await openPhone({ services: { community: true } });
  const { page, reader } = phone;
  const { state } = phone.services;
  // A lone brace is not valid JSON, so this event's target can't be parsed. The list must still
  // show all three events, and another one must still open its book.
  state.transaction(() => Object.assign(engineEventsOf(state).get(2)!, { buttonTarget: '{' }));
  await phone.restart();
  await openGiveaways(phone);
  await expect.poll(() => page.locator('.event-list-item').count()).toBe(3);
  await phone.tap('Take the ferry');
  await phone.tap('Read now');
  await page.getByRole('heading', { name: 'Rules' }).waitFor();
  await phone.tap(page.locator('.accept-button'));
  await reader.waitForStory();
  await reader.answer('Take the chalk');
});
