import { expect, test } from 'vitest';
import type { EngineSavePoint } from '../contracts/engine/threads';
import { sampleLibrary } from '../services/sample-library';
import { openPhone } from './journey';

const TITLE = 'Saffron After Midnight';
/**
 * The id is looked up while the module loads, so a title missing from the library stops all the
 * tests here at once.
 */
const BOOK = sampleLibrary().find(({ record }) => record.title === TITLE)!.record.id;

test('a reader gives their name, pays an answer once, comes back to their place and reads to the end', async () => {
  const phone = await openPhone({ name: '' });
  const { page, reader, standIn, errors } = phone;
  // The class extends the browser's own AudioContext, since that name is read before it is
  // assigned anew. It has to be in place before the story creates its sound, and it lasts until
  // the page is reloaded.
  await page.evaluate(() => {
    globalThis.AudioContext = class extends AudioContext {
      constructor() {
        super();
        Object.assign(globalThis, { sound: this });
      }
      /** As an iPhone after a call: only a tap or a key brings the sound back. */
      override async resume() {
        // globalThis.event is the event being handled at this moment. Resuming from within the
        // app's resume event therefore fails, while the key press further down succeeds.
        if (globalThis.event?.type === 'resume') throw new Error('The sound is interrupted.');
        return super.resume();
      }
    };
  });
  const lastSave = () => standIn.lastBody<EngineSavePoint>('/save');
  const hearts = async () => Number(await page.locator('.story .user-heart-amount').innerText());
  await reader.open(TITLE);
  await reader.readTo(({ dialog }) => dialog !== '');
  await page.getByRole('dialog', { name: "Choose your character's name" }).waitFor();
  // The outer spaces have to go, and $& has to stay: as a replacement text in String.replace it
  // would stand for the match instead of itself.
  await reader.giveName(' Mo $& ');
  await reader.readTo(({ speaker }) => speaker === 'Mo $&');

  await reader.answer('Take the chalk');
  await reader.readToChoice();
  const before = await hearts();
  await reader.answer('Ask Kavi', 2);
  expect(standIn.requests('/payChoiceCost')).toHaveLength(1);
  expect(await hearts()).toBeLessThan(before);
  await standIn.waitForRequest('pan-sizzle.mp3');

  const place = await reader.readToText('let go now');
  // The place must have reached the server before the restart below, which expects to find the
  // same one again.
  await expect.poll(lastSave).toMatchObject({ branchName: 'pan', stepIndex: 5, state: { spark: 2 } });
  const sound = () => page.evaluate(() => (globalThis as { sound?: AudioContext }).sound?.state);
  await expect.poll(sound).toBe('running');
  await phone.fire('pause');
  await expect.poll(sound).toBe('suspended');
  await phone.fire('resume');
  await page.keyboard.press('Shift');
  await expect.poll(sound).toBe('running');
  await phone.restart();
  await reader.open(TITLE);
  expect(await reader.look()).toEqual(place);

  await reader.answer('Sell the cold ones');
  await reader.answer('Push them together');
  await reader.readToText('burned a hole');
  await reader.tapOn();
  await reader.tapAtEnd('Exit');
  await phone.waitForLanding();
  await expect.poll(lastSave).toMatchObject({ isFinal: true, state: { chalk: true } });
  // The poll above looks at the last save alone; this makes sure that the ending was not sent
  // twice.
  expect(standIn.requests('/save').filter(({ body }) => (body as EngineSavePoint).isFinal)).toHaveLength(1);
  expect(errors).toEqual([]);
});

test('nothing is forgotten while the network is gone, saves are slow and the memories of the book are away', async () => {
  const phone = await openPhone();
  const { page, reader, standIn } = phone;
  const lastSave = () => standIn.lastBody<EngineSavePoint>('/save');
  await reader.open(TITLE);
  await reader.answer('Take the chalk');
  await reader.readToChoice();
  await phone.setOffline(true);
  await page.locator('.network-offline:not(.removed)').waitFor();
  // Listening starts before the answer is given, because offline the request fails almost at once.
  const failedSave = page.waitForEvent('requestfailed', request => request.url().endsWith('/save'));
  await reader.answer('Custard buns');
  await failedSave;
  await phone.setOffline(false);
  await page.locator('.network-offline.removed').waitFor({ state: 'attached' });
  // No tap lies between the return of the network and this check, so the app has to send the
  // failed save again by itself.
  await expect.poll(lastSave).toMatchObject({ branchName: 'buns' });
  await reader.readToChoice();
  await expect.poll(lastSave).toMatchObject({ branchName: 'rush-2', state: { chalk: true } });

  standIn.answerNext(`/getStoryVariables/${BOOK}`, { status: 500, times: 2 });
  await phone.restart();
  await reader.open(TITLE);
  await reader.answer('Borrow Desmond');
  await reader.answer('Serve yours');
  await reader.readToText('burned a hole');
  // The saves are still under way when the reader leaves and opens the book again, so the story
  // can't rely on the server having them already.
  standIn.answerNext('/save', { stall: 1500, times: 3 });
  await reader.tapOn();
  await reader.leave();
  await reader.open(TITLE);
  await reader.readToText('chalk');
});

