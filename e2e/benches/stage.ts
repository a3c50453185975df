import type { Bench } from '../measures/bench';
import { growth } from '../measures/growth';
import { longTasks, slowDown } from '../measures/slow-phone';
import { emptyPageTaps, placeOnStage, repeatTaps, storyTapRows, tapToPaint } from '../measures/taps';

const STEPS = 14;
/** The whole scene several times: choices cost more than bubbles. */
const TAPS = 8 * STEPS;

/** The stage on a slow phone, against a page that changes one line of text. */
export const bench: Bench = {
  development: true,
  async run(standIn) {
    const empty = await emptyPageTaps(standIn, TAPS / 2);
    const phone = await standIn.phone({ path: '/dev/#stage' });
    const tapOn = (count: number, pause: number) =>
      repeatTaps(phone, count, pause, async () => tapToPaint(phone, await placeOnStage(phone)));
    await phone.page.waitForSelector('nrv-dialogue');
    await tapOn(STEPS, 150);

    await slowDown(phone);
    const taps: number[] = [];
    const tasks = await longTasks(phone, async () => taps.push(...(await tapOn(TAPS, 120))));
    await slowDown(phone, 1);
    // Before and after, since other work on the machine comes and goes.
    empty.push(...(await emptyPageTaps(standIn, TAPS / 2)));

    // Each round ends at the scene's first step, so that the same things are on stage.
    const { memory, elements } = await growth(phone, 2, 15, async () => {
      await tapOn(STEPS / 2, 30);
      while (!(await phone.page.isChecked('[name=scene][value="0"]'))) await tapOn(1, 30);
    });
    return [
      ...storyTapRows('Stage', taps, empty),
      { name: 'Stage: tasks over 50 ms after the first scenes', value: tasks, limit: 0 },
      { name: 'Stage: memory after 200 steps against 20', value: memory, limit: 1.02 },
      { name: 'Stage: elements after 200 steps against 20', value: elements, limit: 1.02 },
    ];
  },
};
