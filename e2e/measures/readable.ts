import type { Phone } from '../driver/phone';

/** In ms since the page's start or the tap. */
export interface Seen {
  /** The content is on the page. */
  there: number;
  /** Nothing over a quarter of opacity covers any of it. */
  readable: number;
}

/** Runs in the page, and looks at every frame from the next tap on, or from the page's own start. */
function watchContent({ selector, isTapped }: { selector: string; isTapped: boolean }) {
  const isCovered = (content: Element) => {
    const { left, right } = content.getBoundingClientRect();
    const covers = document.querySelectorAll('#loading-manager__container, nrv-viewmanagerpage');
    return [...covers].some(cover => {
      const box = cover.getBoundingClientRect();
      return box.left < right && box.right > left && Number(getComputedStyle(cover).opacity) > 0.25;
    });
  };
  const seen = new Promise<Seen>(resolve => {
    let there = 0;
    const look = (start: number) => {
      const content = document.querySelector(selector);
      const time = performance.now() - start;
      if (content) there ||= time;
      if (content && !isCovered(content)) resolve({ there, readable: time });
      else requestAnimationFrame(() => look(start));
    };
    if (isTapped) addEventListener('click', tap => look(tap.timeStamp), { capture: true, once: true });
    else look(0);
  });
  Object.assign(globalThis, { seen });
}

const whenSeen = ({ page }: Phone) => page.evaluate(() => (globalThis as unknown as { seen: Seen }).seen);

/** Starts the app anew. */
export async function startToReadable(phone: Phone, selector: string): Promise<Seen> {
  await phone.kill();
  await phone.page.addInitScript(watchContent, { selector, isTapped: false });
  await phone.goto();
  return whenSeen(phone);
}

export async function tapToReadable(
  phone: Phone,
  target: Parameters<Phone['tap']>[0],
  selector: string,
): Promise<Seen> {
  await phone.page.evaluate(watchContent, { selector, isTapped: true });
  await phone.tap(target);
  return whenSeen(phone);
}
