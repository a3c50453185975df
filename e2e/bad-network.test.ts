import { expect, test } from 'vitest';
import type { EngineSavePoint } from '../contracts/engine/threads';
import { sampleLibrary } from '../services/sample-library';
import { NETWORK_FAILURE } from '../src/config/texts';
import { openDiscovery, shelf } from './driver/discovery';
import { turnPage } from './driver/landing';
import { openPhone, openStandIn } from './journey';

const TITLE = 'Saffron After Midnight';

test('an ending that was read without network reaches the server after the app was killed', async () => {
  const phone = await openPhone();
  const { reader, standIn } = phone;
  await reader.open(TITLE);
  for (const answer of ['Take the chalk', 'Custard buns', 'Borrow Desmond', 'Serve yours'])
    await reader.answer(answer);
  await reader.readToText('burned a hole');
  await phone.setOffline(true);
  // A body can be null, which `?.` turns into false instead of an error.
  const isEnding = (body: unknown) => Boolean((body as EngineSavePoint | null)?.isFinal);
  const isKept = () =>
    phone.page.evaluate(() => JSON.stringify(localStorage).includes('isEpisodeComplete\\":true'));
  await phone.tap(reader.stage);
  // Each round looks first and taps only if the ending isn't kept yet. The app may be killed only
  // after that, since the stored copy is all that outlives it.
  await expect.poll(async () => (await isKept()) || phone.tap(reader.stage)).toBe(true);
  await phone.kill();
  await phone.setOffline(false);
  // No ending has arrived so far, so the one that comes after the new start must have been sent
  // from storage. Exactly one is expected, with the state from the first choice.
  expect(standIn.requests('/save').filter(({ body }) => isEnding(body))).toEqual([]);

  await phone.goto();
  await expect
    .poll(() => standIn.requests('/save').filter(({ body }) => isEnding(body)))
    .toMatchObject([{ status: 200, body: { state: { chalk: true } } }]);
});

test('covers that are first seen without network fill in when it is back', async () => {
  const phone = await openPhone();
  const { page } = phone;
  await phone.setOffline(true);
  const missing = page.locator('.cover:not(.tombstone) [data-missing]');
  // Turns pages until a cover without its picture comes up, as the first pages may have been
  // loaded before the network went.
  while (!(await missing.count())) await turnPage(phone);
  await phone.setOffline(false);
  await expect.poll(() => missing.count()).toBe(0);
  // Having a picture isn't enough; each one must also have been decoded.
  await expect.poll(() => page.locator('.cover__image:not(.is-decoded)').count()).toBe(0);
});

test('cards that are first seen without network fill in when it is back', async () => {
  const phone = await openPhone();
  // Another shelf asks for it, too, and would bring it before the network goes.
  const { record } = sampleLibrary().find(({ record }) => record.title === 'One Call Home')!;
  phone.standIn.holdNext(`/single/${record.id}`);
  await openDiscovery(phone);
  await shelf(phone, 'featured').locator('b').first().waitFor();
  await phone.setOffline(true);
  // The shelf comes into view only after the network is gone, so its cards are still 'Loading'
  // when it returns.
  await shelf(phone, 'Science fiction').scrollIntoViewIfNeeded();
  const cards = shelf(phone, 'Science fiction').locator('li');
  await cards.getByRole('button', { name: 'Loading' }).first().waitFor();
  await phone.setOffline(false);
  await cards.locator('b').first().waitFor();
  await expect.poll(() => cards.locator('img[data-missing]').count()).toBe(0);
});

test('a payment that fails says so, and one whose answer is lost is honoured', async () => {
  const phone = await openPhone();
  const { page, reader, standIn } = phone;
  await reader.open(TITLE);
  await reader.answer('Take the chalk');
  standIn.answerNext('/payChoiceCost', { status: 500 });
  await reader.answer('Ask Kavi');
  await expect.poll(async () => (await reader.look()).dialog).toContain('Something went wrong');
  await phone.closeDialog('OK');

  // `route.fetch` lets the payment reach the server, and the abort then hides the answer. The
  // server has taken the hearts while the app sees a failed request.
  await page.route('**/payChoiceCost', route => route.fetch().then(() => route.abort()));
  await reader.answer('Ask Kavi');
  await reader.readToText('let go now');
  // One refused payment and one accepted: the lost answer must not lead to a second charge. The
  // balance starts at 120, so anything below it shows that the payment counts.
  expect(standIn.requests('/payChoiceCost').map(({ status }) => status)).toEqual([500, 200]);
  expect(Number(await page.locator('.story .user-heart-amount').first().textContent())).toBeLessThan(120);
});

