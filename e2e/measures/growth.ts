import { execFileSync } from 'node:child_process';
import type { Phone } from '../driver/phone';

async function collectGarbage(phone: Phone) {
  const session = await phone.devTools();
  // The first collection only detaches what the second one frees.
  for (let round = 0; round < 2; round++) await session.send('HeapProfiler.collectGarbage');
  return session;
}

async function footprint(phone: Phone) {
  await phone.page.waitForTimeout(500);
  const session = await collectGarbage(phone);
  const { usedSize } = await session.send('Runtime.getHeapUsage');
  const { nodes, jsEventListeners } = await session.send('Memory.getDOMCounters');
  return { usedSize, nodes, jsEventListeners };
}

/** The script's memory and the numbers of elements and listeners after `late` repeats, against those after `early` ones. */
export async function growth(phone: Phone, early: number, late: number, repeat: () => Promise<unknown>) {
  for (let count = 0; count < early; count++) await repeat();
  const before = await footprint(phone);
  for (let count = early; count < late; count++) await repeat();
  const after = await footprint(phone);
  return {
    memory: after.usedSize / before.usedSize,
    elements: after.nodes / before.nodes,
    listeners: after.jsEventListeners / before.jsEventListeners,
  };
}

/** What the browser's processes hold, in MB: pictures don't lie in the script's heap. */
export async function browserMemory(phone: Phone): Promise<number> {
  await collectGarbage(phone);
  const browser = await phone.context.browser()!.newBrowserCDPSession();
  const { processInfo } = await browser.send('SystemInfo.getProcessInfo');
  const sizes = execFileSync('ps', ['-o', 'rss=', '-p', processInfo.map(({ id }) => id).join()]).toString();
  return sizes.split('\n').reduce((sum, size) => sum + Number(size) / 1024, 0);
}
