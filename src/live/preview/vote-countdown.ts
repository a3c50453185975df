import { VOTE_TIMER } from '../../../contracts/live/records';
import { El } from '../../core/elements';
import { Scope } from '../../core/scope';
import { formatForTimer } from '../../core/text/formats';
import { countSeconds } from '../../core/timing/ticker';

const SECOND = 1000;

/** Counts a previewed vote down. It rests on its last second until the room's result removes it. */
export class VoteCountdown {
  private readonly box = El('div', { className: 'choice-timer-container', role: 'timer' });
  private counting = new Scope();

  constructor(private readonly container: HTMLElement) {}

  start() {
    this.counting.end();
    this.counting = new Scope();
    countSeconds(this.counting, Math.floor((VOTE_TIMER - 1) / SECOND), left => {
      if (left > 0) this.box.textContent = formatForTimer(left * SECOND);
    });
    this.container.append(this.box);
  }

  remove() {
    this.counting.end();
    this.box.remove();
  }
}
