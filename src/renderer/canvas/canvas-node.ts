export interface Placement {
  x: number;
  y: number;
  scaleX: number;
  scaleY: number;
  alpha: number;
  visible: boolean;
}

/** Anything that stands on the canvas. Changes go through `place`, so the canvas knows when to draw again. */
export abstract class CanvasNode {
  /** Set by the container that holds the node. */
  onChange: (() => void) | undefined;
  private readonly current: Placement = { x: 0, y: 0, scaleX: 1, scaleY: 1, alpha: 1, visible: true };

  get placement(): Readonly<Placement> {
    return this.current;
  }

  place(change: Partial<Placement>) {
    Object.assign(this.current, change);
    this.changed();
  }

  changed() {
    this.onChange?.();
  }

  draw(context: CanvasRenderingContext2D) {
    const { x, y, scaleX, scaleY, alpha, visible } = this.current;
    if (!visible || alpha <= 0) return;
    context.save();
    context.translate(x, y);
    context.scale(scaleX, scaleY);
    context.globalAlpha *= alpha;
    this.paint(context);
    context.restore();
  }

  protected abstract paint(context: CanvasRenderingContext2D): void;
}
