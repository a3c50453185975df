import { SWIPE_DIR } from '../../../config/enumerations';
import { platform } from '../../../platform/platform';
import { Scope } from '../../scope';
import { prefersReducedMotion } from '../../timing/after-motion';
import type { Anchor } from './anchor';
import { type Direction, decidePage, flickDirection, getSwipeDir } from './page-decision';

/** The item that a list of pages has turned to. */
export interface ScrolledToItem<Item> {
  index: number;
  id: unknown;
  top: number;
  data: Item | null;
}

export interface SwipeCallbacks<Item> {
  startSwipeCallback?(): void;
  /** The finger has lifted; the list is still on its way to the item. */
  stopSwipeCallback?(item: ScrolledToItem<Item>): void;
  stopSwipeAnimationCallback?(item: ScrolledToItem<Item>): void;
}

/** What the paging needs of its list. */
export interface PagedList<Item> {
  element: HTMLElement;
  items(): readonly { data: Item | null; node: HTMLElement | null }[];
  /** The item at the top edge now. */
  anchor(): Anchor;
  /** `isSwipedOn`: the reader has moved on by hand, not by a click. */
  turned(item: ScrolledToItem<Item>, isSwipedOn: boolean): void;
}

const SNAP_MS = 200;
const PRE_SCROLL_MS = 100;
/** A wheel or a key has stopped when the list rests this long. */
const REST_MS = 90;
/** One notch of a wheel or one arrow key moves further than this. */
const NUDGE = 20;
/** A list that is further than this from where the finger left it has run on by itself. */
const DRIFT = 40;
const MOMENTUM_MS = 1500;
const SCROLL_KEYS = /^(Arrow(Up|Down)|Page(Up|Down)|Home|End| )$/;
const TURNING_KEYS = /^(Arrow|Page)(Up|Down)$/;

const isTouchDevice = () =>
  'ontouchstart' in window ||
  'DocumentTouch' in window ||
  matchMedia(['', '-webkit-', '-moz-', '-o-', '-ms-'].map(prefix => `(${prefix}touch-enabled)`).join())
    .matches;

const easeInOut = (progress: number) => 0.5 - Math.cos(progress * Math.PI) / 2;

/** Snaps a list whose items are as tall as the list itself to a page, after a finger, a click, a wheel or a key. */
export class SwipePaging<Item> {
  scrolledToItemData: ScrolledToItem<Item>;
  private callbacks: SwipeCallbacks<Item> = {};
  private scope = new Scope();
  private touch: { startY: number; startTime: number } | undefined;
  /** The page at which the list last came to rest. */
  private page = 0;
  /** A wheel or a key has moved the list since then. */
  private isNudged = false;
  /** From a page decision until the browser scrolls the list by itself again. */
  private isSnapping = false;
  private wheelTime = Number.NEGATIVE_INFINITY;
  private liftTime = Number.NEGATIVE_INFINITY;
  private frame = 0;
  private cancelDecision = () => {};
  private cancelRelease = () => {};

  constructor(
    private readonly list: PagedList<Item>,
    first: Item | undefined,
    callbacks?: SwipeCallbacks<Item>,
  ) {
    this.scrolledToItemData = { index: 0, id: undefined, top: 0, data: first ?? null };
    this.setSwipeCallbacks(callbacks);
    this.onScrollAnimationEnd();
  }

  setSwipeCallbacks(callbacks: SwipeCallbacks<Item> = {}) {
    this.callbacks = callbacks;
  }

  bind() {
    const { element } = this.list;
    const scope = new Scope();
    this.scope = scope;
    const passive = { passive: true };
    scope.listen(element, 'touchstart', event => this.onTouchstart_(event), passive);
    scope.listen(element, 'wheel', event => this.onWheel(event), passive);
    scope.listen(element, 'keydown', event => this.onKeyDown(event));
    scope.listen(window, 'keydown', ({ key }) => key === 'Tab' && this.hideOtherPages());
    scope.listen(element, 'scroll', () => this.settleSoon(), passive);
    if (platform.device?.platform.toLowerCase() === 'browser' && !isTouchDevice()) {
      scope.listen(element, 'click', event => this.onStoryClick_(event));
    }
    scope.add(() => {
      this.stopAnimation();
      this.touch = undefined;
      this.isSnapping = false;
      element.style.overflowY = '';
    });
  }

  unbind() {
    this.scope.end();
  }

  onSwipe(direction: Direction, isForced = false, anchor = this.list.anchor()) {
    const items = this.list.items();
    if (!items.length) return;
    const height = this.pageHeight;
    const { isForward, page, index } = decidePage(items, anchor, height, direction);
    this.holdForSnap();

    const data = items[index]?.data ?? null;
    this.scrolledToItemData = { index, id: (data as { id?: unknown } | null)?.id, top: index * height, data };
    this.page = page;
    this.isNudged = false;
    this.list.turned(this.scrolledToItemData, isForward && !isForced);
    this.scrollTopAnimate(page * height, SNAP_MS, () => this.onScrollAnimationEnd());
  }

  /** Ends the momentum of a drag: until the snap is over, nothing else scrolls the list. */
  private holdForSnap() {
    const { style } = this.list.element;
    style.overflowY = 'hidden';
    this.isSnapping = true;
    this.cancelRelease();
    let frame = 0;
    const cancelTimer = this.scope.after(SNAP_MS, () => {
      style.removeProperty('overflow-y');
      // The browser scrolls the list again only after it has drawn a frame.
      frame = requestAnimationFrame(() => {
        frame = requestAnimationFrame(() => {
          this.isSnapping = false;
        });
      });
    });
    this.cancelRelease = () => {
      cancelTimer();
      cancelAnimationFrame(frame);
    };
  }

