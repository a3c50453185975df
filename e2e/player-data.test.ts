import { expect, test } from 'vitest';
import { openPhone } from './phone';

const UPLOADS = /userGameDataDump|updateUserPlayerLevel/;

test('progress outlives an app that ended before its upload, and a cleared store', async () => {
  const { page, services, stop } = await openPhone();
  const uploads = () =>
    services.rehearsal.requests.map(({ path }) => path.split('/').at(-1)!).filter(name => UPLOADS.test(name));
  const started = async () => {
    await page.getByRole('button', { name: 'Start reading' }).first().waitFor();
    await page.locator('#loading-manager__container').waitFor({ state: 'hidden' });
  };
  const restart = () => page.reload().then(started);
  const experience = () => page.evaluate(() => JSON.parse(localStorage.getItem('playerLevel')!).playerXp);

  await started();
  await page.evaluate(() => {
    localStorage.setItem('playerLevel', JSON.stringify({ playerLevel: 1, playerXp: 7, bankedXp: {} }));
    localStorage.setItem('__DATA_WAITING__', JSON.stringify(['playerLevel']));
  });
  await restart();
  await expect.poll(uploads, { timeout: 10_000 }).toEqual(['userGameDataDump', 'updateUserPlayerLevel']);

  await page.evaluate(() => localStorage.clear());
  await restart();
  expect(await experience()).toBe(7);
  await stop();
});
