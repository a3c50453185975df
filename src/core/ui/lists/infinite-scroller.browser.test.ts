/*
 * Runs the real InfiniteScroller in a browser, over rows whose heights follow from their ids, so
 * that expected places can be computed. `start` fills the shared container, source and scroller,
 * which are torn down after each test, and returns the mocked fetch. The tests then scroll, drag
 * with touches sent through the browser's debugging protocol, or settle requests by hand, and
 * compare places on the screen or the number of loaded items.
 */
import { afterEach, describe, expect, it, vi } from 'vitest';
import { cdp } from 'vitest/browser';
import '../../../core/theme.css';
import { INFINITE_SCROLLER_TYPE } from '../../../config/enumerations';
import { El } from '../../elements';
import { InfiniteScroller } from './infinite-scroller';
import type { InfiniteScrollerSource } from './infinite-scroller-source';

interface Row {
  /**
   * One of the fields by which the list's `remove` finds an item.
   */
  commentId: number;
}

const { COMMENT, LIVE_STREAMS } = INFINITE_SCROLLER_TYPE;
const PAGE = 50;
/**
 * Between 40 and 299 pixels: id 0 gives 40, id 1 gives 159, id 2 gives 278.
 */
const heightOf = (id: number) => 40 + ((id * 7919) % 260);
const rows = (from: number, count = PAGE): Row[] =>
  Array.from({ length: count }, (_, index) => ({ commentId: from + index }));
/**
 * Scroll events run before animation frame callbacks, so the list has handled a pending one when
 * this resolves.
 */
const frame = () => new Promise(resolve => requestAnimationFrame(resolve));

let container: HTMLElement;
let scroller: InfiniteScroller<Row>;
let source: InfiniteScrollerSource<Row>;

/**
 * Functions in `own` replace the defaults; a test that passes its own fetch has no use for the
 * returned mock.
 */
function start(count: number, seeds: Row[], own: Partial<InfiniteScrollerSource<Row>> = {}) {
  container = El('div');
  container.style.cssText = 'position: fixed; inset: 0; overflow: auto';
  document.body.append(container);
  const fetch = vi.fn<InfiniteScrollerSource<Row>['fetch']>(async (_type, _run, loaded) => rows(loaded));
  source = {
    fetch,
    getMessageCount: () => count,
    // The list measures this height and uses it for rows that it has not measured yet. Real rows
    // differ from it, so their places must be corrected on the way.
    createTombstone: () => {
      const tombstone = El('div', 'tombstone');
      tombstone.style.height = '100px';
      return tombstone;
    },
    render: ({ commentId }, recycled = El('div', 'row')) => {
      recycled.style.height = `${heightOf(commentId)}px`;
      recycled.textContent = String(commentId);
      return recycled;
    },
    ...own,
  };
  // The constructor lays the list out at once, so a first request may be sent before the test can
  // change the mock.
  scroller = new InfiniteScroller<Row>(container, source, COMMENT, seeds);
  return fetch;
}

/** Where each row is on the screen. */
const places = () =>
  new Map(
    [...container.querySelectorAll('.row')].map(row => [row.textContent, row.getBoundingClientRect().top]),
  );

afterEach(() => {
  // Also drops answers that are still pending.
  scroller.dispose();
  container.remove();
});

/** Drags the list and tells how far its rows went with the finger, the greatest step back and the most elements. */
async function drag(distance: number) {
  const session = cdp() as unknown as { send(method: string, parameters: object): Promise<void> };
  // The runner shows the test's frame scaled down, and fingers touch the page around it.
  const scale = window.frameElement!.getBoundingClientRect().height / window.innerHeight;
  // Without heights the list of touch points is empty, as the end of a touch requires.
  const touch = (type: string, ...ys: number[]) =>
    session.send('Input.dispatchTouchEvent', {
      type,
      touchPoints: ys.map(y => ({ x: 200 * scale, y: y * scale })),
    });
  const direction = Math.sign(distance);
  const start = direction < 0 ? 750 : 100;
  let before = places();
  let moved = 0;
  let back = 0;
  let elements = 0;
  // Follows the first row that was there in the last look too. Steps along the finger are
  // positive; with no row in common the step is infinite, which fails the upper limit on `moved`.
  const look = () => {
    const now = places();
    const row = [...now.keys()].find(id => before.has(id));
    const step = row ? direction * (now.get(row)! - before.get(row)!) : Number.POSITIVE_INFINITY;
    moved += step;
    back = Math.max(back, -step);
    elements = Math.max(elements, container.childElementCount);
    before = now;
  };
  await touch('touchStart', start);
  for (let way = 0; way <= Math.abs(distance); way += 40) {
    await touch('touchMove', start + direction * way);
    await frame();
    look();
  }
  // Lifting the finger instead could start a fling, whose way would be added to the drag.
  await touch('touchCancel');
  // On a busy machine the page hears of the last movements some frames late.
  for (let still = 0; still < 12; ) {
    const last = moved;
    await frame();
    look();
    // Ends after 12 frames in a row without movement; each movement starts the count again.
    still = moved === last ? still + 1 : 0;
  }
  return { moved, back, elements };
}

/** A busy machine moves the finger slowly. */
const PATIENCE = 240_000;

