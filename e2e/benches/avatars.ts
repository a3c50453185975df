/*
 * Measures the time and memory that a page full of characters takes, and whether memory stays
 * bounded when they are replaced again and again.
 */
import type { Bench } from '../measures/bench';
import { browserMemory } from '../measures/growth';

/** Thirty different characters on one page, then five times thirty others. */
export const bench: Bench = {
  development: true,
  async run(standIn) {
    const phone = await standIn.phone({ path: '/dev/#avatars/nobody' });
    const { page } = phone;
    // The attribute is awaited through the locator, so reading the time also waits until a crowd
    // has reported one.
    const time = async () => Number(await page.locator('.crowd[data-time]').getAttribute('data-time'));

    await page.waitForSelector('.avatar-views');
    // Taken before the first character is shown and subtracted from both later sizes, so the page
    // itself doesn't count.
    const before = await browserMemory(phone);
    await page.tap('a[href="#avatars/crowd"]');
    const first = { time: await time(), size: (await browserMemory(phone)) - before };
    let others = 0;
    for (let round = 0; round < 5; round++) {
      await page.tap('.crowd-others');
      // Adding a fifth of each round gives the mean: five rounds of 100 ms add up to 100.
      others += (await time()) / 5;
    }
    // By now 30 + 5 × 30 = 180 characters have been shown. If the first 30 took 200 MB, the limit
    // of 1.4 allows 280 MB.
    const last = (await browserMemory(phone)) - before;
    return [
      { name: 'Avatars: time to show 30 different characters (ms)', value: first.time },
      { name: 'Avatars: time to show 30 others, mean (ms)', value: others },
      { name: 'Avatars: memory of 30 characters (MB)', value: first.size, limit: 260 },
      { name: 'Avatars: memory after 180 characters against 30', value: last / first.size, limit: 1.4 },
    ];
  },
};
