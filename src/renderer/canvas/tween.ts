import type { CanvasNode } from './canvas-node';
import type { Easing } from './easing';

export type TweenTarget = Partial<Record<'x' | 'y' | 'scaleX' | 'scaleY' | 'alpha', number>>;

/** Moves a node to a new placement in a given time. The canvas that made it drives it. */
export class Tween {
  /** True when the node has arrived, false when the tween was stopped on its way. */
  readonly finished: Promise<boolean>;
  private settle: (arrived: boolean) => void = () => {};
  private readonly from: TweenTarget;
  private startTime: number | undefined;
  isOver = false;

  constructor(
    private readonly node: CanvasNode,
    private readonly to: TweenTarget,
    private readonly duration: number,
    private readonly easing: Easing,
  ) {
    this.from = { ...node.placement };
    this.finished = new Promise(resolve => {
      this.settle = resolve;
    });
  }

  step(time: number) {
    if (this.isOver) return;
    this.startTime ??= time;
    const progress = Math.min(1, (time - this.startTime) / this.duration);
    if (progress === 1) return this.finish();
    const eased = this.easing(progress);
    const now: TweenTarget = {};
    for (const key of Object.keys(this.to) as (keyof TweenTarget)[]) {
      const start = this.from[key] ?? 0;
      now[key] = start + ((this.to[key] ?? 0) - start) * eased;
    }
    this.node.place(now);
  }

  finish() {
    if (this.isOver) return;
    this.isOver = true;
    this.node.place(this.to);
    this.settle(true);
  }

  stop() {
    this.isOver = true;
    this.settle(false);
  }
}
