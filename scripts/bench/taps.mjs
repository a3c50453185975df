const PHONE = { width: 390, height: 844 };
const SLOWDOWN = 4;
export const LONG_TASK_MS = 50;
const TAPS = 60;
const EMPTY = '<body style="margin:0"><p style="font:20px Lato,sans-serif">Step 0</p>';

export const percentile = (values, share) =>
  values.toSorted((a, b) => a - b)[Math.min(values.length - 1, Math.floor(values.length * share))];

/** Counts from the tap itself to the moment when the frame that answers it has been painted. */
function watchTaps() {
  globalThis.taps = [];
  globalThis.longTasks = [];
  addEventListener(
    'click',
    event => {
      const { timeStamp } = event;
      const { port1, port2 } = new MessageChannel();
      port1.onmessage = () => {
        globalThis.taps.push(performance.now() - timeStamp);
        port1.close();
      };
      requestAnimationFrame(() => port2.postMessage(0));
    },
    { capture: true },
  );
  new PerformanceObserver(list =>
    globalThis.longTasks.push(...list.getEntries().map(task => task.duration)),
  ).observe({
    type: 'longtask',
  });
}

export async function openPage(browser) {
  const page = await browser.newPage({ viewport: PHONE });
  const session = await page.context().newCDPSession(page);
  return { page, session };
}

/** Makes a slow phone of this machine; a rate of 1 ends it. */
export const slowDown = (session, rate = SLOWDOWN) =>
  session.send('Emulation.setCPUThrottlingRate', { rate });

/** Where a reader would tap: an answer when there are any, else the picture. */
const placeToTap = () => {
  const answer = document
    .querySelector(':not([inert]) > nrv-choice:not(.is-hidden, .is-disabled)')
    ?.getBoundingClientRect();
  return answer ? [answer.x + answer.width / 2, answer.y + answer.height / 2] : [195, 260];
};

export async function tap(page, times, pause) {
  for (let count = 0; count < times; count++) {
    await page.mouse.click(...(await page.evaluate(placeToTap)));
    await page.waitForTimeout(pause);
  }
}

export async function measureTaps({ page, session }, times = TAPS, pause = 120) {
  await page.evaluate(watchTaps);
  await slowDown(session);
  await tap(page, times, pause);
  await slowDown(session, 1);
  return page.evaluate(() => ({ taps: globalThis.taps, longTasks: globalThis.longTasks }));
}

/** What a tap costs on a page that changes one line of text. */
export async function measureEmptyPage(browser, ...rhythm) {
  const empty = await openPage(browser);
  await empty.page.setContent(EMPTY);
  await empty.page.evaluate(() => {
    let step = 0;
    addEventListener('click', () => {
      document.querySelector('p').textContent = `Step ${++step}`;
    });
  });
  const { taps } = await measureTaps(empty, ...rhythm);
  await empty.page.close();
  return taps;
}
