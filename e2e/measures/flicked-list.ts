import type { Phone } from '../driver/phone';
import { longestTask } from './slow-phone';

interface List {
  /** Selects the element that scrolls. */
  list: string;
  /** Selects its rows. A row is recognised by its `data-id`, else by its text. */
  row: string;
  flicks?: number;
}

/** Runs in the page. Follows the rows from frame to frame: one that moves against the finger has jumped. */
function watchRows({ list, row }: List) {
  const scroller = document.querySelector(list)!;
  const seen = { direction: -1, jumps: 0, elements: 0 };
  let before = new Map<string, number>();
  const look = () => {
    const rows = [...scroller.querySelectorAll<HTMLElement>(row)];
    const places = new Map(
      rows.map(row => [row.dataset.id ?? row.textContent, row.getBoundingClientRect().top]),
    );
    const stayed = [...places.keys()].find(id => before.has(id));
    if (stayed && (places.get(stayed)! - before.get(stayed)!) * seen.direction < -1) seen.jumps++;
    seen.elements = Math.max(seen.elements, scroller.querySelectorAll('*').length);
    before = places;
    requestAnimationFrame(look);
  };
  look();
  return seen;
}

/** Flicks a list down and up again: how far it went (px), its most elements, its jumps and the longest task (ms). */
export async function flickedList(phone: Phone, { list, row, flicks = 40 }: List) {
  const { page } = phone;
  const scroller = page.locator(list).first();
  const { x, y, width, height } = (await scroller.boundingBox())!;
  const flick = async (from: number, to: number) => {
    for (let count = 0; count < flicks; count++) {
      await phone.swipe([x + width / 2, y + height * from], [x + width / 2, y + height * to]);
      await page.waitForTimeout(250);
    }
  };
  const seen = await page.evaluateHandle(watchRows, { list, row });
  let distance = 0;
  const longest = await longestTask(phone, async () => {
    await flick(0.85, 0.1);
    distance = Math.round(await scroller.evaluate(element => element.scrollTop));
    // The list comes to rest before the finger turns round.
    await page.waitForTimeout(2000);
    await seen.evaluate(seen => Object.assign(seen, { direction: 1 }));
    await flick(0.1, 0.85);
  });
  const { jumps, elements } = await seen.jsonValue();
  return { distance, elements, jumps, longestTask: longest };
}
