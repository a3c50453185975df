/*
 * Double-taps three controls on one phone in turn: a cover's More button, the play button and a
 * closet item. After each double tap it waits 700 ms, so that a late effect of the second tap can
 * show, and then checks that what came up is still untouched.
 */
import { expect, test } from 'vitest';
import { openCloset } from './driver/avatar';
import { findCover, findPlayButton } from './driver/landing';
import { openPhone } from './journey';

const BOOK = 'Saffron After Midnight';

test('the second half of a double tap reaches nothing that came up under the finger', async () => {
  // With no avatar style stored, the book begins with the avatar choice that the second part
  // needs.
  const phone = await openPhone({ stored: { storyAvatarTypeByStoryUuid: {} } });
  const { page, standIn } = phone;

  await phone.doubleTap((await findCover(page, BOOK)).getByRole('button', { name: 'More' }));
  await page.waitForTimeout(700);
  await phone.button('Cancel').waitFor();
  expect(await phone.button("Don't show this again").count()).toBe(1);
  await page.keyboard.press('Escape');

  await phone.doubleTap(await findPlayButton(page, BOOK));
  const choice = page.getByRole('radiogroup', { name: 'Avatar' });
  await choice.waitFor();
  await page.waitForTimeout(700);
  await choice.getByRole('radio', { name: 'Author`s Choice', checked: true }).waitFor();

  await phone.goto();
  await phone.waitForLanding();
  await openCloset(phone, 'Outfits');
  // In the lowest row in sight, where "PURCHASE" comes up.
  const items = page.locator('.closet_item.premium:not(.owned)');
  const { y } = (await items.last().boundingBox())!;
  expect(y).toBeGreaterThan(0);
  await phone.doubleTap(items.last());
  await phone.button('PURCHASE').waitFor();
  await page.waitForTimeout(700);
  // The second tap lands where PURCHASE may be, so a request here would mean it bought the item.
  expect(standIn.requests('/purchaseAvatarItem')).toEqual([]);
});
