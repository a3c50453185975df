/*
 * Times the tap that opens the store on a slow phone against taps on an empty page. Then a second
 * phone starts while the catalogue stalls, to see whether its first screen waits for it.
 */
import { type Bench, percentile } from '../measures/bench';
import { slowDown } from '../measures/slow-phone';
import { emptyPageTaps, repeatTaps, tapToPaint } from '../measures/taps';

const STALL_MS = 15_000;

/** The store's page on a slow phone, and a start whose catalogue stalls. */
export const bench: Bench = {
  async run(standIn) {
    const empty = percentile(await emptyPageTaps(standIn), 0.5);
    const phone = await standIn.phone();
    const { page } = phone;
    const visit = async () => {
      const time = await tapToPaint(phone, page.locator('.hearts_button'), 'norvan-iapitem');
      await phone.tap('Back');
      await page.locator('.iap-view').waitFor({ state: 'detached' });
      return time;
    };
    // The first visit is left out of the series, since it may load what later ones already have.
    await visit();
    await slowDown(phone);
    const taps = percentile(await repeatTaps(phone, 7, 200, visit), 0.5);

    standIn.answerNext('/getIAPItemsV4', { stall: STALL_MS });
    // Taken before the second phone starts, so that the visits above drop out: one request before
    // and one after gives 0, as the limit demands.
    const answered = standIn.requests('/getIAPItemsV4').length;
    await standIn.phone();
    const awaited = standIn.requests('/getIAPItemsV4').length - answered;
    return [
      { name: 'Store: tap on the hearts to the painted page, median (ms)', value: taps },
      { name: 'Store: the same against an empty page', value: taps / empty, limit: 4 },
      { name: 'Store: stalled catalogues that the first screen waited for', value: awaited, limit: 0 },
    ];
  },
};
