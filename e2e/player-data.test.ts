import { expect, test } from 'vitest';
import { openPhone } from './journey';

const UPLOADS = /userGameDataDump|updateUserPlayerLevel/;

test('progress outlives an app that ended before its upload, and a cleared store', async () => {
  const phone = await openPhone();
  const { services } = phone;
  const uploads = () =>
    services.rehearsal.requests.map(({ path }) => path.split('/').at(-1)!).filter(name => UPLOADS.test(name));

  await phone.restart(() => {
    localStorage.setItem('playerLevel', JSON.stringify({ playerLevel: 1, playerXp: 7, bankedXp: {} }));
    localStorage.setItem('__DATA_WAITING__', JSON.stringify(['playerLevel']));
  });
  await expect.poll(uploads).toEqual(['userGameDataDump', 'updateUserPlayerLevel']);
  // The first upload follows the login at once, with what that has brought.
  expect(phone.standIn.lastBody('/userGameDataDump')).toMatchObject({
    user: { createdAt: expect.any(String) },
  });

  await phone.restart(() => {
    localStorage.clear();
    // Else the start waits for an answer to the questions about notifications and genres.
    localStorage.setItem('push_notifications_ftue_shown', 'true');
    localStorage.setItem('userHashtags', JSON.stringify({ hashtags: ['mystery'] }));
  });
  expect(await phone.stored('playerLevel')).toMatchObject({ playerXp: 7 });
});
