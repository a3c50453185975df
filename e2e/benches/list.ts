/*
 * Flicks through the long list of the development page and reports how many elements it holds,
 * whether it jumps and how long it blocks the page.
 */
import type { Bench } from '../measures/bench';
import { flickedList } from '../measures/flicked-list';
import { LONG_TASK_MS } from '../measures/slow-phone';

/** 10,000 rows of uneven height, flicked down and up again. */
export const bench: Bench = {
  development: true,
  async run(standIn) {
    const phone = await standIn.phone({ path: '/dev/#endless-list' });
    // Waits for a row with content in the document, whether visible or not.
    await phone.page.waitForSelector('.endless-list-row h3', { state: 'attached' });
    // Tombstones are left out, so that only filled rows count as rows.
    const list = await flickedList(phone, {
      list: '.endless-list',
      row: '.endless-list-row:not(.tombstone)',
    });
    return [
      { name: 'List of 10,000 rows: distance flicked down (px)', value: list.distance },
      { name: 'List of 10,000 rows: most elements at once', value: list.elements, limit: 150 },
      { name: 'List of 10,000 rows: jumps', value: list.jumps, limit: 0 },
      { name: 'List of 10,000 rows: longest task (ms)', value: list.longestTask, limit: LONG_TASK_MS },
    ];
  },
};
