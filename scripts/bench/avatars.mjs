/*
 * Measures what drawn characters cost in time and memory. It opens a view without characters for a
 * baseline, then a crowd of thirty, and swaps that crowd five times. The page reports its own
 * drawing time in an attribute, while memory is asked of the operating system. The last figure
 * compares the end with the first crowd, so memory that is kept from round to round shows as
 * growth.
 */
import { execFileSync } from 'node:child_process';
import { openPage } from './taps.mjs';

/** Thirty different characters on one page, then five times thirty others. */
export async function avatars(browser, address) {
  const { page, session } = await openPage(browser);
  const processes = await browser.newBrowserCDPSession();

  /** What the browser's processes hold, in MB: pictures don't lie in the script's heap. */
  const memory = async () => {
    await session.send('HeapProfiler.collectGarbage');
    const { processInfo } = await processes.send('SystemInfo.getProcessInfo');
    const ids = processInfo.map(({ id }) => id).join();
    // `ps` gives kilobytes, one process to a line, hence the division by 1024 below.
    const sizes = execFileSync('ps', ['-o', 'rss=', '-p', ids]).toString();
    return sizes.split('\n').reduce((sum, size) => sum + Number(size) / 1024, 0);
  };
  // The locator matches only once the time is set, so reading it also waits for the crowd.
  const crowd = page.locator('.crowd[data-time]');
  const time = async () => Number(await crowd.getAttribute('data-time'));

  await page.goto(`${address}/dev/#avatars/nobody`);
  await page.waitForSelector('.avatar-views');
  const before = await memory();
  await page.click('a[href="#avatars/crowd"]');
  // The order counts: `time` waits for the crowd, and only then is the memory read.
  const first = { time: await time(), size: (await memory()) - before };
  let others = 0;
  for (let round = 0; round < 5; round++) {
    await page.click('.crowd-others');
    // Adding a fifth each round leaves the mean in `others`.
    others += (await time()) / 5;
  }
  const last = (await memory()) - before;
  await page.close();
  return [
    { name: 'Avatars: time to show 30 different characters (ms)', value: first.time },
    { name: 'Avatars: time to show 30 others, mean (ms)', value: others },
    { name: 'Avatars: memory of 30 characters (MB)', value: first.size, limit: 260 },
    { name: 'Avatars: memory after 180 characters against 30', value: last / first.size, limit: 1.4 },
  ];
}
