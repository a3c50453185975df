/*
 * Shows cheers and reached goals as cards in a column and takes them away again one at a time. A
 * new pop-up goes into the queue first; cards are then drawn for as long as the queue hands one
 * out, which it refuses to do when the column is full or a goal shows. Each departure frees a
 * place and draws again, so waiting pop-ups follow without another call from outside.
 */
import type { Cheer } from '../../../contracts/live/records';
import { CHEER_POPUPS_TYPE } from '../../config/enumerations';
import { CHEER_ITEM_SHOW_DURATION } from '../../config/timers';
import { El } from '../../core/elements';
import { createElement, html } from '../../core/markup';
import type { Scope } from '../../core/scope';
import { formatHearts } from '../../core/text/formats';
import { portrait } from '../../core/ui/framed-picture';
import { goalBadge } from '../goals/goal-badge';
import { type CheerPopup, CheerQueue } from './cheer-queue';
import { heartIcon } from './heart-icon';
import './cheer-items.css';

/** The style sheet plays the entrance, the fade and the glide in this time each. */
const MOTION_MS = 500;

const cheerItem = ({ player, cost }: Cheer) => html`
  <div class="cheer-item">
    ${portrait(player.avatarUrl)}
    <p class="cheer-item-text"><b dir="auto">${player.name}</b> <span>Sent Hearts</span></p>
    ${heartIcon(18)}<b class="cheer-item-amount">x ${formatHearts(cost.hearts)}</b>
  </div>`;

const cheerStreamGoalItem = (level: number, hostName: string | null) => html`
  <div class="cheer-item cheer-item--goal">
    ${goalBadge(level)}<p><b dir="auto">${hostName}</b> hit a new stream goal!</p>
  </div>`;

/** The column of cheers and reached goals: three at most, the oldest on top and the first to leave. */
export class CheerItemPopper {
  readonly el = El('div', { className: 'cheer-items', role: 'log' });
  private readonly queue = new CheerQueue();
  private readonly shown: CheerPopup[] = [];
  private isRemoving = false;

  constructor(
    private readonly scope: Scope,
    private readonly hostName: () => string | null,
  ) {
    scope.add(() => this.el.remove());
  }

  spawn(popup: CheerPopup) {
    this.queue.add(popup);
    this.fill();
  }

  private fill() {
    for (let popup = this.queue.take(this.shown); popup; popup = this.queue.take(this.shown)) {
      this.shown.push(popup);
      this.el.append(createElement(this.draw(popup)));
    }
    // One timer serves the whole column: a card that arrives while it runs must not start a second
    // one, or two removals would overlap on the same oldest card. The 500 ms of the entrance come
    // on top of the show duration.
    if (this.isRemoving || this.shown.length === 0) return;
    this.isRemoving = true;
    this.scope.after(MOTION_MS + CHEER_ITEM_SHOW_DURATION, () => this.timerTick());
  }

  private draw({ type, data }: CheerPopup) {
    return type === CHEER_POPUPS_TYPE.STREAM_GOAL
      ? cheerStreamGoalItem(data, this.hostName())
      : cheerItem(data);
  }

  private timerTick() {
    const oldest = this.el.firstElementChild!;
    oldest.classList.add('fadeOut');
    this.scope.after(MOTION_MS, () => {
      // Unseen now, it shrinks, and the others glide up.
      oldest.classList.add('is-spacer');
      // The shrinking card stays in the column for another 500 ms, although its place is given
      // away right below. The next tick comes later than that, so its first child is the next card
      // and not this one.
      this.scope.after(MOTION_MS, () => oldest.remove());
      this.shown.shift();
      this.isRemoving = false;
      this.fill();
    });
  }
}
