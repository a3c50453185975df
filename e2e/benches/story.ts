import { findPlayButton } from '../driver/landing';
import type { Bench } from '../measures/bench';
import { hasNewText, markNewTexts } from '../measures/new-texts';
import { longTasks, slowDown } from '../measures/slow-phone';
import { emptyPageTaps, placeOnStage, repeatTaps, storyTapRows, tapToPaint } from '../measures/taps';

const TITLE = 'Saffron After Midnight';
const STEPS = 40;
/** A hurried reader. */
const PAUSE = 600;
const FIRST_STEP = 'body:has(.story nrv-dialogue) #loading-manager__container:is(.hide, .hide-animation)';

/** A book on a slow phone: from the landing screen to its first step, and from a tap to the next one. */
export const bench: Bench = {
  async run(standIn) {
    const empty = await emptyPageTaps(standIn, STEPS / 2, PAUSE);
    const phone = await standIn.phone();
    const play = await findPlayButton(phone.page, TITLE);
    // The app has settled, and its late start-up is over.
    await phone.page.waitForTimeout(6000);
    await slowDown(phone);
    const opened = await tapToPaint(phone, play, FIRST_STEP);

    await phone.page.waitForTimeout(1000);
    await phone.page.evaluate(markNewTexts, 'click');
    const tap = async () => tapToPaint(phone, await placeOnStage(phone), hasNewText, 500);
    const taps: number[] = [];
    const tasks = await longTasks(phone, async () =>
      taps.push(...(await repeatTaps(phone, STEPS, PAUSE, tap))),
    );
    await phone.close();
    // Before and after, since other work on the machine comes and goes.
    empty.push(...(await emptyPageTaps(standIn, STEPS / 2, PAUSE)));
    return [
      { name: 'Story: tap on the book to the first step (ms)', value: opened, limit: 1000 },
      ...storyTapRows('Story', taps, empty),
      { name: `Story: tasks over 50 ms in ${STEPS} taps`, value: tasks, limit: 0 },
    ];
  },
};
