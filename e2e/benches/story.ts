import { findPlayButton } from '../driver/landing';
import type { StandIn } from '../driver/stand-in';
import type { Bench } from '../measures/bench';
import { requestsInARow } from '../measures/network';
import { hasNewText, markNewTexts } from '../measures/new-texts';
import { longTasks, slowDown, slowNetwork } from '../measures/slow-phone';
import { emptyPageTaps, placeOnStage, repeatTaps, storyTapRows, tapToPaint } from '../measures/taps';

const TITLE = 'Saffron After Midnight';
const STEPS = 40;
/** A hurried reader. */
const PAUSE = 600;
const FIRST_STEP = 'body:has(.story nrv-dialogue) #loading-manager__container:is(.hide, .hide-animation)';

/** The requests that the first words wait for, in a book that is opened for the first time and again. */
async function requestsBeforeWords(standIn: StandIn) {
  const phone = await standIn.phone();
  await slowNetwork(phone);
  const open = async () => {
    const play = await findPlayButton(phone.page, TITLE);
    // The reader looks at the episode page.
    await phone.page.waitForTimeout(3000);
    return requestsInARow(phone, () => tapToPaint(phone, play, FIRST_STEP));
  };
  const first = await open();
  await phone.reader.leave();
  const again = await open();
  await phone.close();
  return { first, again };
}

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
    const requests = await requestsBeforeWords(standIn);
    return [
      { name: 'Story: tap on "Play" to the first step (ms)', value: opened, limit: 1000 },
      { name: 'Story: requests in a row before it, in a new book', value: requests.first, limit: 2 },
      {
        name: 'Story: requests in a row before it, in a book that was opened before',
        value: requests.again,
        limit: 0,
      },
      ...storyTapRows('Story', taps, empty),
      { name: `Story: tasks over 50 ms in ${STEPS} taps`, value: tasks, limit: 0 },
    ];
  },
};