describe('a list of 10,000 uneven rows under a finger', { timeout: PATIENCE }, () => {
  it('keeps few elements and never jumps', async () => {
    start(10_000, rows(0, 10_000));
    for (let count = 0; count < 4; count++) {
      const { moved, back, elements } = await drag(-600);
      // Some of the 600 pixels may be missing, as a browser needs a short way to tell a scroll
      // from a tap.
      expect(moved).toBeGreaterThan(560);
      expect(moved).toBeLessThan(620);
      expect(back).toBeLessThan(1);
      expect(elements).toBeLessThan(60);
    }
  });

  it('stays under the finger while it learns the heights of rows above', async () => {
    let answer = (_: Row[]) => {};
    start(10_000, rows(0, 10), {
      // The answer is held back, so that the list scrolls far over placeholders.
      fetch: () =>
        new Promise(resolve => {
          answer = resolve;
        }),
    });
    // In steps, because the browser limits scrollTop to the present content, which grows as the
    // list lays out more.
    while (container.scrollTop < 9000) {
      container.scrollTop += 900;
      await frame();
    }
    answer(rows(10, 1000));
    await frame();
    // Dragging down brings in rows from above that so far counted as 100 pixels each.
    const { moved, back } = await drag(600);
    expect(moved).toBeGreaterThan(560);
    expect(moved).toBeLessThan(620);
    expect(back).toBeLessThan(1);
  });
});

it('asks again with the next scroll after a page could not be loaded, then only when the reader says so', async () => {
  vi.spyOn(console, 'warn').mockReturnValue();
  const fetch = start(200, rows(0, 10));
  fetch.mockRejectedValueOnce(new Error('offline'));
  container.scrollTop = 500;
  await vi.waitFor(() => expect(fetch).toHaveBeenCalledOnce());
  await frame();
  // The first scroll after a single failure asks again by itself.
  container.scrollTop = 520;
  await vi.waitFor(() => expect(scroller.loadedItems_).toBeGreaterThan(10));

  /** Where "Try again" ends on the screen. */
  const endOfNotice = () => container.querySelector('.load-notice')?.getBoundingClientRect().bottom;
  let fail = () => {};
  const silence = new Promise<Row[]>((_, reject) => {
    fail = () => reject(new Error('offline'));
  });
  // Calls count from zero again: the first request stays open until `fail`, later ones fail at
  // once.
  fetch.mockReset().mockRejectedValue(new Error('offline')).mockReturnValueOnce(silence);
  const scroll = async (top: number) => {
    container.scrollTop = top;
    await frame();
    // The list may correct scrollTop itself, which causes another scroll event.
    await frame();
  };
  for (let count = 0; count < 9; count++) await scroll(1e6);
  fail();
  await vi.waitFor(() => expect(endOfNotice()).toBeCloseTo(container.clientHeight, 0));
  for (let count = 0; count < 9; count++) await scroll(count % 2 ? 1000 : 1e6);
  // The open request and the one retry that a scroll sets off; after two failures in a row,
  // scrolling asks no more.
  expect(fetch).toHaveBeenCalledTimes(2);
  expect(endOfNotice()).toBeDefined();
  fetch.mockResolvedValue(rows(60));
  container.querySelector('button')!.click();
  // 10 seeds, the page of 50 from the first retry and this page of 50.
  await vi.waitFor(() => expect(scroller.loadedItems_).toBe(110));
  expect(endOfNotice()).toBeUndefined();
});

it('turns whole pages also when the touched one makes room for others meanwhile', async () => {
  vi.spyOn(console, 'warn').mockReturnValue();
  const fetch = start(9, rows(0, 1), { render: () => El('div', 'scroller-page') });
  // Queued after `start`, so it meets the run that `restart` begins.
  fetch.mockRejectedValueOnce(new Error('offline'));
  container.replaceChildren();
  scroller.restart(container, source, LIVE_STREAMS, rows(0, 1));
  const notice = await vi.waitUntil(() => container.querySelector('.load-notice'));
  const touch = (name: string, clientY: number) => {
    const changedTouches = [new Touch({ identifier: 1, target: notice, clientY })];
    notice.dispatchEvent(new TouchEvent(name, { changedTouches, bubbles: true }));
  };
  touch('touchstart', 500);
  // Removes the notice from the page while the finger is still on it. A touch keeps its first
  // target, so touchend goes to the removed element below.
  notice.querySelector('button')!.click();
  await vi.waitFor(() => expect(scroller.loadedItems_).toBeGreaterThan(1));
  container.scrollTop = 300;
  touch('touchend', 200);
  await vi.waitFor(() => expect(container.scrollTop).toBe(container.clientHeight));
});

it('takes seeds that cover the list without a request, and removes the one row that is meant', async () => {
  let count = 5;
  const fetch = start(5, rows(0, 5), { getMessageCount: () => count });
  // The owner's count must fall before the list lays out again, or the list would take the fifth
  // item for one not yet loaded and request it.
  count--;
  scroller.remove(2);
  // Row 3 moves up to where row 2 was: 40 + 159 = 199 pixels.
  await vi.waitFor(() => expect(places().get('3')).toBe(heightOf(0) + heightOf(1)));
  expect([...places().keys()]).toEqual(['0', '1', '3', '4']);
  expect(fetch).not.toHaveBeenCalled();
});

it('drops answers to older runs, also of those with the same number', async () => {
  // One entry for each run, in the order of their starts, since a run has one request open at a
  // time.
  const answers: ((page: Row[]) => void)[] = [];
  const fetch = () => new Promise<Row[]>(resolve => answers.push(resolve));
  start(200, rows(0, 5), { fetch });
  for (const first of [50, 100]) {
    container.replaceChildren();
    scroller.restart(container, source, LIVE_STREAMS, rows(first, 5));
  }
  answers[0]!(rows(5));
  answers[1]!(rows(55));
  await frame();
  // Either late answer would have raised this to 55, had it been taken.
  expect(scroller.loadedItems_).toBe(5);
  answers[2]!(rows(105));
  await vi.waitFor(() => expect(scroller.loadedItems_).toBe(55));
});
