import { prefersReducedMotion } from '../../core/timing/after-motion';
import type { CanvasNode } from './canvas-node';
import { Container } from './container';
import type { Easing } from './easing';
import { Tween, type TweenTarget } from './tween';

export interface CanvasStageOptions {
  width: number;
  height: number;
  backgroundColor: string;
  /** The most frames a second; without it every display frame may draw. */
  targetFpsRate?: number;
  /** Timers instead of display frames. */
  forceSetTimeOut?: boolean;
}

/** One display frame: a text that changes together with the pictures is read before they are drawn. */
const TEXT_FIRST_MS = 20;

/** A canvas that draws its nodes only after something changed: a still scene costs nothing. */
export class CanvasStage {
  readonly canvas = document.createElement('canvas');
  readonly root = new Container();
  readonly context: CanvasRenderingContext2D;
  private readonly interval: number;
  private tweens: Tween[] = [];
  private frameListener: ((time: number, delta: number) => void) | undefined;
  private cancelFrame: (() => void) | undefined;
  private lastFrame = 0;
  private asleep = false;
  private ended = false;

  constructor(private readonly options: CanvasStageOptions) {
    this.canvas.width = options.width;
    this.canvas.height = options.height;
    this.canvas.addEventListener('contextmenu', event => event.preventDefault());
    const context = this.canvas.getContext('2d', { alpha: false });
    if (!context) throw new Error('This web view has no 2D canvas.');
    this.context = context;
    this.interval = options.targetFpsRate ? 1000 / options.targetFpsRate : 0;
    this.root.onChange = () => this.requestFrame();
    this.requestFrame();
  }

  get width() {
    return this.canvas.width;
  }

  get height() {
    return this.canvas.height;
  }

  get isAsleep() {
    return this.asleep;
  }

  /** Calls back before each frame, and keeps frames coming: for what measures them. */
  watchFrames(listener: (time: number, delta: number) => void) {
    this.frameListener = listener;
    this.requestFrame();
  }

  /** Nobody sees motion on a sleeping stage, or wants it who asked for less: there the node arrives at once. */
  animate(node: CanvasNode, to: TweenTarget, duration: number, easing: Easing): Tween {
    const tween = new Tween(node, to, duration, easing);
    if (this.asleep || this.ended || prefersReducedMotion()) {
      tween.finish();
      return tween;
    }
    this.tweens.push(tween);
    this.requestFrame();
    return tween;
  }

  sleep() {
    this.asleep = true;
    this.halt();
  }

  wake() {
    this.asleep = false;
    this.requestFrame();
  }

  destroy() {
    this.ended = true;
    this.halt();
    this.canvas.remove();
    // Some web views keep a canvas's memory until its next collection, unless it is empty.
    this.canvas.width = 0;
  }

  private halt() {
    this.cancelFrame?.();
    this.cancelFrame = undefined;
    for (const tween of this.tweens) tween.finish();
    this.tweens = [];
  }

  private requestFrame() {
    if (this.cancelFrame || this.asleep || this.ended) return;
    const wait = this.lastFrame + this.interval - performance.now();
    const frame = () => {
      this.frame(performance.now());
      this.cancelFrame = undefined;
      if (this.isMoving) this.requestFrame();
    };
    if (this.isMoving && wait <= 0 && !this.options.forceSetTimeOut) {
      const request = requestAnimationFrame(frame);
      this.cancelFrame = () => cancelAnimationFrame(request);
    } else {
      const timer = setTimeout(frame, Math.max(wait, TEXT_FIRST_MS));
      this.cancelFrame = () => clearTimeout(timer);
    }
  }

  private get isMoving() {
    return this.tweens.length > 0 || this.frameListener !== undefined;
  }

  private frame(time: number) {
    const delta = time - this.lastFrame;
    this.lastFrame = time;
    this.frameListener?.(time, delta);
    for (const tween of this.tweens) tween.step(time);
    this.tweens = this.tweens.filter(tween => !tween.isOver);
    this.draw();
  }

  private draw() {
    this.context.fillStyle = this.options.backgroundColor;
    this.context.fillRect(0, 0, this.width, this.height);
    this.root.draw(this.context);
  }
}