test('a story goes on where its reader has got to on another phone', async () => {
  const phone = await openPhone({ clock: true });
  const { page, reader, standIn } = phone;
  // The request is kept for its address and its authorization, with which the test later writes as
  // the same player.
  const saving = page.waitForRequest('**/save');
  await reader.open(TITLE);
  await reader.answer('Take the chalk');
  await reader.readToChoice();
  // The place at the question is the last that this phone sends.
  await expect
    .poll(() => standIn.lastBody('/save'))
    .toMatchObject({ isSavePoint: true, state: { chalk: true } });
  const save = await saving;
  const next = sampleLibrary().find(({ record }) => record.id === BOOK)!.episodes[1]!.entry.id;
  const place = {
    episodeId: next,
    branchName: 'intro',
    stepIndex: 2,
    state: { chalk: true },
    isFinal: false,
  };
  // Sent from the test and not from the page, so this phone learns nothing of the new place until
  // it next talks to the server.
  await fetch(save.url(), {
    method: 'PUT',
    headers: {
      'content-type': 'application/json',
      authorization: (await save.headerValue('authorization'))!,
    },
    body: JSON.stringify({ ...place, isSavePoint: false }),
  });
  await phone.skip(60_000);
  await reader.answer('Custard buns');
  await page.getByText('You have read on elsewhere.').waitFor();
  await reader.waitForStory();
  await reader.tapOn();
  await expect
    .poll(() => standIn.lastBody('/save'))
    .toMatchObject({ episodeId: next, state: { chalk: true } });
});

test('a story that can’t be loaded, or is left while it loads, leads back to the landing screen', async () => {
  const phone = await openPhone();
  const { page, reader, standIn } = phone;
  const request = '/getDecisionHistoryForPlaythrough';
  // The episode page asks ahead, and the story once more.
  standIn.answerNext(request, { status: 500, times: 2 });
  await reader.start(TITLE);
  await page.getByText('The story was unable to load. Please try again.').waitFor();
  await phone.closeDialog('OK');

  // Only one request is held, so the story opens normally when it is tried again at the end.
  standIn.holdNext(request);
  await reader.start(TITLE);
  await page.locator('.story .story-back-button').waitFor();
  await page.goBack();
  await phone.waitForLanding();
  await reader.open(TITLE);
});

// The slow path decides the order. A stalled pull, refused at first, ends after the story has
// opened; stalled test values delay the story until the pull is over.
test.each([
  ['after', '/getUserGameData', 500],
  ['before', '/getTestValues', undefined],
])(
  'a story’s address outlasts a first pull that ends %s it opens, and a step back leaves the story',
  async (_, slowPath, status) => {
    const phone = await openPhone({ open: false });
    const { page, reader, standIn } = phone;
    standIn.answerNext(slowPath, { stall: 2000, status });
    const address = `/#story/${sampleLibrary().find(({ record }) => record.id === BOOK)!.episodes[0]!.entry.id}/true/home`;
    // The first login says that the server has newer data.
    await page.route(
      '**/authenticate',
      async route =>
        route.fulfill({ json: { ...(await (await route.fetch()).json()), playerIdMatch: false } }),
      { times: 1 },
    );
    await phone.goto(address);
    await reader.waitForStory();
    // A refused pull is tried again.
    await expect.poll(() => standIn.requests('/getUserGameData').at(-1)?.status).toBe(200);
    await standIn.waitForRequest('/getBalanceV2', 4);
    // replace swaps the current entry instead of adding one. The story has to stay open all the
    // same, and one step back still reaches the blank page.
    await page.evaluate(() => location.replace('#search'));
    await reader.readToChoice();
    await page.goBack();
    expect(page.url()).toBe('about:blank');

    await phone.goto();
    await phone.waitForLanding();
    // This time the landing screen is already running, so the story's address adds an entry and
    // the step back returns to the feed.
    await phone.goto(address);
    await reader.waitForStory();
    await page.goBack();
    await phone.waitForLanding();
  },
);
