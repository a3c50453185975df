import type { Phone } from '../driver/phone';
import { median } from './bench';

/** One small request from the page and back, in ms, under the phone's present conditions. */
export async function roundTrip(phone: Phone): Promise<number> {
  const times = await phone.page.evaluate(async () => {
    const times: number[] = [];
    for (let count = 0; count < 7; count++) {
      const start = performance.now();
      await (await fetch('/config.json', { cache: 'no-store' })).text();
      times.push(performance.now() - start);
    }
    return times;
  });
  return median(times);
}

/** How many requests follow each other: the most of which each begins after the one before has its answer. */
function countInARow(answered: { start: number; end: number }[]) {
  let count = 0;
  let lastEnd = 0;
  for (const { start, end } of answered.toSorted((one, other) => one.end - other.end)) {
    if (start < lastEnd) continue;
    count++;
    lastEnd = end;
  }
  return count;
}

/** What the page asks for during the work: all addresses, its script in compressed kB, and how much in a row. */
export async function traffic(phone: Phone, work: () => Promise<unknown>) {
  const session = await phone.context.newCDPSession(phone.page);
  const scripts = new Set<string>();
  const started = new Map<string, number>();
  const answered: { start: number; end: number }[] = [];
  const seen = { requests: [] as string[], scriptKb: 0, inARow: 0 };
  session.on('Network.requestWillBeSent', ({ requestId, request, timestamp }) => {
    seen.requests.push(request.url);
    // Nothing waits for reports, and a data address needs no server.
    if (!/^data:|\/analytics\//.test(request.url)) started.set(requestId, timestamp);
  });
  session.on('Network.requestServedFromCache', ({ requestId }) => started.delete(requestId));
  session.on(
    'Network.responseReceived',
    ({ requestId, response }) => response.fromDiskCache && started.delete(requestId),
  );
  session.on(
    'Network.responseReceived',
    ({ requestId, type }) => type === 'Script' && scripts.add(requestId),
  );
  session.on('Network.loadingFinished', ({ requestId, encodedDataLength, timestamp }) => {
    const start = started.get(requestId);
    if (start !== undefined) answered.push({ start, end: timestamp });
    if (scripts.has(requestId)) seen.scriptKb += encodedDataLength / 1000;
  });
  await session.send('Network.enable');
  await work();
  await session.detach();
  seen.inARow = countInARow(answered);
  return seen;
}

/** Pictures and reports hold up nobody. */
const isAwaited = (url: string, type = '') => type !== 'Image' && !url.includes('/analytics/');

/**
 * How many requests followed each other until the work was done, each sent after the one before had been answered. On a
 * slow network, since on a fast one also those that don't wait for each other follow each other.
 */
export async function requestsInARow(phone: Phone, work: () => Promise<unknown>): Promise<number> {
  const session = await phone.context.newCDPSession(phone.page);
  const sent = new Map<string, number>();
  const chains: { end: number; length: number }[] = [];
  session.on('Network.requestWillBeSent', ({ requestId, request, type, timestamp }) => {
    if (isAwaited(request.url, type)) sent.set(requestId, timestamp);
  });
  session.on('Network.loadingFinished', ({ requestId, timestamp }) => {
    const start = sent.get(requestId);
    if (start === undefined) return;
    const before = chains.filter(({ end }) => end <= start).map(({ length }) => length);
    chains.push({ end: timestamp, length: Math.max(0, ...before) + 1 });
  });
  await session.send('Network.enable');
  await work();
  await session.detach();
  return Math.max(0, ...chains.map(({ length }) => length));
}
