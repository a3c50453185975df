import type { Request } from 'playwright-core';
import { expect, test } from 'vitest';
import type { EngineSavePoint } from '../contracts/engine/threads';
import { sampleLibrary } from '../services/sample-library';
import { findCover, findPlayButton, titleInView } from './driver/landing';
import type { Phone } from './driver/phone';
import { openPhone } from './journey';

const TITLE = 'Saffron After Midnight';
const FAILURE = 'Something went wrong. Please try again!';

/**
 * Reads the newest body sent to `/save`. Callers write `!` where an earlier step has already
 * caused a save, and `?.` in a poll that may start before one arrived.
 */
const lastSave = ({ standIn }: Phone) => standIn.lastBody<EngineSavePoint>('/save');
/**
 * The result is text, such as '2', so it is compared with strings and goes through `Number` before
 * it is held against a saved state.
 */
const pin = ({ page }: Phone, key: string) =>
  page
    .locator(`.cm-my-progress-hud-item[data-id=${key}]`)
    .textContent()
    .then(text => text?.trim());
const row = ({ page }: Phone, text: string) => page.locator('.replay-menu .reset-point', { hasText: text });

async function openReplayMenu(phone: Phone) {
  // The focus brings a faded panel back.
  await phone.page.keyboard.press('Shift');
  await phone.button('Replay from a choice').press('Enter');
}

test('a reader goes back to a choice, gets stars, follows the author and plays on at once', async () => {
  const phone = await openPhone();
  const { page, reader, standIn } = phone;
  await reader.open(TITLE);
  await reader.answer('Take the chalk');
  await reader.answer('Ask Kavi');
  await reader.readToText('let go now');
  expect(await pin(phone, 'spark')).toBe('2');
  await phone.tap(page.locator('.story-top-panel-my-progress-icon'));
  await page.locator('.cm-my-progress-item', { hasText: 'Spark2' }).waitFor();
  await phone.fire('backbutton');

  // Only reads of threads are aborted, so the menu can't load while writes still go through. The
  // route has to go before 'Try again' is tapped, or the retry would fail as well.
  await page.route('**/threads/**', route =>
    route.request().method() === 'GET' ? route.abort() : route.continue(),
  );
  await openReplayMenu(phone);
  await phone.button('Try again').waitFor();
  await page.unroute('**/threads/**');
  await phone.tap('Try again');
  // The row shows the progress at that choice, Spark 0, although the counter in the story stands
  // at 2.
  await phone.tap(row(phone, 'What do you cook').getByText('See progress'));
  await page.locator('.cm-my-progress-item', { hasText: 'Spark0' }).waitFor();
  await phone.fire('backbutton');

  // A refused reset must leave the reader in place, so the text from before the menu is expected
  // again once the dialog is closed.
  standIn.answerNext('/reset', { status: 400 });
  await phone.tap(row(phone, 'What do you cook').getByText('Select'));
  await phone.tap('Go back');
  await page.getByText(FAILURE).waitFor();
  await phone.closeDialog('OK');
  expect((await reader.look()).text).toContain('let go now');

  await openReplayMenu(phone);
  await phone.tap(row(phone, 'What do you cook').getByText('Select'));
  await phone.tap('Go back');
  await expect.poll(async () => (await reader.look()).text).toContain('What do you cook');
  await reader.waitForStory();
  // The counter falls from 2 to the 0 that 'See progress' announced for this choice.
  expect(await pin(phone, 'spark')).toBe('0');
  for (const answer of ['Ask Kavi', 'Sell the cold ones', 'Push them together']) await reader.answer(answer);
  // 'Ask Kavi' is answered twice in this journey, before and after going back, but is paid for
  // once.
  expect(standIn.requests('/payChoiceCost')).toHaveLength(1);

  await reader.readToText('burned a hole');
  const spark = await pin(phone, 'spark');
  // Two slow saves are queued before the tap that ends the episode, so the summary can't count on
  // a quick answer. The slash in the text it waits for ends the number: with a Spark of 3,
  // 'Spark3/' doesn't match 'Spark30/'.
  standIn.answerNext('/save', { stall: 1500, times: 2 });
  await reader.tapOn();
  await page.locator('.episode-summary-modal li', { hasText: `Spark${spark}/` }).waitFor();
  await phone.tap(phone.page.getByText('Continue', { exact: true }));
  const sheet = page.locator('.follow-sheet');
  // The failed follow must leave the count at 0. The answer is used up by the first tap, so the
  // second one succeeds and gives 1.
  standIn.answerNext('/subscribeToCreator', { status: 500 });
  await phone.tap(sheet.getByRole('button'));
  await page.getByText(FAILURE).waitFor();
  await sheet.getByText('0 followers').waitFor();
  await phone.closeDialog('OK');
  await phone.tap(sheet.getByRole('button'));
  await sheet.getByText('1 followers').waitFor();

  // Taken before 'Play', as the next episode is recognised only by a save with a different id.
  const first = lastSave(phone)!.episodeId;
  await reader.tapAtEnd('Play');
  await expect.poll(() => lastSave(phone)!.episodeId).not.toBe(first);
  // What was gathered in the first episode has to arrive in the next: the chalk, and the same
  // Spark count that was read from the screen.
  expect(lastSave(phone)!.state).toMatchObject({ chalk: true, spark: Number(spark) });
});

