import { afterEach, beforeEach, expect, test } from 'vitest';
import type { EngineSavePoint } from '../contracts/engine/threads';
import { sampleLibrary } from '../services/sample-library';
import { openPhone, type Phone } from './phone';
import { Reader } from './reader';

const TITLE = 'Saffron After Midnight';
const BOOK = sampleLibrary().find(({ record }) => record.title === TITLE)!.record.id;

let phone: Phone;
let reader: Reader;

const requests = (path: string) =>
  phone.services.rehearsal.requests.filter(request => request.path.endsWith(path));
const lastSave = () => requests('/save').at(-1)?.body as EngineSavePoint;
const hearts = () => phone.page.locator('.story .user-heart-amount').innerText();

async function answerNext(text: string, taps?: number) {
  await reader.readToChoice();
  await reader.answer(text, taps);
}

async function restart() {
  await phone.page.reload();
  await reader.waitForShelf();
  await reader.open(TITLE);
}

beforeEach(async () => {
  phone = await openPhone({ open: false });
  reader = new Reader(phone);
  await reader.arrive();
});
afterEach(() => phone.stop());

test('a reader gives his name, pays an answer once, comes back to his place and reads to the end', async () => {
  const { page, errors } = phone;
  await reader.open(TITLE);
  await reader.giveName(' Mo $& ');
  await reader.readTo(({ speaker }) => speaker === 'Mo $&');

  await answerNext('Take the chalk');
  await reader.readToChoice();
  const before = Number(await hearts());
  await reader.answer('Ask Kavi', 2);
  expect(requests('/payChoiceCost')).toHaveLength(1);
  expect(Number(await hearts())).toBeLessThan(before);
  await expect.poll(() => requests('pan-sizzle.mp3').length).toBe(1);

  const place = await reader.readTo(({ text }) => text.includes('let go now'));
  await expect.poll(lastSave).toMatchObject({ branchName: 'pan', stepIndex: 5, state: { spark: 2 } });
  await restart();
  expect(await reader.look()).toEqual(place);

  await answerNext('Sell the cold ones');
  await answerNext('Push them together');
  await reader.readTo(({ text }) => text.includes('burned a hole'));
  await page.touchscreen.tap(195, 200);
  await reader.waitForShelf();
  await expect.poll(lastSave).toMatchObject({ isFinal: true, state: { chalk: true } });
  expect(errors).toEqual([]);
});

test('nothing is forgotten while the network is gone, saves are slow and the memories of the book are away', async () => {
  const { context, page, services } = phone;
  await reader.open(TITLE);
  await reader.giveName('Mo');
  await answerNext('Take the chalk');
  await context.setOffline(true);
  await page.locator('.network-offline:not(.removed)').waitFor();
  await answerNext('Custard buns');
  // The place after the answer can't be saved.
  await page.waitForTimeout(500);
  await context.setOffline(false);
  await page.locator('.network-offline.removed').waitFor({ state: 'attached' });
  await expect.poll(lastSave).toMatchObject({ branchName: 'buns' });
  await reader.readToChoice();
  await expect.poll(lastSave).toMatchObject({ branchName: 'rush-2', state: { chalk: true } });

  services.rehearsal.expect({ path: `/getStoryVariables/${BOOK}`, fail: true });
  await restart();
  await answerNext('Borrow Desmond');
  await answerNext('Serve yours');
  await reader.readTo(({ text }) => text.includes('burned a hole'));
  services.rehearsal.expect({ path: '/save', stall: 1500, times: 3 });
  await page.touchscreen.tap(195, 200);
  await page.getByRole('button', { name: 'Read episode 2' }).waitFor();
  await reader.open(TITLE);
  await reader.readTo(({ text }) => text.includes('chalk'));
});

test('a story that can’t be loaded, or is left while it loads, leads back to the shelf', async () => {
  const { page, services } = phone;
  const request = '/getDecisionHistoryForPlaythrough';
  const start = page.locator('.book-card', { hasText: TITLE }).locator('.book-card__read');
  services.rehearsal.expect({ path: request, status: 500 });
  await start.tap();
  await page.getByText('The story was unable to load. Please try again.').waitFor();
  await reader.closeDialog('OK');

  services.rehearsal.expect({ path: request, stall: 3000 });
  await start.tap();
  await page.locator('.story .story-back-button').waitFor();
  await page.goBack();
  await reader.waitForShelf();
  await reader.open(TITLE);
});
