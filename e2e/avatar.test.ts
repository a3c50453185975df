import { expect, test } from 'vitest';
import type { PlayerAvatarConfig } from '../src/avatar/player/player-avatar-manager';
import { GREEN, greenPicture, openCloset, pick } from './driver/avatar';
import type { Phone } from './driver/phone';
import { openPhone } from './journey';

const BOOK = 'Saffron After Midnight';
const STYLES = 'storyAvatarTypeByStoryUuid';
const NOT_LOADED = 'Your image could not be loaded. Please try another image.';

const avatars = async (phone: Phone) =>
  (await phone.stored<PlayerAvatarConfig>('playerAvatarConfig'))!.avatars;
const item = (phone: Phone, id: string) => phone.page.locator(`.closet_item[data-item-id="${id}"]`);
const coins = (phone: Phone) => phone.page.locator('.avatar .coin_container').innerText();

/** Whether the stage shows the uploaded picture's colour. */
const showsPicture = (phone: Phone) =>
  phone.page.evaluate(([red, green, blue]) => {
    const stage = document.querySelector<HTMLCanvasElement>(
      '#screen-container canvas, .story:not(.removed) canvas',
    );
    const context = new OffscreenCanvas(40, 80).getContext('2d')!;
    if (stage?.width) context.drawImage(stage, 0, 0, 40, 80);
    const { data } = context.getImageData(0, 0, 40, 80);
    return data.some(
      (value, at) => at % 4 === 0 && value === red && data[at + 1] === green && data[at + 2] === blue,
    );
  }, GREEN);

async function cropOwnPicture(phone: Phone) {
  await phone.tap('Upload');
  await pick(phone, await greenPicture(phone));
  await phone.tap('Preview');
  await expect.poll(() => showsPicture(phone), { timeout: 15_000 }).toBe(true);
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
  const png = Buffer.from((await avatars(phone))[1].properties.image!.split(',')[1]!, 'base64');
  expect([png.readUInt32BE(16), png.readUInt32BE(20)]).toEqual([843, 1200]);

  await phone.tap('PLAY');
  await reader.waitForStory();
  await reader.readToChoice();
  await expect.poll(() => showsPicture(phone), { timeout: 15_000 }).toBe(true);

  await phone.kill();
  await phone.goto();
  await phone.waitForLanding();
  await reader.start(BOOK);
  await expect.poll(() => showsPicture(phone), { timeout: 15_000 }).toBe(true);
  expect(phone.errors).toEqual([]);
});

test('a picture that the device has no room for stays on screen and chooses nothing', async () => {
  const phone = await openPhone({ stored: { [STYLES]: {} } });
  await phone.reader.start(BOOK);
  await cropOwnPicture(phone);
  await phone.page.evaluate(() => {
    const { setItem } = Storage.prototype;
    Storage.prototype.setItem = function (key, value) {
      if (value.includes('data:image')) throw new DOMException('Full', 'QuotaExceededError');
      setItem.call(this, key, value);
    };
  });
  await phone.tap('Confirm');
  await phone.page.getByText('This device has no room left').waitFor();
  expect(await phone.page.getByText('Custom Avatar Preview').count()).toBe(1);
  expect(await phone.stored(STYLES)).toEqual({});
});

test('the closet previews, sells once, and its look comes back on a cleared device', async () => {
  const phone = await openPhone();
  const { page, standIn } = phone;
  await openCloset(phone, 'Outfits');
  await phone.tap(item(phone, 'kaftan_amber'));
  await phone.tap('BACK');
  await item(phone, 'jumpsuit_red').and(page.locator('.active')).waitFor();

  await phone.tap(item(phone, 'kaftan_amber'));
  await phone.button('PURCHASE').evaluate((button: HTMLElement) => [button.click(), button.click()]);
  await item(phone, 'kaftan_amber').getByText('Purchased').waitFor();
  expect(standIn.requests('/purchaseAvatarItem')).toHaveLength(1);

  // The back button undoes this preview, leaves the category, closes the closet and finishes.
  await phone.tap(page.locator('.closet_item.premium:not(.owned)').first());
  for (let press = 0; press < 4; press++) await phone.fire('backbutton');
  await phone.waitForLanding();
  await expect
    .poll(() => standIn.lastBody('/updateUserAvatarV2'))
    .toMatchObject({ properties: { outfitstyle: 'kaftan_amber', clothing: 'normal' } });

  await page.evaluate(() => {
    for (const key of ['playerAvatarConfig', 'purchases']) localStorage.removeItem(key);
  });
  await phone.restart();
  await openCloset(phone, 'Outfits');
  await page.locator('[data-item-id="kaftan_amber"].active.owned').waitFor();
  await expect.poll(() => coins(phone)).toBe('420');
  expect(phone.errors).toEqual([]);
});

test('an item that was not paid for is never kept', async () => {
  const phone = await openPhone();
  const { page, standIn } = phone;
  await openCloset(phone, 'Outfits');
  await phone.tap(item(phone, 'kaftan_amber'));
  standIn.answerNext('/purchaseAvatarItem', { fail: true });
  await phone.tap('PURCHASE');
  await page.getByText('Please check your network connection').waitFor();
  await phone.closeDialog('OK');

  standIn.answerNext('/purchaseAvatarItem', {
    status: 402,
    body: { errorCode: 'insufficient_balance', balance: 0 },
  });
  await phone.tap('PURCHASE');
  await page.getByText('You do not have enough coins.').waitFor();
  expect(await coins(phone)).toBe('0');

  await page.reload();
  await phone.tap('Finish');
  await phone.waitForLanding();
  expect((await avatars(phone))[0].properties.outfitstyle).toBe('jumpsuit_red');
  expect(await phone.stored('purchases')).not.toMatchObject({ 'outfitstyle:kaftan_amber': true });
});

test('a profile picture is refused once, then saved for other players to see', async () => {
  const phone = await openPhone();
  const { page, standIn } = phone;
  await phone.goto('/#profile_image_cropper/');
  await pick(phone, await greenPicture(phone));
  await page.locator('.circle canvas, .circle img').first().waitFor({ state: 'attached' });
  await pick(phone, Buffer.from('no picture'), 'notes.png');
  await page.getByText(NOT_LOADED).waitFor();
  await phone.tap('OK');

  standIn.answerNext('/profile/avatar', { status: 200, body: { success: false } });
  await phone.tap('Save');
  await page.getByText('Something went wrong. Please try again', { exact: true }).waitFor();
  await phone.tap('OK');
  await phone.tap('Save');
  await phone.waitForLanding();
  expect(standIn.lastBody('/profile/avatar')).toMatchObject({ image: { name: 'me.jpg' } });

  const post = { method: 'POST', headers: { 'content-type': 'application/json' } };
  const engine = `${standIn.address}/engine/v1`;
  const other = await (
    await fetch(`${engine}/login`, { ...post, body: '{"deviceSecret":"another-reader"}' })
  ).json();
  const { authorId } = (await phone.stored<{ authorId: number }>('user'))!;
  const asOther = { headers: { authorization: other.token } };
  const { user } = await (await fetch(`${engine}/users/${authorId}/publicprofile`, asOther)).json();
  const picture = await fetch(new URL(user.image.imageUrl, standIn.address));
  expect(picture.headers.get('content-type')).toBe('image/jpeg');

  const body = new FormData();
  body.append('image', new Blob(['GIF89a']), 'me.png');
  expect((await fetch(`${engine}/user/profile/avatar`, { ...asOther, method: 'POST', body })).status).toBe(
    400,
  );
  expect(phone.errors.filter(error => !error.includes('Error while saving image'))).toEqual([]);
});
