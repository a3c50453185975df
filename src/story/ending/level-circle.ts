/*
 * Draws the player's level in a ring whose filled share can be set at once or with a movement. The
 * last share is remembered, because animate() starts from it.
 */
import { createElement, html } from '../../core/markup';
import { prefersReducedMotion } from '../../core/timing/after-motion';
import { partsOf } from '../../core/ui/parts';

export const LEVEL_CIRCLE_MS = 1000;

/** The player's level inside a ring that fills towards the next one. */
export class LevelCircle {
  readonly el = createElement(html`
    <div class="level-circle" id="chapter-end-progress-bar">
      <svg viewBox="0 0 100 100" fill="none" stroke-width="10" aria-hidden="true">
        <circle cx="50" cy="50" r="45"/>
        <circle cx="50" cy="50" r="45" pathLength="1" class="level-circle__ring"/>
      </svg>
      <span>Level<strong class="level-circle__number"></strong></span>
    </div>`);
  private readonly part = partsOf(this.el);
  private share = 0;

  setLevel(level: number) {
    this.part('level-circle__number').textContent = String(level);
  }

  set(share: number) {
    // Held between 0 and 1. The ring's pathLength is 1, so the offset is the part still empty: a
    // share of 0.25 gives 0.75.
    this.share = Math.min(1, Math.max(0, share));
    this.part('level-circle__ring').style.strokeDashoffset = String(1 - this.share);
  }

  animate(share: number) {
    // Must be taken before set() overwrites the share. The single keyframe is the start; the
    // browser takes the end from the style that set() leaves.
    const from = { strokeDashoffset: 1 - this.share, offset: 0 };
    this.set(share);
    if (prefersReducedMotion()) return;
    this.part('level-circle__ring').animate([from], { duration: LEVEL_CIRCLE_MS, easing: 'ease-in-out' });
  }
}
