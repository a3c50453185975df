import type { Cheer } from '../../../contracts/live/records';
import { CHEER_POPUPS_TYPE } from '../../config/enumerations';
import { CHEER_ITEM_SHOW_LIMIT_AT_ONCE } from '../../config/limits';

export type CheerPopup =
  | { type: typeof CHEER_POPUPS_TYPE.HEART_DONATION; data: Cheer }
  | { type: typeof CHEER_POPUPS_TYPE.STREAM_GOAL; data: number };

/** Cards leave every four seconds: in a storm of cheers older ones would show minutes late. */
const MOST_WAITING = 30;

export const isGoal = ({ type }: CheerPopup) => type === CHEER_POPUPS_TYPE.STREAM_GOAL;

/** The pop-ups that wait for a place, in their order. While a goal shows, all of them wait. */
export class CheerQueue {
  private readonly waiting: CheerPopup[] = [];

  add(popup: CheerPopup) {
    if (this.waiting.push(popup) <= MOST_WAITING) return;
    const oldestCheer = this.waiting.findIndex(one => !isGoal(one));
    if (oldestCheer >= 0) this.waiting.splice(oldestCheer, 1);
  }

  /** The next pop-up, if it may join those that show. */
  take(shown: readonly CheerPopup[]): CheerPopup | undefined {
    return shown.length >= CHEER_ITEM_SHOW_LIMIT_AT_ONCE || shown.some(isGoal)
      ? undefined
      : this.waiting.shift();
  }
}
