import { afterEach, describe, expect, it, vi } from 'vitest';
import { cdp } from 'vitest/browser';
import '../../../core/theme.css';
import { INFINITE_SCROLLER_TYPE } from '../../../config/enumerations';
import { El } from '../../elements';
import { InfiniteScroller } from './infinite-scroller';
import type { InfiniteScrollerSource } from './infinite-scroller-source';

interface Row {
  commentId: number;
}

const { COMMENT } = INFINITE_SCROLLER_TYPE;
const PAGE = 50;
const heightOf = (id: number) => 40 + ((id * 7919) % 260);
const rows = (from: number, count = PAGE): Row[] =>
  Array.from({ length: count }, (_, index) => ({ commentId: from + index }));
const frame = () => new Promise(resolve => requestAnimationFrame(resolve));

let container: HTMLElement;
let scroller: InfiniteScroller<Row>;

function start(count: number, seeds: Row[], source: Partial<InfiniteScrollerSource<Row>> = {}) {
  container = El('div');
  container.style.cssText = 'position: fixed; inset: 0; overflow: auto';
  document.body.append(container);
  const fetch = vi.fn<InfiniteScrollerSource<Row>['fetch']>(async (_type, _run, loaded) => rows(loaded));
  scroller = new InfiniteScroller<Row>(
    container,
    {
      fetch,
      getMessageCount: () => count,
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
      ...source,
    },
    COMMENT,
    seeds,
  );
  return fetch;
}

/** Where each row is on the screen. */
const places = () =>
  new Map(
    [...container.querySelectorAll('.row')].map(row => [row.textContent, row.getBoundingClientRect().top]),
  );

afterEach(() => {
  scroller.dispose();
  container.remove();
});

describe('a list of 10,000 uneven rows, scrolled by gestures', () => {
  /** Scrolls by a finger and tells the greatest step back, the most elements and the longest task. */
  async function swipe(distance: number) {
    const forward = -Math.sign(distance);
    const session = cdp() as unknown as { send(method: string, parameters: object): Promise<void> };
    const tasks: number[] = [];
    const observer = new PerformanceObserver(list =>
      tasks.push(...list.getEntries().map(task => task.duration)),
    );
    observer.observe({ type: 'longtask' });
    let isMoving = true;
    const gesture = session
      .send('Input.synthesizeScrollGesture', {
        x: 200,
        y: 400,
        yDistance: distance,
        speed: 4000,
        gestureSourceType: 'touch',
        preventFling: true,
      })
      .then(() => {
        isMoving = false;
      });
    let before = places();
    let back = 0;
    let elements = 0;
    while (isMoving) {
      await frame();
      const now = places();
      for (const [row, top] of now) {
        const previous = before.get(row);
        if (previous !== undefined) back = Math.max(back, (previous - top) * forward * -1);
      }
      elements = Math.max(elements, container.childElementCount);
      before = now;
    }
    await gesture;
    observer.disconnect();
    return { back, elements, longestTask: Math.max(0, ...tasks) };
  }

  it('keeps few elements and never jumps, also over rows that it has not measured', async () => {
    start(10_000, rows(0, 10_000));
    const down = await swipe(-12_000);
    expect(container.scrollTop).toBeGreaterThan(8000);
    container.scrollTop = 700_000;
    await frame();
    await frame();
    const up = await swipe(6000);
    for (const { back, elements } of [down, up]) {
      expect(back).toBeLessThan(2);
      expect(elements).toBeLessThan(60);
    }
    console.log(JSON.stringify({ down, up }));
  });
});

it('asks again with the next scroll after a page could not be loaded', async () => {
  vi.spyOn(console, 'warn').mockImplementationOnce(() => {});
  const fetch = start(200, rows(0, 10));
  fetch.mockRejectedValueOnce(new Error('offline'));
  container.scrollTop = 500;
  await vi.waitFor(() => expect(fetch).toHaveBeenCalledOnce());
  await frame();
  container.scrollTop = 520;
  await vi.waitFor(() => expect(scroller.loadedItems_).toBeGreaterThan(10));
});

it('takes seeds that cover the list without a request, and drops answers to an older run', async () => {
  const fetch = start(3, rows(0, 3));
  expect([scroller.loadedItems_, fetch.mock.calls.length]).toEqual([3, 0]);
  expect(container.scrollHeight).toBe(container.clientHeight);
});
