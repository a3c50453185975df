import { VOTE_TIMER } from '../../config/timers';
import { El } from '../../core/elements';
import { formatForTimer } from '../../core/text/formats';

const SECOND = 1000;

/** Counts a previewed vote down. It rests on its last second until the room's result removes it. */
export class VoteCountdown {
  private readonly box = El('div', { className: 'choice-timer-container', role: 'timer' });
  private ticker: ReturnType<typeof setInterval> | undefined;

  constructor(private readonly container: HTMLElement) {}

  start() {
    clearInterval(this.ticker);
    let seconds = Math.floor((VOTE_TIMER - 1) / SECOND);
    const tick = () => {
      if (seconds <= 0) return clearInterval(this.ticker);
      this.box.textContent = formatForTimer(seconds-- * SECOND);
    };
    this.ticker = setInterval(tick, SECOND);
    tick();
    this.container.append(this.box);
  }

  remove() {
    clearInterval(this.ticker);
    this.box.remove();
  }
}
