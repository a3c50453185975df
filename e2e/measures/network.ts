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

/** What the page asks for during the work: all addresses, and its script in compressed kB. */
export async function traffic(phone: Phone, work: () => Promise<unknown>) {
  const session = await phone.context.newCDPSession(phone.page);
  const scripts = new Set<string>();
  const seen = { requests: [] as string[], scriptKb: 0 };
  session.on('Network.requestWillBeSent', ({ request }) => seen.requests.push(request.url));
  session.on(
    'Network.responseReceived',
    ({ requestId, type }) => type === 'Script' && scripts.add(requestId),
  );
  session.on('Network.loadingFinished', ({ requestId, encodedDataLength }) => {
    if (scripts.has(requestId)) seen.scriptKb += encodedDataLength / 1000;
  });
  await session.send('Network.enable');
  await work();
  await session.detach();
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
