import { LONG_TASK_MS, measureEmptyPage, measureTaps, openPage, percentile, tap } from './taps.mjs';

const STEPS = 14;
/** The whole scene several times: choices cost more than bubbles. */
const TAPS = 8 * STEPS;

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
  const plain = await measureEmptyPage(browser, TAPS / 2);
  const story = await openPage(browser);
  await story.page.goto(`${address}/dev/#stage`);
  await story.page.waitForSelector('nrv-dialogue');
  await tap(story.page, STEPS, 150);
  const played = await measureTaps(story, TAPS);
  // Before and after, since other work on the machine comes and goes.
  plain.push(...(await measureEmptyPage(browser, TAPS / 2)));

  const early = await memoryAfter(story, 20);
  const late = await memoryAfter(story, 180);
  await story.page.close();

  const ratio = share => percentile(played.taps, share) / percentile(plain, share);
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
