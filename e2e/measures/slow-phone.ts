import type { Phone } from '../driver/phone';

export const LONG_TASK_MS = 50;
const SLOWDOWN = 4;
const MOBILE_NETWORK = {
  offline: false,
  latency: 150,
  uploadThroughput: 750_000 / 8,
};

/** Makes a slow phone of this machine; a rate of 1 ends it. */
export async function slowDown(phone: Phone, rate = SLOWDOWN) {
  await (await phone.devTools()).send('Emulation.setCPUThrottlingRate', { rate });
}

export async function slowNetwork(phone: Phone, kbits = 1600) {
  const session = await phone.devTools();
  await session.send('Network.enable');
  await session.send('Network.emulateNetworkConditions', {
    ...MOBILE_NETWORK,
    downloadThroughput: (kbits * 1000) / 8,
  });
}

/** How many tasks over 50 ms the page runs during the work. */
export async function longTasks(phone: Phone, work: () => Promise<unknown>): Promise<number> {
  const seen = await phone.page.evaluateHandle(() => {
    const tasks: PerformanceEntry[] = [];
    new PerformanceObserver(list => tasks.push(...list.getEntries())).observe({ type: 'longtask' });
    return tasks;
  });
  await work();
  return seen.evaluate(tasks => tasks.length);
}

interface TraceEvent {
  name: string;
  pid: number;
  tid: number;
  tdur?: number;
  args: { name?: string };
}

/** The page's longest task during the work, in processor time, which other work on this machine doesn't lengthen. */
export async function longestTask(phone: Phone, work: () => Promise<unknown>): Promise<number> {
  const browser = phone.context.browser()!;
  await browser.startTracing(phone.page, {
    categories: ['devtools.timeline', 'disabled-by-default-devtools.timeline'],
  });
  await work();
  const events: TraceEvent[] = JSON.parse(String(await browser.stopTracing())).traceEvents;
  const thread = ({ pid, tid }: TraceEvent) => `${pid} ${tid}`;
  const pageThreads = new Set(
    events.filter(({ name, args }) => name === 'thread_name' && args.name === 'CrRendererMain').map(thread),
  );
  return events
    .filter(event => event.name === 'RunTask' && pageThreads.has(thread(event)))
    .reduce((longest, { tdur = 0 }) => Math.max(longest, tdur / 1000), 0);
}
