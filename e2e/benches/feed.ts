/*
 * Times the first card of the feed and the way from it to the episodes, then swipes through a long
 * feed to count long tasks and growth. The first phone has a slow network and processor, and its
 * times are divided by a round trip. The second has only the slow processor.
 */
import { repeatBook } from '../../services/testing/repeat-book';
import { turnPage } from '../driver/landing';
import type { Bench } from '../measures/bench';
import { growth } from '../measures/growth';
import { roundTrip } from '../measures/network';
import { longTasks, slowDown, slowNetwork } from '../measures/slow-phone';
import { tapToPaint } from '../measures/taps';

/**
 * The book is repeated 20 times more than this, which leaves some cards beyond the last swipe.
 */
const SWIPES = 200;

export const bench: Bench = {
  async run(standIn) {
    const removeCopies = repeatBook('The Last Ferry to Marrow', SWIPES + 20);
    try {
      const phone = await standIn.phone();
      const { page } = phone;
      // Moves away from the feed, so that the tap on the home button can time its opening.
      await page.evaluate(`location.hash = 'prompt_search'`);
      await page.getByText('STORY results').waitFor();
      // The app has settled, and its late start-up is over.
      await page.waitForTimeout(6000);
      await slowNetwork(phone);
      await slowDown(phone);
      const trip = await roundTrip(phone);
      const opening = await tapToPaint(phone, page.locator('.home-button'), '.cover__title');
      const rows = await tapToPaint(phone, page.locator('.cover__play').first(), '.episode-item');

      const swiper = await standIn.phone();
      await slowDown(swiper);
      // `longTasks` gives back only its own count, so the growth leaves the callback through this
      // variable.
      let grown = { memory: Number.NaN, elements: Number.NaN };
      const tasks = await longTasks(swiper, async () => {
        grown = await growth(swiper, 20, SWIPES, () => turnPage(swiper));
      });
      return [
        { name: 'Feed: opening to the first card, in round trips', value: opening / trip, limit: 4 },
        { name: 'Feed: Play to the episodes, in round trips', value: rows / trip, limit: 5 },
        { name: `Feed: tasks over 50 ms in ${SWIPES} swipes`, value: tasks, limit: 0 },
        { name: `Feed: elements after ${SWIPES} swipes against 20`, value: grown.elements, limit: 1.2 },
        { name: `Feed: memory after ${SWIPES} swipes against 20`, value: grown.memory, limit: 1.2 },
      ];
    } finally {
      removeCopies();
    }
  },
};
