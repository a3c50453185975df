import { expect, test } from 'vitest';
import { openPhone } from './journey';

test('a reader sees who is live and pages through the rooms', async () => {
  const phone = await openPhone({ services: { community: true } });
  const { page } = phone;
  await page.emulateMedia({ reducedMotion: 'reduce' });
  await page.locator('.section-multiplayer-lobbies > *').first().waitFor();
  await page.evaluate(() => {
    location.hash = 'event_schedule';
  });
  const second = page.locator('.stream-card').nth(1);
  await second.locator('.stream-cover').waitFor();
  await page.mouse.move(180, 560);
  await page.mouse.down();
  await page.mouse.move(180, 100, { steps: 4 });
  await page.mouse.up();
  await expect.poll(() => page.locator('.stream-cards').getAttribute('style')).toContain('-100%');
});
