/*
 * Three journeys through the choice of an avatar for a book. Each starts with an empty record of
 * styles in storage, which makes the app ask; the answer fills that record, and a later play of
 * the same book goes straight into the story. The player's own picture is recognised by its green
 * colour on the stage, so the same check serves for the preview and for the story.
 */
import { expect, test } from 'vitest';
import { avatars, GREEN, greenPicture, pick, stageShows } from './driver/avatar';
import { findPlayButton } from './driver/landing';
import type { Phone } from './driver/phone';
import { openPhone } from './journey';

const BOOK = 'Saffron After Midnight';
const OTHER_BOOK = 'The Last Ferry to Marrow';
const STYLES = 'storyAvatarTypeByStoryUuid';

const showsPicture = (phone: Phone) => stageShows(phone, GREEN);

/**
 * Needs the choice to be open and ends on the preview. Nothing is confirmed yet, so each caller
 * decides what 'Confirm' will meet.
 */
async function cropOwnPicture(phone: Phone) {
  await phone.tap('Upload');
  await pick(phone, await greenPicture(phone));
  await phone.tap('Preview');
  await expect.poll(() => showsPicture(phone)).toBe(true);
}

test('the first play of a book asks for an avatar, and the story shows the own picture', async () => {
  const phone = await openPhone({ stored: { [STYLES]: {} } });
  const { page, reader } = phone;
  await reader.start(BOOK);
  await page.getByRole('radio', { name: 'Author`s Choice', checked: true }).waitFor();
  await phone.tap('Edit the name');
  await page.getByRole('textbox').fill('Wren');
  await phone.tap('Confirm the name');
  await page.getByText('Wren').waitFor();

  await cropOwnPicture(phone);
  // A phone's file picker sends the app to the background and back.
  const logins = phone.standIn.requests('/getUserAvatarV2').length;
  await phone.fire('pause');
  await phone.fire('resume');
  await phone.standIn.waitForRequest('/getUserAvatarV2', logins + 1);
  await phone.tap('Confirm');
  await page.getByRole('radio', { name: 'Custom Art Avatar', checked: true }).waitFor();
  // The picture is stored as a data URL, with the base64 data after the comma. A PNG has 8 bytes
  // of signature, then 4 of length and 4 of chunk type, so the width starts at byte 16 and the
  // height at byte 20.
  const png = Buffer.from((await avatars(phone))[1].properties.image!.split(',')[1]!, 'base64');
  expect([png.readUInt32BE(16), png.readUInt32BE(20)]).toEqual([843, 1200]);

  // Taps "PLAY".
  await reader.waitForStory();
  await reader.readTo(({ speaker }) => speaker === 'Wren');
  await expect.poll(() => showsPicture(phone)).toBe(true);

  // After a new start, the style and the picture can come only from what was kept, not from the
  // running page.
  await phone.kill();
  await phone.goto();
  await phone.waitForLanding();
  await reader.start(BOOK);
  // Only a play that skips the choice gets this far by itself.
  await phone.page.locator('.story nrv-dialogue').first().waitFor({ state: 'attached' });
  await reader.waitForStory();
  await reader.readTo(({ speaker }) => speaker === 'Wren');
  await expect.poll(() => showsPicture(phone)).toBe(true);
  expect(phone.errors).toEqual([]);
});

test('a picture that the device has no room for stays on screen and chooses nothing', async () => {
  const phone = await openPhone({ stored: { [STYLES]: {} } });
  await phone.reader.start(BOOK);
  await cropOwnPicture(phone);
  await phone.page.evaluate(() => {
    const { setItem } = Storage.prototype;
    // Only values that contain a picture are refused. Everything else goes to the original method
    // with its own `this`, so the rest of the app keeps storing as usual.
    Storage.prototype.setItem = function (key, value) {
      if (value.includes('data:image')) throw new DOMException('Full', 'QuotaExceededError');
      setItem.call(this, key, value);
    };
  });
  await phone.tap('Confirm');
  await phone.page.getByText('This device has no room left').waitFor();
  // The preview must still be open and the record still empty: a failed write may not leave a
  // choice that has no picture.
  expect(await phone.page.getByText('Custom Avatar Preview').count()).toBe(1);
  expect(await phone.stored(STYLES)).toEqual({});
});

test('each book shows its own cards, and the settings button asks again', async () => {
  const phone = await openPhone({ stored: { [STYLES]: {} } });
  const { page, reader } = phone;
  const card = (name: string, checked?: boolean) => page.getByRole('radio', { name, checked });
  await reader.start(BOOK);
  await phone.tap(card('Transparent'));
  await card('Transparent', true).waitFor();
  await phone.fire('backbutton');

  await findPlayButton(page, OTHER_BOOK);
  // A promise runs its function at once, so `answer` is the real release before the route is set.
  // Until it is called, the characters are held back, 'PLAY' is disabled and no card may show, not
  // even one from the first book.
  let answer = () => {};
  const held = new Promise<void>(resolve => {
    answer = resolve;
  });
  await page.route('**/getCharacters/**', route => held.then(() => route.continue()), { times: 1 });
  await reader.start(OTHER_BOOK);
  await page.getByRole('button', { name: 'PLAY', exact: true, disabled: true }).waitFor();
  expect(await page.getByRole('radio').count()).toBe(0);
  answer();
  await card('Author`s Choice', true).waitFor();
  await phone.tap('Close');

  await findPlayButton(page, BOOK);
  await phone.tap(page.locator('[data-action="settings"]'));
  await card('Transparent', true).waitFor();
  // One entry for two books: the tap on 'Transparent' was kept although the reader then went back,
  // and closing the other book's choice stored nothing.
  expect(Object.values((await phone.stored<object>(STYLES))!)).toEqual(['transparent']);
});
