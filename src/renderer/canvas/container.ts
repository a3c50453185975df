import { CanvasNode } from './canvas-node';

/** Nodes drawn one over the other, moved and faded together. */
export class Container extends CanvasNode {
  /** What lies outside this size, counted from the container's origin, is not drawn. */
  clip: { width: number; height: number } | undefined;
  private readonly children: CanvasNode[] = [];

  add(...nodes: CanvasNode[]) {
    for (const node of nodes) {
      this.children.push(node);
      node.onChange = () => this.changed();
    }
    this.changed();
  }

  protected paint(context: CanvasRenderingContext2D) {
    if (this.clip) {
      context.beginPath();
      context.rect(0, 0, this.clip.width, this.clip.height);
      context.clip();
    }
    for (const child of this.children) child.draw(context);
  }
}