  /** Measured at each use: the window may have been resized. */
  private get pageHeight() {
    return this.list.element.clientHeight;
  }

  private onTouchstart_({ changedTouches: [touch], timeStamp }: TouchEvent) {
    if (!touch) return;
    this.touch = { startY: touch.clientY, startTime: timeStamp };
    // Not heard on the list when the touched card leaves it meanwhile, as a placeholder does.
    const lift = this.scope.inner();
    for (const name of ['touchend', 'touchcancel'])
      lift.listen(touch.target, name, event => {
        lift.end();
        this.onTouchend_(event);
      });
    this.callbacks.startSwipeCallback?.();
  }

  private onTouchend_({ changedTouches: [touch], timeStamp }: TouchEvent) {
    const start = this.touch;
    this.touch = undefined;
    if (!start || !touch) return;
    const distance = touch.clientY - start.startY;
    // A busy page hears of the lift late, when the momentum has carried the list past further pages.
    const { element } = this.list;
    const dragged = this.page * this.pageHeight - distance;
    if (Math.abs(element.scrollTop - dragged) > DRIFT && Math.abs(distance) > DRIFT)
      element.scrollTop = dragged;
    this.liftTime = performance.now();
    this.onSwipe(flickDirection(distance, timeStamp - start.startTime));
    this.callbacks.stopSwipeCallback?.(this.scrolledToItemData);
  }

  /** A click in the first quarter of the page goes back, one in the second goes on; the right fifth is left alone. */
  private onStoryClick_({ target, clientX, clientY }: MouseEvent) {
    if ((target as Element).closest('button, a, input, [role="dialog"]')) return;
    const { element } = this.list;
    const { top, right, width } = element.getBoundingClientRect();
    const height = this.pageHeight;
    if (clientY > top + height / 2 || clientX > right - Math.ceil(width * 0.2)) return;
    const direction = getSwipeDir(clientY > top + height / 4);
    const half = Math.ceil(height / 2) * (direction === SWIPE_DIR.UP ? 1 : -1);
    this.scrollTopAnimate(Math.max(0, element.scrollTop + half), PRE_SCROLL_MS, () => {
      this.onScrollAnimationEnd();
      this.onSwipe(direction, true);
    });
  }

  /** A touchpad sends a stream of events for one stroke, of which only the first counts as a notch. */
  private onWheel({ deltaX, deltaY, timeStamp }: WheelEvent) {
    const isNotch = timeStamp - this.wheelTime >= REST_MS && Math.abs(deltaY) > Math.abs(deltaX);
    this.wheelTime = timeStamp;
    if (!this.isSnapping) this.isNudged = true;
    else if (isNotch) this.turnOn(deltaY > 0);
  }

  /** A turning key isn't left to the browser: on a busy page its slow scroll would be snapped back. */
  private onKeyDown(event: KeyboardEvent) {
    const { key, repeat, target } = event;
    if (TURNING_KEYS.test(key) && !(target as Element).closest('input, textarea, [role="dialog"]')) {
      event.preventDefault();
      // A control with the focus would stay behind, out of view.
      this.list.element.focus({ preventScroll: true });
      if (!repeat || !this.isSnapping) this.turnOn(key.endsWith('Down'));
    } else if (!this.isSnapping) this.isNudged ||= SCROLL_KEYS.test(key);
  }

  /** The list never ends, so the Tab key finds only the page in view. */
  private hideOtherPages() {
    const page = this.list.items()[this.page]?.node;
    const others = [...this.list.element.children].filter(child => child !== page) as HTMLElement[];
    for (const other of others) other.inert = true;
    // The browser has moved the focus by then.
    setTimeout(() => {
      for (const other of others) other.inert = false;
    });
  }

  /** Goes one page further than the one that the list rests on or is snapping to. */
  private turnOn(isForward: boolean) {
    const index = isForward ? this.page : Math.max(0, this.page - 1);
    this.onSwipe(getSwipeDir(isForward), false, { index, offset: 0 });
  }

  /** Whatever else has scrolled the list, it ends on a page: the next one in the direction of a wheel or key. */
  private settleSoon() {
    this.cancelDecision();
    // The scrolls of a momentum follow each other without a rest.
    if (performance.now() - this.liftTime < MOMENTUM_MS) this.liftTime = performance.now();
    if (this.touch || this.frame) return;
    this.cancelDecision = this.scope.after(REST_MS, () => {
      const travel = this.list.element.scrollTop - this.page * this.pageHeight;
      if (this.touch || this.frame || Math.abs(travel) < 1) return;
      if (!this.isNudged && performance.now() - this.liftTime < MOMENTUM_MS) {
        return this.scrollTopAnimate(this.page * this.pageHeight, SNAP_MS, () => {});
      }
      const isTurn = this.isNudged && Math.abs(travel) >= NUDGE && this.list.anchor().offset >= 1;
      this.onSwipe(isTurn ? getSwipeDir(travel > 0) : '');
    });
  }

  private scrollTopAnimate(target: number, duration: number, done: () => void) {
    this.stopAnimation();
    const { element } = this.list;
    const from = element.scrollTop;
    const start = performance.now();
    const isStill = Math.abs(target - from) < 1 || prefersReducedMotion();
    const step = () => {
      const progress = isStill ? 1 : Math.min(1, (performance.now() - start) / duration);
      element.scrollTop = from + (target - from) * easeInOut(progress);
      this.frame = progress < 1 ? requestAnimationFrame(step) : 0;
      if (progress === 1) done();
    };
    this.frame = requestAnimationFrame(step);
  }

  private stopAnimation() {
    cancelAnimationFrame(this.frame);
    this.frame = 0;
  }

  private onScrollAnimationEnd() {
    this.callbacks.stopSwipeAnimationCallback?.(this.scrolledToItemData);
  }
}
