/*
 * Sends one phone through the same tour over and over and reports how far its heap, elements and
 * listeners have grown between two rounds.
 */
import { roomPhone } from '../driver/room-phones';
import { tour } from '../driver/tour';
import type { Bench } from '../measures/bench';
import { growth } from '../measures/growth';

/** What stays behind when a reader visits every screen again and again. */
export const bench: Bench = {
  services: { community: true },
  async run(standIn) {
    const phone = await roomPhone(standIn, 'Robin');
    // The state after round 3 is set against that after round 1, so nothing left behind gives
    // about 1.
    const { memory, elements, listeners } = await growth(phone, 1, 3, () => tour(phone));
    return [
      { name: 'Every screen: heap after three rounds against one', value: memory, limit: 1.2 },
      { name: 'Every screen: elements after three rounds against one', value: elements },
      { name: 'Every screen: listeners after three rounds against one', value: listeners },
    ];
  },
};
