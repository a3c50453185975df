import type { Bench } from '../measures/bench';
import { roundTrip, traffic } from '../measures/network';
import { slowNetwork } from '../measures/slow-phone';
import { tapToPaint } from '../measures/taps';

/** A new install, up to the suggestions and from a pick to the first line. */
export const bench: Bench = {
  async run(standIn) {
    const phone = await standIn.phone({ firstRun: true, open: false });
    const pick = phone.page.locator('.suggested-item').first();
    const { scriptKb } = await traffic(phone, async () => {
      await phone.goto();
      await pick.waitFor();
    });
    // A reader looks at the suggestions for a while, and the late start-up ends meanwhile.
    await phone.page.waitForTimeout(6000);
    await slowNetwork(phone);
    const trip = await roundTrip(phone);
    const time = await tapToPaint(phone, pick, '.story :not([inert]) > nrv-dialogue');
    return [
      { name: 'First run: compressed script up to the suggestions (kB)', value: scriptKb, limit: 200 },
      {
        name: 'First run: from a pick to the story’s first line, in round trips',
        value: time / trip,
        limit: 30,
      },
    ];
  },
};
