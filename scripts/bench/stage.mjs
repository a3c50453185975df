const PHONE = { width: 390, height: 844 };
const SLOWDOWN = 4;
const TAPS = 60;
const LONG_TASK_MS = 50;
const EMPTY = '<body style="margin:0"><p style="font:20px Lato,sans-serif">Step 0</p>';

const percentile = (values, share) =>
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

async function openPage(browser) {
  const page = await browser.newPage({ viewport: PHONE });
  const session = await page.context().newCDPSession(page);
  return { page, session };
}

const slowDown = (session, rate) => session.send('Emulation.setCPUThrottlingRate', { rate });

/** Where a reader would tap: an answer when there are any, else the picture. */
const placeToTap = () => {
  const answer = document.querySelector('nrv-choice:not(.is-hidden, .is-disabled)')?.getBoundingClientRect();
  return answer ? [answer.x + answer.width / 2, answer.y + answer.height / 2] : [195, 260];
};

async function tap(page, times, pause) {
  for (let count = 0; count < times; count++) {
    await page.mouse.click(...(await page.evaluate(placeToTap)));
    await page.waitForTimeout(pause);
  }
}

async function measureTaps({ page, session }) {
  await page.evaluate(watchTaps);
  await slowDown(session, SLOWDOWN);
  await tap(page, TAPS, 120);
  await slowDown(session, 1);
  return page.evaluate(() => ({ taps: globalThis.taps, longTasks: globalThis.longTasks }));
}

/** Read at the scene's first step, so that the same things are on stage each time. */
async function memoryAfter({ page, session }, steps) {
  await tap(page, steps, 30);
  while (!(await page.isChecked('[name=scene][value="0"]'))) await tap(page, 1, 30);
  await page.waitForTimeout(500);
  // The first collection only detaches what the second one frees.
  for (let round = 0; round < 2; round++) await session.send('HeapProfiler.collectGarbage');
  const { usedSize } = await session.send('Runtime.getHeapUsage');
  const { nodes } = await session.send('Memory.getDOMCounters');
  return { usedSize, nodes };
}

/** The stage on a slow phone, against a page that changes one line of text. */
export async function stage(browser, address) {
  const empty = await openPage(browser);
  await empty.page.setContent(EMPTY);
  await empty.page.evaluate(() => {
    let step = 0;
    addEventListener('click', () => {
      document.querySelector('p').textContent = `Step ${++step}`;
    });
  });
  const plain = await measureTaps(empty);
  await empty.page.close();

  const story = await openPage(browser);
  await story.page.goto(`${address}/dev/#stage`);
  await story.page.waitForSelector('nrv-dialogue');
  await tap(story.page, 12, 150);
  const played = await measureTaps(story);

  const early = await memoryAfter(story, 20);
  const late = await memoryAfter(story, 180);
  await story.page.close();

  const ratio = share => percentile(played.taps, share) / percentile(plain.taps, share);
  return [
    { name: 'Stage: tap to next text, median (ms)', value: percentile(played.taps, 0.5) },
    { name: 'Stage: the same against an empty page, median', value: ratio(0.5), limit: 1.25 },
    { name: 'Stage: the same against an empty page, 95th percentile', value: ratio(0.95), limit: 1.5 },
    {
      name: `Stage: tasks over ${LONG_TASK_MS} ms after the first scenes`,
      value: played.longTasks.filter(duration => duration > LONG_TASK_MS).length,
      limit: 0,
    },
    { name: 'Stage: memory after 200 steps against 20', value: late.usedSize / early.usedSize, limit: 1.02 },
    { name: 'Stage: elements after 200 steps against 20', value: late.nodes / early.nodes, limit: 1.02 },
  ];
}