test('a balance that fails at the start is not shown as 0, and is asked for until it is known', async () => {
  const standIn = await openStandIn();
  // Set before the phone is opened, so even the first request for the balance fails, and so does
  // each later one until the reset below.
  standIn.answerNext('/getBalanceV2', { status: 500, times: Number.POSITIVE_INFINITY });
  const phone = await standIn.phone();
  const hearts = () => phone.page.locator('.header .user-heart-amount').textContent();
  expect(await hearts()).toBe('…');
  await phone.reader.open(TITLE);
  expect(await phone.page.locator('.story .user-heart-amount').first().textContent()).toBe('…');
  standIn.services.rehearsal.reset();
  // Nothing is tapped or reloaded here, so the number can appear only if the app keeps asking by
  // itself.
  await expect.poll(hearts).toBe('120');
});

test('an outage is told once, and the app logs in by itself when it is over', async () => {
  const phone = await openPhone({ clock: true });
  const { page, standIn } = phone;
  let failures = 0;
  page.on('console', message => message.text().startsWith('[LOGIN] failed') && failures++);
  await phone.setOffline(true);
  await phone.fire('resume');
  await page.getByText(NETWORK_FAILURE).waitFor();
  await phone.closeDialog('OK');
  // A second failure shows that the app goes on trying, and the next check that it doesn't open
  // another dialog for it. Dialogs that are fading out are still in the page and are left out of
  // that count.
  await expect.poll(() => failures).toBeGreaterThan(1);
  expect(await page.locator('.modal-container:not(.anim-out)').count()).toBe(0);
  await phone.setOffline(false);
  // The first login was made at the start, so the second request is the one that ends the outage.
  await standIn.waitForRequest('/authenticate', 2);
});

test('a save that is never answered doesn’t keep the book shut', async () => {
  const phone = await openPhone();
  const { page, reader, standIn } = phone;
  await reader.open(TITLE);
  // A handler that neither continues, fulfils nor aborts leaves the request hanging for good.
  await page.route('**/save', () => undefined);
  await reader.tapOn();
  await reader.tapOn();
  const place = await reader.look();
  // The book is left only once the second step is on the device, because the server won't have it.
  // Opening the book again must then lead to the same place.
  await expect.poll(() => page.evaluate(() => JSON.stringify(localStorage))).toContain('step\\":2');
  await page.goBack();
  await phone.waitForLanding();
  await reader.open(TITLE);
  expect(await reader.look()).toEqual(place);
  expect(standIn.requests('/save').length).toBeLessThan(2);
});

test('an episode file that is never answered comes from the engine, and without that the wait ends once', async () => {
  const phone = await openPhone({ clock: true });
  const { page, reader } = phone;
  const { id } = sampleLibrary().find(({ record }) => record.title === TITLE)!.episodes[0]!.entry;
  const file = `**/uuid-${id}-*`;
  const startAndWait = async (ms: number) => {
    // The wait for the request starts together with the tap, so a quick request isn't missed. Time
    // is skipped only after the story screen is up with its request on the way.
    await Promise.all([page.waitForRequest(file), reader.start(TITLE)]);
    await page.locator('.story .story-back-button').waitFor();
    await phone.skip(ms);
  };
  // With the file hanging, 5 seconds are enough for the story to come from the engine.
  await page.route(file, () => undefined);
  await startAndWait(5000);
  await reader.waitForStory();

  await phone.restart();
  // Now the engine's answer hangs as well, so after 15 seconds the reader has to be told instead
  // of waiting on.
  await page.route('**/getEpisodeContent/*', () => undefined);
  await startAndWait(15_000);
  await page.getByText('The story was unable to load. Please try again.').waitFor({ timeout: 10_000 });
});

test('speech bubbles take their book’s colour when it comes late', async () => {
  const phone = await openPhone();
  const { page, reader, standIn } = phone;
  const title = 'Nine Minutes of Dark';
  const [first] = sampleLibrary().find(({ record }) => record.title === title)!.episodes;
  // A late answer is asked for again.
  const answer = standIn.holdNext(`/getEpisodeInfo/${first!.entry.id}`, { times: Number.POSITIVE_INFINITY });
  await reader.open(title);
  const bubble = page.locator('.story :not([inert]) > nrv-dialogue');
  const colour = () => bubble.evaluate(element => getComputedStyle(element).filter);
  expect(await colour()).toBe('none');
  answer();
  await expect.poll(colour).toContain('hue-rotate');
  await reader.tapOn();
  // Checked once, without polling: the next bubble must have the colour from the start.
  expect(await colour()).toContain('hue-rotate');
});
