import type { Locator } from 'playwright-core';
import type { Phone, Point } from '../driver/phone';
import type { StandIn } from '../driver/stand-in';
import { PATIENCE } from '../driver/until';
import { percentile, type Row } from './bench';
import { slowDown } from './slow-phone';

/** A selector that matches, or a test that holds in the page, once the tap has had its effect. */
type Effect = string | (() => boolean);

const EMPTY_PAGE = `<meta name="viewport" content="width=device-width">
  <body style="margin:0;height:100vh" onclick="this.firstChild.textContent = event.timeStamp"><p>Step</p>`;

/** Runs in the page. Counts from the next tap to the end of the first frame that shows its effect. */
function timeNextTap({
  cause,
  isShown,
  patience,
}: {
  cause: string;
  isShown: () => boolean;
  patience: number;
}) {
  const time = new Promise<number>(resolve => {
    const watch = (start: number) =>
      requestAnimationFrame(() => {
        if (!isShown()) return performance.now() - start < patience ? watch(start) : resolve(Number.NaN);
        // A message that is posted from an animation frame arrives when that frame has been painted.
        const { port1, port2 } = new MessageChannel();
        port1.onmessage = () => {
          port1.close();
          resolve(performance.now() - start);
        };
        port2.postMessage(0);
      });
    addEventListener(cause, ({ timeStamp }) => watch(timeStamp), { capture: true, once: true });
  });
  return { time };
}

/** Taps, and gives the ms until the effect is painted (NaN: never); without an effect, until the next frame. */
export function tapToPaint(
  phone: Phone,
  target: Locator | Point | string,
  effect: Effect = () => true,
  patience = PATIENCE,
): Promise<number> {
  return eventToPaint(phone, 'click', () => phone.tap(target), effect, patience);
}

/** Like `tapToPaint`, from a window event that `act` brings about. */
export async function eventToPaint(
  phone: Phone,
  cause: string,
  act: () => Promise<unknown>,
  effect: Effect,
  patience = PATIENCE,
) {
  const test =
    typeof effect === 'string' ? `() => !!document.querySelector(${JSON.stringify(effect)})` : effect;
  const tap = await phone.page.evaluateHandle<{ time: Promise<number> }>(
    `(${timeNextTap})({ cause: '${cause}', isShown: ${test}, patience: ${patience} })`,
  );
  await act();
  const time = await tap.evaluate(({ time }) => time);
  await tap.dispose();
  return time;
}

/** The times of several taps, with a reader's pause between them. */
export async function repeatTaps(phone: Phone, count: number, pause: number, tap: () => Promise<number>) {
  const times: number[] = [];
  for (let done = 0; done < count; done++) {
    times.push(await tap());
    await phone.page.waitForTimeout(pause);
  }
  return times.filter(time => !Number.isNaN(time));
}

/** What taps cost on a slow phone whose page changes one line of text: the yardstick for all others. */
export async function emptyPageTaps(standIn: StandIn, count = 20, pause = 120): Promise<number[]> {
  const phone = await standIn.phone({ open: false });
  await phone.page.setContent(EMPTY_PAGE);
  await slowDown(phone);
  const times = await repeatTaps(phone, count, pause, () => tapToPaint(phone, [195, 260]));
  await phone.close();
  return times;
}

/** The rows that hold a story's taps against those of the empty page. */
export function storyTapRows(subject: string, taps: number[], empty: number[]): Row[] {
  const ratio = (share: number) => percentile(taps, share) / percentile(empty, share);
  return [
    { name: `${subject}: tap to next text, median (ms)`, value: percentile(taps, 0.5) },
    { name: `${subject}: the same against an empty page, median`, value: ratio(0.5), limit: 1.25 },
    { name: `${subject}: the same against an empty page, 95th percentile`, value: ratio(0.95), limit: 1.5 },
  ];
}

/** Where a reader taps on a stage: a free answer when there is one, else the picture. */
export function placeOnStage(phone: Phone): Promise<Point> {
  return phone.page.evaluate((): Point => {
    const answers = [
      ...document.querySelectorAll(':not([inert]) > nrv-choice:not(.is-hidden, .is-disabled)'),
    ];
    const box = (answers.find(answer => answer.matches('.cost-free')) ?? answers[0])?.getBoundingClientRect();
    return box ? [box.x + box.width / 2, box.y + box.height / 2] : [195, 230];
  });
}