test('back offers other books; a finished episode is replayed for fun, then for good', async () => {
  const phone = await openPhone({ context: { reducedMotion: 'reduce' } });
  const { page, reader, standIn } = phone;
  // Neither the ranks nor the author's details ever arrive in this test, and the way out of the
  // episode must work without them.
  await page.route('**/*-performance-ranks*', route => route.abort());
  await page.route('**/getCreatorInfo', route => route.abort());
  await reader.open(TITLE);
  for (const answer of ['Take the chalk', 'Custard buns', 'Borrow Desmond', 'Serve yours'])
    await reader.answer(answer);
  await reader.readToText('burned a hole');
  await reader.tapOn();
  await phone.tap('Exit');
  await page.locator('.story.screen').waitFor({ state: 'hidden' });
  // The final save has to be in before saves are counted below. One that came later would look
  // like a save made by the replay for fun.
  await expect.poll(() => lastSave(phone)?.isFinal).toBe(true);

  // Begins where the book's play button can be found, so a story must be left before this is
  // called. The label in `mode` also serves as the sign that the ways to replay have opened.
  const replay = async (mode: string) => {
    await findPlayButton(page, TITLE);
    const button = page.locator('.episode-page').getByText('Replay').first();
    await phone.tapUntil('the ways to replay', button, () => phone.button(mode).isVisible());
    await phone.tap(mode);
  };
  // A replay for fun, even with answers and a step back to a choice, must add nothing: with 9
  // saves here, 9 are expected after leaving.
  const saves = standIn.requests('/save').length;
  await replay('Just for fun');
  await reader.waitForStory();
  await reader.answer('Take the chalk');
  await reader.answer('Custard buns');
  await openReplayMenu(phone);
  await phone.tap(row(phone, 'What do you cook').getByText('Select'));
  // When playing for fun, 'Select' takes effect at once, without the 'Go back' confirmation of the
  // first test.
  await expect.poll(async () => (await reader.look()).text).toContain('What do you cook');
  await reader.waitForStory();
  await reader.leave();
  expect(standIn.requests('/save')).toHaveLength(saves);

  await replay('Rewrite my story');
  await phone.closeDialog('Pick a moment');
  await phone.tap(row(phone, 'What do you cook').getByText('Select'));
  await reader.waitForStory();
  expect((await reader.look()).text).toContain('What do you cook');

  await phone.fire('backbutton');
  const card = page.locator('.msc-modal-story-container').first();
  const title = card.locator('.msc-modal-story-title');
  // The card can be there before its title, so an empty text is waited out. Otherwise `other`
  // could be blank and the search for its cover would mean nothing.
  await expect.poll(() => title.textContent()).not.toBe('');
  const other = (await title.textContent())!;
  const before = lastSave(phone)!.episodeId;
  await phone.tap(card);
  await expect.poll(() => lastSave(phone)!.episodeId).not.toBe(before);
  await reader.waitForStory();
  await reader.leave();
  await findCover(page, other);
  await phone.fire('backbutton');
  await phone.fire('backbutton');
  await page.getByText('Are you sure you want to EXIT the app?').waitFor();
});

test('at the end of what is written, the reader follows the author and finds another book', async () => {
  const phone = await openPhone();
  const { page, reader, standIn } = phone;
  // Skips the first episode and restricts the second, so the book ends after one episode. The
  // restart lets the app start with this configuration.
  const [, second] = sampleLibrary().find(({ record }) => record.title === TITLE)!.episodes;
  await standIn.configure('sections', 'restricted_games', { [second!.entry.id]: {} });
  await phone.restart();
  // Holds the matching requests that are still under way. Failed ones are removed as well as
  // finished ones, or the set would never become empty.
  const loading = new Set<Request>();
  page.on('request', request => /code|threads|ranks/.test(request.url()) && loading.add(request));
  page.on('requestfinished', request => loading.delete(request));
  page.on('requestfailed', request => loading.delete(request));
  await reader.open(TITLE);
  for (const answer of ['Take the chalk', 'Custard buns', 'Borrow Desmond', 'Serve yours'])
    await reader.answer(answer);
  await reader.readToText('burned a hole');
  // The summary has come while the reader read. The author and the other books come when the network is back.
  await standIn.waitForRequest('-performance-ranks.json');
  await expect.poll(() => loading.size).toBe(0);
  await phone.setOffline(true);
  await reader.tapOn();
  await phone.tap(page.locator('.episode-summary-modal').getByText('Continue', { exact: true }));
  await page.getByText('Next episode coming soon').waitFor();
  await phone.setOffline(false);
  await reader.tapAtEnd('Follow');
  await page.locator('.story-end').getByText('1 followers').waitFor();
  await standIn.waitForRequest('/subscribeToCreator');
  // The browser tells late of what it was refused offline.
  phone.errors.length = 0;

  const title = page.locator('.msc-modal-story-title').nth(1);
  await expect.poll(() => title.textContent()).not.toBe('');
  const other = await title.textContent();
  await phone.tap(title);
  await expect.poll(() => titleInView(page)).toBe(other);
  expect(phone.errors).toEqual([]);
});
