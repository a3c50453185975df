/*
 * Turns a press that stays in place into one call of the handler. A press stores its starting
 * point and sets a timer; moving too far or letting go clears both, and the timer clears the point
 * before it calls. The listeners and the timer belong to one scope, which `connect` renews, so
 * connecting twice doesn't double them.
 */
import { Scope } from '../scope';
import { getEventCoords } from './get-event-coords';

/** Calls a handler when a finger or the main mouse button rests on an element for so long. */
export class LongtapHelper {
  private scope = new Scope();
  private cancelTimer = () => {};
  private start: { x: number; y: number } | undefined;

  constructor(
    private readonly element: Element,
    private readonly handler: () => void,
    private readonly delay = 1000,
  ) {
    this.connect();
  }

  connect() {
    this.disconnect();
    this.scope = new Scope();
    const listen = (names: string[], listener: (event: TouchEvent | MouseEvent) => void) => {
      for (const name of names) {
        this.scope.listen(
          this.element,
          name,
          event => {
            // Touch events have no `button` and pass as undefined, the main mouse button passes as
            // 0; others, such as 2, are ignored.
            if (!event.button) listener(event);
          },
          { passive: true },
        );
      }
    };
    listen(['touchstart', 'mousedown'], event => this.press(event));
    listen(['touchmove', 'mousemove'], event => this.move(event));
    listen(['touchend', 'touchcancel', 'mouseup'], () => this.clearMouseData());
  }

  disconnect() {
    this.clearMouseData();
    this.scope.end();
  }

  /** Forgets a press that is still waiting. */
  clearMouseData() {
    this.cancelTimer();
    this.start = undefined;
  }

  /** So far may a finger tremble, in pixels. */
  private get tolerance() {
    // The smaller side counts: a window of 390 × 844 allows just under 19.5 pixels.
    return Math.min(window.innerWidth, window.innerHeight) * 0.05;
  }

  private press(event: Event) {
    this.clearMouseData();
    this.start = getEventCoords(event);
    this.cancelTimer = this.scope.after(this.delay, () => {
      // Moves after this are ignored until the next press.
      this.start = undefined;
      this.handler();
    });
  }

  private move(event: Event) {
    if (!this.start) return;
    const { x, y } = getEventCoords(event);
    if (Math.hypot(x - this.start.x, y - this.start.y) >= this.tolerance) this.clearMouseData();
  }
}
