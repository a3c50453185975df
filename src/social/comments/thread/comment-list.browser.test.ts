/*
 * Runs the comment list in a page with its real styles and checks what it does with overlapping
 * loads, a failed page and repeated records. `open` mounts a list around a scripted page loader,
 * and `shown` reads the ids back from the drawn rows.
 */
import { expect, it, onTestFinished, vi } from 'vitest';
import { app } from '../../../app/registry';
import { INFINITE_SCROLLER_TYPE } from '../../../config/enumerations';
import { Scope } from '../../../core/scope';
import { sleep } from '../../../core/timing/waits';
import { CommentList, type CommentListOptions } from './comment-list';
import { Thread } from './thread';
import '../../../core/theme.css';
import './thread.css';

const page = (first: number, count: number, total: number) => ({
  records: Array.from({ length: count }, (_, index) => ({
    id: first + index,
    username: 'Wren',
    message: 'Hi',
  })),
  total,
});

function open(loadPage: CommentListOptions['loadPage']) {
  app.user = { id: 'me', blockedUsers: new Map() } as never;
  const scope = new Scope();
  const thread = new Thread({ chapterId: 1, branchId: 'intro', location: 'story' });
  const list = new CommentList(scope, {
    type: INFINITE_SCROLLER_TYPE.COMMENT,
    thread,
    loadPage,
    onReply() {},
    onChange() {},
  });
  // Gives the list room for more than one page, so the scroller asks for the next page without
  // being scrolled.
  list.el.style.height = '3000px';
  document.body.append(list.el);
  onTestFinished(() => {
    scope.end();
    list.el.remove();
  });
  const shown = () =>
    [...list.el.querySelectorAll<HTMLElement>('.comment')].map(row => Number(row.dataset.id));
  return { list, shown };
}

it('draws only the newest load', async () => {
  const slow = sleep(20).then(() => page(1, 3, 3));
  const { list, shown } = open(
    vi
      .fn()
      .mockReturnValueOnce(slow)
      .mockResolvedValue(page(50, 1, 1)),
  );
  // Left running on purpose: the second load overtakes it, and its records 1 to 3 arrive too late
  // to be drawn.
  const older = list.load();
  await list.load();
  await older;
  expect(shown()).toEqual([50]);
});

it('offers a failed page again, drops repeated rows and ends at a short page', async () => {
  const loadPage = vi
    .fn()
    .mockResolvedValueOnce(page(1, 10, 30))
    .mockRejectedValueOnce(new Error('offline'))
    .mockResolvedValueOnce(page(10, 5, 30));
  const { list, shown } = open(loadPage);
  await list.load();
  const retry = await vi.waitUntil(() => list.el.querySelector<HTMLElement>('.load-notice button'));
  retry.click();
  // Page 0 holds ids 1 to 10 and the retried page holds 10 to 14, so dropping the second 10 leaves
  // 14 rows.
  await vi.waitFor(() => expect(shown()).toEqual(Array.from({ length: 14 }, (_, index) => index + 1)));
  expect(list.el.querySelector('.load-notice, .tombstone:not(.removed)')).toBe(null);
  // Page 1 appears twice because a failed load does not advance the page number.
  expect(loadPage.mock.calls.flat()).toEqual([0, 1, 1]);
});
