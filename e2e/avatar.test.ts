import { expect, test } from 'vitest';
import { wirePlayer } from '../services/testing/wire-player';
import { avatars, greenPicture, openCloset, pick, stageShows } from './driver/avatar';
import type { Phone } from './driver/phone';
import { openPhone } from './journey';

const NOT_LOADED = 'Your image could not be loaded. Please try another image.';

/** Of the amber kaftan; nothing on the island has it. */
const AMBER = [239, 166, 72];

const item = (phone: Phone, id: string) => phone.page.locator(`.closet_item[data-item-id="${id}"]`);
const ownProfile = ({ page }: Phone) => page.locator('.screen.profile .profile-info');
const coins = (phone: Phone) => phone.page.locator('.avatar .coin_container').innerText();

test('the closet previews, sells once, and its look comes back on a cleared device and plays in a story', async () => {
  const phone = await openPhone();
  const { page, standIn } = phone;
  await openCloset(phone, 'Outfits');
  await phone.tap(item(phone, 'kaftan_amber'));
  await phone.tap('BACK');
  // Both locators must match the same element, so this waits until the outfit worn before the
  // preview is marked again.
  await item(phone, 'jumpsuit_red').and(page.locator('.active')).waitFor();

  await phone.tap(item(phone, 'kaftan_amber'));
  // Both clicks run in one go inside the page, before any answer can arrive. The second must not
  // buy the item again, which the count of requests below confirms.
  await phone.button('PURCHASE').evaluate((button: HTMLElement) => [button.click(), button.click()]);
  await item(phone, 'kaftan_amber').getByText('Purchased').waitFor();
  expect(standIn.requests('/purchaseAvatarItem')).toHaveLength(1);

  // A step back undoes this preview, leaves the category, closes the closet and finishes.
  await phone.tap(page.locator('.closet_item.premium:not(.owned)').first());
  const kept = item(phone, 'kaftan_amber').and(page.locator('.active'));
  // Each step back is taken only after the screen of the one before has appeared, so four steps
  // can't merge into fewer. The first brings back the bought kaftan, not the outfit from before
  // the purchase.
  for (const shown of [kept, phone.button('Outfits'), phone.button('Customize'), ownProfile(phone)]) {
    await page.evaluate(() => history.back());
    await shown.waitFor();
  }
  // The look must have reached the server before the device is cleared, or there would be nothing
  // to bring back.
  await expect
    .poll(() => standIn.lastBody('/updateUserAvatarV2'))
    .toMatchObject({ properties: { outfitstyle: 'kaftan_amber', clothing: 'normal' } });

  // Without these keys, the worn outfit and the purchase mark can come only from the server.
  await page.evaluate(() => {
    for (const key of ['playerAvatarConfig', 'purchases']) localStorage.removeItem(key);
  });
  await phone.goto();
  await phone.waitForLanding();
  await openCloset(phone, 'Outfits');
  await page.locator('[data-item-id="kaftan_amber"].active.owned').waitFor();
  await expect.poll(() => coins(phone)).toBe('420');

  await phone.goto();
  await phone.waitForLanding();
  await phone.reader.open('Letters for Low Tide');
  await phone.reader.readTo(({ speaker }) => speaker === 'Wren');
  // Amber must be missing at this earlier line of the player. If it were there already, finding it
  // later would prove nothing about the outfit.
  expect(await stageShows(phone, AMBER)).toBe(false);
  await phone.reader.readToText('I thought the chapel went under');
  await expect.poll(() => stageShows(phone, AMBER)).toBe(true);
  expect(phone.errors).toEqual([]);
});

test('an item that was not paid for is never kept', async () => {
  const phone = await openPhone();
  const { page, standIn } = phone;
  await openCloset(phone, 'Outfits');
  await phone.tap(item(phone, 'kaftan_amber'));
  await page.route('**/purchaseAvatarItem', route => route.abort(), { times: 1 });
  await phone.tap('PURCHASE');
  await page.getByText('Please check your network connection').waitFor();
  await phone.closeDialog('OK');

  standIn.answerNext('/purchaseAvatarItem', {
    status: 402,
    body: { errorCode: 'insufficient_balance', balance: 0 },
  });
  await phone.tap('PURCHASE');
  await page.getByText('You do not have enough coins.').waitFor();
  // The amount shown follows the balance of 0 that came with the refusal.
  expect(await coins(phone)).toBe('0');

  // Reloads while the unpaid kaftan is still being previewed. Finishing must then keep the red
  // jumpsuit and record no purchase.
  await page.reload();
  await phone.tap('Finish');
  await ownProfile(phone).waitFor();
  expect((await avatars(phone))[0].properties.outfitstyle).toBe('jumpsuit_red');
  expect(await phone.stored('purchases')).not.toMatchObject({ 'outfitstyle:kaftan_amber': true });
});

test('a profile picture is refused once, then saved for other players to see', async () => {
  const phone = await openPhone();
  const { page, standIn } = phone;
  await phone.goto('/#profile_image_cropper/');
  await pick(phone, await greenPicture(phone));
  // The first picture has to be in the cropper before the second file is picked. That one holds
  // plain text under a `.png` name, and after its refusal 'Save' must still have a picture to
  // send.
  await page.locator('.circle canvas, .circle img').first().waitFor({ state: 'attached' });
  await pick(phone, Buffer.from('no picture'), 'notes.png');
  await page.getByText(NOT_LOADED).waitFor();
  await phone.closeDialog('OK');

  // A status of 200 isn't enough: `success: false` has to be shown as a failure, and the same
  // picture can then be saved with a second tap.
  standIn.answerNext('/profile/avatar', { status: 200, body: { success: false } });
  await phone.tap('Save');
  await page.getByText('Something went wrong. Please try again', { exact: true }).waitFor();
  await phone.closeDialog('OK');
  await phone.tap('Save');
  await ownProfile(phone).waitFor();
  expect(standIn.lastBody('/profile/avatar')).toMatchObject({ image: { name: 'me.jpg' } });

  const other = await wirePlayer(standIn, 'another-reader');
  // Takes the path that the app itself last used for the public profile, so the other player asks
  // for the same person.
  const owner = standIn.requests('/publicprofile').at(-1)!.path;
  const { user } = (await other.ask(`GET ${owner}`)).body;
  const picture = await fetch(new URL(user.image.imageUrl, standIn.address));
  expect(picture.headers.get('content-type')).toBe('image/jpeg');

  // Arrays must match in length too, so this means exactly one update: the failed save didn't
  // announce a picture.
  expect(standIn.requests('/updateCustomProfileImageInfo')).toMatchObject([{ status: 200 }]);

  // A form written by hand: `--x` opens the part, the empty line separates its header from the
  // content, and `--x--` closes the form. The content begins like a GIF while the name says PNG,
  // so the refusal shows that the name doesn't decide.
  const part = 'Content-Disposition: form-data; name="image"; filename="me.png"\r\n\r\nGIF89a';
  const form = { 'content-type': 'multipart/form-data; boundary=x' };
  const refusal = await other.ask('/engine/v1/user/profile/avatar', `--x\r\n${part}\r\n--x--\r\n`, form);
  expect(refusal.body).toEqual({ message: 'That is neither a JPEG nor a PNG' });
  // The refused save logs an error of its own, which is expected here; any other fails the test.
  expect(phone.errors.filter(error => !error.includes('Error while saving image'))).toEqual([]);
});
