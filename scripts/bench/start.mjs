/*
 * Measures how long the page takes to its first screen, once for a new visitor and once for a
 * returning one. Each visit has its own browser context, so nothing carries over between the two.
 * Processor and network are slowed down before the measured load, and network events count
 * requests and script bytes until a card or button appears.
 */
import { LONG_TASK_MS, slowDown } from './taps.mjs';

const PHONE = { viewport: { width: 390, height: 844 }, isMobile: true, hasTouch: true };
/**
 * Throughput is in bytes per second, so the bits are divided by 8: 1.6 megabits become 200,000
 * bytes. Latency is in milliseconds.
 */
const MOBILE_NETWORK = {
  offline: false,
  latency: 150,
  downloadThroughput: 1_600_000 / 8,
  uploadThroughput: 750_000 / 8,
};

async function open(browser, address, isReturning) {
  const context = await browser.newContext(PHONE);
  const page = await context.newPage();
  const shown = () =>
    page.waitForSelector('.showcase-screen .book-card, .showcase-screen button', { timeout: 60_000 });
  // A returning visitor first loads the page at full speed in the same context, which leaves its
  // cache and storage filled. This comes before the slowdown and the counters, so it isn't
  // measured.
  if (isReturning) {
    await page.goto(address);
    await shown();
    await page.waitForTimeout(2000);
  }
  // Runs in the next document before the page's own scripts, so that tasks during start-up are
  // noted too.
  await page.addInitScript(() => {
    globalThis.longTasks = [];
    new PerformanceObserver(list =>
      globalThis.longTasks.push(...list.getEntries().map(task => task.duration)),
    ).observe({ type: 'longtask', buffered: true });
  });
  const session = await context.newCDPSession(page);
  await session.send('Network.enable');
  await session.send('Network.emulateNetworkConditions', MOBILE_NETWORK);
  await slowDown(session);

  // The event that gives the final size doesn't tell the type, so the ids of scripts are kept from
  // the response. The size is what came over the network, still compressed.
  const scripts = new Set();
  const seen = { requests: 0, scriptBytes: 0 };
  session.on('Network.requestWillBeSent', () => seen.requests++);
  session.on(
    'Network.responseReceived',
    ({ requestId, type }) => type === 'Script' && scripts.add(requestId),
  );
  session.on('Network.loadingFinished', ({ requestId, encodedDataLength }) => {
    if (scripts.has(requestId)) seen.scriptBytes += encodedDataLength;
  });

  const begin = Date.now();
  // Waits only until the navigation is under way; `shown` decides when the clock stops.
  await page.goto(address, { waitUntil: 'commit' });
  await shown();
  // The counts are copied here, so requests that come later don't change the result.
  const measured = {
    ...seen,
    time: Date.now() - begin,
    longTasks: await page.evaluate(() => globalThis.longTasks),
  };
  await context.close();
  return measured;
}

/** From the address to the first screen, on a slow phone with a slow mobile network. */
export async function start(browser, address) {
  const first = await open(browser, address, false);
  const again = await open(browser, address, true);
  return [
    {
      name: 'Start: compressed script up to the first screen (kB)',
      value: first.scriptBytes / 1000,
      limit: 200,
    },
    { name: 'Start: requests up to the first screen', value: first.requests },
    { name: 'Start: time to the first screen, first visit (ms)', value: first.time },
    { name: 'Start: time to the first screen, later visits (ms)', value: again.time },
    {
      name: `Start: tasks over ${LONG_TASK_MS} ms`,
      value: first.longTasks.filter(duration => duration > LONG_TASK_MS).length,
    },
  ];
}
