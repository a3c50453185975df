/*
 * Measures the way from the address to the first screen in four starts of one phone, which is
 * killed between them. The first start is the new visit, the second a usual later one. The third
 * leaves the processor fast to count requests in a row, and the last has one server route stalled.
 * The order matters, since each start builds on what the earlier ones left behind.
 */
import type { Phone } from '../driver/phone';
import type { Bench } from '../measures/bench';
import { traffic } from '../measures/network';
import { slowDown, slowNetwork } from '../measures/slow-phone';

async function start(phone: Phone, isSlow = true) {
  await slowNetwork(phone);
  if (isSlow) await slowDown(phone);
  // Asked in every frame: a locator would look only twice a second.
  const timeOf = async (selector: string) => {
    // The wait ends at the first truthy value: null while the element is missing, then the page's
    // own clock. That clock runs from the start of the navigation, so the time spent loading is
    // included.
    const shown = await phone.page.waitForFunction(
      selector => document.querySelector(selector) && performance.now(),
      selector,
      { timeout: 60_000 },
    );
    return Number(await shown.jsonValue());
  };
  // The traffic is counted up to the first cover title in the document, even if the loading screen
  // still lies over it.
  const seen = await traffic(phone, async () => {
    await phone.goto();
    await timeOf('.cover__title');
  });
  const time = await timeOf('#loading-manager__container:is(.hide, .hide-animation)');
  // With the buffered flag the observer also gets tasks from before it existed. They are taken
  // from its queue at once, so the callback has nothing to do.
  const longTasks = await phone.page.evaluate(() => {
    const observer = new PerformanceObserver(() => undefined);
    observer.observe({ type: 'longtask', buffered: true });
    return observer.takeRecords().length;
  });
  return { ...seen, time, longTasks };
}

/** From the address to the first screen, on a slow phone with a slow mobile network. */
export const bench: Bench = {
  async run(standIn) {
    const phone = await standIn.phone({ open: false });
    const first = await start(phone);
    await phone.page.waitForTimeout(2000);
    await phone.kill();
    const again = await start(phone);
    await phone.kill();
    // A slow processor would keep apart what is asked for together.
    const inARow = (await start(phone, false)).inARow;
    // Set after the other starts, because it holds for every later request to this route. With
    // 1,500 ms for a usual later start, the limit of 1.3 allows 1,950 ms here.
    standIn.answerNext('/getEventScreens', { stall: 60_000, times: Number.POSITIVE_INFINITY });
    await phone.kill();
    const besideSilence = await start(phone);
    return [
      { name: 'Start: compressed script up to the first screen (kB)', value: first.scriptKb, limit: 200 },
      { name: 'Start: requests up to the first screen', value: first.requests.length },
      { name: 'Start: requests that follow each other, first visit', value: first.inARow },
      { name: 'Start: requests that follow each other, later visits', value: inARow, limit: 5 },
      { name: 'Start: time to the first screen, first visit (ms)', value: first.time },
      { name: 'Start: time to the first screen, later visits (ms)', value: again.time, limit: 2000 },
      {
        name: 'Start: time while a minor server is silent, in usual later visits',
        value: besideSilence.time / again.time,
        limit: 1.3,
      },
      { name: 'Start: tasks over 50 ms', value: first.longTasks },
    ];
  },
};
