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
