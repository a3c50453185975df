/*
 * Measures the discovery page with many shelves and its search with many results: which books are
 * requested at the opening, how fast a key press is painted, and how the result list scrolls. The
 * order of steps matters, since shelves are answered and traffic is watched at full speed, keys
 * are timed on a slow processor, and the last key on a slow network. Taps on an empty page give
 * the base for the key times.
 */
import { sampleLibrary } from '../../services/sample-library';
import { repeatBook } from '../../services/testing/repeat-book';
import { openDiscovery, RESULTS, SHELVES, searchField } from '../driver/discovery';
import type { Phone } from '../driver/phone';
import { type Bench, median } from '../measures/bench';
import { flickedList } from '../measures/flicked-list';
import { roundTrip, traffic } from '../measures/network';
import { LONG_TASK_MS, slowDown, slowNetwork } from '../measures/slow-phone';
import { emptyPageTaps } from '../measures/taps';

/** The page's wait and the host's. */
const SEARCH_WAITS = 800;

/** Types one key, and gives the ms until the first frame is painted in which the selector matches. */
async function keyToPaint({ page }: Phone, key: string, selector: string) {
  // The promise sits inside an object because a bare one would be awaited here, before the key is
  // pressed, and never resolve.
  const watch = await page.evaluateHandle(
    shown => ({
      time: new Promise<number>(resolve => {
        // Looks once in each frame. The timeout lets that frame be painted before the clock is
        // read. A selector that matches already, such as `input`, gives the time to the next
        // painted frame.
        const look = (start: number) =>
          requestAnimationFrame(() =>
            document.querySelector(shown)
              ? setTimeout(() => resolve(performance.now() - start))
              : look(start),
          );
        // The event's own time stamp is the start, so a delay before the listener runs is counted
        // too.
        addEventListener('keydown', ({ timeStamp }) => look(timeStamp), { once: true });
      }),
    }),
    selector,
  );
  await page.keyboard.press(key);
  return watch.evaluate(({ time }) => time);
}

/** 30 shelves of 50 books, and a search with 500 results. */
export const bench: Bench = {
  async run(standIn) {
    const empty = median(await emptyPageTaps(standIn, 10));
    // With the original this makes 500 hits. The copies change the shared library, hence the
    // `finally` that takes them out again.
    const removeCopies = repeatBook('Saffron After Midnight', 499);
    try {
      const phone = await standIn.phone();
      const { page } = phone;
      const ids = sampleLibrary().map(({ record }) => record.id);
      // Neighbouring shelves overlap: shelf 0 has places 100 to 149, shelf 1 has 101 to 150. A
      // book fetched once per shelf would thus show up as asked for twice.
      const shelfStories = Array.from({ length: 30 }, (_, place) => ({
        hashtag: `shelf${place}`,
        sort_order: place,
        book_ids: ids.slice(100 + place, 150 + place),
      }));
      standIn.answerNext('/getCategoryShelvesV2', { status: 200, body: { shelfStories } });
      const { requests } = await traffic(phone, async () => {
        await openDiscovery(phone);
        await page.locator(`${SHELVES} b`).first().waitFor();
        // One more second, so that requests sent after the first title are counted as well.
        await page.waitForTimeout(1000);
      });
      const books = requests.filter(address => address.includes('/single/'));
      // A card counts as soon as its upper left corner lies before the right and bottom edges,
      // even if most of it is cut off.
      const inView = await page
        .locator(`${SHELVES} li`)
        .evaluateAll(
          cards =>
            cards
              .map(card => card.getBoundingClientRect())
              .filter(({ left, top }) => left < innerWidth && top < innerHeight).length,
        );

      await slowDown(phone);
      await phone.tap(searchField(phone));
      const keys: number[] = [];
      // Each key waits for its frame, so the times don't pile up.
      for (const key of 'saffron after') keys.push(await keyToPaint(phone, key, 'input'));
      await slowDown(phone, 1);
      await page.locator(RESULTS).waitFor();
      await slowNetwork(phone);
      await searchField(phone).fill('saffro');
      const toResults = await keyToPaint(phone, 'n', RESULTS);
      // Makes the limit follow the network: a round trip of 400 ms allows 800 + 600 = 1400 ms.
      const request = await roundTrip(phone);
      const list = await flickedList(phone, { list: RESULTS, row: 'li', flicks: 12 });
      return [
        { name: 'Discovery: books asked for at the opening', value: books.length, limit: inView },
        { name: 'Discovery: books asked for twice', value: books.length - new Set(books).size, limit: 0 },
        {
          name: 'Search: last key to results (ms)',
          value: toResults,
          limit: Math.round(SEARCH_WAITS + 1.5 * request),
        },
        { name: 'Search: a key against a tap on an empty page', value: median(keys) / empty, limit: 1.5 },
        { name: 'Search, 500 results: most elements at once', value: list.elements, limit: 300 },
        { name: 'Search, 500 results: longest task (ms)', value: list.longestTask, limit: LONG_TASK_MS },
      ];
    } finally {
      removeCopies();
    }
  },
};
