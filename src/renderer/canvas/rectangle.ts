/*
 * Paints a box of one colour, with its top left corner on the node's place.
 */
import { CanvasNode } from './canvas-node';

export class Rectangle extends CanvasNode {
  constructor(
    private readonly width: number,
    private readonly height: number,
    private readonly colour: string,
  ) {
    super();
  }

  protected paint(context: CanvasRenderingContext2D) {
    context.fillStyle = this.colour;
    context.fillRect(0, 0, this.width, this.height);
  }
}
