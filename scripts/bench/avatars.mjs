import { execFileSync } from 'node:child_process';

const PHONE = { width: 390, height: 844 };

/** What all of the browser's processes hold, in MB: pictures don't lie in the script's heap. */
async function memory(session) {
  const { processInfo } = await session.send('SystemInfo.getProcessInfo');
  const sizes = execFileSync('ps', ['-o', 'rss=', '-p', processInfo.map(({ id }) => id).join()]).toString();
  return sizes
    .trim()
    .split('\n')
    .reduce((sum, size) => sum + Number(size) / 1024, 0);
}

/** Thirty different characters on one page, then thirty others. */
export async function avatars(browser, address) {
  const session = await browser.newBrowserCDPSession();
  const page = await browser.newPage({ viewport: PHONE });
  await page.goto(`${address}/dev/#avatars/none`);
  await page.waitForSelector('.avatar-views');
  const before = await memory(session);

  const crowd = page.locator('.crowd[data-time]');
  const meet = async start => {
    await start();
    const time = Number(await crowd.getAttribute('data-time'));
    return { time, size: (await memory(session)) - before };
  };
  const first = await meet(() =>
    page.evaluate(() => {
      location.hash = 'avatars/crowd';
    }),
  );
  const others = [];
  for (let round = 0; round < 5; round++) others.push(await meet(() => page.click('.crowd-others')));
  await page.close();
  return [
    { name: 'Avatars: time to show 30 different characters (ms)', value: first.time },
    { name: 'Avatars: time to show 30 others (ms)', value: others[0].time },
    { name: 'Avatars: memory of 30 characters (MB)', value: first.size, limit: 200 },
    { name: 'Avatars: memory after 180 characters (MB)', value: others.at(-1).size, limit: 250 },
  ];
}
