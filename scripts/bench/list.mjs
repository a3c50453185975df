/*
 * Scrolls a very long list by touch on a phone-sized page and looks for jumps, too many elements
 * and long tasks. A watcher inside the page compares the rows in every frame, while the browser
 * records a trace. The list is flicked down, left to come to rest, then flicked up with the
 * expected direction reversed. The counts are then read from the page and the longest task from
 * the trace.
 */
import { LONG_TASK_MS } from './taps.mjs';

const PHONE = { viewport: { width: 390, height: 844 }, isMobile: true, hasTouch: true };
const FLICKS = 40;

/** Follows the rows from frame to frame: one that moves against the finger has jumped. */
function watchRows() {
  const list = document.querySelector('.endless-list');
  // `direction` is the sign of the rows' expected movement: -1 while they go up the screen. The
  // object is shared through `globalThis`, so that `list` can turn it round and read the counts.
  const seen = { direction: -1, jumps: 0, elements: 0 };
  globalThis.seen = seen;
  let before = new Map();
  const look = () => {
    const rows = [...list.querySelectorAll('.endless-list-row:not(.tombstone)')];
    const places = new Map(rows.map(row => [row.dataset.id, row.getBoundingClientRect().top]));
    // Rows come and go while scrolling, so one present in both frames serves as the reference.
    const stayed = [...places.keys()].find(row => before.has(row));
    // With direction -1, a row going from 300 to 310 gives -10 and counts as a jump; one going to
    // 280 gives 20 and doesn't. Up to one pixel is tolerated.
    if (stayed && (places.get(stayed) - before.get(stayed)) * seen.direction < -1) seen.jumps++;
    seen.elements = Math.max(seen.elements, list.querySelectorAll('*').length);
    before = places;
    requestAnimationFrame(look);
  };
  look();
}

/** A quick stroke of the finger, after which the list runs on by itself. */
async function flick(page, session, from, to) {
  const touch = (type, ...ys) =>
    session.send('Input.dispatchTouchEvent', { type, touchPoints: ys.map(y => ({ x: 195, y })) });
  await touch('touchStart', from);
  // From 760 to 160 this makes six moves of 100 pixels each.
  for (let step = 1; step <= 6; step++) await touch('touchMove', from + ((to - from) * step) / 6);
  await touch('touchEnd');
  await page.waitForTimeout(250);
}

/** In processor time, which other work on this machine doesn't lengthen. */
function longestTask(trace) {
  const { traceEvents } = JSON.parse(trace);
  // Thread ids are only certain to be distinct together with their process, so both form the key.
  const pageThreads = new Set(
    traceEvents
      .filter(({ name, args }) => name === 'thread_name' && args.name === 'CrRendererMain')
      .map(({ pid, tid }) => `${pid} ${tid}`),
  );
  const tasks = traceEvents.filter(
    ({ name, pid, tid }) => name === 'RunTask' && pageThreads.has(`${pid} ${tid}`),
  );
  // The trace counts in microseconds.
  return Math.max(...tasks.map(({ tdur = 0 }) => tdur / 1000));
}

/** 10,000 rows of uneven height, flicked down and up again. */
export async function list(browser, address) {
  const context = await browser.newContext(PHONE);
  const page = await context.newPage();
  await page.goto(`${address}/dev/#endless-list`);
  await page.waitForSelector('.endless-list-row h3', { state: 'attached' });
  const session = await context.newCDPSession(page);
  await page.evaluate(watchRows);
  await browser.startTracing(page, {
    categories: ['devtools.timeline', 'disabled-by-default-devtools.timeline'],
  });

  for (let count = 0; count < FLICKS; count++) await flick(page, session, 760, 160);
  const distance = await page.evaluate(() => document.querySelector('.endless-list').scrollTop);
  // The list must be at rest before the direction turns, or its last run downwards would count as
  // jumps.
  await page.waitForTimeout(2000);
  await page.evaluate(() => {
    globalThis.seen.direction = 1;
  });
  for (let count = 0; count < FLICKS; count++) await flick(page, session, 160, 760);
  const trace = await browser.stopTracing();
  const { jumps, elements } = await page.evaluate(() => globalThis.seen);
  await context.close();
  return [
    { name: 'List of 10,000 rows: distance flicked down (px)', value: Math.round(distance) },
    { name: 'List of 10,000 rows: most elements at once', value: elements, limit: 150 },
    { name: 'List of 10,000 rows: jumps', value: jumps, limit: 0 },
    { name: 'List of 10,000 rows: longest task (ms)', value: longestTask(trace), limit: LONG_TASK_MS },
  ];
}
