import { expect, test } from 'vitest';
import { openPhone } from './journey';

const UPLOADS = /userGameDataDump|updateUserPlayerLevel/;

test('progress outlives an app that ended before its upload, and a cleared store', async () => {
  const phone = await openPhone();
  const { page, services } = phone;
  const uploads = () =>
    services.rehearsal.requests.map(({ path }) => path.split('/').at(-1)!).filter(name => UPLOADS.test(name));

  await page.evaluate(() => {
    localStorage.setItem('playerLevel', JSON.stringify({ playerLevel: 1, playerXp: 7, bankedXp: {} }));
    localStorage.setItem('__DATA_WAITING__', JSON.stringify(['playerLevel']));
  });
  await phone.restart();
  await expect.poll(uploads).toEqual(['userGameDataDump', 'updateUserPlayerLevel']);

  await page.evaluate(() => {
    localStorage.clear();
    // Else the start waits for an answer to the question about notifications.
    localStorage.setItem('push_notifications_ftue_shown', 'true');
  });
  await phone.restart();
  expect(await phone.stored('playerLevel')).toMatchObject({ playerXp: 7 });
});
