import { addEvent } from '../../services/events/events';
import { sampleLibrary } from '../../services/sample-library';
import { eventFields } from '../../services/testing/scheduling';
import { type Bench, percentile } from '../measures/bench';
import { slowDown } from '../measures/slow-phone';
import { repeatTaps, tapToPaint } from '../measures/taps';

/** A long schedule against a short one, on a slow phone. */
export const bench: Bench = {
  async run(standIn) {
    const { state } = standIn.services;
    const books = sampleLibrary();
    const plain = { description: '', storyType: 'regular', pinned: 0, hidden: 0, rewardData: null } as const;
    // The end is exclusive: the calls below fill places 0 to 19 and then 20 to 499. Events start
    // two hours apart, the first of them two hours from now, so all lie ahead and a higher place
    // means a later start.
    const add = (from: number, to: number) =>
      state.transaction(() => {
        for (let place = from; place < to; place++) {
          // Only the rows far down have the other books.
          const { startTime: _, ...fields } = eventFields(0, books[place < 10 ? 0 : place % books.length]);
          addEvent(state, {
            ...fields,
            ...plain,
            start: Date.now() + (place + 1) * 7_200_000,
            creatorId: 1,
            playerId: '',
          });
        }
      });
    const phone = await standIn.phone();
    const { page } = phone;
    const visit = async () => {
      await phone.tap('Rewards');
      await page.locator('.rewards-screen').waitFor();
      return tapToPaint(phone, 'Stream', '.event-item');
    };
    const median = async () => percentile(await repeatTaps(phone, 5, 200, visit), 0.5);
    add(0, 20);
    // A first visit at full speed that is not counted, so that one-time loading does not weigh on
    // the short schedule alone.
    await visit();
    await slowDown(phone);
    const short = await median();
    add(20, 500);
    const long = await median();
    // Counted after the last visit, while the long list is still open. Only covers that were given
    // a source are found.
    const loaded = await page.locator('.event-item-cover img[src]').count();
    return [
      { name: 'Schedule: tap to the first rows of 500 events, median (ms)', value: long },
      { name: 'Schedule: the same against 20 events', value: long / short, limit: 1.5 },
      { name: 'Schedule: rows that asked for their book', value: loaded, limit: 4 },
    ];
  },
};
