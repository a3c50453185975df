import { Scope } from '../../core/scope';
import { settleIndex } from './feed-rules';

const SETTLE_TIME = 200;
/** A press that moves less is a tap. */
const DRAG_START = 6;
const WHEEL_REST = 500;

interface Drag {
  y: number;
  time: number;
  position: number;
  /** Of a card. Measured once: a measure at each move would force a layout. */
  height: number;
  hasMoved: boolean;
}

interface Swipes {
  onSwipeStart(): void;
  onSwipeStop(index: number): void;
  onSwipeAnimationStop(index: number): void;
}

/** Pages through its container's children, each as high as the container, by finger, mouse, wheel or key. */
export class LiveStreamsScrollManager {
  index = 0;
  private readonly scope = new Scope();
  private drag: Drag | undefined;
  private cancelSettle: (() => void) | undefined;
  private lastWheel = -WHEEL_REST;

  constructor(
    private readonly track: HTMLElement,
    private readonly swipes: Swipes,
  ) {
    track.onpointerdown = event => {
      if (!event.isPrimary || event.button) return;
      const { clientY: y, timeStamp: time } = event;
      this.drag = { y, time, position: this.index, height: track.clientHeight, hasMoved: false };
    };
    track.onpointermove = event => this.move(event);
    track.onpointerup = track.onpointercancel = event => this.release(event);
    // Otherwise the browser takes a flick for a fling, and swallows the next tap as the one that stops it.
    this.scope.listen(track, 'touchmove', event => this.drag?.hasMoved && event.preventDefault(), {
      passive: false,
    });
    // The keyboard's focus may move to a card that is out of view.
    this.scope.listen(track, 'focusin', ({ target }) => {
      const index = [...track.children].findIndex(card => card.contains(target));
      if (index !== this.index && target.matches(':focus-visible')) this.settle(index);
    });
    track.onwheel = ({ deltaY, timeStamp }) => {
      if (!deltaY || timeStamp - this.lastWheel < WHEEL_REST) return;
      this.lastWheel = timeStamp;
      this.settle(this.index + Math.sign(deltaY));
    };
    this.scope.listen(window, 'keydown', event => {
      const step = { ArrowDown: 1, ArrowUp: -1 }[event.key];
      if (!step || (event.target as Element).closest?.('input, textarea, [role=dialog]')) return;
      this.settle(this.index + step);
      // The focus would stay behind, on a card out of view.
      if (track.matches(':focus-within'))
        track.children[this.index]
          ?.querySelector<HTMLElement>('.stream-join')
          ?.focus({ preventScroll: true });
    });
  }

  settle(index: number) {
    this.select(Math.max(0, Math.min(index, this.last)));
    this.place(this.index, SETTLE_TIME);
    this.swipes.onSwipeStop(this.index);
    this.cancelSettle?.();
    this.cancelSettle = this.scope.after(SETTLE_TIME, () => this.swipes.onSwipeAnimationStop(this.index));
  }

  /** Keeps the same card in view after others have gone. */
  realign(index: number) {
    if (this.drag) this.drag.position += index - this.index;
    this.select(index);
    this.place(index, 0);
  }

  dispose() {
    this.drag = undefined;
    this.scope.end();
  }

  private get last() {
    return this.track.childElementCount - 1;
  }

  private select(index: number) {
    this.index = index;
    this.track.querySelector('.is-current')?.classList.remove('is-current');
    this.track.children[index]?.classList.add('is-current');
  }

  private positionAfter({ position, height }: Drag, distance: number) {
    return Math.max(0, Math.min(position - distance / height, this.last));
  }

  private move({ clientY, pointerId, buttons, isPrimary }: PointerEvent) {
    const { drag } = this;
    if (!drag || !buttons || !isPrimary || (!drag.hasMoved && Math.abs(clientY - drag.y) < DRAG_START))
      return;
    if (!drag.hasMoved) {
      this.track.setPointerCapture(pointerId);
      this.swipes.onSwipeStart();
    }
    drag.hasMoved = true;
    this.cancelSettle?.();
    this.place(this.positionAfter(drag, clientY - drag.y), 0);
  }

  private release({ type, clientY, timeStamp, isPrimary }: PointerEvent) {
    if (!isPrimary) return;
    const { drag } = this;
    this.drag = undefined;
    if (!drag?.hasMoved) return;
    const distance = type === 'pointerup' ? clientY - drag.y : 0;
    const position = this.positionAfter(drag, distance);
    this.settle(settleIndex(position, distance, timeStamp - drag.time, this.last + 1));
  }

  /** In shares of the height, so that a resized window needs no measuring. */
  private place(position: number, duration: number) {
    this.track.style.transitionDuration = `${duration}ms`;
    this.track.style.translate = `0 ${-100 * position}%`;
  }
}
